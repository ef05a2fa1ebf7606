#include "game/world/view/WayToEvent.h"
#include "engine/core/Describe.h"
#include "engine/core/Template.h"
#include "engine/core/World.h"
#include "engine/space/Cutout.h"
#include "engine/space/NavigationMesh.h"
#include "game/kernel/Manager.h"
#include "game/onboarding/Guide/Pointing.h"
#include "game/ui/UIPopupBase.h"
#include "game/world/events/EventMarkers.h"
#include "game/world/player/HeroGoal.h"
#include "game/world/player/VelmoPlayerController.h"
#include "game/world/view/StartEventWidget.h"

DESCRIBE(WayToEvent, MEMBER(Patience))

Ref<Object> WayToEvent::Next() const {
    auto hero = Tarnwick::PlayerController::VelmoPlayerController::Get();
    if (!hero || !hero->IsControlsEnabled() || !UIPopupBase::ActivePopups().empty()) return nullptr;
    auto missions = manager<Tarnwick::MissionSystem::IActiveEvent>();
    auto event = HeroGoal::NearestEvent(hero->GetPosition());
    constexpr float here = 4;                  // metres: the hero stands in its circle
    bool isElsewhere = event && event->LeadsOn && (event->transform().worldPosition() - hero->GetPosition()).length() > here;
    if (!isElsewhere && (!missions || !missions->WasActiveEventPlayed()))
        for (auto& start : world().findAll<StartEventWidget>()) return &start->object();
    auto sign = event ? event->object().findBelow<Cutout>() : nullptr;         // over its place
    return sign ? &sign->object() : event ? &event->object() : nullptr;
}

// Small steps to and fro lead nowhere: they count as standing.
void WayToEvent::Step(float seconds) {
    constexpr float about = 2.5f;              // metres
    auto hero = Tarnwick::PlayerController::VelmoPlayerController::Get();
    if (!hero) return;
    bool isHere = (hero->GetPosition() - mPlace).length() < about;
    if (!isHere) mPlace = hero->GetPosition();
    mRest = isHere ? mRest + seconds : 0;
    auto next = mRest > Patience ? Next() : nullptr;
    if (next == mShown) return;
    auto pointing = manager<Pointing>();
    Forget();
    if (!next || !pointing || pointing->gesture != Gesture::Nothing) return;   // somebody else explains something
    pointing->Tap(next);
    mShown = next;
    if (auto event = next->findAbove<HeroGoal>()) ShowWay(hero->GetPosition(), event->transform().worldPosition());
}

// As far as one can walk straight on.
void WayToEvent::ShowWay(Vector3 from, Vector3 to) {
    constexpr float far = 6, beside = 0.9f;
    if ((to - from).length() < far) return;
    auto ground = NavigationMesh::current();
    if (ground) for (auto& corner : ground->way(from, to, 7)) if ((corner - from).length() > 2) { to = corner; break; }
    Vector3 ahead = Vector3(to.x - from.x, 0, to.z - from.z).normalized();
    mArrow = instantiate(loadTemplate("Prefabs/Street/Arrow"));
    mArrow->transform.setWorldPosition(from + ahead * beside);
    mArrow->transform.setWorldRotation(Quaternion::look(ahead));
}

void WayToEvent::Forget() {
    PointAt(mShown, false);
    mShown = nullptr;
    if (mArrow) mArrow->destroy();
    mArrow = nullptr;
}
