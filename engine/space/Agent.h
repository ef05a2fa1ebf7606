// Walks on the navigation mesh, around obstacles. Without a mesh it stands still.
#pragma once
#include "engine/core/Component.h"
#include "engine/core/Vector.h"
#include <vector>

namespace engine {

class Agent : public Component {
public:
    float speed = 3.5f;                        // units a second
    float turning = 900;                       // rotation speed towards the direction of movement, in degrees per second; 0: never turns
    int areas = 15;                            // bit mask of the ground areas that the agent can walk on, see Collider::area

    bool setDestination(Vector3);              // walks there, or near it, if there is a path; false if the agent isn't on the mesh
    Vector3 destination() const { return mDestination; }
    bool hasArrived() const { return mPath.empty(); }
    void stop() { mIsStopped = true; }
    void resume() { mIsStopped = false; }
    bool isStopped() const { return mIsStopped; }
    Vector3 velocity() const { return mVelocity; }

    bool isOnMesh() const;
    bool warp(Vector3);                        // jumps to the nearest point of the mesh; false if there is none nearby

private:
    void Enabled() override;
    void Disabled() override { mVelocity = {}; }
    void Step(float seconds) override;
    void turnTo(Vector3 direction, float seconds);

    Vector3 mDestination, mVelocity;
    std::vector<Vector3> mPath;                // remaining corners of the path
    bool mIsStopped = false;
    DESCRIBED(Agent);
};

}
