// Lets its object walk on the navigation mesh, around obstacles. Without a mesh, the object stands still.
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

    // Walks to this point, or near it, if there is a path; returns false if the agent isn't on the mesh.
    bool setDestination(Vector3);
    Vector3 destination() const { return mDestination; }
    bool hasArrived() const { return mPath.empty(); }
    void stop() { mIsStopped = true; }
    void resume() { mIsStopped = false; }
    bool isStopped() const { return mIsStopped; }
    Vector3 velocity() const { return mVelocity; }

    bool isOnMesh() const;
    // Jumps to the point of the mesh that is nearest to the given one; returns false if there is none nearby.
    bool warp(Vector3);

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
