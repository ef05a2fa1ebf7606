// How far the hero has come, in a street that has no bar over it: it comes up when something was won, fills, and goes by itself.
#pragma once
#include "game/ui/UIPopupBase.h"

namespace engine { class Label; class Slider; }

class StoryPointProgressUI : public UIPopupBase {
public:
    static constexpr auto Id = "StoryPointProgressPopUp";
    EnumName GetPopupId() const override { return EnumName(Id); }
    void Show() override;
    void SetupBar(int totalPoints);
    void SetObjective(const Text& objective);  // what they are for
    void UpdateProgress(int currentPoints);    // the bar goes there from where it was told to go before

private:
    void Step(float seconds) override;
    Ref<Slider> Slider_;
    Ref<Label> ProgressNumberText_, ObjectiveText_;
    float SliderSpeed_ = 1;
    float WaitToHide_ = 2;                     // seconds, once the bar is as good as there
    int mCurrentPoints = 0, mTotalPoints = 0;
    float mWaited = 0;
    DESCRIBED(StoryPointProgressUI);
};
