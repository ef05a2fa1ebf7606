// "Wave back!" A neighbour looks out of a window, in front of a blue circle, and waves. When the player taps that window, the next
// neighbour looks out of another one. Tapping a dark window costs a point, if the game can be lost.
#pragma once
#include "game/minigames/skill/MinigamesBase.h"

class CircleSpriteTap;

class Speed : public MinigameWithLevels<MinigamesSettingsSpeed> {
    std::string Instruction() const override { return "Quickly tap the blue circle! Wave back!"; }
    void InitializeMinigame() override;
    void OnClickCircle(Ref<CircleSpriteTap>);
    void OnClickWrong();
    void LightNext();
    Ref<CircleSpriteTap> Next();

    Ref<Object> CircleSpriteTapTemplate_, SucessDecalTemplate_;
    // Neighbours_: figures that look out of the windows; Greetings_: texts, one of which appears when the player waves back
    List<std::string> Neighbours_, Greetings_;
    // mCircles: all windows, the upper row first; mBag: the windows that haven't been lit yet in this round
    std::vector<Ref<CircleSpriteTap>> mCircles, mBag;
    std::size_t mListIndex = 0;
    int mHits = 0;
    DESCRIBED(Speed);
};
