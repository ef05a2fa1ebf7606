// Measures how long players wait until a mode is loaded. Every frame is drawn. The results are in milliseconds:
//
//   whole      time until shortly after the mode is loaded
//   longest    time of the slowest frame
//   most       highest processor time of a frame, over all threads. On a busy machine, it is more reliable than `longest`
//   seen       the same as `most`, but for later frames: until a second after the loading screen has gone
//
// SLOW=50 prints each frame that takes more than 50 ms.
//
//   build/play/benchmarks --benchmark_filter='^(load|touch)/'         runs only the benchmarks `load` and `touch`
#include "engine/core/Log.h"
#include "engine/core/World.h"
#include "engine/screen/CachedPicture.h"
#include "engine/screen/Gpu.h"
#include "engine/screen/Input.h"
#include "engine/screen/Screen.h"
#include "engine/screen/Window.h"
#include "game/Launch.h"
#include "game/NAS_PickACard/GamePlay/VARORAEventManager.h"
#include "game/kernel/GameContextManager.h"
#include "game/kernel/LoadingScreen.h"
#include "tests/Child.h"
#include <algorithm>
#include <benchmark/benchmark.h>
#include <chrono>
#include <cstdio>
#include <ctime>
#include <filesystem>
#include <numeric>
#include <string_view>
#include <utility>

namespace {

using namespace engine;
using namespace Tarnwick::NASPickACard::GamePlay;
using Time = std::chrono::steady_clock;

// Empties the folder, because progress from an earlier benchmark would change what the game loads.
const std::filesystem::path& emptied(const std::filesystem::path& folder) {
    std::filesystem::remove_all(folder);
    std::filesystem::create_directories(folder);
    return folder;
}

// A game that starts at the given modes or scenes, and measures its frames.
struct Visit {
    std::filesystem::path data = BUILD_FOLDER "/data/entry";
    World world{gameHost(Build::Development, emptied(data))};
    Window window{world, {.width = 1280, .height = 720, .isHidden = true}};
    gpu::Surface picture{1280, 720, gpu::Format::Colour, 1};
    double longest = 0, most = 0, whole = 0, work = 0; // in milliseconds; `most` and `work` measure processor time, the others elapsed time
    int frames = 0;
    double slow = std::getenv("SLOW") ? std::atof(std::getenv("SLOW")) : 1e9;

