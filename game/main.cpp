// Starts the game in a window.
//
//   tarnwick [development] [MODE [SCREEN]]    the kind of build that testers play; straight to a place of the game
//   tarnwick [development] [SCENE...]         other scenes to start with
#include "engine/core/Log.h"
#include "engine/core/World.h"
#include "engine/screen/Window.h"
#include "engine/sound/Speakers.h"
#include "engine/system/Files.h"
#include "game/Launch.h"
#include <iostream>
#include <malloc.h>
#include <span>

using namespace engine;

int main(int count, char** words) {
    constexpr int noDisplay = 77;              // ./play shows something else then
    if (!Window::hasDisplay()) return noDisplay;
    mallopt(M_MMAP_THRESHOLD, 256 * 1024);     // what is large, as pictures are, goes back to the system as soon as it is done with
    auto build = Build::Release;
    std::vector<std::string> where;
    for (std::string_view word : std::span(words, std::size_t(count)).subspan(1)) {
        if (word == "development") build = Build::Development; else where.emplace_back(word);
    }
    bool wasPlayed = guarded("the game", [&] {
        World world(gameHost(build, privateDataFolder()));
        launch(world, where);
        Speakers speakers(world);
        Window(world, {.title = "Tarnwick"}).run();
    });
    return wasPlayed ? EXIT_SUCCESS : EXIT_FAILURE;
}
