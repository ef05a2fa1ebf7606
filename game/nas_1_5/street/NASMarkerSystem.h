// Shows rings on the ground below the things that can be chosen in the street: one kind for things that can start a sentence, another one
// for possible targets.
#pragma once
#include "game/kernel/VelmoSingleton.h"
#include "game/nas_1_5/Records.h"
#include "game/nas_1_5/street/NASHighlight.h"

namespace Tarnwick::NAS_1_5 {

class NASMarkerSystem : public VelmoSingleton<NASMarkerSystem> {
public:
    // Colours of the glow: TargetingGradient_ is for the target of the sentence, InteractableGradient_ for the thing that was chosen first.
    HighlightGradient TargetingGradient_, InteractableGradient_;

    void SetNewMarkerParent(Ref<Object> parent) { mMarkerParent = parent; }
    void SetUpNewMarker(const std::string& instanceId, const Interactable&, Ref<Object> thing); // creates both rings; they are hidden
    void EnableMarker(const std::string& instanceId) { Show(instanceId, &MarkerGroup::NormalMarker, true); }
    void DisableMarker(const std::string& instanceId) { Show(instanceId, &MarkerGroup::NormalMarker, false); }
    void EnableTargetMarker(const std::string& instanceId);
    void DisableTargetMarker(const std::string& instanceId) { Show(instanceId, &MarkerGroup::TargetMarker, false); }
    void HideMarkers();
    void ClearMarkers();                   // deletes all rings, when the hero leaves the event

private:
    struct MarkerGroup { Ref<Object> InteractableTransform, NormalMarker, TargetMarker; };
    void Show(const std::string& instanceId, Ref<Object> MarkerGroup::* marker, bool isShown);
    void RefreshMarkerLocations();
    void LateStep(float) override { RefreshMarkerLocations(); }

    Ref<Object> InteractableMarker_, TargetingMarker_;         // templates of the rings
    float LargeScale_ = 5;                 // scale of rings below large things
    Ref<Object> mMarkerParent;
    Map<std::string, MarkerGroup> mMarkers;
    DESCRIBED(NASMarkerSystem);
};

}
