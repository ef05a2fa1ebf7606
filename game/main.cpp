// Starts the game: what it runs on, a window, the first scene. `tarnwick NAME` starts with another scene.
#include "engine/core/Log.h"
#include "engine/core/World.h"
#include "engine/resources/Resources.h"
#include "engine/screen/Window.h"
#include <cstdlib>

using namespace engine;

int main(int count, char** words) {
    Host host;
    host.resourceFolders = {SOURCE_FOLDER "/resources", BUILD_FOLDER "/resources"};
    if (auto* publishers = std::getenv("TARNWICK_RESOURCES")) host.resourceFolders.insert(host.resourceFolders.begin(), publishers);
    World world(host);
    useResources(world);
    bool wasShown = guarded("the game", [&] {
        Window window(world, {});
        world.scenes.load(count > 1 ? words[1] : "01_Main");
        window.run();
    });
    return wasShown ? EXIT_SUCCESS : EXIT_FAILURE;
}
