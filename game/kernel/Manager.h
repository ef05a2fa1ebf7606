// Finds managers whose headers must not be included. tests/HouseTest.cpp lists the folders of the game in a fixed order. Code must not
// include headers from folders that come later in this list. If it needs a manager from such a folder, it declares an interface with the
// few functions that it needs. The manager derives from this interface, and is found like this:
//
//   if (auto analytics = manager<IAnalytics>()) analytics->LogAnalyticsEvent("Map_Opened");
#pragma once
#include "engine/core/World.h"
#include "game/Game.h"

// Stores the last result of manager(). The next call only searches again if objects or components were added, moved, removed, switched on
// or switched off in the meantime.
template<class I> struct ManagerCache {
    explicit ManagerCache(World&) {}
    Ref<I> found;
    long version = -1;
};

// Returns the first active component that derives from I; null if there is no such component.
template<class I> Ref<I> manager() {
    auto& world = World::current();
    auto& cache = world.part<ManagerCache<I>>();
    if (cache.version == world.hierarchyVersion()) return cache.found;
    cache.version = world.hierarchyVersion();
    cache.found = nullptr;
    for (auto* scene : scenes().loaded())
        for (auto& root : scene->roots()) if (!cache.found) cache.found = root->template findBelow<I>();
    return cache.found;
}
