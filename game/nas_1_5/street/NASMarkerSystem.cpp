#include "game/nas_1_5/street/NASMarkerSystem.h"
#include "engine/core/Describe.h"

namespace Tarnwick::NAS_1_5 {

DESCRIBE(NASMarkerSystem)

void NASMarkerSystem::EnableMarker(Ref<NASInteractableObject> thing) {
    mMarkers.push_back(thing);
    if (thing->NormalMarker_) thing->NormalMarker_->setActive(true);
}

void NASMarkerSystem::EnableTargetMarker(Ref<NASInteractableObject> thing) {
    mMarkers.push_back(thing);
    if (thing->TargetMarker_) thing->TargetMarker_->setActive(true);
}

void NASMarkerSystem::HideMarkers() {
    for (auto& thing : std::exchange(mMarkers, {})) {
        if (!thing) continue;
        for (auto& marker : {thing->NormalMarker_, thing->TargetMarker_}) if (marker) marker->setActive(false);
    }
}

}
