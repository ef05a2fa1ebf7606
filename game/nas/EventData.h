// One event of a story as its designers made it: the room it plays in, its comics, how it is won and lost, and what follows.
// Each is a resource of its own, under SerialisedData/EventData/.
#pragma once
#include "game/Game.h"
#include "game/MissionsEngine/MissionEvents.h"
#include "game/VelmoTheater/TheaterPanelSequence.h"
#include "game/nas/EventClass.h"

namespace Tarnwick::NAS {

struct EventWinConditionRule {             // this object is in this state
    Text ObjectID, StateID;
    int StateNumber = 0;
    DesignedSequence ComicPanelSequence;
    DESCRIBED(EventWinConditionRule);
};
struct EventWinCondition {                 // all its rules hold
    List<EventWinConditionRule> WinConditionRules = EMPTY;
    DesignedSequence OutroComicPanelSequence;                  // none: the event's own
    DESCRIBED(EventWinCondition);
};
struct EventObjective {
    engine::Text ObjectID, StateID;
    engine::Text Text;                     // "{OBJECT}" stands for the object's name
    int StateNumber = 0, StoryPoints = 1;
    DESCRIBED(EventObjective);
};
struct EventHeroIntro {
    Text HeroID;
    DesignedSequence ComicPanelSequence;
    DESCRIBED(EventHeroIntro);
};
struct MeanwhileSection {
    int ActionSequenceLength = 0;          // sentences in each turn
    DesignedSequence PanelSequence;        // what happens elsewhere after it
    DESCRIBED(MeanwhileSection);
};

struct EventData {
    Text ID, Name;
    Text SceneName;                        // the room's template
    ::MissionEventType MissionEventType{};
    EventClass EventType{};
    bool IsQuestChain = false, IsNewEvent = false;
    List<EventLocation> EventSpawnLocations = EMPTY;
    ::EventVariation EventVariation{};
    Text EventMarker;                      // the marker's template
    int TurnCount = 0;                     // 0: no limit
    List<MeanwhileSection> MeanwhilePoints = EMPTY;            // by meanwhile level
    bool UseMeanwhile = false;
    DesignedSequence IntroComicPanelSequence;
    List<EventHeroIntro> HeroIntroPanelSequences = EMPTY;      // in its place
    DesignedSequence OutroSuccessComicPanelSequence, OutroFailComicPanelSequence;
    // Only for the player's comic book
    DesignedSequence IntroBridgingSequence, OutroSuccessBridgingSequence, OutroFailBridgingSequence;
    List<EventWinCondition> WinConditions = EMPTY, FailConditions = EMPTY;                 // any one is enough
    List<EventObjective> Objectives = EMPTY;                   // one is drawn
    int ObjectiveTurnCount = 0;            // win with this many turns left
    List<Text> ConnectedEventIDs = EMPTY, ConnectedEventsBySuccess = EMPTY, ConnectedEventsByFail = EMPTY;
    ::EventInterludeType EventInterludeType{};
    ::EventEndState EventEndState{};
    bool EventSequenceFinished = false;
    Text EventExpositionText;              // the main objective
    Text NextVisitID;                      // the event that comes in its place once it was won: the same room, another goal
    List<Text> PersistentObjects = EMPTY;  // stay the same through a chain of events
    List<EventWinCondition> NewWinConditions = EMPTY;          // of one that plays in the street
    Text IntroDialogueSequence;

    EventData() = default;
    EventData(Text id, const EventData& from);                 // without the other's place in a chain and its bridging comics
    int GetActionSequenceLength(int meanwhileLevel) const;
    const Text& Room() const { return SceneName.empty() ? ID : SceneName; }                // one without a room is a place of its own
    DESCRIBED(EventData);
};

}
