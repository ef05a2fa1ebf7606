// The tutorial of the main game, which has two strands: the guided first play, which the front end starts, and the word-unlock
// tutorial, which waits until the player has no unlocked word yet. The player's profile keeps the state of each by name.
//
// Nothing is saved while the guided first play runs: who closes the game during it finds the profile as it was before.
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
    void CompleteOnboarding();                             // ends it

    static inline Event<> OnOnboardingWordGameStart;       // the first matching game of all: its bus can wait

private:
    void RestartWordUnlock();

    bool mIsOnboardingActive = false;
    OnboardingState mOnBoardingState{};
    OnboardingWordUnlockState mOnboardingWordUnlockState{};
    DESCRIBED(OnboardingManager);
};

}
