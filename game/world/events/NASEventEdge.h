// The zone around an event, in a card run or in the city. SetUp() is given two functions: one is called when the hero enters the zone, the
// other one when the hero leaves it. The zone grows when the hero enters, so that the hero has to go further to leave it.
//
//   <Collider kind="Zone" size="7.4 2 6" centre="0 1 0"/><NASEventEdge SizeOnEntry="10 2 8.4" BoundaryLines="Border"/>
#pragma once
#include "engine/space/Collider.h"
#include "game/Game.h"

class NASEventEdge : public Component, public ZoneHandler {
public:
    Colour Color_{0, 0.6f, 0.35f};             // colour of the zone in the developers' debug view
    bool DisableGizmos_ = false;               // true: the developers' debug view doesn't show this zone

    void SetUp(Action onEnterZone, Action onExitZone);
    // Call this when the event has ended for the hero. Only then does the zone report the hero's next entry.
    void ConfirmExit();

private:
    void Started() override { ShowLines(mPlayerInZone); }
    void ZoneEntered(Collider&) override;
    void ZoneLeft(Collider&) override;
    void ShowLines(bool isSeen) { if (BoundaryLines_) BoundaryLines_->setActive(isSeen); }

    Vector3 SizeOnEntry_{1, 1, 1};             // size of the zone after the hero has entered
    Ref<Object> BoundaryLines_;                // lines around the zone, visible while the hero is inside; may be null
    Action mOnEnterZone, mOnExitZone;
    Vector3 mBaseColliderSize;                 // size of the zone before the hero entered
    bool mPlayerInZone = false;
    DESCRIBED(NASEventEdge);
};
