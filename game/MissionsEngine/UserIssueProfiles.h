// The player's progress in the stories, separate for each series and hero. A series has several issues, numbered from 0. In the save files
// and in the code, issues are also called acts.
#pragma once
#include "engine/core/Guid.h"
#include "game/VelmoTheater/ComicPanelSequence.h"
#include <memory>

struct UserIssueProfile {
    bool IsActCompleted = false;           // true: the player has won the act's last event
    bool IsActSaved = false;               // true: the player has started the act
    // The strips of the act's comic book. While a strip is playing, panels can still be added to it.
    List<std::shared_ptr<Tarnwick::MissionSystem::ComicPanelSequence>> ComicProgress;
    Guid ComicID;                          // id of the saved comic book; empty: not saved yet
    int StoryPoint = 0;
    Vector3 PlayerPosition;                // the hero's position in the city
    List<Text> ActiveUniqueEvents;         // ids of the AlterEgo and StoryBeat events that were put on the map and aren't completed yet
    List<Text> ActiveGeneralEvents;
    // Ids of the SubStory events that were put on the map, and of the tutorial events that were played. These events aren't put on the map
    // a second time, except SubStory events that the player has lost and that may be repeated (see EventEndState).
    List<Text> SubStoryEventsSpawned;
    // Contains "Issue1Intro" if the act's intro comic was already shown, or is to be skipped; the text is the same in all acts.
    List<Text> UnlockedTheatre;
    bool AlterEgoEventSpawned = false, AlterEgoEvenCompleted = false;
    bool StoryBeatSpawned = false;
    bool IsPlayingAlterEgo = false, IsPlayingStoryBeat = false;
    int TokenCollected = 0;
    List<Text> WordsWon;                   // words that the player has won in this act
    float TimePlayed = 0;
    int GeneralEventsPlayed = 0, TotalEventsPlayed = 0;
    Text QuestEvent = "";                  // id of the quest event that is to be played next; empty: none
    Map<std::string, Text> QuestObjects;                       // ids of the objects that all events of a quest share; empty: not chosen yet
    DESCRIBED(UserIssueProfile);
};

struct UserSeriesProfile {
    Text HeroID = "", SeriesID = "";
    int LastActCompleted = 0;
    int ActiveAct = 0;                     // number of the issue that is being played, from 0
    Vector3 PlayerPosition;
    List<std::shared_ptr<UserIssueProfile>> Acts;              // one for each issue, up to the highest issue that was started
    Map<int, bool> IsIssueFinished;
    DESCRIBED(UserSeriesProfile);
};

struct UserIssueProfiles {
    List<std::shared_ptr<UserSeriesProfile>> profiles;
    DESCRIBED(UserIssueProfiles);
};
