// Interface through which the screen at the end of a story opens the player's comics; the front end implements it.
#pragma once

struct IComicShelf {
    virtual ~IComicShelf() = default;
    virtual void GoToMyComics() = 0;           // leaves the current mode, and opens the front end's page with the player's comics
};
