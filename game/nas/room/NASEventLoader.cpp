#include "game/nas/room/NASEventLoader.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/core/Template.h"
#include "engine/resources/Resources.h"
#include "game/kernel/Manager.h"
#include "game/nas/IStoryInPlay.h"

namespace Tarnwick::NAS {

DESCRIBE(NASEventLoader, REQUIRED(EventRoot_))

// On what a part of the city has around its rooms (NAS/Environments/): all else of that name isn't shown there.
class InPlaceOfRooms : public Component { DESCRIBED(InPlaceOfRooms); };
DESCRIBE(InPlaceOfRooms)

static void Hide(Object& place, std::string_view name) {
    for (auto& child : place.children()) {
        if (child->name == name && !child->get<InPlaceOfRooms>()) child->setActive(false);
        else Hide(*child, name);
    }
}

// What the story has taken from the street isn't in its rooms either: "Houses/Bakery", wherever that stands.
static void HideWhatHasGone(Object& room) {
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
    HideWhatHasGone(*mEventObject);
    for (auto& own : world().findAll<InPlaceOfRooms>()) Hide(*mEventObject, own->object().name);
}

}
