// Starts the game: what it runs on, a window, the first scene.
//
//   tarnwick [development] [SCENE]            the kind of build that testers play; another scene to start with
#include "engine/core/Log.h"
#include "engine/core/World.h"
#include "engine/resources/Resources.h"
#include "engine/screen/Window.h"
#include <cstdlib>
#include <span>
#include <string>

using namespace engine;

int main(int count, char** words) {
    Host host;
    std::string firstScene = "01_Main";
    for (std::string_view word : std::span(words, std::size_t(count)).subspan(1)) {
        if (word == "development") host.build = Build::Development; else firstScene = word;
    }
    host.resourceFolders = {SOURCE_FOLDER "/resources", BUILD_FOLDER "/resources"};
    if (auto* publishers = std::getenv("TARNWICK_RESOURCES")) host.resourceFolders.insert(host.resourceFolders.begin(), publishers);
    World world(host);
    useResources(world);
    bool wasShown = guarded("the game", [&] {
        Window window(world, {});
        world.scenes.load(firstScene);
        window.run();
    });
    return wasShown ? EXIT_SUCCESS : EXIT_FAILURE;
}
