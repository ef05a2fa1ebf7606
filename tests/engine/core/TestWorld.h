// A world without a window, for tests. The test gives its scenes and templates as texts.
#pragma once
#include "engine/core/Log.h"
#include "engine/core/Template.h"
#include "engine/core/World.h"
#include <gmock/gmock.h>
#include <iostream>
#include <map>
#include <string>
#include <vector>

// Failed tests print enumerations by name: "Success", not "4-byte object <00-00 00-00>".
template<class E> requires requires(E value) { enumText(value); } class testing::internal::UniversalPrinter<E> {
public:
    static void Print(E value, std::ostream* out) { *out << engine::nameOf(value); }
};

namespace engine {

// The components of a test add a line to this list when one of their functions is called. takeCallLog() returns the list, and empties it.
inline std::vector<std::string> callLog;
inline std::vector<std::string> takeCallLog() { return std::exchange(callLog, {}); }

class TestWorld : public World {
public:
    explicit TestWorld(Build build = Build::Development) : World(testHost(build)) {
        setLogQuiet(true);
        scenes.setSource(std::make_shared<Source>(*this));
        setTemplateSource([this](std::string_view path, std::string& text, std::string& name) {
            auto found = templates.find(std::string(path));
            if (found == templates.end()) return false;
            text = found->second;
            name = found->first + ".xml";
            return true;
        });
    }
    ~TestWorld() {
        setTemplateSource({});
        if (::testing::Test::HasFailure()) for (auto& line : errors()) std::cout << "The log has the error: " << line << '\n';
    }

    std::map<std::string, std::string> sceneTexts, templates;

    void frames(int count = 1, float seconds = 1.f / 60) { while (count-- > 0) step(seconds); }
    void load(const std::string& name, const std::string& text) {
        sceneTexts[name] = text;
        scenes.load(name);
        step(0);
    }
    Ref<Object> add(const std::string& text) {            // adds one object, given as XML
        return &adopt(readTemplate(text, "test.xml"));
    }

    std::vector<std::string> log;                          // all lines of the engine's log, such as "error: no such scene"
    std::vector<std::string> errors() const {
        std::vector<std::string> all;
        for (auto& line : log) if (line.starts_with("error: ")) all.push_back(line.substr(7));
        return all;
    }

private:
    struct Source : Scenes::Source {
        explicit Source(TestWorld& world) : world(world) {}
        bool knows(std::string_view name) const override { return world.sceneTexts.contains(std::string(name)); }
        void fill(Scene& scene) const override { readScene(scene, world.sceneTexts.at(scene.name), scene.name + ".xml"); }
        TestWorld& world;
    };
    static Host testHost(Build build) {
        Host h;
        h.build = build;
        h.chance.seed(1);
        h.shuffles.seed(1);
        return h;
    }
    LogListener mListener{[this](const LogLine& line) {
        const char* levels[] = {"info: ", "warning: ", "error: "};
        log.push_back(levels[int(line.level)] + line.text);
    }};
};

}
