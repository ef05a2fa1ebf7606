// Turns what happens in a sentence event into progress on achievements.
#pragma once
#include "game/Game.h"

namespace Tarnwick::NAS {

struct NASAchievement {                    // a thing came into this state
    std::string AchievementID, GenericObjectID, State;
    DESCRIBED(NASAchievement);
};

class NASAchievementInterpreter : public Component {
public:
    void CheckForAchievement(const std::string& genericObjectId, const std::string& state) const;
    void CheckForAlliteration(const std::string& adverb, const std::string& action) const;     // the same first letter, as it is written
    void UseHeroAction() const;
    void ThrowObject() const;              // and something came of it

private:
    List<NASAchievement> Achievements_;
    DESCRIBED(NASAchievementInterpreter);
};

}
