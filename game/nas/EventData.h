// An event of a story, as its designers defined it: its room, its comics, when it is won or lost, and which events follow. Each event has
// its own file in SerialisedData/EventData/.
#pragma once
#include "game/Game.h"
#include "game/MissionsEngine/MissionEvents.h"
#include "game/VelmoTheater/TheaterPanelSequence.h"
#include "game/nas/EventClass.h"

namespace Tarnwick::NAS {

struct EventWinConditionRule {             // a rule that is met while the object ObjectID is in the state StateID
    Text ObjectID, StateID;
    int StateNumber = 0;
    DesignedSequence ComicPanelSequence;
    DESCRIBED(EventWinConditionRule);
};
struct EventWinCondition {                 // a condition that is met when all of its rules are met
    List<EventWinConditionRule> WinConditionRules;
    DesignedSequence OutroComicPanelSequence;                  // shown when this condition ends the event; null: the event's usual outro
    DESCRIBED(EventWinCondition);
};
struct EventObjective {
    engine::Text ObjectID, StateID;
    engine::Text Text;                     // in this text, "{OBJECT}" is replaced by the object's name
    int StateNumber = 0, StoryPoints = 1;
    DESCRIBED(EventObjective);
};
struct EventHeroIntro {
    Text HeroID;
    DesignedSequence ComicPanelSequence;
    DESCRIBED(EventHeroIntro);
};
struct MeanwhileSection {
    int ActionSequenceLength = 0;          // number of sentences that the player builds in this turn
    DesignedSequence PanelSequence;        // comic after this turn, which shows what happens elsewhere
    DESCRIBED(MeanwhileSection);
};

struct EventData {
    Text ID, Name;
    Text SceneName;                        // name of the room's template
    ::MissionEventType MissionEventType{};
    EventClass EventType{};
    bool IsQuestChain = false, IsNewEvent = false;
    List<EventLocation> EventSpawnLocations;
    ::EventVariation EventVariation{};
    Text EventMarker;                      // name of the template for the event's marker in the street
    int TurnCount = 0;                     // number of turns in which the player has to win; 0: no limit
    // Settings of each turn. If UseMeanwhile is false, the ActionSequenceLength of the first entry counts for all turns, and no
    // PanelSequence is shown.
    List<MeanwhileSection> MeanwhilePoints;
    bool UseMeanwhile = false;
    DesignedSequence IntroComicPanelSequence;
    List<EventHeroIntro> HeroIntroPanelSequences;              // these heroes see their own intro instead of IntroComicPanelSequence
    DesignedSequence OutroSuccessComicPanelSequence, OutroFailComicPanelSequence;
    // These three comics are shown only in the player's comic book, not during the event.
    DesignedSequence IntroBridgingSequence, OutroSuccessBridgingSequence, OutroFailBridgingSequence;
    List<EventWinCondition> WinConditions, FailConditions;                                 // any one of them ends the event
    List<EventObjective> Objectives;                           // optional goals; one of them is chosen at random
    int ObjectiveTurnCount = 0;            // additional goal: win with at least this many turns left
    List<Text> ConnectedEventIDs, ConnectedEventsBySuccess, ConnectedEventsByFail;
    ::EventInterludeType EventInterludeType{};
    ::EventEndState EventEndState{};
    bool EventSequenceFinished = false;
    Text EventExpositionText;              // text of the main objective
    // Id of the event that replaces this one after a win: it takes place in the same room, but has another goal.
    Text NextVisitID;
    List<Text> PersistentObjects;          // ids of objects that stay the same in all events of a quest
    List<EventWinCondition> NewWinConditions;                  // win conditions of events that are played in the street (game/nas_1_5)
    Text IntroDialogueSequence;

    EventData() = default;
    // Copies `from` with another id, but without IsQuestChain, IsNewEvent, ObjectiveTurnCount, IntroDialogueSequence and the bridging
    // comics.
    EventData(Text id, const EventData& from);
    int GetActionSequenceLength(int meanwhileLevel) const;
    // Returns the name of the event's room. If SceneName is empty, this is the event's id.
    const Text& Room() const { return SceneName.empty() ? ID : SceneName; }
    DESCRIBED(EventData);
};

}
