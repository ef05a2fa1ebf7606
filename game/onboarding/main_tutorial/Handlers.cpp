// The tutorial's handlers for what happens in the game. They are registered only while the tutorial has something to explain.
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
#include "game/nas/ui/NASObjectiveUI.h"
#include "game/onboarding/main_tutorial/OnboardingMainGameTraversalEvent.h"
#include "game/onboarding/main_tutorial/OnboardingNASEvent.h"
#include "game/onboarding/main_tutorial/OnboardingTraversalEvent.h"
#include "game/onboarding/main_tutorial/OnboardingWordUnlockEvent.h"
#include "game/world/player/VelmoPlayerController.h"
#include "game/world/tokens/TokenManager.h"
#include "game/world/view/VelmoTraversalScreen.h"
#include <utility>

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

template<class T> void changeState(typename T::States state) { if (auto event = T::Get()) event->ChangeState(state); }
void changeNASState(Sentence state) {
    if (auto event = OnboardingNASEvent::Get(); event && event->IsActive()) event->ChangeState(state);
}
void changeWordState(Word state) {
    if (auto shop = OnboardingWordUnlockEvent::Get(); shop && shop->IsActive()) shop->ChangeState(state);
}

bool isAt(Sentence state) {
    auto event = OnboardingNASEvent::Get();
    return event && event->CurrentState() == state;
}

// Registers or removes a handler. A handler is never registered twice.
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
    listen.to(WordGameManager::OnCancel, &OnboardingManager::HideWordUnlockOnboarding);
    listen.to(WordGameConfirmPopUp::OnShow, &OnboardingManager::AcquireWordOnboarding);
    listen.to(WordGameConfirmPopUp::OnTapPurchaseWord, &OnboardingManager::PowerWordCollectionOnboarding);
    listen.to(WordGameDictionaryUI::OnShow, &OnboardingManager::ExitPowerWordsCollection);
    listen.to(WordGameDictionaryUI::OnHide, &OnboardingManager::PressBackToExitWordUnlock);
    listen.to(WordGameUI::UnsubFromWordUnlockOnboardingListener, &OnboardingManager::CompleteWordUnlockOnboarding);
}

// ---- the tutorial's walks

void OnboardingManager::AssignTraversalAndNASEvent(OnboardingEventUniqueID type) {
    CurrentOnboardingType = type;
    auto walk = OnboardingTraversalEvent::Get();
    auto sentences = OnboardingNASEvent::Get();
    if (!walk || !sentences) return;
    bool isWalk = type == OnboardingEventUniqueID::Traversal;
    isWalk ? sentences->DeActivate() : walk->DeActivate();     // ends the other tutorial event, which may be unfinished
    isWalk ? walk->Activate() : sentences->Activate();
}

void OnboardingManager::CharacterCollisionWithOnboardingTrigger(std::string tag) {
    auto walk = OnboardingTraversalEvent::Get();
    if (!walk || !walk->IsActive()) return;
    if (tag == "OnboardingTrigger") walk->OnCharacterReachedTrigger();
    if (tag == "OnboardingJoystickTrigger") walk->OnCharacterReachedJoystickTrigger();
}

void OnboardingManager::JoystickOnboarding() { changeState<OnboardingTraversalEvent>(OnboardingTraversalEventStateIDs::JoystickMove); }

// ---- the tutorial's events

void OnboardingManager::LogAnalytics(std::string eventId) {
    if (eventId != "O_001_A" && eventId != "O_001_B") return;
    EventID = eventId;
    ReportEvent("Onboarding_" + eventId + "_Started");
}

void OnboardingManager::TraversalToNASOnboarding() {
    bool isRepeated = CurrentOnboardingProgress > SecondTraversal;
    CurrentOnboardingProgress = IsSecondHalf() ? SecondEventPreDazeState : FirstEvent;
    mIsWon = false;
    if (isRepeated) CurrentOnboardingType = OnboardingEventUniqueID::NAS;
    else AssignTraversalAndNASEvent(OnboardingEventUniqueID::NAS);
}

