// A closed curve through control points. Objects can slide along it. Finds the point of the curve that is nearest to a target, and the
// direction of the curve there. Only control points and some samples between them are compared, so the result isn't exact.
#pragma once
#include "game/Game.h"
#include <array>
#include <vector>

class CatmullRomSpline : public Component {
public:
    Vector3 GetClosestPointTo(Vector3 target) const;
    Vector3 GetRailDirectionAt(Vector3 target) const;      // direction of the curve at the point nearest to the target; of length 1
    // Finds the point of the curve that is nearest to `target`, and returns the index of the control point before it.
    int GetClosestControlPoint(Vector3 target) const;

    // Returns a point between the second and the third of the four points: for t = 0 the second one, for t = 1 the third one.
    static Vector3 GetCatmullRomPosition(float t, const std::array<Vector3, 4>& points);

    const List<Ref<Object>>& ControlPoints() const { return ControlPointsList_; }
    std::vector<Vector3> Samples() const;                  // points along the whole curve, for drawing it

    float Resolution_ = 0.05f;                             // distance between two samples; 1 is from one control point to the next

private:
    struct Nearest { Vector3 point, direction; };
    Nearest NearestAfterControlPoint(int index, Vector3 target) const;
    bool ClosestPointIsBefore(int index, Vector3 target) const;
    Vector3 PointAt(int segment, float t) const;
    Vector3 ControlPoint(int index) const;                 // the index can be negative or too large: the curve is closed

    List<Ref<Object>> ControlPointsList_;
    DESCRIBED(CatmullRomSpline);
};
