// The tutorial of the main game. It has two independent parts. The front end starts the guided first play: two walks through a street, each
// with an event. The word-unlock tutorial is for players who haven't unlocked a word yet, and explains the first coin and the first word.
// The player's profile stores how far the player is in each part.
//
// The player's profile isn't saved during the guided first play: if the game is closed before its end, the profile is as it was before.
// Only a preference remembers whether the player has reached the second walk.
//
// OnboardingManager listens to what happens in the game, and decides when something is explained. The explanations are in main_tutorial/,
// in the four classes that are derived from OnboardingEventBase.
#pragma once
#include "game/MissionsEngine/UserSaveDataManager.h"

namespace Onboarding {

// The order matters: from CompletedLevel on, the guided first play is over.
ENUM(OnboardingState, NotPlayed, Played, CompletedLevel, CompletedStartStory, CompletedMyComicBeforeTurnPage, CompletedAll)
ENUM(OnboardingWordUnlockState, NotDone, AbilitySelect, WordSelect, PowerWordCollection, BackToExit, Done)
// The steps of the guided first play. They aren't saved.
ENUM(OnboardingProgress, FirstTraversal, FirstEvent, SecondTraversal, SecondEventPreDazeState, SecondEventPostDazeState, CharacterSelect,
    IssueSelect, Done)
ENUM(OnboardingEventUniqueID, Traversal, NAS, StartStoryFrontEnd, MyComicsFrontEnd, ComicViewerFrontEnd, WordUnlock, MainGameTraversal)

class OnboardingManager : public VelmoSingleton<OnboardingManager>, public ITutorial {
public:
    bool IsOnboardingActive() const override { return mIsOnboardingActive; }       // true during the guided first play
    OnboardingProgress CurrentOnboardingProgress{};
    // The part of the tutorial that the player is in. After a NAS event or a visit to the word shop, it is Traversal again.
    OnboardingEventUniqueID CurrentOnboardingType{};
    std::string EventID;                                   // id of the tutorial's NAS event that was started last

    OnboardingState ActualOnboardinState();
    // The setters for the two states also save the player's profile, except during the guided first play.
    void SetActualOnboardinState(OnboardingState state);
    OnboardingWordUnlockState WordUnlockOnboardingState();
    void SetWordUnlockOnboardingState(OnboardingWordUnlockState state);

    // Only the first call has an effect. An unfinished word-unlock tutorial starts again.
    void Initialize();
    bool IsInitialize = false;
    void ResetOnboarding();                                // starts the guided first play
    void CompleteOnboarding();                             // ends the guided first play, and selects the player's own hero again
    void SetTutorialHero();                    // sets the hero that every player has in the tutorial
    std::string WalkEventId() const;           // returns the id of the event in the street, which is different for each walk

    // Returns the id of the narrator's dialog for a state of the tutorial.
    static std::string PopupMessages(std::string_view state) { return "Onboarding_" + std::string(state); }

    // Raised when a word game starts in the tutorial's first event. The word game then stops its timer until the player drags a word.
    static inline Event<> OnOnboardingWordGameStart;
    // Raised by the tutorial, to let the pointing hand show again which word the player should drag.
    static inline Event<> AnimateOnboardingHand;

    // ---- handlers for what happens in the game (main_tutorial/Handlers.cpp)
    // Handlers of the guided first play:
    void AssignTraversalAndNASEvent(OnboardingEventUniqueID);                  // starts to explain a walk or a NAS event
    void CharacterCollisionWithOnboardingTrigger(std::string tag);
    void JoystickOnboarding();
    void LogAnalytics(std::string eventId);
    void TraversalToNASOnboarding();
    void CloseObjectiveOnboarding();                       // explains how to close the list of objectives, once it is open
    void TurnCounterOnboarding();                          // explains the number of turns, once the list of objectives is closed
    void TapThiefOnboarding();
    void SelectObjectOnboarding(std::string id);
    void VerbSelectedOnboarding(std::string verb);
    void AdverbSelectedOnboarding(std::string adverb);
    void TargetSelectOnboarding(std::string verb);
    void StartWordGameOnboarding();
    void WordGameWordSelectedOnboarding();
    void DazeMercOnboarding(bool isWordGameWon);
    void NASCompleteOnboarding();
    // Handlers of the word-unlock tutorial, for the first coin and the first word:
    void WordUnlockPickupOnboarding();
    void HideTokenOnboarding();
    void AssignWordUnlockEvent();
    void PowerWordTapOnboarding();                         // asks for a word, when the player has chosen a category
    void PowerWordDragOnboarding();                        // explains where to drag the word that the player has chosen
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

    static constexpr auto SecondWalkReached = "FirstSteps";    // name of a preference: 1 if the player has reached the second walk
    std::string mOwnHero;                                  // the player's own hero; empty outside of the tutorial
    bool mIsOnboardingActive = false, mIsWon = false;
    OnboardingState mOnBoardingState{};
    OnboardingWordUnlockState mOnboardingWordUnlockState{};
    DESCRIBED(OnboardingManager);
};

}
