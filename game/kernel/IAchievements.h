// The achievements of the player. Any part of the game can report progress:
//
//   ReportProgress(AchievementIDS::DEFEAT_SUPERVILLAIN);
//
// Progress in one achievement counts for all achievements of its group. So if one achievement needs an action once, and another in the same
// group needs it 10 times, report only one of them.
#pragma once
#include "game/Game.h"
#include <string>

namespace AchievementIDS {
inline constexpr const char
    *UNLOCK_WORDS_STRENGTH_10 = "Challenge_UnlockedWordsStrength_10",
    *UNLOCK_WORDS_CHARISMA_10 = "Challenge_UnlockedWordsCharisma_10",
    *UNLOCK_WORDS_AGILITY_10 = "Challenge_UnlockedWordsAgility_10",
    *UNLOCK_WORDS_INTELLECT_10 = "Challenge_UnlockedWordsIntellect_10",
    *UNLOCK_WORDS_SKILL_10 = "Challenge_UnlockedWordsSkill_10",
    *UNLOCK_WORDS_SPEED_10 = "Challenge_UnlockedWordsSpeed_10",
    *DEFEAT_SUPERVILLAIN = "Challenge_DefeatSuperVillain",
    *COLLECTED_TOKEN_5 = "Progression_CollectedToken_5",
    *COLLECTED_TOKEN_50 = "Progression_CollectedToken_50",
    *COMPLETED_NAS_RESCUE_1 = "Progression_CompleteRescueEvent_1",
    *COMPLETED_NAS_RESCUE_10 = "Progression_CompleteRescueEvent_10",
    *COMPLETED_SCIENCE_EVENT_1 = "Progression_CompleteScienceEvent_1",
    *COMPLETED_SCIENCE_EVENT_10 = "Progression_CompleteScienceEvent_10",
    *COMPLETED_INVESTIGATION_EVENT_1 = "Progression_CompleteInvestigationEvent_1",
    *COMPLETED_INVESTIGATION_EVENT_10 = "Progression_CompleteInvestigationEvent_10",
    *COMPLETED_COMBAT_EVENT_1 = "Progression_CompleteCombatEvent_1",
    *COMPLETED_COMBAT_EVENT_10 = "Progression_CompleteCombatEvent_10",
    *COMPLETED_TUTORIAL = "Progression_CompleteTutorial",
    *COMPLETED_50_EVENTS = "Progression_CompleteEvents_50",
    *MIX_CHEMICALS = "LearningSystem_MixChemicalsTogether",
    *SEARCH_DUMPSTER = "LearningSystem_SearchDumpster",
    *USE_HERO_ACTION = "LearningSystem_UseHeroAction",
    *EXTINGUISH_FIRE = "LearningSystem_ExtinguishFire",
    *THROW_OBJECT = "LearningSystem_ThrowObject",
    *SQUIRT_VENDOR = "Other_SquirtVendor",
    *SMASH_HYDRANT_10 = "Other_SmashHydrant_10",
    *USE_CHARM = "Other_UseCharms",
    *USE_ALLITERATION = "Other_UseAlliteration",
    *USE_ALLITERATION_10 = "Other_UseAlliteration_5";           // the 5 can't become a 10, because existing save files contain this id
}

struct IAchievements {
    virtual ~IAchievements() = default;
    virtual void MakeProgress(const std::string& id, int progress) = 0;
};

// Does nothing if there is no AchievementManager. Never throws exceptions.
void ReportProgress(const std::string& achievementId, int progress = 1);
