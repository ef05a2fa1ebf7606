#include "game/minigames/crafting/DemoDataHandler.h"
#include "engine/core/Describe.h"
#include "game/MissionsEngine/QuenorWritersToolActorLibrary.h"

DESCRIBE(DemoDataHandler)

void DemoDataHandler::SetHeroID(const std::string& id) {
    mHeroID = id;
    mActiveHero = std::dynamic_pointer_cast<const Hero>(QuenorWritersToolActorLibrary::GetActor(id));
}
