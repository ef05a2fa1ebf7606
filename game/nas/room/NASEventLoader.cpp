#include "game/nas/room/NASEventLoader.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/core/Template.h"
#include "engine/resources/Resources.h"

namespace Tarnwick::NAS {

DESCRIBE(NASEventLoader, REQUIRED(EventRoot_))

void NASEventLoader::LoadNASEvent(const std::string& eventId) {
    auto path = "Events/" + eventId;
    auto room = hasResource(path, ".xml") ? loadTemplate(path) : nullptr;
    if (!room) return logError(eventId + " does not exist in the resource folder for events!");
    if (mEventObject) mEventObject->destroyNow();
    mEventObject = instantiate(room, EventRoot_);
}

}
