#include "game/MissionsEngine/tables/MissionTables.h"
#include "engine/core/Describe.h"

namespace Tarnwick::MissionSystem {

DESCRIBE(HeroOld, MEMBER(UniqueId), MEMBER(UniqueName), MEMBER(HaveAlterEgo), MEMBER(AlterEgoName), MEMBER(Masterminds), MEMBER(Locations))
DESCRIBE(VillainOld, MEMBER(UniqueName), MEMBER(BadiePoolTags))
DESCRIBE(HenchmanOld, MEMBER(UniqueName), MEMBER(BadiePoolTags))
DESCRIBE(MasterMindOld, MEMBER(UniqueId), MEMBER(MasterMindName), MEMBER(BadiePoolTags), MEMBER(BaddiePoolTagsForAssociatedVillains),
    MEMBER(BaddiePoolTagsForAssociatedHenchmens), MEMBER(AssociatedTheamedEventsId))
DESCRIBE(ByStander, MEMBER(UniqueName), MEMBER(BystanderPoolTags))
DESCRIBE(MissionLocation, MEMBER(LocationId))
DESCRIBE(EvilScheme, MEMBER(SchemeId), MEMBER(MasterMindsCanParticipate), MEMBER(AvailableQuestIds), MEMBER(AvailableThemedEvents))
DESCRIBE(PlotEvent, MEMBER(PlotEventId), MEMBER(Title), MEMBER(Description), MEMBER(ValidByStanderPoolTags), DERIVED(GeneralEvent),
    DERIVED(ThemedEvent))
DESCRIBE(GeneralEvent, BASE(MissionSystem::PlotEvent))
DESCRIBE(ThemedEvent, BASE(MissionSystem::PlotEvent), MEMBER(Theme), MEMBER(ThemePoolTags))
DESCRIBE(MissionPlotEvent, MEMBER(PlotEvent))
DESCRIBE(StoryBeat, MEMBER(StoryBeatUniqueId), MEMBER(StoryBeatIntro), MEMBER(StoryBeatOutro))
DESCRIBE(IssueAct, MEMBER(UniqueActId), MEMBER(Title), MEMBER(Description), MEMBER(Weather), MEMBER(TimeOfDay), MEMBER(ActIndex),
    MEMBER(StoryBeatThreshold), MEMBER(ActStoryBeat))
DESCRIBE(CommicBookIssueNew, MEMBER(UniqueIssueId), MEMBER(Title), MEMBER(Description), MEMBER(HeroId), MEMBER(MasterMindId),
    MEMBER(Location), MEMBER(FixedVillains), MEMBER(FixedHenchmens), MEMBER(BaddiePoolTagsForRandomVillains),
    MEMBER(BaddiePoolTagsForRandomHenchmens), MEMBER(ByStanderPoolTags), MEMBER(CharismaMinigamePriorityWords), MEMBER(IssueIntro),
    MEMBER(Acts))
}
