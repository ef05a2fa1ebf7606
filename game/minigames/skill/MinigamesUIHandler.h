// The frame around a skill game: the instruction, the progress bar, and the timer, which is drawn as a snail that crawls towards a lettuce.
#pragma once
#include "game/kernel/VelmoSingleton.h"

namespace engine { class Image; class Label; class Slider; }
class Outro;
class Pointing;
class ReadySetGo;

class MinigamesUIHandler : public VelmoSingleton<MinigamesUIHandler> {
public:
    void ShowInfo(bool);                       // shows or hides the frame
    void SetInstructions(const std::string&);  // this text is shown in the frame and in the intro
    Ref<ReadySetGo> GetReadySetGo() const { return ReadySetGo_; }
    Ref<Outro> GetOutro() const { return Outro_; }
    Ref<Pointing> Hand() const { return Pointing_; }           // the hand that points at what to touch next, for players who need help

    void SetTimerSliderMaxValue(float seconds);
    void SetTimerSliderValue(float seconds);   // `seconds`: the time that remains
    void StartFlashTimerSlider() { mIsFlashing = true; }
    void StopFlashTimerSlider();

    void SetSuccessSliderMaxValue(float points);
    void SetSuccessSliderValue(float points);  // `points` is clamped between 0 and the maximum
    float GetSuccessSliderValue() const;
    void ResetSliders();

private:
    void Step(float seconds) override;

    Ref<Object> MinigameInfo_, Goal_;          // Goal_ pulses with each new point
    Ref<Label> TextInstructions_;
    Ref<ReadySetGo> ReadySetGo_;
    Ref<Outro> Outro_;
    Ref<Pointing> Pointing_;
    Ref<Slider> TimerSlider_, SuccessSlider_;
    Ref<Image> TimerSliderFillImage_;
    bool mIsFlashing = false;
    float mFlashTime = 0;
    DESCRIBED(MinigamesUIHandler);
};
