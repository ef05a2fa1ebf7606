// The player's way through the stories, kept for each series and hero apart. A series has several issues, which files and code
// also call acts, numbered from 0.
#pragma once
#include "engine/core/Guid.h"
#include "game/VelmoTheater/ComicPanelSequence.h"
#include <memory>

struct UserIssueProfile {
    bool IsActCompleted = false;           // its closing story event is done
    bool IsActSaved = false;               // it was started
    // What its comic book is made from; a strip that plays may still grow
    List<std::shared_ptr<Tarnwick::MissionSystem::ComicPanelSequence>> ComicProgress = EMPTY;
    Guid ComicID;                          // of that book, once it goes onto the shelf
    int StoryPoint = 0;
    Vector3 PlayerPosition;                // in the world
    List<Text> ActiveUniqueEvents = EMPTY; // alter-ego and story events that are spawned and not yet completed
    List<Text> ActiveGeneralEvents = EMPTY;
    List<Text> SubStoryEventsSpawned = EMPTY;                  // each comes once
    List<Text> UnlockedTheatre = EMPTY;    // names of the WritersToolSceneTypes that were shown
    bool AlterEgoEventSpawned = false, AlterEgoEvenCompleted = false;
    bool StoryBeatSpawned = false;
    bool IsPlayingAlterEgo = false, IsPlayingStoryBeat = false;
    int TokenCollected = 0;
    List<Text> WordsWon = EMPTY;           // on the way
    float TimePlayed = 0;
    int GeneralEventsPlayed = 0, TotalEventsPlayed = 0;
    Text QuestEvent = "";                  // of the quest that is played: what comes next. Empty: none is
    Map<std::string, Text> QuestObjects = EMPTY;               // what quests have found stays the same. An empty one isn't chosen yet
    DESCRIBED(UserIssueProfile);
};

struct UserSeriesProfile {
    Text HeroID = "", SeriesID = "";
    int LastActCompleted = 0;
    int ActiveAct = 0;                     // the issue being played
    Vector3 PlayerPosition;
    List<std::shared_ptr<UserIssueProfile>> Acts = EMPTY;      // by issue number, up to the highest that was started
    Map<int, bool> IsIssueFinished = EMPTY;
    DESCRIBED(UserSeriesProfile);
};

struct UserIssueProfiles {
    List<std::shared_ptr<UserSeriesProfile>> profiles = EMPTY;
    DESCRIBED(UserIssueProfiles);
};
