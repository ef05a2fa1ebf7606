// Reaches a manager that stands above the code that needs it: the lower side declares an interface with the little that it
// asks, the manager derives from it.
//
//   if (auto analytics = manager<IAnalytics>()) analytics->SetScreenName("Traversal", ScreenClass::Traversal);
#pragma once
#include "engine/core/World.h"
#include "game/Game.h"

// The first active component that is an I, or none. It looks through the whole world: for what happens once in a while.
template<class I> Ref<I> manager() {
    for (auto* scene : scenes().loaded())
        for (auto& root : scene->roots()) if (auto found = root->template findBelow<I>()) return found;
    return nullptr;
}
