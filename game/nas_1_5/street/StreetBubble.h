// A speech bubble over the head of a speaker in the street. It disappears by itself after the time that it takes to read. While the player
// can choose the first word of a sentence, the newest bubble stays longer, until the player chooses one: some players read slowly.
//
//   StreetBubble::Say(girl, "My balloon!");
#pragma once
#include "game/Game.h"

class StreetBubble : public Component {        // belongs on the template Prefabs/UI/World/StreetBubble
public:
    static constexpr float DefaultHeight = 2.3f;               // in metres; this is higher than people's heads
    float Height = DefaultHeight;              // metres between the speaker's feet and the bubble

    static void Say(Object& speaker, const std::string& words, float height = DefaultHeight);  // replaces the speaker's current bubble

private:
    void LateStep(float seconds) override;
    Ref<Object> mSpeaker;
    float mSecondsLeft = 0;                    // seconds until the bubble may disappear
    bool mIsNewest = true;                     // false: another bubble appeared after this one
    DESCRIBED(StreetBubble);
};
