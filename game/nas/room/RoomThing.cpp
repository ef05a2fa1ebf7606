#include "game/nas/room/RoomThing.h"
#include "engine/core/Describe.h"
#include "engine/core/Template.h"
#include "engine/core/World.h"
#include "engine/resources/Resources.h"
#include "engine/screen/Puppet.h"
#include "engine/screen/Screen.h"
#include "game/nas/room/NASCameraControl.h"
#include <algorithm>
#include <cmath>

DESCRIBE(RoomThing, MEMBER(id), MEMBER(name), MEMBER(state), MEMBER(OnTouch))
DESCRIBE(RoomReaction, MEMBER(delay), MEMBER(duration), MEMBER(pose), MEMBER(face), MEMBER(hides))

void RoomThing::Created() { SetState(std::string(state)); }

bool RoomThing::HasState(const std::string& wanted) const { return hasResource("VelmoTheater/Props/" + id + "_" + wanted, ".xml"); }

void RoomThing::SetState(const std::string& newState) {
    auto original = loadTemplate("VelmoTheater/Props/" + (HasState(newState) ? id + "_" + newState : id));
    if (!original) return;
    state = newState;
    if (mPicture && mPicture->name == original->name) return;
    if (mPicture) {
        mPicture->setActive(false);
        mPicture->destroy();
    }
    mPicture = instantiate(original, &object());
    mPicturePosition = original->transform.position().xy();
    mPose.clear();
    Hop();
}

void RoomThing::ReplayChange() {
    if (!mPicture) return;
    mPicture->setActive(false);
    std::exchange(mPicture, nullptr)->destroy();
    SetState(std::string(state));
    AnimateMove();
}

void RoomThing::GoTo(Vector3 place) {
    if (!mMoveStart) mMoveStart = transform().worldPosition();
    mMoveGoal = place;
    mMoveProgress = 1;
    transform().setWorldPosition(place);
}

void RoomThing::AnimateMove() { if (mMoveStart) mMoveProgress = 0; }

void RoomThing::Hop() {
    if (mHop >= 1) mScale = transform().scale();
    mHop = 0;
}

void RoomThing::Pressed(const Pointer&) {
    mIsDragged = false;
    Hop();
    OnTouch();
}

void RoomThing::Dragged(const Pointer& finger) {
    if (!NameLabel) return;
    Vector2 way = finger.position - finger.start;
    bool turnsView = Tarnwick::NAS::NASCameraControl::Get() && std::abs(way.x) > 2 * std::abs(way.y) && !NameLabel->leadsToSlot(finger);
    if (NameLabel->isDragged()) NameLabel->Dragged(finger);
    else if (!turnsView) NameLabel->DragStarted(finger);
}

void RoomThing::DragEnded(const Pointer& finger) {
    mIsDragged = false;
    if (NameLabel) NameLabel->DragEnded(finger);
}

void RoomThing::LateStep(float seconds) {
    StepMove(seconds);
    Wobble(seconds);
    if (mSecondsUntilVisible > 0 && (mSecondsUntilVisible -= seconds) <= 0) Show(true);
}

void RoomThing::GiveAway() {
    mSecondsUntilVisible = RoomReaction().duration;
    Show(false);
}

void RoomThing::StepMove(float seconds) {
    if (mMoveProgress >= 1) return;
    mMoveProgress = std::min(1.f, mMoveProgress + seconds / 1.4f);
    float eased = mMoveProgress * mMoveProgress * (3 - 2 * mMoveProgress);
    transform().setWorldPosition(*mMoveStart + (mMoveGoal - *mMoveStart) * eased);
    if (mMoveProgress >= 1) mMoveStart.reset();
}

// Squashes and stretches the picture, less and less, until it stands still.
void RoomThing::Wobble(float seconds) {
    if (mHop >= 1) return;
    mHop = std::min(1.f, mHop + seconds / 0.8f);
    float swing = mHop >= 1 ? 0 : 0.14f * std::sin(mHop * 19) * (1 - mHop) * (1 - mHop);
    transform().setScale({mScale.x * (1 + swing), mScale.y * (1 - swing), mScale.z});
}

void RoomThing::ShowPose(const std::string& pose, const std::string& face) {
    auto puppet = mPicture ? mPicture->findBelow<Puppet>(Find::All) : nullptr;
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
    return mPicture ? transform().toWorld(Vector3(mPicturePosition + mPicture->transform.rectangle().centre()))
                    : transform().worldPosition();
}

// Returns the rectangle that the thing visibly covers. It is smaller than the picture: drawings have empty edges, and people cover less
// than half of the width of their picture.
Rectangle RoomThing::Box() const {
    if (!mPicture) return {Feet(), {}};
    constexpr float margin = 0.07f;
    auto room = mPicture->transform.rectangle();
    float sideMargin = mPicture->findBelow<Puppet>() ? 0.3f : margin;
    auto corner = [&](float x, float y) {
        return screen()
            .toScreen(object(), transform().toWorld(Vector3(mPicturePosition + room.min + room.size * Vector2{x, y})))
            .value_or(Vector2{});
    };
    Vector2 low = corner(sideMargin, margin), high = corner(1 - sideMargin, 1 - margin);
    return {low, high - low};
}

void RoomThing::Show(bool isSeen) { if (mPicture) mPicture->setActive(isSeen); }
bool RoomThing::IsShown() const { return mPicture && mPicture->isActive(); }

void RoomReaction::Step(float seconds) {
    if (mTime == 0) {
        SetThingsHidden(true);
        SetPeopleInPicture(true);
    }
    float before = mTime;
    mTime += seconds;
    if (before < delay && mTime >= delay) SetPoses(pose, face);
    if (before < duration && mTime >= duration) {
        End();
        SetPeopleInPicture(false);
    }
}

void RoomReaction::End() {
    SetPoses("", "");
    SetThingsHidden(false);
    mTime = duration;
}

void RoomReaction::SetThingsHidden(bool areHidden) {
    for (auto& thing : world().findAll<RoomThing>())
        if (std::find(hides.begin(), hides.end(), thing->id) != hides.end()) thing->Show(!areHidden);
}

// Shows or hides those people in the picture who also stand in the room. Pictures in comics aren't part of a RoomThing, and keep everybody.
void RoomReaction::SetPeopleInPicture(bool areShown) {
    if (!object().findAbove<RoomThing>()) return;
    for (auto& thing : world().findAll<RoomThing>()) {
        bool isHiddenAtFirst = std::find(hides.begin(), hides.end(), thing->id) != hides.end();
        auto person = isHiddenAtFirst && thing->Picture() ? thing->Picture()->findBelow<Puppet>(Find::All) : nullptr;
        if (!person) continue;
        for (auto& each : object().findAllBelow<Puppet>(Find::All))
            if (each->figure == person->figure) each->object().setActive(areShown);
    }
}

void RoomReaction::SetPoses(const std::string& pose, const std::string& face) {
    auto self = object().findAbove<RoomThing>();
    for (auto& thing : world().findAll<RoomThing>()) if (thing != self) thing->ShowPose(pose, face);
}
