#include "game/nas_1_5/street/NASMarkerSystem.h"
#include "engine/core/Describe.h"
#include "game/audio/GameSFX.h"

namespace Tarnwick::NAS_1_5 {

DESCRIBE(NASMarkerSystem, REQUIRED(InteractableMarker_), REQUIRED(TargetingMarker_), MEMBER(TargetingGradient_),
    MEMBER(InteractableGradient_), MEMBER(LargeScale_))

void NASMarkerSystem::SetUpNewMarker(const std::string& id, const Interactable& kind, Ref<Object> thing) {
    if (mMarkers.contains(id)) return logError("Trying to set id for marker more than once?! [ " + id + " ]");
    auto make = [&](Ref<Object> original) {
        auto marker = instantiate(original, mMarkerParent);
        if (kind.Size == NASObjectSize::Large) marker->transform.setScale({LargeScale_, LargeScale_, LargeScale_});
        marker->setActive(false);
        return marker;
    };
    mMarkers[id] = {thing, make(InteractableMarker_), make(TargetingMarker_)};
}

void NASMarkerSystem::RefreshMarkerLocations() {
    constexpr float height = -0.1f;
    for (auto& [id, group] : mMarkers) {
        if (!group.InteractableTransform) continue;
        auto place = group.InteractableTransform->transform.worldPosition();
        for (auto& marker : {group.NormalMarker, group.TargetMarker})
            if (marker) marker->transform.setWorldPosition({place.x, height, place.z});
    }
}

void NASMarkerSystem::Show(const std::string& id, Ref<Object> MarkerGroup::* marker, bool isShown) {
    auto* group = mMarkers.find(id);
    if (group && group->*marker) (group->*marker)->setActive(isShown);
}

void NASMarkerSystem::EnableTargetMarker(const std::string& id) {
    Show(id, &MarkerGroup::TargetMarker, true);
    PlayFX(GameSFX::SFX::NAS150_SFX_Target_Appear);
}

void NASMarkerSystem::HideMarkers() {
    for (auto& [id, group] : mMarkers) {
        DisableMarker(id);
        DisableTargetMarker(id);
    }
}

void NASMarkerSystem::ClearMarkers() {
    for (auto& [id, group] : mMarkers) for (auto& marker : {group.NormalMarker, group.TargetMarker}) if (marker) marker->destroy();
    mMarkers.clear();
    mMarkerParent = nullptr;
}

}
