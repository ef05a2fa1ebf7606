// Turns what happens in a sentence event into progress on achievements.
#pragma once
#include "game/Game.h"

namespace Tarnwick::NAS {

struct NASAchievement {                    // the achievement progresses when a sentence brings this object into this state
    std::string AchievementID, GenericObjectID, State;
    DESCRIBED(NASAchievement);
};

class NASAchievementInterpreter : public Component {
public:
    void CheckForAchievement(const std::string& genericObjectId, const std::string& state) const;
    // Makes progress on the achievement for alliteration if the adverb and the verb begin with the same letter. Upper and lower case are
    // different letters.
    void CheckForAlliteration(const std::string& adverb, const std::string& action) const;
    void UseHeroAction() const;
    void ThrowObject() const;              // call this only if the throw changed something

private:
    List<NASAchievement> Achievements_;
    DESCRIBED(NASAchievementInterpreter);
};

}
