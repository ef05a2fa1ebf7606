// Shows icons for the moods of pedestrians, above their heads, while the hero is near.
#pragma once
#include "game/MissionsEngine/SeriesIssue.h"
#include "game/kernel/VelmoSingleton.h"

class PedestrianUI : public VelmoSingleton<PedestrianUI> {
public:
    Ref<Object> EmoteMarker_;                  // template of the icons: an inactive object in the scene, which is copied for each icon
    Ref<Object> Canvas_;

    void AddMarker(Ref<Object> pedestrian, Mood);
    void RemoveMarker(Ref<Object> pedestrian);
    void ShowUI(bool active);

private:
    void LateStep(float seconds) override;
    struct Marker { Ref<Object> marker, pedestrian; };
    List<Marker> mMarkers;
    List<Ref<Object>> mUnusedMarkerPool;
    bool mMarkerDisabled = false;
    DESCRIBED(PedestrianUI);
};
