// Shows markers on the ground where the player sends the hero. The hero's scene, which is loaded with each street, has a CursorManager.
// There, all markers appear at the height of the CursorManager's object:
//
//   <object name="Cursor" position="0 0.03 0"><CursorManager clickMarker="@Prefabs/Street/ClickMarker" axisPair="XZ"/></object>
//
// In a scene without anything to touch, such as the logo, a CursorManager can hide the mouse pointer.
#pragma once
#include "game/kernel/VelmoSingleton.h"

namespace engine { class Sound; }

namespace Tarnwick::PlayerController {

ENUM(AxisPair, XY, YZ, XZ)

class CursorManager : public VelmoSingleton<CursorManager> {
public:
    void GenerateMarker(Vector3 place);

private:
    void Enabled() override;
    void Disabled() override;

    Ref<Sound> clickAudio;                     // the sound that is played when a marker appears
    // Templates of the marker and of an effect; their copies must disappear by themselves, for example with MarkerBehaviour.
    Ref<Object> clickMarker, clickEffect;
    int markerLimit = 20;                      // maximum number of markers at the same time; 0: no limit
    bool destroyOldestMarker = false; // true: at the limit, a new marker replaces the oldest one; false: no new marker appears
    bool hideMouseCursor = false;
    PlayerController::AxisPair axisPair{};     // coordinates that markers take from the touched point; the third one comes from this object
    std::vector<Ref<Object>> activeMarkers;    // the markers that are visible now, oldest first
    DESCRIBED(CursorManager);
};

// Belongs on the template of a marker. The marker turns and pulses, then it shrinks and goes back to the object pool.
class MarkerBehaviour : public Component {
public:
    float initialScale = 1;
    // The marker's size changes by scalePulseAmount up and down. scalePulseSpeed: speed of these changes in radians per second.
    float scalePulseAmount = 0.25f, scalePulseSpeed = 3;
    float spinRate = 0;                        // degrees per second
    float markerLifespan = 3;                  // seconds until the marker begins to shrink
    float shrinkRate = 0;                      // part of the current size that is lost per second; 0: the marker never disappears
    float scaleThreshold = 0.01f;              // size at which the marker disappears

private:
    void Enabled() override;
    void Step(float seconds) override;
    float mTime = 0, mShrinkScale = 1;
    DESCRIBED(MarkerBehaviour);
};

}