    explicit Visit(const std::vector<std::string>& where) {
        setLogQuiet(true);
        launch(world, where);
    }
    void frame() {
        auto start = Time::now();
        auto worked = std::clock();
        auto since = [&] { return std::chrono::duration<double, std::milli>(Time::now() - start).count(); };
        world.step(1.f / 60);
        double stepped = since();
        screen().draw(picture);
        gpu::wait();
        double all = since(), took = double(std::clock() - worked) * 1000 / CLOCKS_PER_SEC;
        if (all > slow)
            std::fprintf(stderr, "frame %d in %s: %.0f ms, %.0f of them before it was drawn; processor time %.0f ms\n", frames,
                currentMode().c_str(), all, stepped, took);
        longest = std::max(longest, all);
        most = std::max(most, took);
        work += took;
        whole += all;
        ++frames;
    }
    template<class F> void runUntil(const F& isDone) { for (int i = 0; i < 60 * 60 && !isDone(); ++i) frame(); }
    void run(int count) { while (count-- > 0) frame(); }
    void resetResults() {
        longest = most = whole = work = 0;
        frames = 0;
    }
};

// Measures how long the game takes from its start until a mode is loaded.
void enter(benchmark::State& state, const char* mode) {
    for (auto _ : state) {
        Visit visit({mode});
        visit.runUntil([&] { return currentMode() == mode; });
        visit.run(30);
        state.counters["longest"] = visit.longest;
        state.counters["most"] = visit.most;
        state.counters["whole"] = visit.whole;
        visit.resetResults();
        visit.runUntil([] { return !LoadingScreen::Get()->IsCovering(); });
        visit.run(60);
        state.counters["seen"] = visit.most;
    }
}
BENCHMARK_CAPTURE(enter, frontEnd, "FrontEnd")->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->Iterations(1);
BENCHMARK_CAPTURE(enter, city, "Explore")->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->Iterations(1);
BENCHMARK_CAPTURE(enter, room, "NASVersion01")->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->Iterations(1);

// Measures how long it takes until an encounter in the street begins.
void startEncounter(benchmark::State& state) {
    for (auto _ : state) {
        Visit visit({"PAC_Run"});
        Player player(visit.world);
        // The run begins with a comic. Child simulates a player, who taps until the comic is over.
        if (!Child(player, visit.world).playUntil("Player", 60)) return state.SkipWithError("the street wasn't reached");
        visit.runUntil([] { return !LoadingScreen::Get()->IsCovering(); });
        visit.run(60);
        visit.resetResults();
        VARORAEventManager::Get()->StartEvent("Event_KingCards", {}, [] {});
        visit.runUntil([] { return VARORAEventManager::Get()->CurrentState() == VARORAManagerStates::UpdateEvent; });
        visit.run(60);
        state.counters["longest"] = visit.longest;
        state.counters["most"] = visit.most;
        state.counters["whole"] = visit.whole;
    }
}
BENCHMARK(startEncounter)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->Iterations(1);

// True if no loading screen covers the game, and no mode is being loaded. Some benchmarks load single scenes, without loading screens and
// modes.
bool isSeen() {
    auto cover = LoadingScreen::Get();
    auto modes = GameContextManager::Get();
    return !(cover && cover->IsCovering()) && !(modes && modes->IsMiddleOfContextChange());
}

// Changes the mode, and measures until everything is loaded. The loading screen stays for at least three seconds: the rest of that time
// isn't measured.
void changeMode(Visit& visit, const char* mode) {
    visit.resetResults();
    GameContextManager::Get()->ChangeContext(EnumName(mode));
    bool isPreloading = false;
    visit.runUntil([&] {
        bool wasPreloading = std::exchange(isPreloading, CachedPicture::isPreloading());
        return (wasPreloading && !isPreloading) || (currentMode() == mode && isSeen());
    });
    visit.frame();                             // in this frame, everything behind the loading screen is drawn once
}

// Measures two changes of the mode: from the map to `mode`, and back to the map. `work` and `home` are their processor times in
// milliseconds, over all threads. `frames` and `framesHome` are the numbers of frames that the two changes take. These numbers depend on
// waits in the game, and on how fast the machine loads pictures: only a few milliseconds of each frame are used for this.
void load(benchmark::State& state, const char* mode, std::vector<std::string> choice = {}) {
    for (auto _ : state) {
        Visit visit({"FrontEnd"});
        visit.runUntil([] { return currentMode() == "FrontEnd" && isSeen(); });
        visit.run(60);
        GameContextManager::Get()->GetGameContext(EnumName(mode))->ChooseForShortcut(choice);
        changeMode(visit, mode);
        if (currentMode() != mode) return state.SkipWithError("the mode wasn't reached");
        state.counters["work"] = visit.work;
        state.counters["frames"] = visit.frames;
        Player player(visit.world);
        bool isInComic = GameContextManager::Get()->IsMiddleOfContextChange();             // true during a run's first comic
        if (isInComic && !Child(player, visit.world).playUntil("Player", 100)) return state.SkipWithError("the street wasn't reached");
        visit.runUntil(isSeen);
        visit.run(60);
        changeMode(visit, "FrontEnd");
        state.counters["home"] = visit.work;
        state.counters["framesHome"] = visit.frames;
    }
}
#define LOAD(name, ...) BENCHMARK_CAPTURE(load, name, __VA_ARGS__)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->Iterations(1);
LOAD(city, "Explore")
LOAD(run, "PAC_Run")
LOAD(room, "NASVersion01", {"MarketCake"})
LOAD(words, "WordGame")
LOAD(parents, "ParentCornerAndSettings")

// Touches the object `what`, if `isTouched` is set. Returns a hash of the picture for each of the next 30 frames, and adds the processor
// times of these frames to `work`.
std::vector<std::size_t> pictures(
    const std::vector<std::string>& where, const char* until, const char* what, Vector2 beside, bool isTouched, std::vector<double>& work) {
    Visit visit(where);
    visit.world.host.chance.seed(1);
    Player player(visit.world);
    Child child(player, visit.world);
    if (!child.playUntil(until, 100)) return {};
    visit.runUntil(isSeen);
    visit.run(200);
    auto thing = player.find(what);
    if (!thing) return {};
    auto at = *screen().toScreen(*thing, thing->transform.toWorld(Vector3(thing->transform.rectangle().centre()))) + beside;
    auto touch = [&](InputEvent::Kind kind) { if (isTouched) input().take({.kind = kind, .pointer = 1, .position = at}); };
    std::vector<std::size_t> seen;
    for (int i = 0; i < 30; ++i) {
        if (i == 0) touch(InputEvent::Press);
        if (i == 5) touch(InputEvent::Release);
        visit.resetResults();
        visit.frame();
        work.push_back(visit.work);
        auto pixels = visit.picture.pixels();
        seen.push_back(std::hash<std::string_view>{}({reinterpret_cast<const char*>(pixels.data()), pixels.size()}));
    }
    return seen;
}

// Measures how long it takes until a touch changes the picture. `frames` is the number of frames until then; 1: the next frame has already
// changed. `work` is the processor time of these frames in milliseconds. The touch is in the middle of the object `what`, moved by
// `beside`.
void touch(benchmark::State& state, const std::vector<std::string>& where, const char* until, const char* what, Vector2 beside = {}) {
    for (auto _ : state) {
        std::vector<double> work, none;
        auto without = pictures(where, until, what, beside, false, none);
        auto with = pictures(where, until, what, beside, true, work);
        auto first = std::size_t(std::ranges::mismatch(with, without).in1 - with.begin());
        if (first == with.size()) return state.SkipWithError("the touch didn't change the picture");
        state.counters["frames"] = double(first + 1);
        state.counters["work"] = std::accumulate(work.begin(), work.begin() + long(first) + 1, 0.0);
    }
}
#define TOUCH(name, ...) BENCHMARK_CAPTURE(touch, name, __VA_ARGS__)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->Iterations(1);
TOUCH(newPage, {"FrontEnd"}, "FrontEnd", "StoriesButton")                  // touches a button on the map, which opens another page
TOUCH(card, {"PAC_Run"}, "HandOfCardHandler", "action_talk")
TOUCH(room, (std::vector<std::string>{"NASVersion01", "Chimney"}), "\"Cure the hiccups!\"", "CHIMNEY")
TOUCH(street, (std::vector<std::string>{"01_GeneralRun", "11_PlaySetMain"}), "Player", "Player", Vector2{400, -100})

}
