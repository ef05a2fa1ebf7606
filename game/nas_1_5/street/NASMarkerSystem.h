// What shows in the street which things can be chosen: a ring on the ground for what a sentence can begin with, and another one for what it
// can be done to.
#pragma once
#include "game/kernel/VelmoSingleton.h"
#include "game/nas_1_5/Records.h"
#include "game/nas_1_5/street/NASHighlight.h"

namespace Tarnwick::NAS_1_5 {

class NASMarkerSystem : public VelmoSingleton<NASMarkerSystem> {
public:
    // Of what was chosen
    HighlightGradient TargetingGradient_, InteractableGradient_;

    void SetNewMarkerParent(Ref<Object> parent) { mMarkerParent = parent; }
    void SetUpNewMarker(const std::string& instanceId, const Interactable&, Ref<Object> thing);            // both are hidden at first
    void EnableMarker(const std::string& instanceId) { Show(instanceId, &MarkerGroup::NormalMarker, true); }
    void DisableMarker(const std::string& instanceId) { Show(instanceId, &MarkerGroup::NormalMarker, false); }
    void EnableTargetMarker(const std::string& instanceId);
    void DisableTargetMarker(const std::string& instanceId) { Show(instanceId, &MarkerGroup::TargetMarker, false); }
    void HideMarkers();                    // all of them, each for itself
    void ClearMarkers();                   // the event is left

private:
    struct MarkerGroup { Ref<Object> InteractableTransform, NormalMarker, TargetMarker; };
    void Show(const std::string& instanceId, Ref<Object> MarkerGroup::* marker, bool isShown);
    void RefreshMarkerLocations();
    void LateStep(float) override { RefreshMarkerLocations(); }

    Ref<Object> InteractableMarker_, TargetingMarker_;         // templates
    float LargeScale_ = 5;                 // of those under large things
    Ref<Object> mMarkerParent;
    Map<std::string, MarkerGroup> mMarkers;
    DESCRIBED(NASMarkerSystem);
};

}
