// The heads beside a speech bubble: the hero who plays, and all who say something else there. A ring tells who has words of their own.
#pragma once
#include "game/Game.h"
#include "game/MissionsEngine/WritersToolScene.h"

class PanelPhotographer;

class WritersToolOwnWords : public Component {
public:
    void Show(const WritersToolSpeechBubble& bubble);
    Event<std::string> OnHero;                 // the id of the pressed one

private:
    Ref<Object> Heads_, Head_;                 // the row, and the template of a head
    Ref<PanelPhotographer> Photographer_;
    DESCRIBED(WritersToolOwnWords);
};
