#include "game/onboarding/main_tutorial/FirstSteps.h"
#include "engine/core/Describe.h"
#include "engine/system/Preferences.h"
#include "game/MissionsEngine/HeroSettingsManager.h"
#include "game/MissionsEngine/Play/MissionController.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/kernel/GameContextManager.h"
#include "game/kernel/IAnalytics.h"
#include "game/kernel/Manager.h"
#include "game/minigames/words/WordGameConfirmPopUp.h"
#include "game/minigames/words/WordGameDictionaryUI.h"
#include "game/minigames/words/WordGameMainUI.h"
#include "game/minigames/words/WordGameUI.h"
#include "game/nas/controller/NASController.h"
#include "game/onboarding/Guide/Pointing.h"
#include "game/onboarding/pac_tutorial/VAROraCoreGameOnBoarding.h"
#include "game/ui/UIPopupCollection.h"
#include "game/ui/UIWidgetCollection.h"
#include "game/ui/VelmoUIManager.h"
#include "game/world/player/VelmoPlayerController.h"
#include "game/world/tokens/TokenManager.h"
#include "game/world/view/RadarManager.h"
#include "game/world/view/StartEventWidget.h"

namespace Onboarding {

DESCRIBE(FirstSteps)
DESCRIBE(OnboardingContext)

using Tarnwick::MissionSystem::MissionController;
using Tarnwick::NAS::NASController;
using Tarnwick::NASPickACard::GamePlay::Narrate;
using Tarnwick::NASPickACard::GamePlay::NarratorLocation;
using Tarnwick::NASPickACard::GamePlay::Say;
using Tarnwick::PlayerController::VelmoPlayerController;

namespace {

constexpr auto resumesAt = "FirstSteps";       // the setting that remembers the second walk, should the game be closed on the way

Ref<OnboardingManager> tutorial() { return OnboardingManager::Get(); }
bool isRunning() { return tutorial() && tutorial()->IsOnboardingActive(); }
bool isSecondHalf() { return tutorial()->CurrentOnboardingProgress >= OnboardingProgress::SecondTraversal; }

Ref<Object> inView(std::string_view name) {
    auto views = VelmoUIManager::Get();
    auto view = views ? views->ActiveOverlayView() : nullptr;
    if (!view) return nullptr;
    for (auto& part : view->object().findAllBelow<Component>()) if (part->object().name == name) return &part->object();
    return nullptr;
}

Ref<Object> startButton() {
    auto views = VelmoUIManager::Get();
    auto view = views ? views->ActiveOverlayView().as<UIOverlayViewBase>() : nullptr;
    auto button = view ? view->WidgetsCollection().GetWidget<StartEventWidget>(Widgets::StartEventWidget) : nullptr;
    return button && button->object().isActive() ? Ref<Object>(&button->object()) : nullptr;
}

// What is said while the child builds the sentence that we have in mind. Others work as well.
struct Hint {
    OnboardingProgress event;
    std::string_view chosen;                   // a part of its id is enough
    const char* dialog;
};
constexpr Hint hints[] = {
    {OnboardingProgress::FirstEvent, "THIEF", "FirstSteps_Grab"},
    {OnboardingProgress::FirstEvent, "Grab", "FirstSteps_How"},
    {OnboardingProgress::SecondEventPreDazeState, "TRASHCAN", "FirstSteps_Pillows"},
    {OnboardingProgress::SecondEventPreDazeState, "Throw", "FirstSteps_AnyHow"},
    {OnboardingProgress::SecondEventPreDazeState, "AtWhom", "FirstSteps_AtWhom"},
    {OnboardingProgress::SecondEventPostDazeState, "Dazed", "FirstSteps_Bedtime"},
};

void lookAt(Ref<Object> what) { if (auto pointing = manager<Pointing>(); pointing && what) pointing->waits = 0, pointing->Look(what); }
void stopPointing() { if (auto pointing = manager<Pointing>()) pointing->Off(); }

}

bool FirstSteps::IsFirstEvent() { return isRunning() && tutorial()->CurrentOnboardingProgress == OnboardingProgress::FirstEvent; }
std::string FirstSteps::EventOfWalk() { return isSecondHalf() ? "O_001_B" : "O_001_A"; }

void FirstSteps::Created() {
    VelmoSingleton::Created();
    NASController::OnCompleteIntroTheater.add(this, &FirstSteps::BeginEvent);
    NASController::OnSuccessCondition.add(this, &FirstSteps::NoteResult);
    NASController::OnStartWordGame.add(this, &FirstSteps::NoteWordGame);
    NASController::OnSelectObject.add(this, &FirstSteps::Remark);
    NASController::OnActionSelected.add(this, &FirstSteps::Remark);
    NASController::OnSelectTarget.add(this, &FirstSteps::NoteTarget);
    NASController::OnCompleteRunningTheater.add(this, &FirstSteps::NoteTurn);
    TokenManager::OnPickUpFirstToken.add(this, &FirstSteps::FindCoin);
    DictionaryScreen::OnOnboardingInitialised.add(this, &FirstSteps::EnterShop);
    WordGameCategoryButton::OnTapAbilityButton.add(this, &FirstSteps::PickShelf);
    WordGameConfirmPopUp::OnTapPurchaseWord.add(this, &FirstSteps::BuyWord);
    WordGameDictionaryUI::OnShow.add(this, &FirstSteps::OpenMyWords);
    WordGameDictionaryUI::OnHide.add(this, &FirstSteps::CloseMyWords);
}

// The missions leave it to us where the tutorial's events lead, and only those.
void FirstSteps::Step(float) {
    if (isRunning() == mListens) return;
    mListens = isRunning();
    MissionController::OnCompleteActiveEvent.removeAll(this);
    if (mListens) MissionController::OnCompleteActiveEvent.add(this, &FirstSteps::EndEvent);
}

// ---- the walks

void FirstSteps::BeginWalk() {
    stopRoutines();
    if (auto city = VelmoTraversalScreen::Current()) city->HideDictionaryButton();         // one thing after the other
    start(GuideWalk());
    auto audio = GameAudio();
    if (audio && !isSecondHalf()) audio->PlayOnBoardingAudio(GameSFX::OnBoarding::START, {});
}

Routine FirstSteps::GuideWalk() {
    bool isFirst = !isSecondHalf();
    tutorial()->CurrentOnboardingType = OnboardingEventUniqueID::Traversal;
    constexpr double arrival = 1.6;            // the hero lands, and the loading page goes
    co_await seconds(arrival);
    co_await Say(isFirst ? "FirstSteps_Walk" : "FirstSteps_WalkOn", NarratorLocation::Left_Bottom);
    auto hero = VelmoPlayerController::Get();
    auto markers = Tarnwick::MissionSystem::EventMarkerManager::Get();
    auto marker = markers && markers->EventsParent_ ? markers->EventsParent_->findBelow<Tarnwick::MissionSystem::EventMarker>() : nullptr;
    auto pointing = manager<Pointing>();
    if (!hero || !marker || !pointing) co_return;
    // A finger on the ground, over there.
    pointing->waits = 0;
    pointing->Hold(&marker->object());
    Vector3 from = hero->GetPosition();
    auto hasMoved = [=] { return !hero || (hero->GetPosition() - from).length() > 2.5f; };
    co_await until(hasMoved);
    if (auto radar = RadarManager::Get(); radar && isFirst) lookAt(&radar->object());
    constexpr double look = 4;
    if (isFirst) co_await seconds(look);
    if (auto knob = inView("JoystickBase"); knob && isFirst) {
        lookAt(knob);
        Narrate("FirstSteps_Knob", {.isAside = true});
        co_await seconds(look);
    }
    stopPointing();
    while (true) {
        auto isThere = [] { return bool(startButton()); };
        co_await until(isThere);
        if (pointing) pointing->Tap(startButton());
        auto hasLeft = [] { return !startButton(); };
        co_await until(hasLeft);
        stopPointing();
    }
}

void FirstSteps::LeaveWalk(EnumName nextMode) {
    stopRoutines();
    stopPointing();
    if (nextMode == GameContextId::FrontEnd && isRunning()) Finish();
}

void FirstSteps::TakeHero() {
    auto heroes = HeroSettingsManager::Get();
    if (mOwnHero.empty()) mOwnHero = heroes->GetActiveHeroID();
    heroes->SetHero(HeroSettingsManager::DefaultHeroID);
}

void FirstSteps::Finish() {
    if (!mOwnHero.empty()) HeroSettingsManager::Get()->SetHero(std::exchange(mOwnHero, ""));
    tutorial()->CompleteOnboarding();
    preferences().set(resumesAt, 0);
}

// ---- the events

void FirstSteps::BeginEvent() {
    if (!isRunning()) return;
    auto& progress = tutorial()->CurrentOnboardingProgress;
    progress = isSecondHalf() ? OnboardingProgress::SecondEventPreDazeState : OnboardingProgress::FirstEvent;
    tutorial()->CurrentOnboardingType = OnboardingEventUniqueID::NAS;
    tutorial()->EventID = EventOfWalk();
    ReportEvent("Onboarding_" + tutorial()->EventID + "_Started");
    mIsWon = false;
    stopRoutines();
    start(GuideSentence());
}

// How sentences are made, the screen's own hand shows; it goes on when we are done.
Routine FirstSteps::GuideSentence() {
    auto pointing = manager<Pointing>();
    if (!pointing) co_return;
    auto word = pointing->target, place = pointing->to;
    if (isSecondHalf()) {
        co_await Say("FirstSteps_Throw", NarratorLocation::Left_Middle);
    } else {
        lookAt(inView("ObjectiveText"));
        co_await Say("FirstSteps_Goal", NarratorLocation::Left_Middle);
        if (auto list = inView("ObjectivesButton")) {
            lookAt(list);
            co_await Say("FirstSteps_List", NarratorLocation::Left_Middle);
        }
        lookAt(inView("TurnCounter"));
        co_await Say("FirstSteps_Turns", NarratorLocation::Left_Middle);
        ReportEvent("Onboarding_O_001_A_Objectives_Complete");
    }
    if (pointing && word && place) pointing->Drag(word, place);
    else stopPointing();
}

void FirstSteps::Remark(std::string chosen) {
    if (!isRunning()) return;
    for (auto& hint : hints)
        if (hint.event == tutorial()->CurrentOnboardingProgress && chosen.find(hint.chosen) != chosen.npos)
            return Narrate(hint.dialog, {.isAside = true});
}

void FirstSteps::NoteTarget(std::string verb) { if (verb == "Throw") Remark("AtWhom"); }

void FirstSteps::NoteTurn(bool) {
    auto event = NASController::Get();
    if (!isRunning() || !isSecondHalf() || !event || !event->CheckObjectHasState("Dazed", "HENCHMAN_ONBOARDING_1")) return;
    tutorial()->CurrentOnboardingProgress = OnboardingProgress::SecondEventPostDazeState;
    Remark("Dazed");
}

// Its own hand shows where the first word goes.
void FirstSteps::NoteWordGame() {
    if (!IsFirstEvent()) return;
    OnboardingManager::OnOnboardingWordGameStart();
    Narrate("FirstSteps_Match", {.location = NarratorLocation::Left_Bottom});
}

void FirstSteps::EndEvent() {
    stopRoutines();
    bool isOver = isSecondHalf() && mIsWon;
    tutorial()->CurrentOnboardingType = OnboardingEventUniqueID::Traversal;
    if (isOver) {
        Finish();
    } else {
        tutorial()->CurrentOnboardingProgress = isSecondHalf() || mIsWon ? OnboardingProgress::SecondTraversal
                                                                         : OnboardingProgress::FirstTraversal;
        preferences().set(resumesAt, int(isSecondHalf()));
        preferences().save();                  // the plug may be pulled while the street loads
    }
    GameContextManager::Get()->ChangeContext(isOver ? GameContextId::FrontEnd : GameContextId::OnboardingTraversal);
}

// ---- the first coin

void FirstSteps::FindCoin() {
    if (tutorial()->WordUnlockOnboardingState() != OnboardingWordUnlockState::Done) start(GuideToWord());
}

Routine FirstSteps::GuideToWord() {
    auto hero = VelmoPlayerController::Get();
    if (hero) hero->PauseWithDelay();
    constexpr double flight = 1.2;             // of the coin
    co_await seconds(flight);
    auto button = inView("TokenButton");       // none when an event has begun meanwhile
    if (button) {
        lookAt(button);
        co_await Say("FirstSteps_Coin", NarratorLocation::Left_Bottom);
    }
    if (hero) hero->Resume();
    auto pointing = manager<Pointing>();
    if (!pointing || !button) co_return;
    pointing->Tap(button);
    constexpr double enough = 12;
    co_await seconds(enough);
    if (pointing && pointing->target == button) pointing->Off();
}

// Where words belong, the word game's own hand shows. Nothing waits for us, so whoever leaves, or closes the game, may come back any time.
void FirstSteps::EnterShop() {
    tutorial()->SetWordUnlockOnboardingState(OnboardingWordUnlockState::AbilitySelect);
    if (!mKnowsShop) Narrate("FirstSteps_Shelf", {.location = NarratorLocation::Left_Bottom});
}

void FirstSteps::PickShelf() {
    if (tutorial()->WordUnlockOnboardingState() != OnboardingWordUnlockState::AbilitySelect) return;
    tutorial()->SetWordUnlockOnboardingState(OnboardingWordUnlockState::WordSelect);
    if (!std::exchange(mKnowsShop, true)) Narrate("FirstSteps_Word", {.location = NarratorLocation::Left_Bottom});
}

void FirstSteps::BuyWord() {
    if (tutorial()->WordUnlockOnboardingState() == OnboardingWordUnlockState::Done) return;
    tutorial()->SetWordUnlockOnboardingState(OnboardingWordUnlockState::PowerWordCollection);
    start(ExplainMyWords());
}

// Where the first word is kept: once it was admired.
Routine FirstSteps::ExplainMyWords() {
    auto won = FindPopup(WordGameUIViewPopups::WordUnlock);
    auto isAdmired = [won] { return !won || !won->IsVisible(); };
    co_await until(isAdmired);
    if (!won || tutorial()->WordUnlockOnboardingState() != OnboardingWordUnlockState::PowerWordCollection) co_return;
    Narrate("FirstSteps_MyWords", {.location = NarratorLocation::Left_Bottom, .isAside = true});
    if (auto pointing = manager<Pointing>()) pointing->waits = 0, pointing->Tap(inView("MyPowerWordsButton"));
}

// There it lies. After a look at it the hand leads back, and from the shop to the street.
void FirstSteps::OpenMyWords() {
    constexpr float look = 6;
    if (tutorial()->WordUnlockOnboardingState() == OnboardingWordUnlockState::PowerWordCollection) start(PointAtWayOut(look));
}

void FirstSteps::CloseMyWords() {
    if (tutorial()->WordUnlockOnboardingState() != OnboardingWordUnlockState::PowerWordCollection) return;
    tutorial()->SetWordUnlockOnboardingState(OnboardingWordUnlockState::BackToExit);
    Narrate("FirstSteps_ToStreet", {.location = NarratorLocation::Left_Bottom, .isAside = true});
    start(PointAtWayOut(0.1f));
}

Routine FirstSteps::PointAtWayOut(float after) {
    auto state = tutorial()->WordUnlockOnboardingState();
    co_await seconds(after);
    auto pointing = manager<Pointing>();
    if (!pointing || tutorial()->WordUnlockOnboardingState() != state) co_return;
    pointing->waits = 0;
    pointing->Tap(inView("BackButton"));
}

// ---- the mode

Routine OnboardingContext::OnEnterContextIEnu() {
    auto& progress = tutorial()->CurrentOnboardingProgress;
    bool isNew = progress == OnboardingProgress::FirstTraversal;
    if (isNew && preferences().number(resumesAt)) progress = OnboardingProgress::SecondTraversal;
    if (auto steps = FirstSteps::Get()) steps->TakeHero();
    MissionController::Get()->SetupOnboarding(FirstSteps::EventOfWalk());
    co_await ExploreContext::OnEnterContextIEnu();
    if (auto steps = FirstSteps::Get()) steps->BeginWalk();
}

Routine OnboardingContext::OnExitContextIEnu(EnumName nextContext) {
    if (auto steps = FirstSteps::Get()) steps->LeaveWalk(nextContext);
    co_await ExploreContext::OnExitContextIEnu(nextContext);
}

}
