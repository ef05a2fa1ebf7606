// Marks on the ground where the player sends the hero. The street has one manager, on an object that is as high as marks lie:
//
//   <object name="Cursor" position="0 0.03 0"><CursorManager clickMarker="@Prefabs/Street/ClickMarker" axisPair="XZ"/></object>
//
// A scene in which there is nothing to touch has one that only hides the mouse's pointer.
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

    Ref<Sound> clickAudio;                     // is heard with each mark
    Ref<Object> clickMarker, clickEffect;      // templates that go by themselves, as MarkerBehaviour does
    int markerLimit = 20;                      // as many marks lie there at once; 0: any number
    bool destroyOldestMarker = false;          // to make room; else a new one waits for room
    bool hideMouseCursor = false;
    PlayerController::AxisPair axisPair{};     // the place decides these two, and the manager the third
    std::vector<Ref<Object>> activeMarkers;    // the oldest first
    DESCRIBED(CursorManager);
};

class MarkerBehaviour : public Component {     // on the template of a mark: it turns and swells, then it shrinks and is free again
public:
    float initialScale = 1;
    float scalePulseAmount = 0.25f, scalePulseSpeed = 3;       // of its size; radians a second
    float spinRate = 0;                        // degrees a second
    float markerLifespan = 3;                  // seconds until it shrinks
    float shrinkRate = 0;                      // of what is left of it, a second; 0: it stays
    float scaleThreshold = 0.01f;              // smaller than that, it is gone

private:
    void Enabled() override;
    void Step(float seconds) override;
    float mTime = 0, mShrinkScale = 1;
    DESCRIBED(MarkerBehaviour);
};

}
