#include "game/world/player/HeroGoal.h"
#include "engine/core/Describe.h"
#include "engine/core/World.h"
#include "engine/screen/Graphic.h"
#include "engine/screen/Screen.h"
#include <algorithm>
#include <functional>

DESCRIBE(HeroGoal, MEMBER(Size), MEMBER(CentreHeight), MEMBER(StopDistance), MEMBER(IsEvent))

namespace {

std::vector<Ref<HeroGoal>> goals() {
    auto all = World::current().findAll<HeroGoal>();
    std::erase_if(all, [](auto& goal) { return !goal->isActive(); });
    return all;
}

}

bool HeroGoal::IsUnder(Vector2 finger) const {
    auto middle = transform().worldPosition() + Vector3(0, CentreHeight, 0), half = Vector3(Size * 0.5f);
    auto low = screen().toScreen(object(), middle - half), high = screen().toScreen(object(), middle + half);
    return low && high && Rectangle{*low, *high - *low}.contains(finger);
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
    std::erase_if(all, [=](auto& goal) { return !goal->IsUnder(finger); });
    auto nearest = std::ranges::min_element(all, {}, [](auto& goal) { return goal->transform().worldPosition().z; });
    return nearest == all.end() ? nullptr : *nearest;
}

Ref<HeroGoal> HeroGoal::NearestEvent(Vector3 from) {
    auto all = goals();
    std::erase_if(all, [](auto& goal) { return !goal->IsEvent; });
    auto isRequired = [](auto& goal) { return goal->IsRequired; };
    if (std::ranges::any_of(all, isRequired)) std::erase_if(all, std::not_fn(isRequired));
    auto nearest = std::ranges::min_element(all, {}, [=](auto& goal) { return (goal->transform().worldPosition() - from).length(); });
    return nearest == all.end() ? nullptr : *nearest;
}
