#include "tests/journeys/Journey.h"
#include "engine/core/Settings.h"
#include "engine/core/Template.h"
#include "engine/screen/Canvas.h"
#include "engine/screen/DarkBars.h"
#include "engine/screen/Gpu.h"
#include "engine/screen/Image.h"
#include "engine/screen/Label.h"
#include "engine/screen/Screen.h"
#include "engine/system/Background.h"
#include "game/Launch.h"
#include "game/kernel/LoadingScreen.h"
#include "tests/Child.h"
#include "tests/HeapUse.h"
#include <cstdio>
#include <cstdlib>
#include <algorithm>
#include <cmath>
#include <fstream>
#include <iostream>
#include <pugixml.hpp>
#include <sstream>

using namespace engine;
namespace fs = std::filesystem;

namespace {

constexpr float frame = 1.f / 60;

[[noreturn]] void fail(const std::string& what) { throw std::runtime_error(what); }

// Adds the bars that the window draws above and below the game if the window is narrow.
Pixels withDarkBars(Pixels game, int windowHeight) {
    auto byte = [](float part) { return std::uint8_t(part * 255 + 0.5f); };
    auto& c = darkBarColour;
    std::vector<std::uint8_t> bar;
    for (int i = (windowHeight - game.height) / 2 * game.width; i > 0; --i) bar.insert(bar.end(), {byte(c.r), byte(c.g), byte(c.b), 255});
    game.bytes.insert(game.bytes.begin(), bar.begin(), bar.end());
    game.bytes.insert(game.bytes.end(), bar.begin(), bar.end());
    game.height = windowHeight;
    return game;
}

// Splits a line into words and quoted texts. A # begins a comment.
std::vector<std::string> split(const std::string& line) {
    std::vector<std::string> words;
    std::istringstream in(line);
    for (char c; in >> c && c != '#';) {
        in.putback(c);
        words.emplace_back();
        if (c == '"') {
            in.get();
            std::getline(in, words.back(), '"');
            words.back().insert(0, "\"");      // marks a text, to tell it from a name
        } else {
            in >> words.back();
        }
    }
    return words;
}

std::string plain(const std::string& word) { return word.starts_with('"') ? word.substr(1) : word; }

}

Journey::Journey(const fs::path& file) : mFile(file), mData(fs::path("build/data") / file.stem()) {}

void Journey::play() {
    std::ifstream file(mFile);
    if (!file) fail(mFile.string() + " can't be read");
    std::string line;
    bool isText = mFile.extension() == ".md";                  // in a page of documentation, only the code blocks are played
    for (int number = 1; std::getline(file, line); ++number) {
        if (line.starts_with("```")) {
            isText = !isText;
            continue;
        }
        if (isText) continue;
        auto words = split(line);
        if (words.empty()) continue;
        try {
            step(words);
        } catch (std::exception& e) {
            std::string what = e.what(), visible = mWorld ? mPlayer->whatIsVisible() : "";
            if (what.find(visible) == what.npos) what += visible;              // errors of the player already contain it
            fail(mFile.string() + ":" + std::to_string(number) + ": " + what + (mWorld ? situation() : ""));
        }
    }
    stop();
}

void Journey::choosePlace(Words words) {
    if (!words.empty() && words[0] == "in") words.erase(words.begin());
    mPlace = std::move(words);
}

