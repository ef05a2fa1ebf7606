#include "game/MissionsEngine/PlayerProfile.h"
#include "engine/core/Describe.h"

DESCRIBE(HeroActionProgressTracker, MEMBER(HeroID), MEMBER(Action), MEMBER(CurrentProgress), MEMBER(UnlockedPopUpShown))
DESCRIBE(PlayedIssueData, MEMBER(Issue), MEMBER(ActsPlayed), MEMBER(MacGuffin))
DESCRIBE(PlayerProfile, MEMBER(FirstTimePlay), MEMBER(IsSeenSandBoxPopup), MEMBER(HasSelectedCharacter), MEMBER(CurrentSelectedHeroID),
    MEMBER(UnlockedHeroID), MEMBER(ControlScheme), MEMBER(ScoresPerWordGroup), MEMBER(UsagePerWord), MEMBER(HeroActionProgress),
    MEMBER(LastIssuePlayed), MEMBER(LastActPlayed), MEMBER(LastHeroPlayed), MEMBER(LastLocationPlayed),
    MEMBER(NumberOfCompletedAlterEgoEvents), MEMBER(UnlockedIssues), MEMBER(PlayedIssues), MEMBER(ActiveEvents),
    MEMBER(EventsPlayedPerIssue), MEMBER(EventResolutions), MEMBER(StoryPoints), MEMBER(PlayerPosition), MEMBER(CollectedBonuses),
    MEMBER(UnollectedBonuses), MEMBER(MacGuffin), MEMBER(FirstEventCompleted), MEMBER(CurrentIssueComicProgress), MEMBER(CollectedTokens),
    MEMBER(UnlockedSynonyms), MEMBER(MarkedNewSynonyms), MEMBER(PlayerLearningLevel), MEMBER(FirstTokenCollected), MEMBER(OnBoardingState),
    MEMBER(OnboardingWordUnlockState), MEMBER(ActiveBioReadHeroID), MEMBER(hasUserCompletedNASTutorial), MEMBER(FreeSynonyms))
DESCRIBE(SaveData, MEMBER(Slot))
