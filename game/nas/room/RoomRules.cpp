#include "game/nas/room/RoomRules.h"
#include "engine/core/Describe.h"
#include "game/nas/room/RoomThing.h"

DESCRIBE(RoomRule, MEMBER(verb), MEMBER(thing), MEMBER(target), MEMBER(state))
DESCRIBE(RoomRules, MEMBER(star), MEMBER(wins), MEMBER(goal), MEMBER(rules))

const RoomRule* RoomRules::Find(const std::string& verb, const std::string& thing, const std::string& target) const {
    for (auto& rule : rules) if (rule.verb == verb && rule.thing == thing && rule.target == target) return &rule;
    return nullptr;
}

void RoomRules::Become(const std::string& state) {
    for (auto& thing : object().findAllBelow<RoomThing>()) thing->SetState(thing->HasState(state) ? state : thing->FirstState());
}

std::string RoomRules::State() const {
    auto thing = object().find(star);
    return thing ? thing->get<RoomThing>()->state : "";
}
