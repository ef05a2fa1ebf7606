// Plays the whole game automatically, with touches and keys. A journey is a text file with one step in each line:
//
//   fresh                    starts with a new, empty data folder. It is build/data/JOURNEY, and stays there after the journey.
//                            `fresh development` plays the development build
//   fresh in Explore         the same, but the game starts in the mode Explore. A screen can follow: `fresh in FrontEnd MapScreen`.
//                            `fresh development SCENE...` starts the development build with these scenes, not with the game's first one
//   fresh with FOLDER        the same, but the data folder begins as a copy of this one, for example to continue a kept save file
//   copies Stories WritersTool/SeriesData    makes copies of these resource folders for the journey. Tools that write stories then change
//                            the copies, not the game's own files
//   set Sun Light hour 19    changes a setting of an object's component
//   call TokenManager.AddToken    calls a function of a component. It is written like the value of OnClick in a scene file
//   tap 960 300              taps a point of the screen, in units from its lower left corner. `tap 960 300 until FrontEnd` taps there
//                            again and again until the game is in this mode, for example to get through a comic
//   wait TitleView 10        waits until an object with this name is visible, for at most 10 s of game time
//   tap PlayButton           taps the middle of an object; fails if something else is in front. Instead of the object's name, you can write
//                            a text, tap "Play", or a path if several objects have this name: tap Speed/Window
//   drag CardHero SentenceSlot         drags an object to another one. `drag 1700,700 100,700` drags from point to point, to scroll a list
//   listen                   taps until the narrator has said everything
//   hold CardHero            presses an object without releasing it, for pictures. `hold CardHero SentenceSlot` also drags it to the slot.
//                            `hold 1700,330` presses a point of the screen. `let go` lifts the finger
//   key Escape               presses a key, or two: `key Ctrl+A` or `key "Keypad 1"`. `type "Good morning"` types a text
//   see "Play"               fails if no visible text contains these words; `not see "Play"` fails if one does
//   mode FrontEnd            fails if the game is in another mode
//   log "New Active Scene"   fails if no line of the log contains this text since the start
//   run 2.5                  lets 2.5 s pass
//   play HandOfCardHandler 60        plays like a child who touches anything, until this object is visible or the game is in this mode;
//                            for at most 60 s
//   win FrontEnd 600         plays like a clever child, who chooses cards and sentences that work
//   match                    wins the matching game: brings each word to the duck with the same meaning
//   window 1440x1080         changes the size of the window. If it is narrower than 4:3, pictures show the dark bars that players see, too
//   show Prefabs/UI/Map      shows a single template in front of everything, for example while you draw it
//   over Samples/Explore     the same as `show`, but the game stays visible behind the template
//   restart                  closes the game and starts it with the same data. `restart in Explore` starts in a mode
//   memory 200               draws frames as for a player, and fails if the game uses more than 200 MB
//   picture hub.png          saves a picture of the screen in build/pictures/. Waits until a loading page with a tip has closed. Fails if
//                            the picture looks different on a machine without a graphics chip.
//                            `picture hub.png "The city map"` also prints what the picture shows
//   pictures hub             saves two pictures, for a wide and a narrow window: hub.png and hub-4x3.png
//   overview tour.png        saves one picture that contains all earlier ones with a text, each above its text
//
// Comments begin with #. Frames are only drawn for pictures and for `memory`, so that journeys run as fast as the machine can.
#pragma once
#include "engine/core/Log.h"
#include "engine/core/World.h"
#include "engine/screen/Pixels.h"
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
    void play();                               // throws at the first step that fails; the message has the file and line

private:
    using Words = std::vector<std::string>;
    void step(const Words&);
    void choosePlace(Words);
    void copyResources(const Words& folders);
    void start();
    void stop();
    void checkMemory(double maxMegabytes);
    void resize(const std::string& size);
    void savePicture(const std::string& name, const std::string& text = "");
    void saveOverview(const std::string& name);
    void readTip();
    void checkWhatIsKept();
    void set(const std::string& object, const std::string& component, const std::string& setting, const std::string& value);
    void call(const std::string& operation);
    void show(const std::string& path, bool hidesEverythingBehind);
    std::string situation() const;

    std::filesystem::path mFile, mData, mCopies;               // mCopies: see the step `copies`
    engine::Build mBuild = engine::Build::Release;
    Words mPlace;                              // mode, screen or scenes where the game starts; empty: it starts as for players
    int mWidth = 1920, mHeight = 1080;
    engine::Ref<engine::Object> mShown;
    struct Explained { engine::Pixels picture; std::string text; };
    std::vector<Explained> mExplained;         // the saved pictures that have a text, in half of their size
    std::vector<std::string> mLog;
    engine::LogListener mListener{[this](const engine::LogLine& line) { mLog.push_back(line.text); }};
    std::unique_ptr<engine::World> mWorld;
    std::unique_ptr<engine::Window> mWindow;
    std::optional<Player> mPlayer;
};
