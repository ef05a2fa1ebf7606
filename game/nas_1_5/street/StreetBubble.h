// What is said in the street stands over the head of whoever says it. Nobody has to tap it away: the last thing that was said stays until
// the next word is chosen, however slowly it is read.
//
//   StreetBubble::Say(girl, "My balloon!");
#pragma once
#include "game/Game.h"

class StreetBubble : public Component {        // on the template Prefabs/UI/World/StreetBubble
public:
    static constexpr float tall = 2.3f;        // everybody is smaller
    float Over = tall;                         // metres above the speaker's feet

    static void Say(Object& speaker, const std::string& words, float over = tall);         // in place of what is said there now

private:
    void LateStep(float seconds) override;
    Ref<Object> mSpeaker;
    float mLeft = 0;                           // seconds that it stays in any case
    bool mIsLast = true;
    DESCRIBED(StreetBubble);
};
