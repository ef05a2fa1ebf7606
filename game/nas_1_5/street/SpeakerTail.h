// Keeps the tail of the hero's speech bubble below the hero, who moves in the street.
#pragma once
#include "game/Game.h"

class SpeakerTail : public Component {
    void LateStep(float seconds) override;
    Ref<Object> Tail_;
    DESCRIBED(SpeakerTail);
};