// Explains the list of objectives only in the state Objectives, not when the player opens the list later.
void OnboardingManager::CloseObjectiveOnboarding() { if (isAt(Sentence::Objectives)) changeNASState(Sentence::CloseObjectives); }

void OnboardingManager::TurnCounterOnboarding() {
    if (!isAt(Sentence::CloseObjectives)) return;
    changeNASState(Sentence::TurnCounter);
    if (EventID == "O_001_A") ReportEvent("Onboarding_O_001_A_Objectives_Complete");
}

void OnboardingManager::TapThiefOnboarding() { changeNASState(Sentence::TapThief); }

// If the player chooses another thing or another verb than the lesson suggests, the lesson ends, because its texts wouldn't be true.
void OnboardingManager::SelectObjectOnboarding(std::string id) {
    auto is = [&](std::string_view part) { return id.find(part) != id.npos; };
    bool isFirst = CurrentOnboardingProgress == FirstEvent;
    auto event = NASController::Get();
    bool isTarget = event && event->HasAdverb();               // the sentence already has a verb, so no lesson may ask for one
    if (isTarget) return changeNASState(Sentence::Hidden);
    changeNASState(isFirst && is("THIEF") ? Sentence::SelectGrab : !isFirst && is("TRASHCAN") ? Sentence::TapThrow : Sentence::Hidden);
}

void OnboardingManager::VerbSelectedOnboarding(std::string verb) {
    bool isFirst = CurrentOnboardingProgress == FirstEvent;
    auto lesson = isFirst ? Sentence::SelectAdverb : Sentence::SelectThrowAdverb;
    changeNASState(verb == (isFirst ? "Grab" : "Throw") ? lesson : Sentence::Hidden);
}

void OnboardingManager::AdverbSelectedOnboarding(std::string) {
    if (CurrentOnboardingProgress == FirstEvent) changeNASState(Sentence::Hidden);
}

void OnboardingManager::TargetSelectOnboarding(std::string verb) {
    if (verb != "Throw") return;
    if (CurrentOnboardingProgress == SecondEventPreDazeState) changeNASState(Sentence::SelectThrowTarget);
    if (CurrentOnboardingProgress == SecondEventPostDazeState) changeNASState(Sentence::Hidden);
}

void OnboardingManager::StartWordGameOnboarding() {
    if (CurrentOnboardingProgress != FirstEvent) return;
    OnOnboardingWordGameStart();
    changeNASState(Sentence::WordGame);
}

void OnboardingManager::WordGameWordSelectedOnboarding() { if (CurrentOnboardingProgress == FirstEvent) changeNASState(Sentence::Hidden); }

// In the second event, the next explanation follows when the henchman has fallen asleep.
void OnboardingManager::DazeMercOnboarding(bool) {
    auto event = NASController::Get();
    auto* henchman = event ? event->GetObjectData("HENCHMAN_ONBOARDING_1") : nullptr;
    bool isAsleep = henchman && henchman->CurrentState && henchman->CurrentState->StateID == "Dazed";
    if (!IsSecondHalf() || !isAsleep) return;
    CurrentOnboardingProgress = SecondEventPostDazeState;
    changeNASState(Sentence::GrabMercenary);
}

// After the first event, the second walk follows, even if the player has lost the event. But if the player left the event early, the first
// walk starts again. The second event is repeated until the player wins it, or plays it to its end with the henchman asleep. Nothing is
// explained again when it is repeated, unless the player has left during its first comic, before anything was explained.
void OnboardingManager::NASCompleteOnboarding() {
    if (auto event = OnboardingNASEvent::Get()) event->DeActivate();
    CurrentOnboardingType = OnboardingEventUniqueID::Traversal;
    auto rules = NASController::Get();
    bool isPlayed = rules && rules->CurrentState() == Tarnwick::NAS::NASState::Complete;
    bool isWon = std::exchange(mIsWon, false); // must not count for the next event, too
    bool isOver = IsSecondHalf() && (isWon || (isPlayed && CurrentOnboardingProgress == SecondEventPostDazeState));
    if (isOver) {
        CompleteOnboarding();
    } else {
        if (!IsSecondHalf()) CurrentOnboardingProgress = isPlayed ? SecondTraversal : FirstTraversal;
        else if (CurrentOnboardingProgress != SecondTraversal) CurrentOnboardingProgress = SecondEventPreDazeState;
        preferences().set(SecondWalkReached, int(IsSecondHalf()));
        // The preferences are saved immediately, because the game may be closed while the street loads.
        preferences().save();
    }
    GameContextManager::Get()->ChangeContext(isOver ? GameContextId::FrontEnd : GameContextId::OnboardingTraversal);
}

