#include "game/minigames/skill/MinigamesUIHandler.h"
#include "engine/core/Describe.h"
#include "engine/screen/Image.h"
#include "engine/screen/Label.h"
#include "engine/screen/Slider.h"
#include "engine/screen/Tween.h"
#include "game/minigames/skill/MinigameBanners.h"
#include "game/onboarding/Guide/Pointing.h"
#include <cmath>

DESCRIBE(MinigamesUIHandler, REQUIRED(MinigameInfo_), REQUIRED(Goal_), REQUIRED(TextInstructions_), REQUIRED(ReadySetGo_), REQUIRED(Outro_),
    REQUIRED(Pointing_), REQUIRED(TimerSlider_), REQUIRED(SuccessSlider_), REQUIRED(TimerSliderFillImage_))

void MinigamesUIHandler::ShowInfo(bool isOn) { MinigameInfo_->setActive(isOn); }

void MinigamesUIHandler::SetInstructions(const std::string& instruction) {
    TextInstructions_->text = instruction;
    ReadySetGo_->SetInstruction(instruction);
}

void MinigamesUIHandler::SetTimerSliderMaxValue(float seconds) {
    TimerSlider_->highest = seconds;
    TimerSlider_->setQuietly(seconds);
}
void MinigamesUIHandler::SetTimerSliderValue(float seconds) { TimerSlider_->setQuietly(seconds); }

// The timer pulses once a second while it flashes.
void MinigamesUIHandler::Step(float seconds) {
    if (!mIsFlashing) return;
    mFlashTime += seconds;
    TimerSliderFillImage_->colour.a = 0.5f + std::abs(0.5f - std::fmod(mFlashTime, 1.f));
}

void MinigamesUIHandler::StopFlashTimerSlider() {
    mIsFlashing = false;
    mFlashTime = 0;
    TimerSliderFillImage_->colour.a = 1;
}

void MinigamesUIHandler::SetSuccessSliderMaxValue(float points) { SuccessSlider_->highest = points; }
float MinigamesUIHandler::GetSuccessSliderValue() const { return SuccessSlider_->value(); }

void MinigamesUIHandler::SetSuccessSliderValue(float points) {
    bool isMore = points > GetSuccessSliderValue();
    SuccessSlider_->setQuietly(points);
    if (!isMore) return;
    auto goal = Goal_;
    tween(goal, 1.35f, 1.f, {.seconds = 0.4f, .ease = Ease::OutBack}, [goal](float size) { goal->transform.setScale({size, size, 1}); });
}

void MinigamesUIHandler::ResetSliders() {
    SuccessSlider_->setQuietly(0);
    TimerSlider_->setQuietly(TimerSlider_->highest);
    StopFlashTimerSlider();
}
