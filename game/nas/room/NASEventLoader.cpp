#include "game/nas/room/NASEventLoader.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/core/Template.h"
#include "engine/resources/Resources.h"
#include "game/MissionsEngine/IMissions.h"
#include "game/kernel/Manager.h"

namespace Tarnwick::NAS {

DESCRIBE(NASEventLoader, REQUIRED(EventRoot_))

// On objects in NAS/Environments/: hides all objects with the same name in the event's room, because this object replaces them.
class ReplacesRoomObject : public Component { DESCRIBED(ReplacesRoomObject); };
DESCRIBE(ReplacesRoomObject)

static void HideObjectsNamed(std::string_view name, Object& parent) {
    for (auto& child : parent.children()) {
        if (child->name == name && !child->get<ReplacesRoomObject>()) child->setActive(false);
        else HideObjectsNamed(name, *child);
    }
}

// Hides objects that the story has removed from the street, such as "Houses/Bakery". Only the last part of their path counts in a room.
static void HideRemovedObjects(Object& room) {
    auto story = manager<IMissions>();
    if (!story) return;
    for (auto& [path, isThere] : story->ObjectVisibility()) if (!isThere) HideObjectsNamed(path.substr(path.rfind('/') + 1), room);
}

void NASEventLoader::LoadNASEvent(const std::string& roomName) {
    auto path = "Events/" + roomName;
    auto room = hasResource(path, ".xml") ? loadTemplate(path) : nullptr;
    if (!room) return logError(roomName + " does not exist in the resource folder for events!");
    if (mEventObject) mEventObject->destroyNow();
    mEventObject = instantiate(room, EventRoot_);
    if (!mEventObject) return;
    HideRemovedObjects(*mEventObject);
    for (auto& replacement : world().findAll<ReplacesRoomObject>()) HideObjectsNamed(replacement->object().name, *mEventObject);
}

}
