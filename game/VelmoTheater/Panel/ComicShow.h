// Single panels of the card game, to look at: in samples, and as pictures in sample books.
//
// A panel is told as "Panel_Throw tovira Thief": its id, the hero, and who or what else takes part.
#pragma once
#include "game/Game.h"

class TheaterActiveComicPanel;

// Plays them as a strip. It can stand without the game around it.
class ComicShow : public Component {
public:
    List<std::string> panels;
    Ref<Object> over;                          // is away while they play; none: they play at once, again and again

    void Play();

private:
    void Started() override { if (!over) Play(); }
    void OnFinish();
    DESCRIBED(ComicShow);
};

// Puts a photograph of one into the image beside it, as comic books have them.
class PanelPicture : public Component {
public:
    std::string panel;

private:
    void Started() override { start(Take()); }
    Routine Take();
    DESCRIBED(PanelPicture);
};
