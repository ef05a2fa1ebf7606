#include "game/MissionsEngine/Availability.h"
#include "engine/core/Host.h"

bool isPlayable(Availability availability, bool isInternal) {
    if (isInternal && engine::host().isDevelopment()) return availability != Availability::UnAvailable;
    return availability == Availability::Available;
}
