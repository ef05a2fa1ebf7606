#include "game/nas/RoomObjects.h"
#include "engine/core/Describe.h"
#include <algorithm>

namespace Tarnwick::NAS {

DESCRIBE(ObjectTag, MEMBER(ID), MEMBER(Name))
DESCRIBE(ObjectStates, MEMBER(States))
DESCRIBE(UniqueObject, MEMBER(ID), MEMBER(Name), MEMBER(Tags), MEMBER(Locations))
DESCRIBE(Behaviours, MEMBER(Action), MEMBER(Tag), MEMBER(ChanceOfSuccess), MEMBER(NewState), MEMBER(NewStateFail), MEMBER(Target),
    MEMBER(Object))
DESCRIBE(GenericObjectState, MEMBER(StateID), MEMBER(UseStatePanel), MEMBER(StateSequence), MEMBER(Footprint), MEMBER(Height),
    MEMBER(ObjectTags), MEMBER(Actions), MEMBER(StateActions), MEMBER(Behaviours))
DESCRIBE(GenericObject, MEMBER(ID), MEMBER(States), MEMBER(IsCharacter), MEMBER(IsAntagonist), MEMBER(IsImportant),
    MEMBER(ImportantTag), MEMBER(Determiner))

bool GenericObjectState::ActionExists(std::string_view actionId) const {
    return std::ranges::any_of(StateActions, [=](auto& each) { return each.Action == actionId; });
}

const GenericObjectState* GenericObject::GetState(std::string_view id) const {
    auto found = std::ranges::find_if(States, [=](auto& state) { return state.StateID == id; });
    return found == States.end() ? nullptr : &*found;
}

bool GenericObject::IsContainer() const {
    constexpr auto CONTAINER_TAG = "Container";                // an object whose first state has this tag is a container
    return !States.empty() && std::ranges::find(States[0].ObjectTags, CONTAINER_TAG) != States[0].ObjectTags.end();
}

GenericObject GenericObject::CopyForRoom() const {
    auto copy = *this;
    copy.CurrentState = nullptr;
    if (!IsImportant) copy.ImportantTag = {};
    return copy;
}

}
