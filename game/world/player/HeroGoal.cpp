#include "game/world/player/HeroGoal.h"
#include "engine/core/Describe.h"
#include "engine/core/World.h"
#include "engine/screen/Graphic.h"
#include "engine/screen/Screen.h"
#include <algorithm>
#include <cmath>
#include <functional>
#include <limits>

DESCRIBE(HeroGoal, MEMBER(Size), MEMBER(Centre), MEMBER(StopDistance), MEMBER(IsEvent))

namespace {

std::vector<Ref<HeroGoal>> goals() {
    auto all = World::current().findAll<HeroGoal>();
    std::erase_if(all, [](auto& goal) { return !goal->isActive(); });
    return all;
}

}

float HeroGoal::DistanceFrom(Vector2 finger) const {
    auto middle = transform().worldPosition() + Vector3(Centre);
    auto centre = screen().toScreen(object(), middle), corner = screen().toScreen(object(), middle + Vector3(Size * 0.5f));
    if (!centre || !corner) return std::numeric_limits<float>::infinity();
    auto offset = finger - *centre, half = *corner - *centre;
    return std::max(std::abs(offset.x / half.x), std::abs(offset.y / half.y));
}

Vector3 HeroGoal::StandPoint(Vector3 from) const {
    constexpr float inFront = 0.35f;           // the hero stops so many metres in front of the object, so that it doesn't hide the hero
    auto position = transform().worldPosition();
    return StopDistance == 0 ? position : position + Vector3(from.x < position.x ? -StopDistance : StopDistance, 0, -inFront);
}

Ref<HeroGoal> HeroGoal::FindUnder(Vector2 finger) {
    auto touched = screen().at(finger);
    if (!touched.empty()) {
        auto goal = touched.front()->object().findAbove<HeroGoal>();
        return goal && goal->isActive() ? goal : nullptr;
    }
    auto all = goals();
    // Areas can overlap, for example those of a coin and of somebody who stands beside it. So the one whose centre is nearest counts.
    auto distance = [=](auto& goal) { return goal->DistanceFrom(finger); };
    auto nearest = std::ranges::min_element(all, {}, distance);
    return nearest == all.end() || distance(*nearest) > 1 ? nullptr : *nearest;
}

Ref<HeroGoal> HeroGoal::NearestEvent(Vector3 from) {
    auto all = goals();
    std::erase_if(all, [](auto& goal) { return !goal->IsEvent; });
    auto comesFirst = [](auto& goal) { return goal->ComesFirst; };
    if (std::ranges::any_of(all, comesFirst)) std::erase_if(all, std::not_fn(comesFirst));
    auto nearest = std::ranges::min_element(all, {}, [=](auto& goal) { return (goal->transform().worldPosition() - from).length(); });
    return nearest == all.end() ? nullptr : *nearest;
}
