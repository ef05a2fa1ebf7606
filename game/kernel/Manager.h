// Reaches a manager that stands above the code that needs it: the lower side declares an interface with the little that it
// asks, the manager derives from it.
//
//   if (auto analytics = manager<IAnalytics>()) analytics->SetScreenName("Traversal", ScreenClass::Traversal);
#pragma once
#include "engine/core/World.h"
#include "game/Game.h"

// Looked for again only when something came or went.
template<class I> struct FoundManager {
    explicit FoundManager(World&) {}
    Ref<I> found;
    long version = -1;
};

// The first active component that is an I, or none.
template<class I> Ref<I> manager() {
    auto& world = World::current();
    auto& last = world.part<FoundManager<I>>();
    if (last.version == world.hierarchyVersion()) return last.found;
    last.version = world.hierarchyVersion();
    last.found = nullptr;
    for (auto* scene : scenes().loaded())
        for (auto& root : scene->roots()) if (!last.found) last.found = root->template findBelow<I>();
    return last.found;
}
