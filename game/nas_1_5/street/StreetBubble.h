// A speech bubble over the head of a speaker in the street. Players don't have to close it. The last bubble stays until the player chooses
// the next word, so that slow readers have enough time.
//
//   StreetBubble::Say(girl, "My balloon!");
#pragma once
#include "game/Game.h"

class StreetBubble : public Component {        // on the template Prefabs/UI/World/StreetBubble
public:
    static constexpr float DefaultHeight = 2.3f;               // metres; above everybody's head
    float Over = DefaultHeight;                // metres above the speaker's feet

    static void Say(Object& speaker, const std::string& words, float over = DefaultHeight);    // replaces the speaker's current bubble

private:
    void LateStep(float seconds) override;
    Ref<Object> mSpeaker;
    float mSecondsLeft = 0;                    // the last bubble stays until the player chooses a word
    bool mIsLast = true;
    DESCRIBED(StreetBubble);
};
