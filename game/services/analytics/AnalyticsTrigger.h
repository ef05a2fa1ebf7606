// On a zone: reports that the player came by, once or each time.
//
//   <Collider kind="Zone" size="3 2 6"/><AnalyticsTrigger AnalyticsTriggerTag="Onboarding_Traversal_Obstacle_A"/>
#pragma once
#include "engine/space/Collider.h"
#include "game/Game.h"

ENUM(AnalyticsTriggerTag, Onboarding_Traversal_Obstacle_A, Onboarding_Traversal_Obstacle_B, Onboarding_Traversal_Obstacle_C)

class AnalyticsTrigger : public Component, public ZoneHandler {
public:
    ::AnalyticsTriggerTag AnalyticsTriggerTag_{};              // the event's name
    bool IsOneShot_ = true;                    // for the first who comes in, whoever that is
    bool IsFired = false;

private:
    void ZoneEntered(Collider& who) override;
    void ZoneLeft(Collider&) override {}
    DESCRIBED(AnalyticsTrigger);
};
