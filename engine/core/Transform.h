// Position, rotation, scale and size of an object.
//
// Anchors are points in the parent's rectangle (0: left or bottom, 1: right or top). The position is that of the object's pivot, relative
// to the anchors. If the parent has a size of 0, as usual in 3D, the position is relative to the parent's pivot: x points right, y up,
// z away from the viewer. World positions are always up to date, because they are calculated when they are read.
#pragma once
#include "engine/core/Vector.h"
#include <array>

namespace engine {

class Object;
class World;

class Transform {
public:
    Vector3 position() const { return mPosition; }               // position of the pivot, relative to the anchors
    void setPosition(Vector3);
    void setPosition(Vector2);                                   // sets x and y, and keeps z
    Quaternion rotation() const { return mRotation; }
    void setRotation(const Quaternion&);
    Vector3 scale() const { return mScale; }
    void setScale(Vector3);

    // Each setter changes only its own value: new anchors or a new pivot keep position and size, a new size keeps the position.
    Vector2 anchorMin() const { return mAnchorMin; }
    Vector2 anchorMax() const { return mAnchorMax; }
    Vector2 pivot() const { return mPivot; }
    Vector2 size() const { return mSize; }                       // how much larger the object is than the area between its anchors
    void setAnchorMin(Vector2);
    void setAnchorMax(Vector2);
    void setPivot(Vector2);
    void setSize(Vector2);
    // offsetMin is the lower left corner, relative to anchorMin; offsetMax is the upper right corner, relative to anchorMax. Setting one
    // corner doesn't move the other, so both position and size can change.
    Vector2 offsetMin() const;
    Vector2 offsetMax() const;
    void setOffsetMin(Vector2);
    void setOffsetMax(Vector2);

    Rectangle rectangle() const;                                 // the object's area, in coordinates in which the pivot is at (0, 0)
    Vector3 localPosition() const;                               // position of the pivot, relative to the parent's pivot
    void setLocalPosition(Vector3);

    const Matrix& toWorld() const;
    Vector3 worldPosition() const;
    void setWorldPosition(Vector3);
    Quaternion worldRotation() const;
    void setWorldRotation(const Quaternion&);
    // This scale is inexact if an ancestor is scaled unevenly, and this object or one between the two is rotated.
    Vector3 worldScale() const;
    Vector3 worldCentre() const { return toWorld(rectangle().centre()); }
    std::array<Vector3, 4> worldCorners() const;                 // lower left, upper left, upper right, lower right
    Vector3 toWorld(Vector3 point) const { return toWorld().point(point); }
    Vector3 toLocal(Vector3 worldPoint) const;

    void copySettings(const Transform&);

    // A number that grows when the world position or the rectangle may have changed since they were last read.
    int version() const { return mVersion; }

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
