// What sentences make of a room's star, as Events/Rooms.xml tells it.
#pragma once
#include "game/Game.h"

struct RoomRule {
    std::string verb, thing, target;           // the target is empty when there is none
    std::string state;                         // of the star
    DESCRIBED(RoomRule);
};

class RoomRules : public Component {
public:
    std::string star, wins, goal;              // wins: the state that does
    List<RoomRule> rules;

    const RoomRule* Find(const std::string& verb, const std::string& thing, const std::string& target) const;
    void Become(const std::string& state);     // the star, and whatever has a state of that name
    std::string State() const;                 // of the star
    DESCRIBED(RoomRules);
};
