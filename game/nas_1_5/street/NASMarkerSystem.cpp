#include "game/nas_1_5/street/NASMarkerSystem.h"
#include "engine/core/Describe.h"
#include "game/nas/room/RoomThing.h"

namespace Tarnwick::NAS_1_5 {

DESCRIBE(NASMarkerSystem, REQUIRED(InteractableMarker_), REQUIRED(TargetingMarker_))

void NASMarkerSystem::SetUpNewMarker(Ref<Object> original, Ref<NASInteractableObject> thing) {
    constexpr float around = 1.1f;         // metres
    mMarkers.push_back({thing, instantiate(original, Ref<Object>(&object())), thing->Thing().Width() + around});
    RefreshMarkerLocations();
}

void NASMarkerSystem::RefreshMarkerLocations() {
    for (auto& [thing, marker, size] : mMarkers) {
        if (!thing || !marker) continue;
        auto place = thing->transform().worldPosition();
        bool isInTheAir = place.y > 0.3f;
        marker->transform.setSize({size, isInTheAir ? size : size * 0.72f});
        marker->transform.setRotation(Quaternion::euler({isInTheAir ? 0.f : 90.f, 0, 0}));
        marker->transform.setWorldPosition(isInTheAir ? thing->Middle() + Vector3(0, 0, 0.1f) : place + Vector3(0, 0.02f, 0.05f));
    }
}

void NASMarkerSystem::ClearMarkers() { for (auto& each : std::exchange(mMarkers, {})) if (each.marker) each.marker->destroy(); }

}
