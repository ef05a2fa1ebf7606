#include "engine/core/Transform.h"
#include "engine/core/Object.h"
#include <cmath>

namespace engine {
namespace {
Vector2 between(Vector2 a, Vector2 b, Vector2 part) { return {a.x + (b.x - a.x) * part.x, a.y + (b.y - a.y) * part.y}; }
}

void Transform::setPosition(Vector3 p) { if (p == mPosition) return; mPosition = p; changed(); }
void Transform::setPosition(Vector2 p) { setPosition(Vector3(p, mPosition.z)); }
void Transform::setRotation(const Quaternion& r) { if (r == mRotation) return; mRotation = r; changed(); }
void Transform::setScale(Vector3 s) { if (s == mScale) return; mScale = s; changed(); }
void Transform::setAnchorMin(Vector2 a) { if (a == mAnchorMin) return; mAnchorMin = a; changed(); }
void Transform::setAnchorMax(Vector2 a) { if (a == mAnchorMax) return; mAnchorMax = a; changed(); }
void Transform::setPivot(Vector2 p) { if (p == mPivot) return; mPivot = p; changed(); }
void Transform::setSize(Vector2 s) { if (s == mSize) return; mSize = s; changed(); }

Vector2 Transform::offsetMin() const { return mPosition.xy() - mSize * mPivot; }
Vector2 Transform::offsetMax() const { return mPosition.xy() + mSize * (Vector2{1, 1} - mPivot); }

void Transform::setOffsetMin(Vector2 corner) {
    Vector2 moved = corner - offsetMin();
    mSize = mSize - moved;
    mPosition += Vector3(moved * (Vector2{1, 1} - mPivot));
    changed();
}

void Transform::setOffsetMax(Vector2 corner) {
    Vector2 moved = corner - offsetMax();
    mSize += moved;
    mPosition += Vector3(moved * mPivot);
    changed();
}

// Marks the world positions of this transform and of all its descendants as outdated. If this transform is already marked, its descendants
// are, too.
void Transform::changed() {
    ++mVersion;
    if (mIsStale) return;
    mIsStale = true;
    if (mObject) for (auto& child : mObject->mChildren) child->transform.changed();
}

void Transform::update() const {
    if (!mIsStale) return;
    mIsStale = false;
    auto* parent = mObject ? mObject->mParent : nullptr;
    Vector2 parentSize;
    if (parent) {
        parent->transform.update();
        parentSize = parent->transform.mWholeSize;
    }
    mWholeSize = parentSize * (mAnchorMax - mAnchorMin) + mSize;
    Matrix own = Matrix::compose(localPosition(), mRotation, mScale);
    mToWorld = parent ? parent->transform.mToWorld * own : own;
}

Rectangle Transform::rectangle() const {
    update();
    return {mWholeSize * mPivot * -1, mWholeSize};
}

// Returns the point between the anchors to which the position is relative, in the parent's coordinates.
static Vector2 anchorPoint(const Object* parent, Vector2 min, Vector2 max, Vector2 pivot) {
    if (!parent) return {};
    auto parentArea = parent->transform.rectangle();
    return parentArea.min + parentArea.size * between(min, max, pivot);
}

Vector3 Transform::localPosition() const {
    return mPosition + Vector3(anchorPoint(mObject ? mObject->mParent : nullptr, mAnchorMin, mAnchorMax, mPivot));
}

void Transform::setLocalPosition(Vector3 p) {
    setPosition(p - Vector3(anchorPoint(mObject ? mObject->mParent : nullptr, mAnchorMin, mAnchorMax, mPivot)));
}

const Matrix& Transform::toWorld() const {
    update();
    return mToWorld;
}

Vector3 Transform::worldPosition() const {
    update();
    return {mToWorld.m[12], mToWorld.m[13], mToWorld.m[14]};
}

void Transform::setWorldPosition(Vector3 p) {
    auto* parent = mObject ? mObject->mParent : nullptr;
    setLocalPosition(parent ? parent->transform.toLocal(p) : p);
}

Quaternion Transform::worldRotation() const {
    auto* parent = mObject ? mObject->mParent : nullptr;
    return parent ? parent->transform.worldRotation() * mRotation : mRotation;
}

void Transform::setWorldRotation(const Quaternion& r) {
    auto* parent = mObject ? mObject->mParent : nullptr;
    setRotation(parent ? parent->transform.worldRotation().inverse() * r : r);
}

Vector3 Transform::worldScale() const {
    auto* parent = mObject ? mObject->mParent : nullptr;
    return parent ? parent->transform.worldScale() * mScale : mScale;
}

std::array<Vector3, 4> Transform::worldCorners() const {
    auto r = rectangle();
    Vector2 a = r.min, b = r.max();
    return {toWorld(a), toWorld(Vector2{a.x, b.y}), toWorld(b), toWorld(Vector2{b.x, a.y})};
}

void Transform::copySettings(const Transform& from) {
    mPosition = from.mPosition;
    mScale = from.mScale;
    mRotation = from.mRotation;
    mAnchorMin = from.mAnchorMin;
    mAnchorMax = from.mAnchorMax;
    mPivot = from.mPivot;
    mSize = from.mSize;
    changed();
}

Vector3 Transform::toLocal(Vector3 worldPoint) const { return toWorld().inverse().point(worldPoint); }

}
