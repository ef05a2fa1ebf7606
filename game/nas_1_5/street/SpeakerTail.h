// The tail of the hero's speech bubble is below the hero, wherever they stand in the street.
#pragma once
#include "game/Game.h"

class SpeakerTail : public Component {
    void LateStep(float seconds) override;
    Ref<Object> Tail_;
    DESCRIBED(SpeakerTail);
};
