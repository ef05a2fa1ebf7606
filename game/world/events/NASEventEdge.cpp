#include "game/world/events/NASEventEdge.h"
#include "engine/core/Describe.h"

DESCRIBE(NASEventEdge, MEMBER(SizeOnEntry_), MEMBER(BoundaryLines_), MEMBER(Color_), MEMBER(DisableGizmos_))

static bool isHero(const Collider& other) { return other.object().tag == "Player"; }

void NASEventEdge::SetUp(Action onEnterZone, Action onExitZone) {
    mOnEnterZone = std::move(onEnterZone);
    mOnExitZone = std::move(onExitZone);
}

void NASEventEdge::ZoneEntered(Collider& other) {
    if (!isHero(other) || std::exchange(mPlayerInZone, true)) return;
    ShowLines(true);
    mBaseColliderSize = std::exchange(object().get<Collider>()->size, SizeOnEntry_);
    mOnEnterZone();
}

void NASEventEdge::ZoneLeft(Collider& other) {
    if (!isHero(other)) return;
    ShowLines(false);
    mOnExitZone();
}

// The hero may be back in the zone already. Disabling and enabling the collider makes the zone report the hero once more.
void NASEventEdge::ConfirmExit() {
    if (!std::exchange(mPlayerInZone, false)) return;
    auto zone = object().get<Collider>();
    zone->setEnabled(false);
    zone->size = mBaseColliderSize;
    zone->setEnabled(true);
}