void Journey::step(const Words& words) {
    auto& what = words[0];
    auto word = [&](std::size_t i) {
        if (i >= words.size()) fail(what + " needs more words");
        return words[i];
    };
    auto number = [&](std::size_t i, double otherwise) { return i < words.size() ? std::stod(words[i]) : otherwise; };
    if ((what == "type" || what == "see" || what == "log") && words.size() > 2)
        fail("several words stand in quotes: " + what + " \"" + plain(words[1]) + " " + plain(words[2]) + "...\"");
    if (what == "fresh") {
        stop();
        fs::remove_all(mData);
        bool isDevelopment = words.size() > 1 && words[1] == "development";
        mBuild = isDevelopment ? Build::Development : Build::Release;
        Words place(words.begin() + (isDevelopment ? 2 : 1), words.end());
        if (place.size() > 1 && place[0] == "with") {
            fs::create_directories(mData);
            fs::copy(place[1], mData, fs::copy_options::recursive);
            place.erase(place.begin(), place.begin() + 2);
        }
        choosePlace(std::move(place));
        return start();
    }
    if (what == "copies") return copyResources({words.begin() + 1, words.end()});
    if (!mWorld) start();
    auto& player = *mPlayer;
    if (what == "wait") player.wait(word(1), number(2, 10));
    else if (what == "tap" && words.size() == 5 && words[3] == "until") {
        constexpr int maxTaps = 60;
        for (int i = 0; currentMode() != words[4]; ++i) {
            if (i == maxTaps) fail("still not in " + words[4]);
            player.tap(Vector2{float(number(1, 0)), float(number(2, 0))});
            player.run(1);
        }
    }
    else if (what == "tap" && words.size() > 2) player.tap(Vector2{float(number(1, 0)), float(number(2, 0))});
    else if (what == "tap") player.tap(word(1));
    else if (what == "set") set(word(1), word(2), word(3), word(4));
    else if (what == "call") call(word(1));
    else if (what == "drag" || what == "hold") {
        player.hold(word(1));
        if (what == "drag" || words.size() > 2) player.dragTo(word(2));
        if (what == "drag") player.letGo();
    }
    else if (what == "let") player.letGo();
    else if (what == "listen") {               // taps until the narrator has said everything
        player.run(0.5);
        for (int i = 0; i < 60 && player.find("Blocker"); ++i) {
            player.tap("Blocker");
            player.run(0.4);
        }
    }
    else if (what == "key") player.press(plain(word(1)));
    else if (what == "type") player.type(plain(word(1)));
    else if (what == "see") { if (!player.sees(plain(word(1)))) fail("nobody sees \"" + plain(word(1)) + "\"");
    } else if (what == "not") {
        if (word(1) != "see") fail("only `not see`");
        if (player.sees(plain(word(2)))) fail("\"" + plain(word(2)) + "\" is seen");
    } else if (what == "mode") {
        if (currentMode() != word(1)) fail("the mode is not " + word(1));
    } else if (what == "log") {
        auto text = plain(word(1));
        if (std::none_of(mLog.begin(), mLog.end(), [&](auto& line) { return line.find(text) != line.npos; }))
            fail("nobody logged \"" + text + "\"");
    } else if (what == "run") player.run(number(1, 1));
    else if (what == "play" || what == "win") {
        Child child(player, *mWorld);
        child.choosesWell = what == "win";
        if (!child.playUntil(word(1), number(2, 600))) fail("nobody got to " + plain(word(1)));
    }
    else if (what == "match") {
        if (!Child(player, *mWorld).matchWords()) fail("there are no words to match. They come after the comic: `wait Duck1` first");
    }
    else if (what == "window") resize(word(1));
    else if (what == "restart") {
        stop();
        if (words.size() > 1) choosePlace({words.begin() + 1, words.end()});
        start();
    }
    else if (what == "memory") checkMemory(number(1, 300));
    else if (what == "show") show(word(1), true);
    else if (what == "over") show(word(1), false);
    else if (what == "picture") savePicture(word(1), words.size() > 2 ? plain(words[2]) : "");
    else if (what == "overview") saveOverview(word(1));
    else if (what == "pictures") {
        for (auto& [size, end] : {std::pair{"1440x1080", "-4x3.png"}, {"1920x1080", ".png"}}) {
            resize(size);
            player.run(0.2);                   // gives lists time to adapt to the new size
            savePicture(word(1) + end);
        }
    }
    else fail("there is no step '" + what + "'");
}

// Waits until a loading page with a tip has closed, because the picture should show the page behind it. The very first loading page has no
// tip.
void Journey::readTip() {
    auto page = LoadingScreen::Get();
    if (!page || !page->IsCovering() || mPlayer->find("INITIAL_LOADING")) return;
    for (int i = 0; i < 40 && page && page->IsCovering(); ++i) mPlayer->run(0.5);
    mPlayer->run(1.5);                         // until the next page has moved in
}

void Journey::resize(const std::string& size) {
    if (std::sscanf(size.c_str(), "%dx%d", &mWidth, &mHeight) != 2) fail("a size is like 1440x1080");
    screen().setPixels(mWidth, mHeight - 2 * darkBarHeight(mWidth, mHeight));
    mPlayer->run(frame);
}

