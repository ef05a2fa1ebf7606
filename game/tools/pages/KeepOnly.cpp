#include "game/tools/pages/KeepOnly.h"
#include "engine/core/World.h"
#include <algorithm>

Routine KeepOnly(std::vector<std::string> sceneNames) {
    constexpr int enough = 3;                  // quiet frames: one scene brings the next until all are gone
    for (int quiet = 0; quiet < enough; ++quiet) {
        for (auto* scene : scenes().loaded()) {
            if (std::ranges::count(sceneNames, scene->name)) continue;
            scenes().unload(scene->name);
            quiet = 0;
        }
        co_await nextFrame();
    }
}
