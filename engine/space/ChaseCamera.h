// Follows its target, such as the hero, from the side of the street, so that the target is seen in profile in front of the houses. While
// the target runs, the centre of the picture is a little ahead of it. The camera also turns towards the running direction, which shows the
// depth of the street. Houses between the camera and the target fold flat; buses, trees and statues fade.
#pragma once
#include "engine/core/Component.h"
#include "engine/core/Vector.h"
#include <vector>

namespace engine {

class Cutout;

// Fades trees, buses and statues between a camera and its target, because they can't fold flat as houses do.
class ThingsInTheWay {
public:
    void fade(const Transform& camera, Vector3 target, float seconds);
    void show();                               // makes all faded things opaque again immediately

private:
    std::vector<Ref<Cutout>> mThings;          // all cutouts, whether they are in the way or not
    float mRefreshAfter = 0;                   // seconds until mThings is updated
};

class ChaseCamera : public Component {
public:
    Ref<Object> target;
    float heading = 0;                         // direction of view, in degrees around the y axis; the camera turns smoothly to a new one
    float distance = 13.5f, height = 3;        // while the target runs: distance from it; height of the picture's centre above it
    float pitch = 6;                           // degrees that the camera looks down
    float swing = 17;                          // degrees that the camera turns towards the running direction
    float lead = 2.2f;                         // how far the picture's centre is ahead of the target while it runs; less on narrow screens

    void snap();                               // moves the camera to its place immediately, instead of smoothly

private:
    void Started() override { snap(); }
    void LateStep(float seconds) override;
    void Disabled() override { mThings.show(); }
    void updateTransform();
    void foldHouses();

    Vector3 mMiddle, mLastPosition;
    // mSide goes from -1 (the target runs left) to 1 (right), mZoom from 0 (the target runs) to 1 (it stands still).
    float mSide = 1, mHeading = 0, mZoom = 0, mDistance = 0;
    ThingsInTheWay mThings;
    DESCRIBED(ChaseCamera);
};

}