static fs::path pictureFile(const std::string& name) {
    auto file = fs::path("build/pictures") / name;
    fs::create_directories(file.parent_path());
    return file;
}

void Journey::savePicture(const std::string& name, const std::string& text) {
    auto file = pictureFile(name);
    readTip();
    background().finish();                     // with LAPTOP, the frames before this one don't wait for files
    mPlayer->run(frame);
    checkWhatIsKept();
    auto picture = withDarkBars(screen().picture(), mHeight);
    writePng(file, picture);
    if (!text.empty()) mExplained.push_back({halved(picture), text});
    std::cout << file.string() << (text.empty() ? "" : ": " + text) << std::endl;
}

void Journey::saveOverview(const std::string& name) {
    if (mExplained.empty()) fail("no picture has a text");
    constexpr int cellWidth = 1000, cellHeight = 660;          // in pixels: room for half of a picture, with its text below
    int columns = int(std::ceil(std::sqrt(mExplained.size()))), rows = (int(mExplained.size()) + columns - 1) / columns;
    screen().setPixels(columns * cellWidth, rows * cellHeight);
    float unit = screen().pixelsInUnit();
    auto units = [&](float width, float height) { return std::to_string(width / unit) + " " + std::to_string(height / unit); };
    auto page = readTemplate("<object name='Overview'><Canvas order='2000' hidesEverythingBehind='true'/><Image colour='paper'/>"
        "<GridLayout columns='" + std::to_string(columns) + "' cell='" + units(cellWidth, cellHeight) + "'/></object>", name);
    auto cell = readTemplate("<object><object name='Picture' at='top' position='" + units(0, -20) + "' size='" + units(960, 540) + "'>"
        "<Image keepsShape='true'/></object><object name='Text' at='bottom' position='" + units(0, 10) + "' size='" + units(940, 80) + "'>"
        "<Label colour='ink' size='" + std::to_string(30 / unit) + "'/></object></object>", name);
    for (auto& [picture, text] : mExplained) {
        auto shown = copyObject(*cell);
        shown->find("Picture")->get<Image>()->drawing = Drawing::of(picture);
        shown->find("Text")->get<Label>()->text = text;
        page->attach(std::move(shown));
    }
    auto& overview = mWorld->adopt(std::move(page));
    mPlayer->run(frame);                       // places the grid's cells
    auto file = pictureFile(name);
    screen().savePicture(file);
    std::cout << file.string() << ": all of these pictures" << std::endl;
    overview.destroyNow();
    screen().setPixels(mWidth, mHeight - 2 * darkBarHeight(mWidth, mHeight));
}

// Without a graphics chip, only the changed parts of a frame are drawn. Checks that the picture is the same as if everything had been drawn
// again, except for the smoothing of edges.
void Journey::checkWhatIsKept() {
    // Compares cells of `part` x `part` pixels. After `frames` frames, everything that stands still is cached.
    constexpr int part = 10, rows = 27, frames = 8;
    int columns = int(rows * screen().size().x / screen().size().y), width = columns * part;
    gpu::Surface kept(width, rows * part, gpu::Format::Colour, 1), whole(width, rows * part);
    for (int i = 0; i < frames; ++i) screen().draw(kept);
    screen().draw(whole);
    auto quick = kept.pixels(), slow = whole.pixels();
    for (int row = 0; row < rows; ++row) for (int column = 0; column < columns; ++column) {
        int more[3] = {};
        for (int y = row * part; y < (row + 1) * part; ++y)
            for (int x = column * part; x < (column + 1) * part; ++x)
                for (int c = 0; c < 3; ++c) {
                    auto at = std::size_t((y * width + x) * 4 + c);
                    more[c] += int(quick[at]) - int(slow[at]);
                }
        constexpr int maxDifference = 40 * part * part;        // the smoothing can make a thin line this much lighter
        if (std::ranges::any_of(more, [](int m) { return std::abs(m) > maxDifference; }))
            fail("without a graphics chip it looks different around " + std::to_string((column * 2 + 1) * 20) + " "
                + std::to_string((rows * 2 - row * 2 - 1) * 20));
    }
}

