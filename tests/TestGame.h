// The game without a window: its real scenes and templates, on a data folder of its own, driven by hand.
//
//   TestGame game("04_LoadingScreen");
//   Counter done(LoadingScreen::Get()->OnLoadComplete);
//   game.run(3);
//   EXPECT_EQ(done, 1);
//   game.tap("PlayButton");                   // it has a player's eyes and fingers: see tests/Player.h
//   game.picture("loading");                  // into build/pictures/, to look at
#pragma once
#include "engine/resources/Resources.h"
#include "game/Game.h"
#include "tests/Player.h"
#include "tests/TestFolder.h"
#include "tests/engine/screen/TestScreen.h"
#include <filesystem>
#include <fstream>

class TestGame : private TestFolder, public TestWorld, public Player {        // the folder outlives the game, which saves at its end
public:
    // Loads the scenes one after the other.
    template<class... Names> explicit TestGame(Names... sceneNames) : TestGame(Build::Development) { (load(sceneNames), ...); }
    explicit TestGame(Build build) : TestWorld(build), Player(static_cast<World&>(*this)) {
        host.resourceFolders = {folder / "resources", SOURCE_FOLDER "/resources", BUILD_FOLDER "/resources", SOURCE_FOLDER "/makers"};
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
    // What the player sees now.
    Pixels picture(const std::string& name) {
        if (!mWindow) openWindow(1920, 1080);
        return keepPicture(name);
    }
    void openWindow(int width, int height) {
        mWindow = std::make_unique<Window>(*this, Window::Options{.width = width, .height = height, .isHidden = true});
    }

private:
    std::unique_ptr<Window> mWindow;           // hidden; there from the first picture on
};

// Counts how often an event is raised.
class Counter : public Target {
public:
    template<class... A> explicit Counter(Event<A...>& event) { event.add(this, [this](A...) { ++mCount; }); }
    operator int() const { return mCount; }
private:
    int mCount = 0;
};
