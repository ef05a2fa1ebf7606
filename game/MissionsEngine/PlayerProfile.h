// The player's general save: who they play, which story goes on, what they have collected. Who changes something asks
// UserSaveDataManager to save.
#pragma once
#include "engine/core/Guid.h"
#include "game/VelmoTheater/ComicPanelSequence.h"

ENUM(ControlScheme, Tap, Joystick)

struct HeroActionProgressTracker {         // towards unlocking one action for one hero
    Text HeroID, Action;
    int CurrentProgress = 0;
    bool UnlockedPopUpShown = false;
    DESCRIBED(HeroActionProgressTracker);
};

struct PlayedIssueData {
    Guid Issue;                            // of the series
    List<int> ActsPlayed;                  // the issue numbers that were started, each once
    Text MacGuffin;                        // the thing that it is about
    DESCRIBED(PlayedIssueData);
};

// Files hold some members that the game no longer uses; they are kept for those who carry a save back and forth.
struct PlayerProfile {
    bool FirstTimePlay = true;
    bool IsSeenSandBoxPopup = false;
    bool HasSelectedCharacter = false;     // a hero was picked on the front end
    Text CurrentSelectedHeroID;
    List<Text> UnlockedHeroID = EMPTY;
    ::ControlScheme ControlScheme{};
    List<int> ScoresPerWordGroup = EMPTY;
    List<float> UsagePerWord = EMPTY;
    List<HeroActionProgressTracker> HeroActionProgress = EMPTY;

    // the story started last; no series: there is none to continue
    Text LastIssuePlayed;                  // the series, though the name says otherwise
    int LastActPlayed = 0;                 // the issue's number
    Text LastHeroPlayed, LastLocationPlayed;

    int NumberOfCompletedAlterEgoEvents = 0;
    List<Text> UnlockedIssues = EMPTY;
    List<PlayedIssueData> PlayedIssues = EMPTY;
    List<Text> ActiveEvents = EMPTY;
    List<Text> EventsPlayedPerIssue = EMPTY;               // the city's events that were won in any story, the latest last
    List<Text> EventResolutions = EMPTY;
    int StoryPoints = 0;
    Vector3 PlayerPosition;
    List<Text> CollectedBonuses = EMPTY, UnollectedBonuses = EMPTY;
    Text MacGuffin;                        // the thing that the last story is about
    bool FirstEventCompleted = false;
    List<Tarnwick::MissionSystem::ComicPanelSequence> CurrentIssueComicProgress = EMPTY;
    int CollectedTokens = 0;
    List<Text> UnlockedSynonyms = EMPTY, MarkedNewSynonyms = EMPTY;
    int PlayerLearningLevel = 1;
    bool FirstTokenCollected = false;
    Text OnBoardingState, OnboardingWordUnlockState;       // names of the tutorials' steps
    Text ActiveBioReadHeroID = "tovira";
    bool hasUserCompletedNASTutorial = false;
    DESCRIBED(PlayerProfile);
};

struct SaveData {
    Array<PlayerProfile> Slot = Array<PlayerProfile>(3);       // only the first is played
    DESCRIBED(SaveData);
};
