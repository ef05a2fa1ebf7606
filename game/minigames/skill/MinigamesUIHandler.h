// What is seen around a game of skill: what to do, how far one has come, and the time, which is a snail on its way to a lettuce.
#pragma once
#include "game/kernel/VelmoSingleton.h"

namespace engine { class Image; class Label; class Slider; }
class Outro;
class Pointing;
class ReadySetGo;

class MinigamesUIHandler : public VelmoSingleton<MinigamesUIHandler> {
public:
    void ShowInfo(bool);                       // while a game runs
    void SetInstructions(const std::string&);  // also for the intro
    Ref<ReadySetGo> GetReadySetGo() const { return ReadySetGo_; }
    Ref<Outro> GetOutro() const { return Outro_; }
    Ref<Pointing> Hand() const { return Pointing_; }           // shows who finds no way what to touch

    void SetTimerSliderMaxValue(float seconds);
    void SetTimerSliderValue(float seconds);   // that are left
    void StartFlashTimerSlider() { mIsFlashing = true; }
    void StopFlashTimerSlider();

    void SetSuccessSliderMaxValue(float points);
    void SetSuccessSliderValue(float points);  // never below none, nor beyond the most
    float GetSuccessSliderValue() const;
    void ResetSliders();

private:
    void Step(float seconds) override;

    Ref<Object> MinigameInfo_, Goal_;          // the goal swells with each point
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
