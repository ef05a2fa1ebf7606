// What is said in the street stands over the head of whoever says it, for as long as it takes to read. Nobody has to tap it away.
//
//   StreetBubble::Say(girl, "My balloon!");
#pragma once
#include "game/Game.h"

class StreetBubble : public Component {        // on the template Prefabs/UI/World/StreetBubble
public:
    float Over = 2.3f;                         // metres above the speaker's feet

    static void Say(Object& speaker, const std::string& words, float over = 2.3f);         // in place of what is said there now

private:
    void LateStep(float seconds) override;
    Ref<Object> mSpeaker;
    float mLeft = 0;                           // seconds
    DESCRIBED(StreetBubble);
};
