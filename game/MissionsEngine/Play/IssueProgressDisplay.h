// Shows the progress of the current act on the screen of the city. In free roam (a walk through the city without a story), shows the
// progress towards the hero's next special action.
#pragma once
#include "game/MissionsEngine/MissionEvents.h"
#include "game/ui/UIPopupBase.h"
#include "game/world/view/VelmoTraversalScreen.h"

namespace Tarnwick::MissionSystem {

class IssueProgressDisplay : public Component {
public:
    void UpdateStoryPointProgress();           // moves the progress bar from the last value to the current one
    // Explains the progress bar once, after the first event that was won. In streets without a progress bar, shows the progress after
    // each event that gave the player points.
    void ShowProgressPopUp(EventExitResult lastExitResult);
    void StartFromEmpty() { mCurrentStoryPointTraversalValue = 0; }

private:
    static void SetSliderIcons(GameProgressSlider&);
    void ShowHeroAction(VelmoTraversalScreen& screen);
    void ShowGainedPoints();
    void ProgressOnboarding_Close(Ref<UIPopupBase> popup);

    int mCurrentStoryPointTraversalValue = 0;
    Ref<UIPopupBase> mExplanation;             // the popup that explains the progress bar; null unless it is open
    DESCRIBED(IssueProgressDisplay);
};

}
