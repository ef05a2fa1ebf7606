// What the tutorial makes of what happens in the game. It hears of everything only while it has something to explain.
#include "engine/system/Preferences.h"
#include "game/MissionsEngine/Play/MissionController.h"
#include "game/kernel/GameContextManager.h"
#include "game/kernel/IAnalytics.h"
#include "game/minigames/synonyms/WordMiniGameUI.h"
#include "game/minigames/words/WordGameConfirmPopUp.h"
#include "game/minigames/words/WordGameDictionaryUI.h"
#include "game/minigames/words/WordGameMainUI.h"
#include "game/minigames/words/WordGameUI.h"
#include "game/nas/controller/NASController.h"
#include "game/nas/data/LearningManager.h"
#include "game/nas/ui/NASObjectiveUI.h"
#include "game/onboarding/main_tutorial/OnboardingMainGameTraversalEvent.h"
#include "game/onboarding/main_tutorial/OnboardingNASEvent.h"
#include "game/onboarding/main_tutorial/OnboardingTraversalEvent.h"
#include "game/onboarding/main_tutorial/OnboardingWordUnlockEvent.h"
#include "game/world/player/VelmoPlayerController.h"
#include "game/world/tokens/TokenManager.h"
#include "game/world/view/VelmoTraversalScreen.h"

