// A closed curve through control points, on which things slide: where is it nearest to a target, and where does it lead there?
// It is looked at in steps, so the answer is a control point or a sample, never between.
#pragma once
#include "game/Game.h"
#include <array>

class CatmullRomSpline : public Component {
public:
    Vector3 GetClosestPointTo(Vector3 target) const;
    Vector3 GetRailDirectionAt(Vector3 target) const;      // of length 1
    int GetClosestControlPoint(Vector3 target) const;      // the segment that holds the closest point

    static Vector3 GetCatmullRomPosition(float t, const std::array<Vector3, 4>& points);       // the second at 0, the third at 1

    float Resolution_ = 0.05f;                             // of a segment, between samples

private:
    struct Nearest { Vector3 point, direction; };
    Nearest NearestAfterControlPoint(int index, Vector3 target) const;
    bool ClosestPointIsBefore(int index, Vector3 target) const;
    Vector3 PointAt(int segment, float t) const;
    Vector3 ControlPoint(int index) const;                 // goes round

    List<Ref<Object>> ControlPointsList_;
    DESCRIBED(CatmullRomSpline);
};