// ---- explaining the first coin

void OnboardingManager::WordUnlockPickupOnboarding() {
    if (IsOnboardingActive()) changeState<OnboardingTraversalEvent>(OnboardingTraversalEventStateIDs::PickupToken);
    else changeState<OnboardingMainGameTraversalEvent>(OnboardingMainGameTraversalStateIDs::PickUpToken);
}

void OnboardingManager::HideTokenOnboarding() {
    changeState<OnboardingMainGameTraversalEvent>(OnboardingMainGameTraversalStateIDs::Hidden);
}

// ---- explaining the first word

void OnboardingManager::AssignWordUnlockEvent() {
    CurrentOnboardingType = OnboardingEventUniqueID::WordUnlock;
    if (auto shop = OnboardingWordUnlockEvent::Get()) shop->Activate();
}

void OnboardingManager::PowerWordTapOnboarding() {
    if (WordUnlockOnboardingState() != WordState::AbilitySelect) return;
    SetWordUnlockOnboardingState(WordState::WordSelect);
    changeWordState(Word::PowerWordTap);
}

// The next three functions do nothing once the first word was bought, because the player already knows how to get another one.
void OnboardingManager::PowerWordDragOnboarding() {
    if (WordUnlockOnboardingState() < WordState::PowerWordCollection) changeWordState(Word::PowerWordDrag);
}
void OnboardingManager::HideWordUnlockOnboarding() {
    if (WordUnlockOnboardingState() < WordState::PowerWordCollection) changeWordState(Word::Hidden);
}
void OnboardingManager::AcquireWordOnboarding() {
    if (WordUnlockOnboardingState() < WordState::PowerWordCollection) changeWordState(Word::AcquirePowerWord);
}

void OnboardingManager::PowerWordCollectionOnboarding() {
    if (WordUnlockOnboardingState() >= WordState::PowerWordCollection) return;
    SetWordUnlockOnboardingState(WordState::PowerWordCollection);
    changeWordState(Word::PowerWordsCollection);
}

void OnboardingManager::ExitPowerWordsCollection() {
    if (WordUnlockOnboardingState() == WordState::PowerWordCollection) changeWordState(Word::ExitPowerWordsCollection);
}

// Called when the collection of words is hidden. If it is hidden because a comic shows one of its words, this step of the tutorial isn't
// over yet.
void OnboardingManager::PressBackToExitWordUnlock() {
    bool isShowingWord = WordGameManager::Get() && WordGameManager::Get()->IsShowingWord();
    if (isShowingWord || WordUnlockOnboardingState() != WordState::PowerWordCollection) return;
    SetWordUnlockOnboardingState(WordState::BackToExit);
    changeWordState(Word::Exit);
}

// Called when the player leaves the word shop. If the tutorial wasn't active, because the player had no coin, it isn't marked as done, and
// still explains the first coin later.
void OnboardingManager::CompleteWordUnlockOnboarding() {
    auto shop = OnboardingWordUnlockEvent::Get();
    if (!shop || !shop->IsActive()) return;
    shop->DeActivate();
    CurrentOnboardingType = OnboardingEventUniqueID::Traversal;
    SetWordUnlockOnboardingState(WordState::Done);
    HideTokenOnboarding();                     // the player has already used the coin that this explanation is about
    UnsubscribeFromWordUnlockListeners();
}

}
