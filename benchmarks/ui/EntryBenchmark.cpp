// How long players wait for a place, with every frame drawn on the way, the longest of these frames, and the most processor time that
// one took over all threads, which tells more on a busy machine; `seen` is the most once the loading page has gone. SLOW=50 tells of each
// frame that takes as many milliseconds.
//
//   build/play/benchmarks --benchmark_filter='load|touch'             the ways between places, and touches
#include "engine/core/Log.h"
#include "engine/core/World.h"
#include "engine/screen/ChipPicture.h"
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

const std::filesystem::path& fresh(const std::filesystem::path& folder) {          // what was played before would change the way
    std::filesystem::remove_all(folder);
    std::filesystem::create_directories(folder);
    return folder;
}

struct Visit {
    std::filesystem::path data = BUILD_FOLDER "/data/entry";
    World world{gameHost(Build::Development, fresh(data))};
    Window window{world, {.width = 1280, .height = 720, .isHidden = true}};
    gpu::Surface picture{1280, 720, gpu::Format::Colour, 1};
    double longest = 0, most = 0, whole = 0, work = 0;         // milliseconds; the last one of processor time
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
    template<class F> void until(const F& isThere) { for (int i = 0; i < 60 * 60 && !isThere(); ++i) frame(); }
    void rest(int count) { while (count-- > 0) frame(); }
    void forget() {
        longest = most = whole = work = 0;
        frames = 0;
    }
};

void enter(benchmark::State& state, const char* mode) {
    for (auto _ : state) {
        Visit visit({mode});
        visit.until([&] { return currentMode() == mode; });
        visit.rest(30);
        state.counters["longest"] = visit.longest;
        state.counters["most"] = visit.most;
        state.counters["whole"] = visit.whole;
        visit.forget();
        visit.until([] { return !LoadingScreen::Get()->IsCovering(); });
        visit.rest(60);
        state.counters["seen"] = visit.most;
    }
}
BENCHMARK_CAPTURE(enter, frontEnd, "FrontEnd")->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->Iterations(1);
BENCHMARK_CAPTURE(enter, city, "Explore")->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->Iterations(1);
BENCHMARK_CAPTURE(enter, room, "NASVersion01")->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->Iterations(1);

void meet(benchmark::State& state) {
    for (auto _ : state) {
        Visit visit({"PAC_Run"});
        Player player(visit.world);
        // After a comic
        if (!Child(player, visit.world).playUntil("Player", 60)) return state.SkipWithError("nobody got to the street");
        visit.until([] { return !LoadingScreen::Get()->IsCovering(); });
        visit.rest(60);
        visit.forget();
        VARORAEventManager::Get()->StartEvent("Event_KingCards", {}, [] {});
        visit.until([] { return VARORAEventManager::Get()->CurrentState() == VARORAManagerStates::UpdateEvent; });
        visit.rest(60);
        state.counters["longest"] = visit.longest;
        state.counters["most"] = visit.most;
        state.counters["whole"] = visit.whole;
    }
}
BENCHMARK(meet)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->Iterations(1);

// And nothing is under way. Single scenes have neither pages that cover them nor modes.
bool isSeen() {
    auto cover = LoadingScreen::Get();
    auto modes = GameContextManager::Get();
    return !(cover && cover->IsCovering()) && !(modes && modes->IsMiddleOfContextChange());
}

// Until it could be seen. The page that covers it stays three seconds at least, which isn't the game's work.
void go(Visit& visit, const char* mode) {
    visit.forget();
    GameContextManager::Get()->ChangeContext(EnumName(mode));
    bool isBringing = false;
    visit.until([&] {
        bool hasBrought = std::exchange(isBringing, ChipPicture::isBringing()) && !isBringing;
        return hasBrought || (currentMode() == mode && isSeen());
    });
    visit.frame();                             // in which the page has all that is behind it drawn once
}

// From the map into a place and home again, each for the first time: `work` and `home` in milliseconds of processor time over all threads,
// `frames` and `framesHome` as many as it takes on any machine, since something is waited for.
void load(benchmark::State& state, const char* mode, std::vector<std::string> choice = {}) {
    for (auto _ : state) {
        Visit visit({"FrontEnd"});
        visit.until([] { return currentMode() == "FrontEnd" && isSeen(); });
        visit.rest(60);
        GameContextManager::Get()->GetGameContext(EnumName(mode))->ChooseForShortcut(choice);
        go(visit, mode);
        if (currentMode() != mode) return state.SkipWithError("nobody got there");
        state.counters["work"] = visit.work;
        state.counters["frames"] = visit.frames;
        Player player(visit.world);
        bool isInComic = GameContextManager::Get()->IsMiddleOfContextChange();             // with which a run begins
        if (isInComic && !Child(player, visit.world).playUntil("Player", 100)) return state.SkipWithError("nobody got to the street");
        visit.until(isSeen);
        visit.rest(60);
        go(visit, "FrontEnd");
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

// What is seen in the frames after a touch, or without it, as a number each.
std::vector<std::size_t> pictures(
    const std::vector<std::string>& where, const char* until, const char* what, Vector2 beside, bool isTouched, std::vector<double>& work) {
    Visit visit(where);
    visit.world.host.chance.seed(1);
    Player player(visit.world);
    Child child(player, visit.world);
    if (!child.playUntil(until, 100)) return {};
    visit.until(isSeen);
    visit.rest(200);
    auto thing = player.find(what);
    if (!thing) return {};
    auto at = *screen().toScreen(*thing, thing->transform.toWorld(Vector3(thing->transform.rectangle().centre()))) + beside;
    auto touch = [&](InputEvent::Kind kind) { if (isTouched) input().take({.kind = kind, .pointer = 1, .position = at}); };
    std::vector<std::size_t> seen;
    for (int i = 0; i < 30; ++i) {
        if (i == 0) touch(InputEvent::Press);
        if (i == 5) touch(InputEvent::Release);
        visit.forget();
        visit.frame();
        work.push_back(visit.work);
        auto pixels = visit.picture.pixels();
        seen.push_back(std::hash<std::string_view>{}({reinterpret_cast<const char*>(pixels.data()), pixels.size()}));
    }
    return seen;
}

// How long a touch, of a thing or beside it, waits for its picture: `frames` until something else is seen than without it, 1 being the next
// one, and what they take of the processor, in milliseconds.
void touch(benchmark::State& state, const std::vector<std::string>& where, const char* until, const char* what, Vector2 beside = {}) {
    for (auto _ : state) {
        std::vector<double> work, none;
        auto without = pictures(where, until, what, beside, false, none);
        auto with = pictures(where, until, what, beside, true, work);
        auto first = std::size_t(std::ranges::mismatch(with, without).in1 - with.begin());
        if (first == with.size()) return state.SkipWithError("nothing came of it");
        state.counters["frames"] = double(first + 1);
        state.counters["work"] = std::accumulate(work.begin(), work.begin() + long(first) + 1, 0.0);
    }
}
#define TOUCH(name, ...) BENCHMARK_CAPTURE(touch, name, __VA_ARGS__)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->Iterations(1);
TOUCH(newPage, {"FrontEnd"}, "FrontEnd", "StoriesButton")                  // on the first visit it leads on to the next one
TOUCH(card, {"PAC_Run"}, "HandOfCardHandler", "action_talk")
TOUCH(room, (std::vector<std::string>{"NASVersion01", "Chimney"}), "\"Cure the hiccups!\"", "CHIMNEY")
TOUCH(street, (std::vector<std::string>{"01_GeneralRun", "11_PlaySetMain"}), "Player", "Player", Vector2{400, -100})

}
