// Shows panels of the card game before the theater can play them. Samples/Encounter, Samples/Panels and Samples/Comic use it.
//
// A panel is told as "Panel_Throw tovira Thief": its id, the hero, and who or what else takes part.
#pragma once
#include "game/Game.h"

class ComicPage;
class PanelStage;

Ref<PanelStage> makePanel(const std::string& words);           // still hidden, without its bubbles

// Plays them as a strip: a tap shows the next bubble, then the next panel, and in the end the page with all of them.
class ComicShow : public Component {
public:
    List<std::string> panels;
    Ref<ComicPage> page;
    Ref<Object> over;                          // is away while they play; none: they play at once, again and again

    void Play();

private:
    void Started() override { if (!over) Play(); }
    void Step(float seconds) override;
    Routine PlayAll();
    Routine Open(Ref<PanelStage> panel);

    bool mWasTapped = false;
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
