#include "game/tools/pages/KeepOnly.h"
#include "engine/core/World.h"
#include <algorithm>

Routine KeepOnly(std::vector<std::string> sceneNames) {
    // The loop ends when no scene had to be unloaded for this number of frames. One frame isn't enough, because scenes can load other
    // scenes.
    constexpr int quietFrames = 3;
    for (int quiet = 0; quiet < quietFrames; ++quiet) {
        for (auto* scene : scenes().loaded()) {
            if (std::ranges::count(sceneNames, scene->name)) continue;
            scenes().unload(scene->name);
            quiet = 0;
        }
        co_await nextFrame();
    }
}
