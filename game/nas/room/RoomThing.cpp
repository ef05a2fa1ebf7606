#include "game/nas/room/RoomThing.h"
#include "engine/core/Describe.h"
#include "engine/core/Template.h"
#include "engine/core/World.h"
#include "engine/resources/Resources.h"
#include "engine/screen/Puppet.h"
#include "engine/screen/Screen.h"
#include <algorithm>
#include <cmath>

DESCRIBE(RoomThing, MEMBER(id), MEMBER(name), MEMBER(state), MEMBER(OnTouch))
DESCRIBE(Onlookers, MEMBER(at), MEMBER(until), MEMBER(pose), MEMBER(face), MEMBER(takes))

void RoomThing::Created() { SetState(std::string(state)); }

bool RoomThing::HasState(const std::string& wanted) const { return hasResource("VelmoTheater/Props/" + id + "_" + wanted, ".xml"); }

void RoomThing::SetState(const std::string& newState) {
    auto original = loadTemplate("VelmoTheater/Props/" + (HasState(newState) ? id + "_" + newState : id));
    if (!original) return;
    state = newState;
    if (mShown && mShown->name == original->name) return;
    if (mShown) {
        mShown->setActive(false);
        mShown->destroy();
    }
    mShown = instantiate(original, &object());
    mPlace = original->transform.position().xy();
    mPose.clear();
    Hop();
}

void RoomThing::ShowAnew() {
    if (!mShown) return;
    mShown->setActive(false);
    std::exchange(mShown, nullptr)->destroy();
    SetState(std::string(state));
    Travel();
}

void RoomThing::GoTo(Vector3 place) {
    if (!mBefore) mBefore = transform().worldPosition();
    mGoal = place;
    mWay = 1;
    transform().setWorldPosition(place);
}

void RoomThing::Travel() { if (mBefore) mWay = 0; }

void RoomThing::Hop() {
    if (mHop >= 1) mScale = transform().scale();
    mHop = 0;
}

void RoomThing::Pressed(const Pointer&) {
    Hop();
    OnTouch();
}

void RoomThing::LateStep(float seconds) {
    GoOn(seconds);
    Wobble(seconds);
    if (mGone > 0 && (mGone -= seconds) <= 0) Show(true);
}

void RoomThing::GiveAway() {
    mGone = Onlookers().until;
    Show(false);
}

void RoomThing::GoOn(float seconds) {
    if (mWay >= 1) return;
    mWay = std::min(1.f, mWay + seconds / 1.4f);
    float far = mWay * mWay * (3 - 2 * mWay);
    transform().setWorldPosition(*mBefore + (mGoal - *mBefore) * far);
    if (mWay >= 1) mBefore.reset();
}

// It squashes, stretches, and wobbles until it stands again.
void RoomThing::Wobble(float seconds) {
    if (mHop >= 1) return;
    mHop = std::min(1.f, mHop + seconds / 0.8f);
    float swing = mHop >= 1 ? 0 : 0.14f * std::sin(mHop * 19) * (1 - mHop) * (1 - mHop);
    transform().setScale({mScale.x * (1 + swing), mScale.y * (1 - swing), mScale.z});
}

void RoomThing::Watch(const std::string& pose, const std::string& face) {
    auto puppet = mShown ? mShown->findBelow<Puppet>(Find::All) : nullptr;
    if (!puppet) return;
    if (mPose.empty()) {
        mPose = puppet->pose;
        mFace = puppet->face;
    }
    puppet->pose = pose.empty() ? mPose : pose;
    puppet->face = face.empty() ? mFace : face;
}

Vector2 RoomThing::Feet() const { return screen().toScreen(object(), transform().worldPosition()).value_or(Vector2{}); }

Vector3 RoomThing::Middle() const {
    return mShown ? transform().toWorld(Vector3(mPlace + mShown->transform.rectangle().centre())) : transform().worldPosition();
}

// Drawings keep off their edges; people fill a third of their width.
Rectangle RoomThing::Box() const {
    if (!mShown) return {Feet(), {}};
    constexpr float rim = 0.07f;
    auto room = mShown->transform.rectangle();
    float aside = mShown->findBelow<Puppet>() ? 0.3f : rim;
    auto corner = [&](float x, float y) {
        return screen().toScreen(object(), transform().toWorld(Vector3(mPlace + room.min + room.size * Vector2{x, y}))).value_or(Vector2{});
    };
    Vector2 low = corner(aside, rim), high = corner(1 - aside, 1 - rim);
    return {low, high - low};
}

void RoomThing::Show(bool isSeen) { if (mShown) mShown->setActive(isSeen); }
bool RoomThing::IsShown() const { return mShown && mShown->isActive(); }

void Onlookers::Step(float seconds) {
    if (mTime == 0) Take(true);
    float before = mTime;
    mTime += seconds;
    if (before < at && mTime >= at) Tell(pose, face);
    if (before < until && mTime >= until) End();
}

void Onlookers::End() {
    Tell("", "");
    Take(false);
    mTime = until;
}

void Onlookers::Take(bool isTaken) {
    for (auto& thing : world().findAll<RoomThing>())
        if (std::find(takes.begin(), takes.end(), thing->id) != takes.end()) thing->Show(!isTaken);
}

void Onlookers::Tell(const std::string& pose, const std::string& face) {
    auto self = object().findAbove<RoomThing>();
    for (auto& thing : world().findAll<RoomThing>()) if (thing != self) thing->Watch(pose, face);
}
