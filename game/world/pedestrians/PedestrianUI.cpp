#include "game/world/pedestrians/PedestrianUI.h"
#include "engine/core/Describe.h"
#include "engine/screen/Camera.h"
#include "engine/screen/Image.h"
#include "engine/screen/Screen.h"
#include "game/world/TraversalUIView.h"
#include "game/world/player/HeroGoal.h"

void PedestrianUI::AddMarker(Ref<Object> pedestrian, Mood mood) {
    constexpr float earshot = 6;               // pedestrians who are nearer to a street event than this, in metres, get no icon
    auto position = pedestrian->transform.worldPosition();
    auto event = HeroGoal::NearestEvent(position);
    // In a street event, a character calls the hero with a speech bubble. Markers near the event would hide this speech bubble. Only the
    // goals of street events have a StopDistance.
    bool hidesCall = event && event->StopDistance > 0 && (event->transform().worldPosition() - position).length() < earshot;
    if (mMarkerDisabled || hidesCall) return;
    Ref<Object> marker;
    if (mUnusedMarkerPool.empty()) {
        marker = instantiate(EmoteMarker_, Canvas_);
    } else {
        marker = mUnusedMarkerPool.front();
        mUnusedMarkerPool.erase(mUnusedMarkerPool.begin());
    }
    if (auto icon = marker->find("Icon"))
        icon->get<Image>()->drawing = Drawing::load("UI/PedestrianEmotes/" + std::string(nameOf(mood)) + "_Icon");
    mMarkers.push_back({marker, pedestrian});
    LateStep(0);
}

void PedestrianUI::RemoveMarker(Ref<Object> pedestrian) {
    std::erase_if(mMarkers, [&](auto& m) {
        if (m.pedestrian != pedestrian) return false;
        m.marker->setActive(false);
        mUnusedMarkerPool.push_back(m.marker);
        return true;
    });
}

void PedestrianUI::ShowUI(bool active) {
    mMarkerDisabled = !active;
    LateStep(0);
}

void PedestrianUI::LateStep(float) {
    RemoveMarker(nullptr);                     // removes the icons of pedestrians who no longer exist
    auto camera = screen().mainCamera();
    if (!camera) return;
    constexpr float overHead = 2.4f;
    bool isShown = !mMarkerDisabled && !IsScreenVisible(TraversalViewScreens::VARORAScreen);   // hidden during an encounter
    for (auto& m : mMarkers) {
        auto screenPoint = camera->toScreen(m.pedestrian->transform.worldPosition() + Vector3(0, overHead, 0));
        Vector2 part = screenPoint ? Vector2{screenPoint->x / screen().size().x, screenPoint->y / screen().size().y} : Vector2{-1, -1};
        m.marker->transform.setAnchorMin(part);
        m.marker->transform.setAnchorMax(part);
        m.marker->setActive(isShown);
    }
}

DESCRIBE(PedestrianUI, MEMBER(EmoteMarker_), MEMBER(Canvas_))
