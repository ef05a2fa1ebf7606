#include "tests/journeys/Journey.h"
#include "engine/core/Settings.h"
#include "engine/core/Template.h"
#include "engine/screen/Canvas.h"
#include "engine/screen/Graphic.h"
#include "engine/screen/Input.h"
#include "engine/screen/Label.h"
#include "engine/screen/Screen.h"
#include "game/Launch.h"
#include <cstdio>
#include <algorithm>
#include <fstream>
#include <iostream>
#include <pugixml.hpp>
#include <sstream>

using namespace engine;
namespace fs = std::filesystem;

namespace {

constexpr float frame = 1.f / 60;

[[noreturn]] void fail(const std::string& what) { throw std::runtime_error(what); }

// Words, and texts in quotes; a remark ends the line.
std::vector<std::string> split(const std::string& line) {
    std::vector<std::string> words;
    std::istringstream in(line);
    for (char c; in >> c && c != '#';) {
        in.putback(c);
        words.emplace_back();
        if (c == '"') {
            in.get();
            std::getline(in, words.back(), '"');
            words.back().insert(0, "\"");      // a text, not a name
        } else {
            in >> words.back();
        }
    }
    return words;
}

std::string plain(const std::string& word) { return word.starts_with('"') ? word.substr(1) : word; }

float alphaOf(const Object& object) {
    float alpha = 1;
    for (auto* o = &object; o; o = o->parent().get()) if (auto group = o->get<CanvasGroup>(); group && group->isEnabled()) alpha *= group->alpha;
    return alpha;
}

std::optional<Vector2> middleOf(const Object& o) { return screen().toScreen(o, o.transform.toWorld(Vector3(o.transform.rectangle().centre()))); }

bool isSeen(const Object& o) {
    if (!o.isActive() || o.isDoomed() || alphaOf(o) < 0.05f) return false;
    auto middle = middleOf(o);
    return middle && Rectangle{{0, 0}, screen().size()}.contains(*middle);
}

bool isBelow(const Object* o, const Object* above) {
    for (; o; o = o->parent().get()) if (o == above) return true;
    return false;
}

}

Journey::Journey(const fs::path& file) : mFile(file), mData(fs::path("build/data") / file.stem()) {}

void Journey::play() {
    std::ifstream file(mFile);
    if (!file) fail(mFile.string() + " can't be read");
    std::string line;
    for (int number = 1; std::getline(file, line); ++number) {
        auto words = split(line);
        if (words.empty()) continue;
        try {
            step(words);
        } catch (std::exception& e) {
            fail(mFile.string() + ":" + std::to_string(number) + ": " + e.what() + (mWorld ? situation() : ""));
        }
    }
    stop();
}

void Journey::step(const Words& words) {
    auto& what = words[0];
    auto word = [&](std::size_t i) {
        if (i >= words.size()) fail(what + " needs more words");
        return words[i];
    };
    auto number = [&](std::size_t i, double otherwise) { return i < words.size() ? std::stod(words[i]) : otherwise; };
    if (what == "fresh") {
        stop();
        fs::remove_all(mData);
        mBuild = words.size() > 1 && words[1] == "development" ? Build::Development : Build::Release;
        mScenes.assign(words.begin() + std::ptrdiff_t(std::min<std::size_t>(words.size(), 2)), words.end());
        return start();
    }
    if (!mWorld) start();
    if (what == "wait") wait(word(1), number(2, 10));
    else if (what == "tap" && words.size() > 2) tap(Vector2{float(number(1, 0)), float(number(2, 0))});
    else if (what == "tap") tap(word(1));
    else if (what == "set") set(word(1), word(2), word(3), word(4));
    else if (what == "call") call(word(1));
    else if (what == "drag" || what == "hold") {
        hold(word(1));
        if (what == "drag" || words.size() > 2) holdAt(word(2));
        if (what == "drag") letGo();
    }
    else if (what == "let") letGo();
    else if (what == "key") press(word(1));
    else if (what == "type") {
        InputEvent event{.kind = InputEvent::Type};
        event.text = plain(word(1));
        input().take(event);
        run(frame);
    }
    else if (what == "see") { if (!sees(plain(word(1)))) fail("nobody sees \"" + plain(word(1)) + "\""); }
    else if (what == "not") { if (word(1) != "see") fail("only `not see`"); if (sees(plain(word(2)))) fail("\"" + plain(word(2)) + "\" is seen"); }
    else if (what == "mode") { if (currentMode() != word(1)) fail("the mode is not " + word(1)); }
    else if (what == "log") {
        auto text = plain(word(1));
        if (std::none_of(mLog.begin(), mLog.end(), [&](auto& line) { return line.find(text) != line.npos; })) fail("nobody logged \"" + text + "\"");
    }
    else if (what == "run") run(number(1, 1));
    else if (what == "window") {
        if (std::sscanf(word(1).c_str(), "%dx%d", &mWidth, &mHeight) != 2) fail("a size is like 1440x1080");
        screen().setPixels(mWidth, mHeight);
        run(frame);
    }
    else if (what == "restart") { stop(); start(); }
    else if (what == "show") show(word(1), true);
    else if (what == "over") show(word(1), false);
    else if (what == "picture") {
        auto file = fs::path("build/pictures") / word(1);
        fs::create_directories(file.parent_path());
        screen().savePicture(file);
        std::cout << file.string() << "\n";
    }
    else fail("there is no step '" + what + "'");
}

