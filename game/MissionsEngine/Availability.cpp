#include "game/MissionsEngine/Availability.h"
#include "game/kernel/ApplicationSpecific.h"

bool isPlayable(Availability availability, bool isInternal) {
    if (isInternal && !ApplicationSpecific::IsProductionBuild()) return availability != Availability::UnAvailable;
    return availability == Availability::Available;
}
