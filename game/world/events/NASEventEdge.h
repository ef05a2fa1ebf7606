// The zone around an event, in a run or in the city: tells when the hero comes in, and when they have left. Whoever is in it has to go
// further to be out again.
//
//   <Collider kind="Zone" size="7.4 2 6" centre="0 1 0"/><NASEventEdge SizeOnEntry="10 2 8.4" BoundaryLines="Border"/>
#pragma once
#include "engine/space/Collider.h"
#include "game/Game.h"

class NASEventEdge : public Component, public ZoneHandler {
public:
    Colour Color_{0, 0.6f, 0.35f};             // of its box, where makers see zones
    bool DisableGizmos_ = false;               // they don't see this one

    void SetUp(Action onEnterZone, Action onExitZone);
    void ConfirmExit();                        // the event has let the hero go: who comes in now starts it anew. Until then it starts once

private:
    void Started() override { ShowLines(mPlayerInZone); }
    void ZoneEntered(Collider&) override;
    void ZoneLeft(Collider&) override;
    void ShowLines(bool isSeen) { if (BoundaryLines_) BoundaryLines_->setActive(isSeen); }

    Vector3 SizeOnEntry_{1, 1, 1};             // of the zone from then on
    Ref<Object> BoundaryLines_;                // seen while the hero is inside; may be none
    Action mOnEnterZone, mOnExitZone;
    Vector3 mBaseColliderSize;                 // before
    bool mPlayerInZone = false;
    DESCRIBED(NASEventEdge);
};
