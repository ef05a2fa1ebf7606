// A tag at the lower left corner of a speech bubble, with the name of a speaker who isn't in the picture. The tag slides in. In a story
// file (docs/stories.md), the name is written before the text:
//
//   right="The driver | I would love to!" rightAs="Radio"
#pragma once
#include "game/Game.h"

class SpeakerName : public Component {
public:
    void SetName(const std::string& name);     // empty: hides the tag

private:
    void LateStep(float seconds) override;
    float mAge = 0;                            // seconds since the tag appeared
    DESCRIBED(SpeakerName);
};
