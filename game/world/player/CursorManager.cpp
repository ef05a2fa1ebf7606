#include "game/world/player/CursorManager.h"
#include "engine/core/Describe.h"
#include "engine/screen/Mouse.h"
#include "engine/sound/Sound.h"
#include "game/kernel/VelmoPoolManager.h"
#include <cmath>

namespace Tarnwick::PlayerController {

DESCRIBE(CursorManager, MEMBER(clickAudio), MEMBER(clickMarker), MEMBER(clickEffect), MEMBER(markerLimit), MEMBER(destroyOldestMarker),
    MEMBER(hideMouseCursor), MEMBER(axisPair))
DESCRIBE(MarkerBehaviour, MEMBER(initialScale), MEMBER(scalePulseAmount), MEMBER(scalePulseSpeed), MEMBER(spinRate),
    MEMBER(markerLifespan), MEMBER(shrinkRate), MEMBER(scaleThreshold))

void CursorManager::Enabled() { if (hideMouseCursor) showMouse(false); }
void CursorManager::Disabled() { if (hideMouseCursor) showMouse(true); }

void CursorManager::GenerateMarker(Vector3 place) {
    auto pools = VelmoPoolManager::Get();
    if (!pools) return;
    std::erase_if(activeMarkers, [](auto& marker) { return !marker || !marker->isActive(); });
    if (markerLimit > 0 && int(activeMarkers.size()) >= markerLimit) {
        if (!destroyOldestMarker) return;
        pools->ReleaseObject(activeMarkers.front());
        activeMarkers.erase(activeMarkers.begin());
    }
    auto ownPosition = transform().worldPosition();
    if (axisPair == AxisPair::XY) place.z = ownPosition.z;
    if (axisPair == AxisPair::YZ) place.x = ownPosition.x;
    if (axisPair == AxisPair::XZ) place.y = ownPosition.y;
    if (clickMarker) activeMarkers.push_back(pools->SpawnObject(clickMarker, place));
    if (clickEffect) pools->SpawnObject(clickEffect, place);
    if (clickAudio) clickAudio->play();
}

void MarkerBehaviour::Enabled() {
    mTime = 0;
    mShrinkScale = initialScale;
}

void MarkerBehaviour::Step(float seconds) {
    mTime += seconds;
    transform().setRotation(Quaternion::euler({0, spinRate * mTime, 0}));
    if (mTime <= markerLifespan)
        return transform().setScale(Vector3(1, 1, 1) * (initialScale + std::sin(mTime * scalePulseSpeed) * scalePulseAmount));
    mShrinkScale *= std::max(0.f, 1 - shrinkRate * seconds);
    transform().setScale(Vector3(1, 1, 1) * mShrinkScale);
    auto pools = VelmoPoolManager::Get();
    if (mShrinkScale <= scaleThreshold && pools) pools->ReleaseObject(&object());
}

}
