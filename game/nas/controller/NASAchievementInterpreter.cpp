#include "game/nas/controller/NASAchievementInterpreter.h"
#include "engine/core/Describe.h"
#include "game/kernel/IAchievements.h"

namespace Tarnwick::NAS {

DESCRIBE(NASAchievement, MEMBER(AchievementID), MEMBER(GenericObjectID), MEMBER(State))
DESCRIBE(NASAchievementInterpreter, MEMBER(Achievements_))

void NASAchievementInterpreter::CheckForAchievement(const std::string& genericObjectId, const std::string& state) const {
    for (auto& each : Achievements_) if (each.GenericObjectID == genericObjectId && each.State == state) ReportProgress(each.AchievementID);
}

void NASAchievementInterpreter::CheckForAlliteration(const std::string& adverb, const std::string& action) const {
    if (!adverb.empty() && !action.empty() && adverb[0] == action[0]) ReportProgress(AchievementIDS::USE_ALLITERATION);
}

void NASAchievementInterpreter::UseHeroAction() const { ReportProgress(AchievementIDS::USE_HERO_ACTION); }
void NASAchievementInterpreter::ThrowObject() const { ReportProgress(AchievementIDS::THROW_OBJECT); }

}
