// On a tag below a speech bubble: the name of a speaker whom nobody sees, at the bubble's lower left corner. It slides in.
//
//   right="The driver | I would love to!" rightAs="Radio"
#pragma once
#include "game/Game.h"

class SpeakerName : public Component {
public:
    void SetName(const std::string& name);     // none: no tag

private:
    void LateStep(float seconds) override;
    float mSeen = 0;                           // seconds
    DESCRIBED(SpeakerName);
};
