// Starts the game in a window. Developers can choose where it starts:
//
//   tarnwick [development] [MODE [SCREEN]]    a mode and a screen; `development` starts the game as a development build
//   tarnwick development PAC_Run [RUN|EVENT [HERO]]
//   tarnwick development NASVersion01 [EVENT|ROOM [tools]]
//   tarnwick development Explore [HERO] [PLACE [TIME]] [EVENT]
//   tarnwick [development] [SCENE...]         scenes that are loaded instead of the first one
//
// Builds for players ignore these arguments. Otherwise, children could open places that are only for grown-ups.
#include "engine/core/Log.h"
#include "engine/core/World.h"
#include "engine/screen/Window.h"
#include "engine/screen/WindowError.h"
#include "engine/sound/Speakers.h"
#include "engine/system/DataFolder.h"
#include "engine/system/OneGame.h"
#include "game/Launch.h"
#include "game/kernel/VelmoSceneManager.h"
#include "game/persistence/AllData.h"
#include <iostream>
#include <span>

using namespace engine;

static constexpr auto help = R"(tarnwick starts a story and literacy game for children, in full screen. F11 switches to a window.
Progress, comics and settings are kept in ~/.local/share/tarnwick. For another folder: TARNWICK_DATA=FOLDER tarnwick
More: man tarnwick
)";

int main(int count, char** words) {
    if (count > 1 && std::string_view(words[1]) == "--help") {
        std::cout << help;
        return EXIT_SUCCESS;
    }
    // Exit code if there is no display. The script ./play then starts a journey instead: a script that plays the game.
    constexpr int noDisplay = 77;
    if (!Window::hasDisplay()) {
        if (!isForMakers()) std::cerr << "Tarnwick needs a display, and there is none here.\n";
        return noDisplay;
    }
    auto build = Build::Release;
    std::vector<std::string> where;
    for (std::string_view word : std::span(words, std::size_t(count)).subspan(1)) {
        if (!isForMakers()) break;
        if (word != "development") where.emplace_back(word);
        else build = Build::Development;
    }
    std::string problem = "a part of it is missing. Please install it again.";
    bool wasPlayed = guarded("the game", [&] {
        auto folder = privateDataFolder();
        OneGame game(folder);
        if (!game.isFirst() && game.callFirst()) return;
        if (!game.isFirst()) return Window::showMessage("Tarnwick", "Tarnwick is open already. Look for its window!");
        auto runGame = [&] {
            World world(gameHost(build, folder));
            saveInProject(world);
            launch(world, where);
            if (world.scenes.canLoad("DeveloperTools")) world.scenes.load("DeveloperTools");
            Speakers speakers(world);
            Window(world, {.title = "Tarnwick", .icon = "UI/WindowIcon", .shouldComeToFront = [&] { return game.wasCalled(); }}).run();
            if (auto& missing = world.part<BrokenGame>().sceneName; !missing.empty())
                throw std::runtime_error("the game can't do without the scene " + missing);
            return AllData::WasDeletionRequested();
        };
        // runGame() returns true if the player wants to delete all data. Then the game starts again without it.
        try {
            while (runGame()) AllData::DeleteIn(folder);
        } catch (const WindowError&) {
            problem = "this computer can't draw it. Please install all updates of your system, restart the computer, and try again.";
            throw;
        }
    });
    if (!wasPlayed) Window::showMessage("Tarnwick", "Tarnwick can't start, because " + problem);
    return wasPlayed ? EXIT_SUCCESS : EXIT_FAILURE;
}
