// Shows over the city how far the story has come; in free roam, how far the hero is from an own action.
#pragma once
#include "game/MissionsEngine/MissionEvents.h"
#include "game/ui/UIPopupBase.h"
#include "game/world/view/VelmoTraversalScreen.h"

namespace Tarnwick::MissionSystem {

class IssueProgressDisplay : public Component {
public:
    void UpdateStoryPointProgress();           // moves on from what it showed last
    void ShowProgressPopUp(EventExitResult lastExitResult);    // tells what it means, once, after the first event that was won
    void StartFromEmpty() { mCurrentStoryPointTraversalValue = 0; }

private:
    static void ShowWhoWaits(GameProgressSlider&);
    void ShowHeroAction(VelmoTraversalScreen& screen);
    void ShowWhatWasWon();
    void ProgressOnboarding_Close(Ref<UIPopupBase> popup);

    int mCurrentStoryPointTraversalValue = 0;
    Ref<UIPopupBase> mExplanation;             // while it is open
    DESCRIBED(IssueProgressDisplay);
};

}
