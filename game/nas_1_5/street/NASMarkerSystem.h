// What shows in the street which things can be chosen: a marker for what a sentence can begin with, and another one for what it can be done
// to. Each thing has its own two, as large as it is.
#pragma once
#include "game/kernel/VelmoSingleton.h"
#include "game/nas_1_5/street/NASInteractableObject.h"

namespace Tarnwick::NAS_1_5 {

class NASMarkerSystem : public VelmoSingleton<NASMarkerSystem> {
public:
    void EnableMarker(Ref<NASInteractableObject>);
    void EnableTargetMarker(Ref<NASInteractableObject>);
    void HideMarkers();                    // of all things

private:
    std::vector<Ref<NASInteractableObject>> mMarkers;          // whose markers are seen
    DESCRIBED(NASMarkerSystem);
};

}
