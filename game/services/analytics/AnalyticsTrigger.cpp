#include "game/services/analytics/AnalyticsTrigger.h"
#include "engine/core/Describe.h"
#include "game/kernel/IAnalytics.h"

DESCRIBE(AnalyticsTrigger, MEMBER(AnalyticsTriggerTag_), MEMBER(IsOneShot_))

void AnalyticsTrigger::ZoneEntered(Collider& visitor) {
    if (!IsFired && visitor.object().tag == "Player") ReportEvent(nameOf(AnalyticsTriggerTag_));
    IsFired = IsFired || IsOneShot_;
}
