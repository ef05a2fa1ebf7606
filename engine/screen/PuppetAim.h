// Lets the Puppet on the same object act on what is around it: its hands reach points in the world, and its eyes look at one.
//
//   figure->object().add<PuppetAim>()->reach(PuppetArm::Far, cake->worldPosition());
//
// This works for every pose and build. The elbows bend to the same side as in the pose, and arms become up to half as long again if
// necessary.
#pragma once
#include "engine/screen/PuppetBody.h"
#include <optional>
#include <utility>

namespace engine {

class PuppetAim : public Component {
public:
    void reach(PuppetArm, Vector3 worldPoint, float part = 1); // `part`: from 0, where the pose has the hand, to 1, at the point
    void lookAt(Vector3 worldPoint);
    std::vector<Vector2> outline() const;      // points around the body, without the arms, in the coordinates of the figure's object

    // ---- for Puppet
    PuppetPosture postureFrom(const PuppetPose&) const;        // adds the reaching arms
    PuppetFace faceFrom(const PuppetFace&) const;              // adds the direction of the eyes
    bool takeChange() { return std::exchange(mHasChanged, false); }            // true if something has changed since the last call
    bool isHandLeftBehind() const;             // true if the figure still shows a hand visibly away from the point that it reaches

private:
    friend class PuppetCopy;
    const Puppet* figure() const;
    struct Standing { Vector2 feet; float unit; };             // where the figure's feet are, and the size of one of its units
    Standing standing() const;
    Vector2 toFigure(Vector3 worldPoint) const;

    struct Reach {
        Vector3 at;
        float part = 0;
        Vector2 shown;                         // the same point in the figure's units, when the latest posture was made
    };
    mutable Reach mReaches[2];                 // for each PuppetArm
    std::optional<Vector3> mLookedAt;
    bool mHasChanged = false;
    mutable PuppetPosture mPosture;            // the latest ones
    mutable PuppetFace mFace;
    DESCRIBED(PuppetAim);
};

// Draws a figure with a PuppetAim again, or only its hands, in front of what covers them: fingers lie on the thing that the figure holds.
ENUM(PuppetPart, NearHand, FarHand, Hands, Everything)
class PuppetCopy : public Graphic {
public:
    Ref<PuppetAim> original;
    PuppetPart part = PuppetPart::Hands;       // a hand is drawn with its forearm

    PuppetCopy() { isTouchable = false; }
    void draw(Painter&) const override;

private:
    DESCRIBED(PuppetCopy);
};

}
