// Keeps somebody in a beautiful picture: from the side of the street, a little ahead of where they run, so that they are seen in
// profile in front of the houses. It turns with them, which shows the depth of the street. Houses in between fold flat; buses, trees and
// statues fade.
//
// It looks the way that its object is turned in the scene; a `heading` set later brings it round.
#pragma once
#include "engine/core/Component.h"
#include "engine/core/Vector.h"
#include <vector>

namespace engine {

class Cutout;

// Trees, buses and statues between a camera and whom it follows: they fade, as a card has no other side to fall to.
class ThingsInTheWay {
public:
    void fade(const Transform& camera, Vector3 target, float seconds);
    void show();                               // all of them, at once

private:
    std::vector<Ref<Cutout>> mThings;          // that stand about
    float mLooksAgain = 0;                     // seconds until it looks for new ones
};

class ChaseCamera : public Component {
public:
    Ref<Object> target;
    float heading = 0;                         // degrees about y that it looks at
    float distance = 13.5f, height = 3;       // from the target; of the point that is in the middle of the picture
    float pitch = 6;                           // degrees that it looks down
    float swing = 17;                          // degrees that it turns towards where they run
    float lead = 2.2f;                         // so far ahead of them is the middle of the picture

    void snap();                               // takes its place at once

private:
    void Started() override { snap(); }
    void LateStep(float seconds) override;
    void Disabled() override { mThings.show(); }
    void place();
    void foldHouses();

    Vector3 mMiddle, mLast;
    float mSide = 1, mHeading = 0, mNear = 0, mDistance = 0;  // mSide: from -1, they run to the left, to 1; mNear: 1 when they stand
    ThingsInTheWay mThings;
    DESCRIBED(ChaseCamera);
};

}
