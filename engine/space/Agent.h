// Walks on the navigation mesh, around what stands there. Where there is none it stands still.
#pragma once
#include "engine/core/Component.h"
#include "engine/core/Vector.h"
#include <vector>

namespace engine {

class Agent : public Component {
public:
    float speed = 3.5f;                        // units a second
    float turning = 900;                       // degrees a second, to look where it goes; 0: it never turns
    int areas = 15;                            // a bit for each area of ground that it walks on

    bool setDestination(Vector3);              // goes as near as it can; false when it stands off the mesh
    Vector3 destination() const { return mDestination; }
    bool hasArrived() const { return mWay.empty(); }
    void stop() { mIsStopped = true; }
    void resume() { mIsStopped = false; }
    bool isStopped() const { return mIsStopped; }
    Vector3 velocity() const { return mVelocity; }

    bool isOnMesh() const;
    bool warp(Vector3);                        // to the nearest place there; false when there is none near

private:
    void Enabled() override;
    void Disabled() override { mVelocity = {}; }
    void Step(float seconds) override;
    void turnTo(Vector3 direction, float seconds);

    Vector3 mDestination, mVelocity;
    std::vector<Vector3> mWay;                 // the corners that are left
    bool mIsStopped = false;
    DESCRIBED(Agent);
};

}
