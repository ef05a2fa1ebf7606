// "Pump it up!" Right, left, right, left: each push blows up a balloon that loses air all the while. A few seconds, and the duck flies.
//
// It needs no curtain and no banners. It stands in where there is no game for how something is done: for a sentence without an adverb.
#pragma once
#include "game/minigames/skill/MinigamesBase.h"

namespace engine { class Slider; }
class QTEAudio;

class TwoTapQuickTimeEvent : public MinigamesBase {
public:
    void SetLevel(int level) { mLevel = level; }               // from 0: the higher, the more air it loses
    void StartIntro() override;
    void CompleteSucceed() override { End(true); }
    void CompleteFail() override { End(false); }
    void OnClickLeftButton() { Push(true); }
    void OnClickRightButton() { Push(false); }
    Ref<Object> Next() const { return mIsLeftNext ? LeftButton_ : RightButton_; }

private:
    void Step(float seconds) override;
    void Push(bool isLeft);
    void End(bool isSuccess);
    Routine Leave(bool isSuccess);
    void ShowAir();
    void ShowNext();                           // whose turn it is

    Ref<Slider> Slider_, TimerSlider_;
    Ref<Object> Balloon_, LeftButton_, RightButton_, Won_, Lost_;
    Ref<QTEAudio> Tune_;                       // climbs with the pushes
    List<float> DropSpeed_{2};                 // a second, by level
    float IncreaseAmount_ = 10, TimeLimit_ = 5;                // a push; seconds
    float mAir = 0, mTimeLeft = 0;
    int mLevel = 0;
    bool mIsLeftNext = false;
    DESCRIBED(TwoTapQuickTimeEvent);
};
