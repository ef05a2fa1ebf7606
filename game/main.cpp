// Starts the game in a window.
//
//   tarnwick [development] [MODE [SCREEN]]    the kind of build that testers play; straight to a place of the game
//   tarnwick development PAC_Run [RUN|EVENT [HERO]]
//   tarnwick development NASVersion01 [EVENT|ROOM [tools]]
//   tarnwick [development] [SCENE...]         other scenes to start with
//
// A game that is given away takes no such words: some places lie behind the grown-ups' gate.
#include "engine/core/Log.h"
#include "engine/core/World.h"
#include "engine/screen/Window.h"
#include "engine/sound/Speakers.h"
#include "engine/system/DataFolder.h"
#include "engine/system/OneGame.h"
#include "game/Launch.h"
#include "game/kernel/VelmoSceneManager.h"
#include "game/persistence/AllData.h"
#include "game/persistence/SaveTrouble.h"
#include <iostream>
#include <span>

using namespace engine;

int main(int count, char** words) {
    constexpr int noDisplay = 77;              // ./play shows something else then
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
    bool wasPlayed = guarded("the game", [&] {
        auto folder = privateDataFolder(AllData::IsStored);
        OneGame game(folder);
        if (!game.isFirst()) {
            if (!game.callFirst()) Window::tell("Tarnwick", "Tarnwick is open already. Look for its window!");
            return;
        }
        auto wantsItAnew = [&] {
            World world(gameHost(build, folder));
            if (folder == otherDataFolder()) ReportSaveTrouble(SaveTrouble::SavedBeside);
            launch(world, where);
            if (world.scenes.canLoad("DeveloperTools")) world.scenes.load("DeveloperTools");
            Speakers speakers(world);
            Window(world, {.title = "Tarnwick", .isCalled = [&] { return game.wasCalled(); }}).run();
            if (auto& missing = world.part<BrokenGame>().what; !missing.empty())
                throw std::runtime_error("the game can't do without the scene " + missing);
            return AllData::WasAskedFor();
        };
        while (wantsItAnew()) AllData::DeleteIn(folder);       // and then it begins as on the first day
    });
    if (!wasPlayed) Window::tell("Tarnwick", "Tarnwick can't start, because a part of it is missing. Please install it again.");
    return wasPlayed ? EXIT_SUCCESS : EXIT_FAILURE;
}
