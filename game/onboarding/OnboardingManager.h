// The tutorial of the main game, which has two strands: the guided first play, which the front end starts, and the word-unlock
// tutorial, which waits until the player has no unlocked word yet. The player's profile keeps the state of each by name.
//
// Nothing is saved while the guided first play runs: who closes the game during it finds the profile as it was before.
//
// It hears what happens in the game, and leads its four events from state to state (main_tutorial/). They explain; this one knows when.
#pragma once
#include "game/MissionsEngine/UserSaveDataManager.h"

namespace Onboarding {

// Compared by order: from CompletedLevel on, the guided first play is behind the player.
ENUM(OnboardingState, NotPlayed, Played, CompletedLevel, CompletedStartStory, CompletedMyComicBeforeTurnPage, CompletedAll)
ENUM(OnboardingWordUnlockState, NotDone, AbilitySelect, WordSelect, PowerWordCollection, BackToExit, Done)
// The steps of the guided first play, which no file keeps.
ENUM(OnboardingProgress, FirstTraversal, FirstEvent, SecondTraversal, SecondEventPreDazeState, SecondEventPostDazeState, CharacterSelect,
    IssueSelect, Done)
ENUM(OnboardingEventUniqueID, Traversal, NAS, StartStoryFrontEnd, MyComicsFrontEnd, ComicViewerFrontEnd, WordUnlock, MainGameTraversal)

class OnboardingManager : public VelmoSingleton<OnboardingManager>, public ITutorial {
public:
    bool IsOnboardingActive() const override { return mIsOnboardingActive; }       // the guided first play runs
    OnboardingProgress CurrentOnboardingProgress{};
    OnboardingEventUniqueID CurrentOnboardingType{};       // the tutorial that is in front
    std::string EventID;                                   // of the tutorial's sentence event that started last

    OnboardingState ActualOnboardinState();
    void SetActualOnboardinState(OnboardingState state);   // and saves, like the next
    OnboardingWordUnlockState WordUnlockOnboardingState();
    void SetWordUnlockOnboardingState(OnboardingWordUnlockState state);

    void Initialize();                                     // once; a word-unlock tutorial that was left half way starts again
    bool IsInitialize = false;
    void ResetOnboarding();                                // starts the guided first play
    void CompleteOnboarding();                             // ends it; the player's own hero comes back
    void TakeHero();                                       // the same for everybody
    std::string EventOfWalk() const;                       // that waits in the street

    // What its states say: dialogs of the narrator, which have their names
    static std::string PopupMessages(std::string_view state) { return "Onboarding_" + std::string(state); }

    static inline Event<> OnOnboardingWordGameStart;       // the first matching game of all: its bus can wait
    static inline Event<> AnimateOnboardingHand;           // all was explained: the sentence's own hand shows its first word again

    // ---- what happens in the game (main_tutorial/Handlers.cpp). First the guided first play's
    void AssignTraversalAndNASEvent(OnboardingEventUniqueID);                  // a walk begins, or the sentences of an event
    void CharacterCollisionWithOnboardingTrigger(std::string tag);
    void JoystickOnboarding();
    void LogAnalytics(std::string eventId);
    void TraversalToNASOnboarding();
    void CloseObjectiveOnboarding();                       // the list of goals was opened
    void TurnCounterOnboarding();                          // and shut
    void TapThiefOnboarding();
    void SelectObjectOnboarding(std::string id);
    void VerbSelectedOnboarding(std::string verb);
    void AdverbSelectedOnboarding(std::string adverb);
    void TargetSelectOnboarding(std::string verb);
    void StartWordGameOnboarding();
    void WordGameWordSelectedOnboarding();
    void DazeMercOnboarding(bool isWordGameWon);
    void NASCompleteOnboarding();
    // The first coin's, and the first word's
    void WordUnlockPickupOnboarding();
    void HideTokenOnboarding();
    void AssignWordUnlockEvent();
    void PowerWordTapOnboarding();                         // a shelf was chosen
    void PowerWordDragOnboarding();                        // and a word
    void HideWordUnlockOnboarding();
    void AcquireWordOnboarding();
    void PowerWordCollectionOnboarding();
    void ExitPowerWordsCollection();
    void PressBackToExitWordUnlock();
    void CompleteWordUnlockOnboarding();

private:
    void SubscribeToListeners() { ListenToFirstPlay(true); }
    void UnsubscribeToListeners() { ListenToFirstPlay(false); }
    void SubscribeToWordUnlockListeners() { ListenToWordUnlock(true); }
    void UnsubscribeFromWordUnlockListeners() { ListenToWordUnlock(false); }
    void ListenToFirstPlay(bool isOn);
    void ListenToWordUnlock(bool isOn);
    void NoteResult(int isWon) { mIsWon = isWon == 1; }
    void RestartWordUnlock();
    bool IsSecondHalf() const { return CurrentOnboardingProgress >= OnboardingProgress::SecondTraversal; }

    static constexpr auto ResumesAt = "FirstSteps";        // the setting that remembers the second walk, if the game is closed on the way
    std::string mOwnHero;                                  // the player's; none outside of the tutorial
    bool mIsOnboardingActive = false, mIsWon = false;
    OnboardingState mOnBoardingState{};
    OnboardingWordUnlockState mOnboardingWordUnlockState{};
    DESCRIBED(OnboardingManager);
};

}
