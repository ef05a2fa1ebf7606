#include "game/world/view/StoryPointProgressUI.h"
#include "engine/core/Describe.h"
#include "engine/screen/Label.h"
#include "engine/screen/Slider.h"
#include "game/kernel/Approach.h"
#include "game/kernel/LoadingScreen.h"

DESCRIBE(StoryPointProgressUI, BASE(UIPopupBase), REQUIRED(Slider_), REQUIRED(ProgressNumberText_), REQUIRED(ObjectiveText_),
    MEMBER(SliderSpeed_), MEMBER(WaitToHide_))

void StoryPointProgressUI::Show() {
    mWaited = 0;
    UIPopupBase::Show();
}

void StoryPointProgressUI::SetupBar(int totalPoints) {
    mTotalPoints = totalPoints;
    Slider_->highest = float(totalPoints);
}

void StoryPointProgressUI::SetObjective(const Text& objective) { ObjectiveText_->text = objective; }

void StoryPointProgressUI::UpdateProgress(int currentPoints) {
    Slider_->setQuietly(float(mCurrentPoints));
    mCurrentPoints = currentPoints;
    ProgressNumberText_->text = std::to_string(currentPoints) + "/" + std::to_string(mTotalPoints);
}

void StoryPointProgressUI::Step(float seconds) {
    if (!IsVisible() || LoadingScreen::IsCovering()) return;
    float value = Slider_->value();
    approach(value, float(mCurrentPoints), seconds * SliderSpeed_, 0.01f);
    Slider_->setQuietly(value);
    if (value > float(mCurrentPoints) - 0.5f && (mWaited += seconds) > WaitToHide_) Hide();
}
