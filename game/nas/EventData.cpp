#include "game/nas/EventData.h"
#include "engine/core/Describe.h"

namespace Tarnwick::NAS {

DESCRIBE(EventWinConditionRule, MEMBER(ObjectID), MEMBER(StateID), MEMBER(StateNumber), MEMBER(ComicPanelSequence))
DESCRIBE(EventWinCondition, MEMBER(WinConditionRules), MEMBER(OutroComicPanelSequence))
DESCRIBE(EventObjective, MEMBER(ObjectID), MEMBER(StateID), MEMBER(Text), MEMBER(StateNumber), MEMBER(StoryPoints))
DESCRIBE(EventHeroIntro, MEMBER(HeroID), MEMBER(ComicPanelSequence))
DESCRIBE(MeanwhileSection, MEMBER(ActionSequenceLength), MEMBER(PanelSequence))
DESCRIBE(EventData, MEMBER(ID), MEMBER(Name), MEMBER(SceneName), MEMBER(MissionEventType), MEMBER(EventType), MEMBER(IsQuestChain),
    MEMBER(IsNewEvent), MEMBER(EventSpawnLocations), MEMBER(EventVariation), MEMBER(EventMarker), MEMBER(TurnCount),
    MEMBER(MeanwhilePoints), MEMBER(UseMeanwhile), MEMBER(IntroComicPanelSequence), MEMBER(HeroIntroPanelSequences),
    MEMBER(OutroSuccessComicPanelSequence), MEMBER(OutroFailComicPanelSequence), MEMBER(IntroBridgingSequence),
    MEMBER(OutroSuccessBridgingSequence), MEMBER(OutroFailBridgingSequence), MEMBER(WinConditions), MEMBER(FailConditions),
    MEMBER(Objectives), MEMBER(ObjectiveTurnCount), MEMBER(ConnectedEventIDs), MEMBER(ConnectedEventsBySuccess),
    MEMBER(ConnectedEventsByFail), MEMBER(EventInterludeType), MEMBER(EventEndState), MEMBER(EventSequenceFinished),
    MEMBER(EventExpositionText), MEMBER(NextVisitID), MEMBER(PersistentObjects), MEMBER(NewWinConditions),
    MEMBER(IntroDialogueSequence))

EventData::EventData(Text id, const EventData& from) : EventData(from) {
    ID = std::move(id);
    IsQuestChain = IsNewEvent = false;
    ObjectiveTurnCount = 0;
    IntroDialogueSequence = Text();
    IntroBridgingSequence = OutroSuccessBridgingSequence = OutroFailBridgingSequence = nullptr;
}

int EventData::GetActionSequenceLength(int meanwhileLevel) const {
    return meanwhileLevel < int(MeanwhilePoints.size()) ? MeanwhilePoints[meanwhileLevel].ActionSequenceLength : 1;
}

}
