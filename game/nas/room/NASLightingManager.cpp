#include "game/nas/room/NASLightingManager.h"
#include "engine/core/Describe.h"
#include "engine/space/Light.h"

namespace Tarnwick::NAS {

DESCRIBE(NASLightingManager, MEMBER(DirectionalLight_))

void NASLightingManager::Shine(bool isOn) { if (DirectionalLight_) DirectionalLight_->object().setActive(isOn); }

}
