// Belongs on the object of a zone. Reports that the hero has entered the zone, once or each time.
//
//   <Collider kind="Zone" size="3 2 6"/><AnalyticsTrigger AnalyticsTriggerTag="Onboarding_Traversal_Obstacle_A"/>
#include "engine/core/Describe.h"
#include "engine/space/Collider.h"
#include "game/kernel/IAnalytics.h"

ENUM(AnalyticsTriggerTag, Onboarding_Traversal_Obstacle_A, Onboarding_Traversal_Obstacle_B, Onboarding_Traversal_Obstacle_C)

class AnalyticsTrigger : public Component, public ZoneHandler {
public:
    ::AnalyticsTriggerTag AnalyticsTriggerTag_{};              // name of the reported event
    bool IsOneShot_ = true;                    // true: only the first character that enters the zone counts, even if it isn't the hero
    bool IsFired = false;

private:
    void ZoneEntered(Collider& visitor) override {
        if (!IsFired && visitor.object().tag == "Player") ReportEvent(nameOf(AnalyticsTriggerTag_));
        IsFired = IsFired || IsOneShot_;
    }
    void ZoneLeft(Collider&) override {}
    DESCRIBED(AnalyticsTrigger);
};

DESCRIBE(AnalyticsTrigger, MEMBER(AnalyticsTriggerTag_), MEMBER(IsOneShot_))
