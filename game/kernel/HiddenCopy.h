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

// A list on the screen: what was in it goes, and each item has a row, which is filled in and then shown. The template may lie in it too.
//
//   fill(Row_, Tile_, comics, [&](Object& row, const Comic& comic) { row.get<SavedComicTile>()->SetupComic(comic, true); });
template<class Items, class Each>
void fill(engine::Ref<engine::Object> rows, engine::Ref<engine::Object> design, const Items& items, const Each& each) {
    for (auto& old : rows->children()) if (old != design) old->destroy();
    if (design->parent() == rows) design->setActive(false);
    for (auto& item : items) {
        auto row = copyHidden(design, rows);
        each(*row, item);
        row->setActive(true);
    }
}
