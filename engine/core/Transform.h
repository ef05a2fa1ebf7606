// Where an object is, how it is turned, and how much room it takes.
//
// A rectangle hangs on its parent's: the anchors are points of the parent's rectangle (0 left or bottom, 1 right or top),
// the position is that of the pivot, seen from the anchors. Without sizes this is a plain position in space, and x is
// right, y up, z away from the viewer. Everything is right whenever it is read.
#pragma once
#include "engine/core/Vector.h"
#include <array>

namespace engine {

class Object;
class World;

class Transform {
public:
    Vector3 position() const { return mPosition; }               // of the pivot, from the anchors
    void setPosition(Vector3);
    void setPosition(Vector2);                                   // keeps the depth
    Quaternion rotation() const { return mRotation; }
    void setRotation(const Quaternion&);
    Vector3 scale() const { return mScale; }
    void setScale(Vector3);

    // What is set, is set: the anchors and the pivot keep position and size, the size keeps the position.
    Vector2 anchorMin() const { return mAnchorMin; }
    Vector2 anchorMax() const { return mAnchorMax; }
    Vector2 pivot() const { return mPivot; }
    Vector2 size() const { return mSize; }                       // beyond the anchors: the whole size when they are one point
    void setAnchorMin(Vector2);
    void setAnchorMax(Vector2);
    void setPivot(Vector2);
    void setSize(Vector2);
    // The corners, seen from the anchors. Setting one moves that corner alone, so it changes position and size.
    Vector2 offsetMin() const;
    Vector2 offsetMax() const;
    void setOffsetMin(Vector2);
    void setOffsetMax(Vector2);

    Rectangle rectangle() const;                                 // around the pivot, which is (0, 0)
    Vector3 localPosition() const;                               // of the pivot, from the parent's pivot
    void setLocalPosition(Vector3);

    const Matrix& toWorld() const;
    Vector3 worldPosition() const;
    void setWorldPosition(Vector3);
    Quaternion worldRotation() const;
    void setWorldRotation(const Quaternion&);
    Vector3 worldScale() const;                                  // as long as nothing above is skewed
    std::array<Vector3, 4> worldCorners() const;                 // lower left, upper left, upper right, lower right
    Vector3 toWorld(Vector3 point) const { return toWorld().point(point); }
    Vector3 toLocal(Vector3 worldPoint) const;

    void copySettings(const Transform&);

    int version() const { return mVersion; }                     // grows whenever the world position or the rectangle may have changed

private:
    friend class Object;
    friend class World;
    void changed();
    void update() const;

    Object* mObject = nullptr;
    Vector3 mPosition, mScale{1, 1, 1};
    Quaternion mRotation;
    Vector2 mAnchorMin{0.5f, 0.5f}, mAnchorMax{0.5f, 0.5f}, mPivot{0.5f, 0.5f}, mSize;

    mutable bool mIsStale = true;
    mutable Matrix mToWorld;
    mutable Vector2 mWholeSize;
    int mVersion = 0;
};

}
