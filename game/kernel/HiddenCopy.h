// Copies an object. The copy isn't active at first, so that you can set its texts and other data. Activate it afterwards: only then are its
// components created, and they find all the data that they need.
#pragma once
#include "engine/core/Template.h"
#include "engine/core/World.h"

inline engine::Ref<engine::Object> copyHidden(engine::Ref<engine::Object> original, engine::Ref<engine::Object> parent = {}) {
    auto copy = engine::copyObject(*original);
    copy->setActive(false);
    auto& world = engine::World::current();
    return parent ? &world.adopt(*parent, std::move(copy)) : &world.adopt(std::move(copy));
}

// Fills a list on the screen: removes the old rows, and adds a copy of the template `design` for each item. `each` sets the texts and
// pictures of a row before the row is shown. If `design` is a child of `rows`, it is hidden.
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
