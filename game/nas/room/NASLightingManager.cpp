#include "game/nas/room/NASLightingManager.h"
#include "engine/core/Describe.h"
#include "engine/space/Light.h"
#include "game/MissionsEngine/IMissions.h"
#include "game/kernel/Manager.h"

namespace Tarnwick::NAS {

DESCRIBE(NASLightingManager, MEMBER(DirectionalLight_))

// The story's act can switch shadows on or off, here and in the street outside.
void NASLightingManager::Started() {
    auto story = manager<IMissions>();
    auto things = story ? story->ObjectVisibility() : Map<std::string, bool>();
    if (auto* isThere = things.find("Shadows"); isThere && DirectionalLight_) DirectionalLight_->hasShadows = *isThere;
}

void NASLightingManager::Shine(bool isOn) { if (DirectionalLight_) DirectionalLight_->object().setActive(isOn); }

}
