// Starts the game: what it runs on, a window, the first scene.
//
//   tarnwick [development] [SCENE]            the kind of build that testers play; another scene to start with
#include "engine/core/Log.h"
#include "engine/core/World.h"
#include "engine/resources/Resources.h"
#include "engine/screen/Screen.h"
#include "engine/screen/Window.h"
#include "engine/system/Files.h"
#include <cstdlib>
#include <iostream>
#include <span>
#include <string>

using namespace engine;

namespace {

// Without a display there is at least a picture to look at.
void playUnseen(World& world) {
    Window window(world, {.width = 1920, .height = 1080, .isHidden = true});
    for (int frame = 0; frame < 60 * 6; ++frame) world.step(1.f / 60);
    screen().savePicture(BUILD_FOLDER "/first.png");
    std::cout << "There is no display here. This is what the game looks like: " BUILD_FOLDER "/first.png\n";
}

}

int main(int count, char** words) {
    Host host;
    std::string firstScene = "01_Main";
    for (std::string_view word : std::span(words, std::size_t(count)).subspan(1)) {
        if (word == "development") host.build = Build::Development; else firstScene = word;
    }
    host.dataFolder = privateDataFolder();
    host.resourceFolders = {SOURCE_FOLDER "/resources", BUILD_FOLDER "/resources"};
    if (auto* publishers = std::getenv("TARNWICK_RESOURCES")) host.resourceFolders.insert(host.resourceFolders.begin(), publishers);
    World world(host);
    useResources(world);
    world.scenes.load(firstScene);
    bool wasShown = guarded("the game", [&] {
        if (!Window::hasDisplay()) return playUnseen(world);
        Window(world, {.title = "Tarnwick"}).run();
    });
    return wasShown ? EXIT_SUCCESS : EXIT_FAILURE;
}
