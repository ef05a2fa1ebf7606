#include "game/kernel/CatmullRomSpline.h"
#include "engine/core/Describe.h"
#include <stdexcept>

DESCRIBE(CatmullRomSpline, MEMBER(ControlPointsList_), MEMBER(Resolution_))

Vector3 CatmullRomSpline::GetCatmullRomPosition(float t, const std::array<Vector3, 4>& p) {
    Vector3 slope = p[2] - p[0];
    Vector3 bend = p[0] * 2 - p[1] * 5 + p[2] * 4 - p[3];
    Vector3 twist = p[1] * 3 - p[0] - p[2] * 3 + p[3];
    return (p[1] * 2 + slope * t + bend * (t * t) + twist * (t * t * t)) * 0.5f;
}

Vector3 CatmullRomSpline::ControlPoint(int index) const {
    int count = int(ControlPointsList_.size());
    if (count < 2) throw std::logic_error(object().path() + " needs at least two control points");
    return ControlPointsList_[std::size_t((index + count) % count)]->transform.worldPosition();
}

Vector3 CatmullRomSpline::PointAt(int segment, float t) const {
    return GetCatmullRomPosition(
        t, {ControlPoint(segment - 1), ControlPoint(segment), ControlPoint(segment + 1), ControlPoint(segment + 2)});
}

std::vector<Vector3> CatmullRomSpline::Samples() const {
    std::vector<Vector3> all;
    for (int segment = 0; segment < int(ControlPointsList_.size()); ++segment)
        for (float t = 0; t < 1; t += Resolution_) all.push_back(PointAt(segment, t));
    return all;
}

int CatmullRomSpline::GetClosestControlPoint(Vector3 target) const {
    int count = int(ControlPointsList_.size()), closest = 0;
    for (int i = 1; i < count; ++i)
        if ((ControlPoint(i) - target).length() < (ControlPoint(closest) - target).length()) closest = i;
    return ClosestPointIsBefore(closest, target) ? (closest + count - 1) % count : closest;
}

bool CatmullRomSpline::ClosestPointIsBefore(int index, Vector3 target) const {
    Vector3 after = PointAt(index, Resolution_), before = PointAt(index - 1, 1 - Resolution_);
    return (before - target).length() < (after - target).length();
}

CatmullRomSpline::Nearest CatmullRomSpline::NearestAfterControlPoint(int index, Vector3 target) const {
    Vector3 before = PointAt(index - 1, 1 - Resolution_);
    Nearest nearest{ControlPoint(index), (ControlPoint(index) - before).normalized()};
    for (int k = 1; k <= int(1 / Resolution_); ++k) {
        Vector3 sample = PointAt(index, float(k) * Resolution_);
        if ((sample - target).length() < (nearest.point - target).length()) nearest = {sample, (sample - before).normalized()};
        before = sample;
    }
    return nearest;
}

Vector3 CatmullRomSpline::GetClosestPointTo(Vector3 target) const {
    return NearestAfterControlPoint(GetClosestControlPoint(target), target).point;
}

Vector3 CatmullRomSpline::GetRailDirectionAt(Vector3 target) const {
    return NearestAfterControlPoint(GetClosestControlPoint(target), target).direction;
}