namespace Onboarding {

using Tarnwick::MissionSystem::MissionController;
using Tarnwick::NAS::NASController;
using Tarnwick::NAS::NASObjectiveUI;
using Tarnwick::PlayerController::VelmoPlayerController;
using Sentence = OnboardingNASEventStateIDs;
using Word = OnboardingWordUnlockEventStateIDs;
using WordState = OnboardingWordUnlockState;
using enum OnboardingProgress;

namespace {

template<class T> void go(typename T::States state) { if (auto event = T::Get()) event->ChangeState(state); }
constexpr auto say = go<OnboardingNASEvent>;
void explain(Word state) {
    if (auto shop = OnboardingWordUnlockEvent::Get(); shop && shop->IsActive()) shop->ChangeState(state);
}

bool isAt(Sentence state) {
    auto event = OnboardingNASEvent::Get();
    return event && event->CurrentState() == state;
}

// One handler of each: it may be asked for twice.
struct Listening {
    OnboardingManager* tutorial;
    bool isOn;
    template<class E, class H> void to(E& event, H handler) const {
        event.remove(tutorial, handler);
        if (isOn) event.add(tutorial, handler);
    }
};

}

void OnboardingManager::ListenToFirstPlay(bool isOn) {
    Listening listen{this, isOn};
    listen.to(VelmoPlayerController::OnHitTrigger, &OnboardingManager::CharacterCollisionWithOnboardingTrigger);
    listen.to(NASController::OnNASEventStarted, &OnboardingManager::LogAnalytics);
    listen.to(NASController::OnCompleteIntroTheater, &OnboardingManager::TraversalToNASOnboarding);
    listen.to(NASObjectiveUI::CloseObjectiveTab, &OnboardingManager::CloseObjectiveOnboarding);
    listen.to(NASObjectiveUI::TurnCounterOnboardingListener, &OnboardingManager::TurnCounterOnboarding);
    listen.to(NASController::OnSelectObject, &OnboardingManager::SelectObjectOnboarding);
    listen.to(NASController::OnActionSelected, &OnboardingManager::VerbSelectedOnboarding);
    listen.to(NASController::OnAdverbSelected, &OnboardingManager::AdverbSelectedOnboarding);
    listen.to(NASController::OnSelectTarget, &OnboardingManager::TargetSelectOnboarding);
    listen.to(NASController::OnStartWordGame, &OnboardingManager::StartWordGameOnboarding);
    listen.to(WordMiniGameButtonDrag::OnWordDragStart, &OnboardingManager::WordGameWordSelectedOnboarding);
    listen.to(NASController::OnCompleteRunningTheater, &OnboardingManager::DazeMercOnboarding);
    listen.to(NASController::OnSuccessCondition, &OnboardingManager::NoteResult);
    listen.to(MissionController::OnCompleteActiveEvent, &OnboardingManager::NASCompleteOnboarding);
}

void OnboardingManager::ListenToWordUnlock(bool isOn) {
    Listening listen{this, isOn};
    listen.to(TokenManager::OnPickUpFirstToken, &OnboardingManager::WordUnlockPickupOnboarding);
    listen.to(VelmoTraversalScreen::OnTapTokenButton, &OnboardingManager::HideTokenOnboarding);
    listen.to(DictionaryScreen::OnOnboardingInitialised, &OnboardingManager::AssignWordUnlockEvent);
    listen.to(WordGameCategoryButton::OnTapAbilityButton, &OnboardingManager::PowerWordTapOnboarding);
    listen.to(WordGameMainUI::PowerWordDragOnboardingListener, &OnboardingManager::PowerWordDragOnboarding);
    listen.to(WordGameMainUI::OnDragWord, &OnboardingManager::HideWordUnlockOnboarding);
    listen.to(WordGameConfirmPopUp::OnShow, &OnboardingManager::AcquireWordOnboarding);
    listen.to(WordGameConfirmPopUp::OnTapPurchaseWord, &OnboardingManager::PowerWordCollectionOnboarding);
    listen.to(WordGameDictionaryUI::OnShow, &OnboardingManager::ExitPowerWordsCollection);
    listen.to(WordGameDictionaryUI::OnHide, &OnboardingManager::PressBackToExitWordUnlock);
    listen.to(WordGameUI::UnsubFromWordUnlockOnboardingListener, &OnboardingManager::CompleteWordUnlockOnboarding);
}

// ---- the walks

void OnboardingManager::AssignTraversalAndNASEvent(OnboardingEventUniqueID type) {
    CurrentOnboardingType = type;
    auto walk = OnboardingTraversalEvent::Get();
    auto sentences = OnboardingNASEvent::Get();
    if (!walk || !sentences) return;
    bool isWalk = type == OnboardingEventUniqueID::Traversal;
    isWalk ? sentences->DeActivate() : walk->DeActivate();     // it may have been left half way
    isWalk ? walk->Activate() : sentences->Activate();
}

void OnboardingManager::CharacterCollisionWithOnboardingTrigger(std::string tag) {
    auto walk = OnboardingTraversalEvent::Get();
    if (!walk || !walk->IsActive()) return;
    if (tag == "OnboardingTrigger") walk->OnCharacterReachedTrigger();
    if (tag == "OnboardingJoystickTrigger") walk->OnCharacterReachedJoystickTrigger();
}

void OnboardingManager::JoystickOnboarding() { go<OnboardingTraversalEvent>(OnboardingTraversalEventStateIDs::JoystickMove); }

// ---- the events

void OnboardingManager::LogAnalytics(std::string eventId) {
    if (eventId != "O_001_A" && eventId != "O_001_B") return;
    EventID = eventId;
    ReportEvent("Onboarding_" + eventId + "_Started");
}

void OnboardingManager::TraversalToNASOnboarding() {
    CurrentOnboardingProgress = IsSecondHalf() ? SecondEventPreDazeState : FirstEvent;
    mIsWon = false;
    AssignTraversalAndNASEvent(OnboardingEventUniqueID::NAS);
}

// Who opens the list later on knows it.
void OnboardingManager::CloseObjectiveOnboarding() { if (isAt(Sentence::Objectives)) say(Sentence::CloseObjectives); }

void OnboardingManager::TurnCounterOnboarding() {
    if (!isAt(Sentence::CloseObjectives)) return;
    say(Sentence::TurnCounter);
    if (EventID == "O_001_A") ReportEvent("Onboarding_O_001_A_Objectives_Complete");
}

void OnboardingManager::TapThiefOnboarding() { say(Sentence::TapThief); }

void OnboardingManager::SelectObjectOnboarding(std::string id) {
    auto is = [&](std::string_view part) { return id.find(part) != id.npos; };
    auto words = Tarnwick::NAS::LearningManager::Get();
    bool hasNewWord = words && !words->NewlyUnlockedWords().empty();
    if (CurrentOnboardingProgress == FirstEvent) {
        if (is("THIEF")) say(Sentence::SelectGrab);
    } else if (is("HENCH")) {
        bool isGrabbed = CurrentOnboardingProgress == SecondEventPostDazeState;
        say(isGrabbed && hasNewWord ? Sentence::RecentlyUnlockedWord : Sentence::Hidden);
    } else if (is("TRASHCAN")) {
        say(Sentence::TapThrow);
    }
}

void OnboardingManager::VerbSelectedOnboarding(std::string verb) {
    if (verb == "Throw") say(Sentence::SelectThrowAdverb);
    if (verb == "Grab") say(CurrentOnboardingProgress == FirstEvent ? Sentence::SelectAdverb : Sentence::Hidden);
}

void OnboardingManager::AdverbSelectedOnboarding(std::string) { if (CurrentOnboardingProgress == FirstEvent) say(Sentence::Hidden); }

void OnboardingManager::TargetSelectOnboarding(std::string verb) {
    if (verb != "Throw") return;
    if (CurrentOnboardingProgress == SecondEventPreDazeState) say(Sentence::SelectThrowTarget);
    if (CurrentOnboardingProgress == SecondEventPostDazeState) say(Sentence::Hidden);
}

void OnboardingManager::StartWordGameOnboarding() {
    if (CurrentOnboardingProgress != FirstEvent) return;
    OnOnboardingWordGameStart();
    say(Sentence::WordGame);
}

void OnboardingManager::WordGameWordSelectedOnboarding() { if (CurrentOnboardingProgress == FirstEvent) say(Sentence::Hidden); }

// The pillows have sent him to sleep.
void OnboardingManager::DazeMercOnboarding(bool) {
    auto event = NASController::Get();
    if (!IsSecondHalf() || !event || !event->CheckObjectHasState("Dazed", "HENCHMAN_ONBOARDING_1")) return;
    CurrentOnboardingProgress = SecondEventPostDazeState;
    say(Sentence::GrabMercenary);
}

// Who has only left the first event finds it again; who lost it goes on. The second one stays until it is won, or the helper sleeps.
void OnboardingManager::NASCompleteOnboarding() {
    if (auto event = OnboardingNASEvent::Get()) event->DeActivate();
    CurrentOnboardingType = OnboardingEventUniqueID::Traversal;
    auto rules = NASController::Get();
    bool isPlayed = rules && rules->CurrentState() == Tarnwick::NAS::NASState::Complete;
    bool isOver = IsSecondHalf() && (mIsWon || (isPlayed && CurrentOnboardingProgress == SecondEventPostDazeState));
    if (isOver) {
        CompleteOnboarding();
    } else {
        CurrentOnboardingProgress = IsSecondHalf() || isPlayed ? SecondTraversal : FirstTraversal;
        preferences().set(ResumesAt, int(IsSecondHalf()));
        preferences().save();                  // the plug may be pulled while the street loads
    }
    GameContextManager::Get()->ChangeContext(isOver ? GameContextId::FrontEnd : GameContextId::OnboardingTraversal);
}

// ---- the first coin

void OnboardingManager::WordUnlockPickupOnboarding() {
    if (IsOnboardingActive()) go<OnboardingTraversalEvent>(OnboardingTraversalEventStateIDs::PickupToken);
    else go<OnboardingMainGameTraversalEvent>(OnboardingMainGameTraversalStateIDs::PickUpToken);
}

void OnboardingManager::HideTokenOnboarding() {
    go<OnboardingMainGameTraversalEvent>(OnboardingMainGameTraversalStateIDs::Hidden);
}

// ---- and the first word

void OnboardingManager::AssignWordUnlockEvent() {
    CurrentOnboardingType = OnboardingEventUniqueID::WordUnlock;
    if (auto shop = OnboardingWordUnlockEvent::Get()) shop->Activate();
}

void OnboardingManager::PowerWordTapOnboarding() {
    if (WordUnlockOnboardingState() != WordState::AbilitySelect) return;
    SetWordUnlockOnboardingState(WordState::WordSelect);
    explain(Word::PowerWordTap);
}

// The book of the player's own words has some to be drawn, too.
void OnboardingManager::PowerWordDragOnboarding() {
    if (WordUnlockOnboardingState() < WordState::PowerWordCollection) explain(Word::PowerWordDrag);
}
void OnboardingManager::HideWordUnlockOnboarding() {
    if (WordUnlockOnboardingState() < WordState::PowerWordCollection) explain(Word::Hidden);
}
void OnboardingManager::AcquireWordOnboarding() {
    if (WordUnlockOnboardingState() < WordState::PowerWordCollection) explain(Word::AcquirePowerWord);
}

void OnboardingManager::PowerWordCollectionOnboarding() {
    if (WordUnlockOnboardingState() >= WordState::PowerWordCollection) return;
    SetWordUnlockOnboardingState(WordState::PowerWordCollection);
    explain(Word::PowerWordsCollection);
}

void OnboardingManager::ExitPowerWordsCollection() {
    if (WordUnlockOnboardingState() == WordState::PowerWordCollection) explain(Word::ExitPowerWordsCollection);
}

// The book is also away while a comic shows one of its words.
void OnboardingManager::PressBackToExitWordUnlock() {
    bool isShowingWord = WordGameManager::Get() && WordGameManager::Get()->IsShowingWord();
    if (isShowingWord || WordUnlockOnboardingState() != WordState::PowerWordCollection) return;
    SetWordUnlockOnboardingState(WordState::BackToExit);
    explain(Word::Exit);
}

// Who had no coin has only looked round: the first one is still explained.
void OnboardingManager::CompleteWordUnlockOnboarding() {
    auto shop = OnboardingWordUnlockEvent::Get();
    if (!shop || !shop->IsActive()) return;
    shop->DeActivate();
    CurrentOnboardingType = OnboardingEventUniqueID::Traversal;
    SetWordUnlockOnboardingState(WordState::Done);
    UnsubscribeFromWordUnlockListeners();
}

}
