// The hero runs where the player taps, and goes on after the finger as long as it is held. Tagged zones on the way tell how to get
// across: "Slide" under something, "JumpOver" something, and so on; the table is in the source file. A SuperSwing has a Rope beside it.
#pragma once
#include "engine/space/Collider.h"
#include "game/Game.h"

namespace engine { class Agent; class Puppet; class Specks; }

class TapToRun : public Component, public ZoneHandler {
public:
    Ref<Puppet> Figure_;
    Ref<Object> Marker_;                       // shows where to, until the hero is there
    List<std::string> Layers_;                 // what can be tapped
    Ref<Specks> Dust_, Landing_;               // while the hero runs; when the hero lands

    void Land();                               // out of the sky, onto this place

private:
    void Started() override;
    void Step(float seconds) override;
    void ZoneEntered(Collider& zone) override;
    void ZoneLeft(Collider& zone) override;
    void Follow(Vector2 finger);
    void FaceViewer(float seconds);
    float Leap() const;                        // how high the hero is over the ground
    float Fall(float seconds);                 // likewise, while landing
    void HoldRope() const;

    Ref<Agent> mAgent;
    Ref<Collider> mObstacle;
    float mStoodFor = 0, mLanding = -1;        // seconds; the second begins with the landing
    DESCRIBED(TapToRun);
};