void Journey::call(const std::string& operation) {
    SettingsReader reader{.object = mShown.get()};
    for (auto* scene : mWorld->scenes.loaded()) for (auto& root : scene->roots()) reader.roots.push_back(root.get());
    // Release builds don't have this tool, but journeys use it to get the saves of an experienced player.
    auto tool = readTemplate("<object><FrontEndMapViewDebugger/></object>", mFile.string());
    reader.roots.push_back(tool.get());
    Event<> event;
    reader.listeners(event, operation);
    event();
    mPlayer->run(frame);
}

void Journey::show(const std::string& path, bool hidesEverythingBehind) {
    auto original = loadTemplate(path);
    if (!original) fail("there is no template " + path);
    if (mShown) mShown->destroyNow();
    auto canvas = std::make_unique<Object>("Shown");
    auto c = canvas->add<Canvas>();
    c->order = 1000;
    c->hidesEverythingBehind = hidesEverythingBehind;
    mShown = &mWorld->adopt(std::move(canvas));
    instantiate(original, mShown);
    mPlayer->run(frame);
}

void Journey::set(const std::string& name, const std::string& component, const std::string& setting, const std::string& value) {
    auto path = plain(name);
    auto slash = std::min(path.find('/'), path.size());
    auto object = mWorld->scenes.find(path.substr(0, slash));
    if (object && slash < path.size()) object = object->find(path.substr(slash + 1));
    if (!object) fail("there is no " + path);
    pugi::xml_document text;
    text.append_child(component.c_str()).append_attribute(setting.c_str()).set_value(plain(value).c_str());
    for (auto& c : object->components())
        if (className(typeid(*c)) == component) return SettingsReader{.object = object.get()}.read(*c, text.first_child());
    fail(plain(name) + " has no " + component);
}

void Journey::copyResources(const Words& folders) {
    stop();
    mCopies = fs::absolute(mData.string() + "-resources");
    fs::remove_all(mCopies);
    auto from = gameHost(mBuild, mData).resourceFolders;
    std::reverse(from.begin(), from.end());    // files in the first folder have priority, so they are copied last and replace the others
    for (auto& root : from) for (auto& folder : folders) if (fs::exists(root / folder)) {
        fs::create_directories(mCopies / folder);
        fs::copy(root / folder, mCopies / folder, fs::copy_options::recursive | fs::copy_options::overwrite_existing);
    }
}

void Journey::start() {
    fs::create_directories(mData);
    mLog.clear();
    auto host = gameHost(mBuild, fs::absolute(mData));
    if (!mCopies.empty()) host.resourceFolders.insert(host.resourceFolders.begin(), mCopies);
    mWorld = std::make_unique<World>(std::move(host));
    mWorld->host.chance.seed(1);
    mWorld->host.shuffles.seed(1);
    mWindow = std::make_unique<Window>(*mWorld, Window::Options{.width = mWidth, .height = mHeight, .isHidden = true});
    mPlayer.emplace(*mWorld);
    // A journey runs faster than the threads that read and write files. If it didn't wait for them, a page that loads something, such as
    // the news, would appear after 2 s on a fast machine, and after 10 s on a busy one.
    if (!std::getenv("LAPTOP")) mWorld->at(Phase::Input, [](float) { background().finish(); });
    launch(*mWorld, mPlace);
}

void Journey::stop() {
    if (mWorld) mWorld->quit();
    mPlayer.reset();
    mWindow.reset();
    mWorld.reset();
}

void Journey::checkMemory(double maxMegabytes) {
    constexpr int frames = 250;                // until everything that stands still is cached, and unused memory was returned
    for (int i = 0; i < frames; ++i) {
        if (i % 20 == 0) screen().drawWindow(); else gpu::frameDone();
        mWorld->step(frame);
    }
    double megabytes = heapUse();
    std::cout << "memory: " << int(megabytes) << " MB\n";
    if (megabytes > maxMegabytes) fail("the game takes " + std::to_string(int(megabytes)) + " MB");
}

std::string Journey::situation() const {
    auto mode = currentMode();
    std::string text = "\n  mode: " + (mode.empty() ? "none" : mode) + "\n  last logged:";
    for (std::size_t i = mLog.size() > 5 ? mLog.size() - 5 : 0; i < mLog.size(); ++i) text += "\n    " + mLog[i];
    return text;
}
