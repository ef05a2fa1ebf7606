// The game without a window: its real scenes and templates, on a data folder of its own, driven by hand.
//
//   TestGame game("04_LoadingScreen");
//   Counter done(LoadingScreen::Get()->OnLoadComplete);
//   game.run(3);
//   EXPECT_EQ(done, 1);
#pragma once
#include "engine/resources/Resources.h"
#include "game/Game.h"
#include "tests/TestFolder.h"
#include "tests/engine/core/TestWorld.h"
#include <filesystem>
#include <fstream>

class TestGame : private TestFolder, public TestWorld {        // the folder outlives the game, which saves at its end
public:
    // Loads the scenes one after the other.
    template<class... Names> explicit TestGame(Names... sceneNames) : TestGame(Build::Development) { (load(sceneNames), ...); }
    explicit TestGame(Build build) : TestWorld(build) {
        host.resourceFolders = {folder / "resources", SOURCE_FOLDER "/resources", BUILD_FOLDER "/resources"};
        host.dataFolder = folder / "data";
        std::filesystem::create_directories(host.dataFolder);
        useResources(*this);
    }

    void load(const std::string& sceneName) {
        scenes.load(sceneName);
        step(0);
    }
    // A resource of this test alone, which takes the place of the game's own: write("Prefabs/UI/FrontEndViewUI.xml", "<object/>").
    void write(const std::string& path, const std::string& text) {
        auto file = folder / "resources" / path;
        std::filesystem::create_directories(file.parent_path());
        std::ofstream(file) << text;
    }
    void run(double seconds) { frames(int(seconds * 60 + 0.5)); }
};

// Counts how often an event is raised.
class Counter : public Target {
public:
    template<class... A> explicit Counter(Event<A...>& event) { event.add(this, [this](A...) { ++mCount; }); }
    operator int() const { return mCount; }
private:
    int mCount = 0;
};
