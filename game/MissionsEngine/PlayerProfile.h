// The general part of the player's save data: the chosen hero, the current story, and what the player has collected. Code that changes this
// data has to call UserSaveDataManager::Save().
#pragma once
#include "engine/core/Guid.h"
#include "game/VelmoTheater/ComicPanelSequence.h"

ENUM(ControlScheme, Tap, Joystick)

struct HeroActionProgressTracker {         // progress towards unlocking an action for a hero
    Text HeroID, Action;
    int CurrentProgress = 0;
    bool UnlockedPopUpShown = false;
    DESCRIBED(HeroActionProgressTracker);
};

struct PlayedIssueData {
    Guid Issue;                            // id of the series, not of the issue
    List<int> ActsPlayed = NONE;           // numbers of the issues that were started, the latest last
    Text MacGuffin;                        // id of the object that the story is about
    DESCRIBED(PlayedIssueData);
};

// The game doesn't use all of these members. The unused ones are kept for players who move save files between versions of the game.
struct PlayerProfile {
    bool FirstTimePlay = true;
    bool IsSeenSandBoxPopup = false;
    bool HasSelectedCharacter = false;     // true: the player has chosen a hero on the front end
    Text CurrentSelectedHeroID;
    List<Text> UnlockedHeroID;
    ::ControlScheme ControlScheme{};
    List<int> ScoresPerWordGroup;
    List<float> UsagePerWord;
    List<HeroActionProgressTracker> HeroActionProgress;

    // The story that was started last. If LastIssuePlayed is empty, there is no story to continue.
    Text LastIssuePlayed;                  // id of the series, not of the issue
    int LastActPlayed = 0;                 // number of the issue that was started last, from 0
    Text LastHeroPlayed, LastLocationPlayed;

    int NumberOfCompletedAlterEgoEvents = 0;
    List<Text> UnlockedIssues;
    List<PlayedIssueData> PlayedIssues;
    List<Text> ActiveEvents;
    List<Text> EventsPlayedPerIssue;         // ids of the general and themed events that were won, in any story; the latest is last
    List<Text> EventResolutions;
    int StoryPoints = 0;
    Vector3 PlayerPosition;
    List<Text> CollectedBonuses, UnollectedBonuses;
    Text MacGuffin;                        // id of the object that the latest story is about
    bool FirstEventCompleted = false;
    List<Tarnwick::MissionSystem::ComicPanelSequence> CurrentIssueComicProgress;
    int CollectedTokens = 0;
    List<Text> UnlockedSynonyms, MarkedNewSynonyms;
    List<Text> FreeSynonyms;               // words that the player got for free, even if new players have to buy them now
    int PlayerLearningLevel = 1;
    bool FirstTokenCollected = false;
    Text OnBoardingState, OnboardingWordUnlockState;       // names of the steps that the player has reached in the tutorials
    Text ActiveBioReadHeroID = "tovira";
    bool hasUserCompletedNASTutorial = false;
    DESCRIBED(PlayerProfile);
};

struct SaveData {
    Array<PlayerProfile> Slot = Array<PlayerProfile>(3);       // the player's profiles; the game uses only the first one
    DESCRIBED(SaveData);
};
