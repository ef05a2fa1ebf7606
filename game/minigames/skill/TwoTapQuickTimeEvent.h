// "Pump it up!" The player presses the right and the left button in turn to blow up a balloon, which loses air all the time. A full balloon
// carries a duck away.
//
// This game has neither a curtain nor banners. It is played for categories of adverbs that don't have their own game, and for sentences
// without an adverb.
#pragma once
#include "engine/sound/Clip.h"
#include "game/minigames/skill/MinigamesBase.h"

namespace engine { class Slider; }

// Plays a tune with the Sound component of the same object: each call of FireButton plays the next clip. After the last clip, further calls
// repeat the last clip.
class QTEAudio : public Component {
public:
    void FireButton();
    void ResetRapidButtons() { mNext = 0; }    // the next call of FireButton plays the first clip again

private:
    List<std::shared_ptr<const Clip>> RapidButtons_;
    std::size_t mNext = 0;
    DESCRIBED(QTEAudio);
};

class TwoTapQuickTimeEvent : public MinigamesBase {
public:
    void SetLevel(int level) { mLevel = level; }               // zero-based; at higher levels the balloon loses more air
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
    Routine ShowEnd(bool isSuccess);
    void ShowAir();
    void ShowNext();                           // highlights the button to press next

    Ref<Slider> Slider_, TimerSlider_;
    Ref<Object> Balloon_, LeftButton_, RightButton_, Won_, Lost_;
    Ref<QTEAudio> Tune_;                       // plays a note with each push, from low to high
    List<float> DropSpeed_;                    // air lost per second, for each level; a full balloon has 100
    float IncreaseAmount_ = 10, TimeLimit_ = 5;                // IncreaseAmount_: air added by each push; TimeLimit_: in seconds
    float mAir = 0, mTimeLeft = 0;
    int mLevel = 0;
    bool mIsLeftNext = false;
    DESCRIBED(TwoTapQuickTimeEvent);
};
