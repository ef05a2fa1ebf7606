// What shows in the street which things can be chosen, and which were: a marker for what a sentence can begin with, and another one for what
// it can be done to. They lie under their things, as large as these are; behind what hangs in the air.
#pragma once
#include "game/kernel/VelmoSingleton.h"
#include "game/nas_1_5/street/NASInteractableObject.h"

namespace Tarnwick::NAS_1_5 {

class NASMarkerSystem : public VelmoSingleton<NASMarkerSystem> {
public:
    void EnableMarker(Ref<NASInteractableObject> thing) { SetUpNewMarker(InteractableMarker_, thing); }
    void EnableTargetMarker(Ref<NASInteractableObject> thing) { SetUpNewMarker(TargetingMarker_, thing); }
    void ClearMarkers();                   // of all things

private:
    void LateStep(float) override { RefreshMarkerLocations(); }
    void SetUpNewMarker(Ref<Object> original, Ref<NASInteractableObject>);
    void RefreshMarkerLocations();

    Ref<Object> InteractableMarker_, TargetingMarker_;         // templates
    struct MarkerGroup { Ref<NASInteractableObject> thing; Ref<Object> marker; float size; };
    std::vector<MarkerGroup> mMarkers;
    DESCRIBED(NASMarkerSystem);
};

}