void Journey::call(const std::string& operation) {
    SettingsReader reader{.object = mShown.get()};
    for (auto* scene : mWorld->scenes.loaded()) for (auto& root : scene->roots()) reader.roots.push_back(root.get());
    Event<> event;
    reader.listeners(event, operation);
    event();
    run(frame);
}

void Journey::show(const std::string& path, bool hidesRest) {
    auto original = loadTemplate(path);
    if (!original) fail("there is no template " + path);
    if (mShown) mShown->destroyNow();
    auto canvas = std::make_unique<Object>("Shown");
    auto c = canvas->add<Canvas>();
    c->order = 1000;
    c->hidesRest = hidesRest;
    mShown = &mWorld->adopt(std::move(canvas));
    instantiate(original, mShown);
    run(frame);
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

void Journey::start() {
    fs::create_directories(mData);
    mLog.clear();
    mWorld = std::make_unique<World>(gameHost(mBuild, fs::absolute(mData)));
    mWorld->host.chance.seed(1);
    mWorld->host.shuffles.seed(1);
    mWindow = std::make_unique<Window>(*mWorld, Window::Options{.width = mWidth, .height = mHeight, .isHidden = true});
    launch(*mWorld, mScenes);
}

void Journey::stop() {
    if (mWorld) mWorld->quit();
    mWindow.reset();
    mWorld.reset();
}

void Journey::run(double seconds) { for (double t = 0; t < seconds - 1e-6; t += double(frame)) mWorld->step(frame); }

void Journey::wait(const std::string& name, double seconds) {
    for (double t = 0; t <= seconds; t += double(frame)) {
        if (find(name)) return;
        mWorld->step(frame);
    }
    fail("waited " + std::to_string(int(seconds)) + " s for " + plain(name));
}

// ---- fingers

void Journey::send(InputEvent::Kind kind, Vector2 at) { input().take({.kind = kind, .pointer = 1, .position = at}); }

void Journey::tap(const std::string& name) {
    auto object = find(name);
    Vector2 at = placeOf(name);
    auto met = screen().at(at);
    auto* front = met.empty() ? nullptr : &met.front()->object();
    if (!front) fail(plain(name) + " can't be touched");
    if (!isBelow(front, object.get()) && !isBelow(object.get(), front)) fail(front->path() + " is in front of " + plain(name));
    tap(at);
}

void Journey::tap(Vector2 at) {
    send(InputEvent::Press, at);
    run(0.08);
    send(InputEvent::Release, at);
    run(frame);
}

void Journey::hold(const std::string& name) {
    mFinger = placeOf(name);
    send(InputEvent::Press, mFinger);
    run(0.05);
}

void Journey::holdAt(const std::string& name) {
    Vector2 start = mFinger, end = placeOf(name);
    constexpr int steps = 20;
    for (int i = 1; i <= steps; ++i) {
        mFinger = start + (end - start) * (float(i) / steps);
        send(InputEvent::Move, mFinger);
        run(frame);
    }
}

void Journey::letGo() {
    send(InputEvent::Release, mFinger);
    run(frame);
}

void Journey::press(const std::string& key) {
    input().take({.kind = InputEvent::KeyPress, .text = key});
    run(frame);
    input().take({.kind = InputEvent::KeyRelease, .text = key});
    run(frame);
}

// ---- eyes

// By name, or by the text that it shows.
Ref<Object> Journey::find(const std::string& name) const {
    if (name.starts_with('"')) {
        for (auto& label : mWorld->findAll<Label>()) if (label->plainText() == plain(name) && isSeen(label->object())) return &label->object();
        return nullptr;
    }
    std::function<Ref<Object>(Object&)> below = [&](Object& o) -> Ref<Object> {
        if (!o.isSwitchedOn()) return nullptr;
        if (o.name == name && isSeen(o)) return &o;
        for (std::size_t i = 0; i < o.childCount(); ++i) if (auto found = below(o.child(i))) return found;
        return nullptr;
    };
    for (auto* scene : mWorld->scenes.loaded()) for (auto& root : scene->roots()) if (auto found = below(*root)) return found;
    return nullptr;
}

Vector2 Journey::placeOf(const std::string& name) const {
    float x, y;
    if (std::sscanf(name.c_str(), "%f,%f", &x, &y) == 2) return {x, y};
    auto object = find(name);
    if (!object) fail("nobody sees " + plain(name));
    return *middleOf(*object);
}

std::vector<std::string> Journey::texts() const {
    std::vector<std::string> all;
    for (auto& label : mWorld->findAll<Label>()) {
        auto text = label->plainText();
        if (!text.empty() && label->colour.a > 0 && isSeen(label->object())) all.push_back(text);
    }
    return all;
}

bool Journey::sees(const std::string& words) const {
    auto all = texts();
    return std::any_of(all.begin(), all.end(), [&](auto& text) { return text.find(words) != text.npos; });
}

std::string Journey::situation() const {
    auto mode = currentMode();
    std::string text = "\n  mode: " + (mode.empty() ? "none" : mode) + "\n  to be read:";
    for (auto& t : texts()) text += " \"" + t + "\"";
    text += "\n  to be touched:";
    for (auto& button : mWorld->findAll<ClickHandler>()) if (auto* c = dynamic_cast<Component*>(button.get()); c && isSeen(c->object())) text += " " + c->object().name;
    text += "\n  last logged:";
    for (std::size_t i = mLog.size() > 5 ? mLog.size() - 5 : 0; i < mLog.size(); ++i) text += "\n    " + mLog[i];
    return text;
}
