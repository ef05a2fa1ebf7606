// A copy of a template that is switched off: fill it in, then show it. Its components are created only then, and find all they need.
#pragma once
#include "engine/core/Template.h"
#include "engine/core/World.h"

inline engine::Ref<engine::Object> copyHidden(engine::Ref<engine::Object> original, engine::Ref<engine::Object> parent = {}) {
    auto copy = engine::copyObject(*original);
    copy->setActive(false);
    auto& world = engine::World::current();
    return parent ? &world.adopt(*parent, std::move(copy)) : &world.adopt(std::move(copy));
}
