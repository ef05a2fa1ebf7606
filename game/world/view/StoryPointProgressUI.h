// A popup with the story's progress, for streets without a progress bar. It appears after a won event, fills its bar, and closes by itself.
#pragma once
#include "game/ui/UIPopupBase.h"

namespace engine { class Label; class Slider; }

class StoryPointProgressUI : public UIPopupBase {
public:
    static constexpr auto Id = "StoryPointProgressPopUp";
    void Show() override;
    void SetupBar(int totalPoints);
    void SetObjective(const Text& objective);  // sets the text that says what the points are for
    void UpdateProgress(int currentPoints);    // moves the bar from its previous value to `currentPoints`

private:
    void Step(float seconds) override;
    Ref<Slider> Slider_;
    Ref<Label> ProgressNumberText_, ObjectiveText_;
    float SliderSpeed_ = 1;
    float WaitToHide_ = 2;                     // seconds until the popup closes, after the bar has nearly reached its value
    int mCurrentPoints = 0, mTotalPoints = 0;
    float mWaited = 0;
    DESCRIBED(StoryPointProgressUI);
};
