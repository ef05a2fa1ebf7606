// Runs the game without a window, with its real scenes and templates and an empty data folder. Time passes only when the test says so.
//
//   TestGame game("04_LoadingScreen");
//   Counter done(LoadingScreen::Get()->OnLoadComplete);
//   game.run(3);
//   EXPECT_EQ(done, 1);
//   game.tap("PlayButton");                   // for touches and visible texts see tests/Player.h
//   game.picture("loading");                  // saves a screenshot in build/pictures/
#pragma once
#include "engine/resources/Resources.h"
#include "game/Game.h"
#include "tests/Player.h"
#include "tests/TestFolder.h"
#include "tests/engine/screen/TestScreen.h"
#include <filesystem>
#include <fstream>

// TestFolder has to be the first base class, so that it is destroyed last: the game still saves files while it is destroyed.
class TestGame : private TestFolder, public TestWorld, public Player {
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
    // Adds a resource file for this test, in place of the game's own: write("Prefabs/UI/FrontEndViewUI.xml", "<object/>").
    void write(const std::string& path, const std::string& text) {
        auto file = folder / "resources" / path;
        std::filesystem::create_directories(file.parent_path());
        std::ofstream(file) << text;
    }
    // Returns a screenshot, and saves it in build/pictures/.
    Pixels picture(const std::string& name) {
        if (!mWindow) openWindow(1920, 1080);
        return keepPicture(name);
    }
    void openWindow(int width, int height) {
        mWindow = std::make_unique<Window>(*this, Window::Options{.width = width, .height = height, .isHidden = true});
    }

private:
    std::unique_ptr<Window> mWindow;           // hidden; null until the test needs it
};

// Counts how often an event is raised.
class Counter : public Target {
public:
    template<class... A> explicit Counter(Event<A...>& event) { event.add(this, [this](A...) { ++mCount; }); }
    operator int() const { return mCount; }
private:
    int mCount = 0;
};
