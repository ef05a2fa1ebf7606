// Plays the real game as a player does, a step a line:
//
//   fresh                    a new, empty data folder, build/data/JOURNEY, which stays to look into; `fresh development` plays
//                            the development build
//   fresh in Explore         the same, straight into a mode, or to a screen of it: `fresh development in FrontEnd MapScreen`.
//                            `fresh development SCENE...` starts with other scenes than the game's first
//   copies Stories WritersTool/SeriesData    from now on it plays on copies of these resources, for what makers change
//   set Sun Light hour 19    changes a setting of an object's component
//   call Pointing.Tap(Play)  an operation, as a listener in a scene names it
//   tap 960 300              a point of the screen, in units from its lower left corner; `tap 960 300 until FrontEnd` goes on until the game is in that mode, as through a comic
//   wait TitleView 10        until an object of this name is seen; at most 10 s of game time
//   tap PlayButton           presses and releases its middle; fails if something else is in front. A text works too: tap "Play". So does a
//                            path, where several have one name: tap Speed/Window
//   drag CardHero SentenceSlot         or from a point to another: `drag 1700,700 100,700` pulls a list to its end
//   listen                   taps until the narrator has said all
//   hold CardHero            presses it and stays there; `hold CardHero SentenceSlot` stays at the end of a drag. For pictures, then `let go`
//                            `hold 1700,330` is a point of the screen
//   key Escape               a key's name, or two: `key Ctrl+A`; `type "Good morning"` types it
//   see "Play"               a text that is seen holds these words; `not see` the opposite
//   mode FrontEnd            the game's current mode
//   log "New Active Scene"   a line that was logged since the start
//   run 2.5                  lets 2.5 s pass
//   play HandOfCardHandler 60        a child plays, touching whatever looks good, until this is seen, or the game is in this mode; at most 60 s
//   win FrontEnd 600         the same by a clever child, who chooses cards and sentences that will do
//   match                    the matching game: brings each word to the duck that means the same
//   window 1440x1080         another size and shape
//   show Prefabs/UI/Map      a template alone, in front of everything else, for whoever draws it
//   over Samples/Explore     the same, but what is behind it is seen as well
//   restart                  closes the game as a player would, and starts it on the same data; `restart in Explore` begins there
//   memory 200               draws the window as players see it, and fails when the game holds more than 200 MB
//   picture hub.png          what the player sees now, into build/pictures/; fails when a machine without a graphics chip would show something else
//                            after the page with a tip, if there is one
//   pictures hub             the same on a wide screen and on a narrow one, hub.png and hub-4x3.png
//
// What follows a # is a remark. Frames are drawn only for pictures, so that journeys run as fast as the machine can.
#pragma once
#include "engine/core/Log.h"
#include "engine/core/World.h"
#include "engine/screen/Window.h"
#include "tests/Player.h"
#include <filesystem>
#include <memory>
#include <optional>
#include <string>
#include <vector>

class Journey {
public:
    explicit Journey(const std::filesystem::path& file);
    void play();                               // throws at the first step that fails, with file and line

private:
    using Words = std::vector<std::string>;
    void step(const Words&);
    void choosePlace(Words);
    void copyResources(const Words& folders);
    void start();
    void stop();
    void checkMemory(double most);             // MB
    void resize(const std::string& size);
    void savePicture(const std::string& name);
    void readTip();
    void checkWhatIsKept();
    void set(const std::string& object, const std::string& component, const std::string& setting, const std::string& value);
    void call(const std::string& operation);
    void show(const std::string& path, bool hidesRest);
    std::string situation() const;

    std::filesystem::path mFile, mData, mCopies;               // resources of its own
    engine::Build mBuild = engine::Build::Release;
    Words mPlace;                              // where it starts; none: as players do
    int mWidth = 1920, mHeight = 1080;
    engine::Ref<engine::Object> mShown;
    std::vector<std::string> mLog;
    engine::LogListener mListener{[this](const engine::LogLine& line) { mLog.push_back(line.text); }};
    std::unique_ptr<engine::World> mWorld;
    std::unique_ptr<engine::Window> mWindow;
    std::optional<Player> mPlayer;
};
