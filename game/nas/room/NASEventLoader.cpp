#include "game/nas/room/NASEventLoader.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/core/Template.h"
#include "engine/resources/Resources.h"
#include "game/kernel/Manager.h"
#include "game/nas/IStoryInPlay.h"

namespace Tarnwick::NAS {

DESCRIBE(NASEventLoader, REQUIRED(EventRoot_))

// Marks an object in the surroundings of a place (NAS/Environments/): it replaces all objects with the same name in the room.
class InPlaceOfRooms : public Component { DESCRIBED(InPlaceOfRooms); };
DESCRIBE(InPlaceOfRooms)

static void Hide(Object& place, std::string_view name) {
    for (auto& child : place.children()) {
        if (child->name == name && !child->get<InPlaceOfRooms>()) child->setActive(false);
        else Hide(*child, name);
    }
}

// Hides objects that the story has removed from the street, such as "Houses/Bakery". Only the last part of their path counts in a room.
static void HideRemovedObjects(Object& room) {
    auto story = manager<IStoryInPlay>();
    if (!story) return;
    for (auto& [path, isThere] : story->ThingsOfPlace()) if (!isThere) Hide(room, path.substr(path.rfind('/') + 1));
}

void NASEventLoader::LoadNASEvent(const std::string& eventId) {
    auto path = "Events/" + eventId;
    auto room = hasResource(path, ".xml") ? loadTemplate(path) : nullptr;
    if (!room) return logError(eventId + " does not exist in the resource folder for events!");
    if (mEventObject) mEventObject->destroyNow();
    mEventObject = instantiate(room, EventRoot_);
    if (!mEventObject) return;
    HideRemovedObjects(*mEventObject);
    for (auto& own : world().findAll<InPlaceOfRooms>()) Hide(*mEventObject, own->object().name);
}

}
