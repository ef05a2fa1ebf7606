// What the end of a story asks of the front end.
#pragma once

struct IComicShelf {
    virtual ~IComicShelf() = default;
    virtual void GoToMyComics() = 0;           // leaves the mode for the page with the player's own comics
};
