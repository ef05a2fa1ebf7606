#include "game/MissionsEngine/Play/IssueProgressDisplay.h"
#include "engine/core/Describe.h"
#include "engine/space/Cutout.h"
#include "game/MissionsEngine/Play/MissionController.h"
#include "game/nas/data/LearningManager.h"
#include "game/ui/UIPopupCollection.h"
#include "game/ui/VelmoUIManager.h"
#include "game/world/TraversalUIView.h"
#include "game/world/view/WhoWaits.h"
#include <algorithm>

namespace Tarnwick::MissionSystem {

DESCRIBE(IssueProgressDisplay)

namespace {

Ref<VelmoTraversalScreen> screenOfCity() {
    auto views = VelmoUIManager::Get();
    auto view = views ? views->ActiveOverlayView() : nullptr;
    return view ? view->GetScreen(TraversalViewScreens::TraversalDefault).as<VelmoTraversalScreen>() : nullptr;
}

}

void IssueProgressDisplay::UpdateStoryPointProgress() {
    auto screen = screenOfCity();
    auto missions = MissionController::Get();
    if (!screen || !missions->HasStory()) return;
    if (missions->IsNewNAS()) {
        screen->HideGameProgressSlider();
        screen->HideHeroUnlockSlider();
        screen->HideDictionaryButton();
        return;
    }
    bool isOver = missions->IsStaying();
    if (missions->IsSandboxModeOn() && !isOver) return ShowHeroAction(*screen);
    auto slider = screen->GameProgressSlider();
    if (mExplanation || !slider) return;
    auto& progress = missions->MissionTracker();
    int points = isOver ? progress.MaximumStoryPoints() : progress.CurrentStoryPoints();
    bool isFirstPart = !isOver && !progress.Act().AlterEgoEvenCompleted, isFull = points >= progress.MaximumStoryPoints();
    ShowWhoWaits(*slider);
    slider->SetProgressionType(isFirstPart);
    slider->SetObjective(isOver             ? "What else could you say?"
            : progress.Act().IsActCompleted ? "You did it!"
            : !isFull                       ? "Who needs a hand?"
            : isFirstPart                   ? "Now without the cape!"
                                            : "Now for the big one!");
    slider->AnimateSlider(points, mCurrentStoryPointTraversalValue, progress.MaximumStoryPoints());
    if (isFirstPart && isFull) slider->PulseAlterEgoQuest();
    mCurrentStoryPointTraversalValue = points;
}

// The hero without a cape, and then the sign of the story's last event: so one sees for whom one collects.
void IssueProgressDisplay::ShowWhoWaits(GameProgressSlider& slider) {
    NAS::EventData last;
    last.MissionEventType = MissionEventType::StoryBeat;
    auto sign = EventMarkerManager::SignOf(last);
    if (auto icon = sign ? sign->find("Icon") : nullptr) slider.SetStoryIconSprite(icon->get<Cutout>()->drawing);
    slider.SetAlterEgoFace(FaceOfWhoWaits(MissionEventType::AlterEgo));
}

void IssueProgressDisplay::ShowHeroAction(VelmoTraversalScreen& screen) {
    screen.HideGameProgressSlider();
    screen.ShowHeroUnlockSlider();
    auto words = NAS::LearningManager::Get();
    auto slider = screen.HeroActionUnlockSlider();
    if (!words || !slider) return;
    auto hero = MissionController::Get()->ActiveHeroId();
    int needed = words->GetHeroActionUnlockThreshold(hero), progress = std::min(words->GetHeroActionUnlockProgress(hero), needed);
    slider->AnimateSlider(progress, std::min(mCurrentStoryPointTraversalValue, needed), needed);
    slider->SetHero(hero);
    mCurrentStoryPointTraversalValue = progress;
    auto name = words->GetHeroActionToUnlock(hero);
    slider->SetObjective(progress < needed ? "Soon: " + name : name + "! Try it.");
    if (words->CheckHeroActionUnlock(hero)) slider->Celebrate();
}

void IssueProgressDisplay::ShowProgressPopUp(EventExitResult lastExitResult) {
    auto saves = UserSaveDataManager::Get();
    auto& hasBeenTold = saves->ActiveProfile().FirstEventCompleted;
    if (MissionController::Get()->IsSandboxModeOn() || hasBeenTold || lastExitResult != EventExitResult::Success) return;
    mExplanation = FindPopup(TraversalViewPopups::ProgressOnboarding);
    if (mExplanation) {
        mExplanation->OnClose.add(this, &IssueProgressDisplay::ProgressOnboarding_Close);
        mExplanation->Show();
        if (auto screen = screenOfCity()) screen->HideGameProgressSlider();
    }
    hasBeenTold = true;
    saves->Save();
}

void IssueProgressDisplay::ProgressOnboarding_Close(Ref<UIPopupBase> popup) {
    popup->OnClose.remove(this, &IssueProgressDisplay::ProgressOnboarding_Close);
    mExplanation = nullptr;
    if (auto screen = screenOfCity()) screen->ShowGameProgressSlider();
    UpdateStoryPointProgress();
}

}
