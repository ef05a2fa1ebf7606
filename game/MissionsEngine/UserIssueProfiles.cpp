#include "game/MissionsEngine/UserIssueProfiles.h"
#include "engine/core/Describe.h"

DESCRIBE(UserIssueProfile, MEMBER(IsActCompleted), MEMBER(IsActSaved), MEMBER(ComicProgress), MEMBER(ComicID), MEMBER(StoryPoint),
    MEMBER(PlayerPosition), MEMBER(ActiveUniqueEvents), MEMBER(ActiveGeneralEvents), MEMBER(UnlockedTheatre), MEMBER(AlterEgoEventSpawned),
    MEMBER(AlterEgoEvenCompleted), MEMBER(StoryBeatSpawned), MEMBER(IsPlayingAlterEgo), MEMBER(IsPlayingStoryBeat), MEMBER(TokenCollected),
    MEMBER(WordsWon), MEMBER(TimePlayed), MEMBER(GeneralEventsPlayed), MEMBER(TotalEventsPlayed), MEMBER(SubStoryEventsSpawned),
    MEMBER(QuestEvent), MEMBER(QuestObjects))
DESCRIBE(UserSeriesProfile, MEMBER(HeroID), MEMBER(SeriesID), MEMBER(LastActCompleted), MEMBER(ActiveAct), MEMBER(PlayerPosition),
    MEMBER(Acts), MEMBER(IsIssueFinished))
DESCRIBE(UserIssueProfiles, MEMBER(profiles))
