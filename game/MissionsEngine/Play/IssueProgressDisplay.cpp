#include "game/MissionsEngine/Play/IssueProgressDisplay.h"
#include "engine/core/Describe.h"
#include "engine/space/Cutout.h"
#include "game/MissionsEngine/Play/MissionController.h"
#include "game/nas/data/LearningManager.h"
#include "game/ui/UIPopupCollection.h"
#include "game/ui/VelmoUIManager.h"
#include "game/world/TraversalUIView.h"
#include "game/world/view/StoryPointProgressUI.h"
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

struct Way {
    int points = 0, all = 0;
    std::string objective;
};

Way wayToHeroAction() {
    auto words = NAS::LearningManager::Get();
    if (!words) return {};
    auto hero = MissionController::Get()->ActiveHeroId();
    int needed = words->GetHeroActionUnlockThreshold(hero), progress = std::min(words->GetHeroActionUnlockProgress(hero), needed);
    auto name = words->GetHeroActionToUnlock(hero);
    return {progress, needed, progress < needed ? "Soon: " + name : name + "! Try it."};
}

Way wayOn() {                                  // of a story, or of who only walks about
    auto missions = MissionController::Get();
    if (missions->IsSandboxModeOn()) return wayToHeroAction();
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
        mCurrentStoryPointTraversalValue = wayOn().points;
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
    auto way = wayToHeroAction();
    slider->AnimateSlider(way.points, std::min(mCurrentStoryPointTraversalValue, way.all), way.all);
    slider->SetHero(hero);
    mCurrentStoryPointTraversalValue = way.points;
    slider->SetObjective(way.objective);
    if (words->CheckHeroActionUnlock(hero)) slider->Celebrate();
}

// A street that has all its events in itself has no bar over it.
void IssueProgressDisplay::ShowWhatWasWon() {
    auto popup = FindPopup<StoryPointProgressUI>(EnumName(StoryPointProgressUI::Id));
    auto way = wayOn();
    if (!popup || way.points <= mCurrentStoryPointTraversalValue) return;
    popup->SetupBar(way.all);
    popup->SetObjective(way.objective);
    popup->UpdateProgress(mCurrentStoryPointTraversalValue);
    popup->UpdateProgress(way.points);
    popup->Show();
}

void IssueProgressDisplay::ShowProgressPopUp(EventExitResult lastExitResult) {
    auto saves = UserSaveDataManager::Get();
    auto& hasBeenTold = saves->ActiveProfile().FirstEventCompleted;
    if (lastExitResult != EventExitResult::Success) return;
    if (MissionController::Get()->IsNewNAS()) return ShowWhatWasWon();
    if (MissionController::Get()->IsSandboxModeOn() || hasBeenTold) return;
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
