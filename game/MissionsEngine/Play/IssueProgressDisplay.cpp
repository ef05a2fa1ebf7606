#include "game/MissionsEngine/Play/IssueProgressDisplay.h"
#include "engine/core/Describe.h"
#include "engine/space/Cutout.h"
#include "game/MissionsEngine/Play/MissionController.h"
#include "game/nas/data/LearningManager.h"
#include "game/ui/UIPopupCollection.h"
#include "game/ui/VelmoUIManager.h"
#include "game/world/TraversalUIView.h"
#include "game/world/view/EventFaces.h"
#include "game/world/view/StoryPointProgressUI.h"
#include <algorithm>

namespace Tarnwick::MissionSystem {

DESCRIBE(IssueProgressDisplay)

namespace {

Ref<VelmoTraversalScreen> screenOfCity() {
    auto view = VelmoUIManager::ActiveOverlayView();
    return view ? view->GetScreen(TraversalViewScreens::TraversalDefault).as<VelmoTraversalScreen>() : nullptr;
}

struct Progress {
    int points = 0, needed = 0;
    std::string objective;
};

Progress heroActionProgress() {
    auto words = NAS::LearningManager::Get();
    auto hero = MissionController::Get()->ActiveHeroId();
    int needed = words->GetHeroActionUnlockThreshold(hero), progress = std::min(words->GetHeroActionUnlockProgress(hero), needed);
    auto name = words->GetHeroActionToUnlock(hero);
    return {progress, needed, progress < needed ? "Soon: " + name : name + "! Try it."};
}

Progress currentProgress() {                   // progress of the act; in free roam, progress towards the hero's next special action
    auto missions = MissionController::Get();
    if (missions->IsSandboxModeOn()) return heroActionProgress();
    auto& progress = missions->MissionTracker();
    return {progress.CurrentStoryPoints(), progress.MaximumStoryPoints(), "Your story grows."};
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
        mCurrentStoryPointTraversalValue = currentProgress().points;
        return;
    }
    bool isOver = missions->IsStayingInCity();
    if (missions->IsSandboxModeOn() && !isOver) return ShowHeroAction(*screen);
    auto slider = screen->GameProgressSlider();
    if (mExplanation || !slider) return;
    auto& progress = missions->MissionTracker();
    int points = isOver ? progress.MaximumStoryPoints() : progress.CurrentStoryPoints();
    bool isFirstPart = !isOver && !progress.Act().AlterEgoEvenCompleted, isFull = points >= progress.MaximumStoryPoints();
    SetSliderIcons(*slider);
    slider->SetProgressionType(isFirstPart);
    slider->SetObjective(isOver             ? "What else could you say?"
            : progress.Act().IsActCompleted ? "You did it!"
            : !isFull                       ? "Who needs a hand?"
            : isFirstPart                   ? "Now in everyday clothes!"
                                            : "Now for the big one!");
    slider->AnimateSlider(points, mCurrentStoryPointTraversalValue, progress.MaximumStoryPoints());
    if (isFirstPart && isFull) slider->PulseAlterEgoQuest();
    mCurrentStoryPointTraversalValue = points;
}

// The progress bar has pictures of the two special events that the player reaches by collecting points: the alter ego's face, and the sign
// that also stands above the act's last event.
void IssueProgressDisplay::SetSliderIcons(GameProgressSlider& slider) {
    NAS::EventData last;
    last.MissionEventType = MissionEventType::StoryBeat;
    auto sign = EventMarkerManager::SignOf(last);
    if (auto icon = sign ? sign->find("Icon") : nullptr) slider.SetStoryIconSprite(icon->get<Cutout>()->drawing);
    slider.SetAlterEgoFace(SpecialEventFace(MissionEventType::AlterEgo));
}

void IssueProgressDisplay::ShowHeroAction(VelmoTraversalScreen& screen) {
    screen.HideGameProgressSlider();
    screen.ShowHeroUnlockSlider();
    auto words = NAS::LearningManager::Get();
    auto slider = screen.HeroActionUnlockSlider();
    if (!slider) return;
    auto hero = MissionController::Get()->ActiveHeroId();
    auto progress = heroActionProgress();
    slider->AnimateSlider(progress.points, std::min(mCurrentStoryPointTraversalValue, progress.needed), progress.needed);
    slider->SetHero(hero);
    mCurrentStoryPointTraversalValue = progress.points;
    slider->SetObjective(progress.objective);
    if (words->CheckHeroActionUnlock(hero)) slider->Celebrate();
}

// If events are played in the street itself, there is no progress bar. So a popup shows the progress.
void IssueProgressDisplay::ShowGainedPoints() {
    auto popup = FindPopup<StoryPointProgressUI>(EnumName(StoryPointProgressUI::Id));
    auto progress = currentProgress();
    if (!popup || progress.points <= mCurrentStoryPointTraversalValue) return;
    popup->SetupBar(progress.needed);
    popup->SetObjective(progress.objective);
    popup->UpdateProgress(mCurrentStoryPointTraversalValue);
    popup->UpdateProgress(progress.points);
    popup->Show();
}

void IssueProgressDisplay::ShowProgressPopUp(EventExitResult lastExitResult) {
    auto saves = UserSaveDataManager::Get();
    auto& isBarExplained = saves->ActiveProfile().FirstEventCompleted;
    if (lastExitResult != EventExitResult::Success) return;
    if (MissionController::Get()->IsNewNAS()) return ShowGainedPoints();
    if (MissionController::Get()->IsSandboxModeOn() || isBarExplained) return;
    mExplanation = FindPopup(TraversalViewPopups::ProgressOnboarding);
    if (mExplanation) {
        mExplanation->OnClose.add(this, &IssueProgressDisplay::ProgressOnboarding_Close);
        mExplanation->Show();
        if (auto screen = screenOfCity()) screen->HideGameProgressSlider();
    }
    isBarExplained = true;
    saves->Save();
}

void IssueProgressDisplay::ProgressOnboarding_Close(Ref<UIPopupBase> popup) {
    popup->OnClose.remove(this, &IssueProgressDisplay::ProgressOnboarding_Close);
    mExplanation = nullptr;
    if (auto screen = screenOfCity()) screen->ShowGameProgressSlider();
    UpdateStoryPointProgress();
}

}
