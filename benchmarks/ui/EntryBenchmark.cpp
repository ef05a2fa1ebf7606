// How long players wait for a place, with every frame drawn on the way, the longest of these frames, and the most processor time that
// one took over all threads, which tells more on a busy machine; `seen` is the most once the loading page has gone. SLOW=50 tells of each
// frame that takes as many milliseconds.
#include "engine/core/Log.h"
#include "engine/core/World.h"
#include "engine/screen/Gpu.h"
#include "engine/screen/Screen.h"
#include "engine/screen/Window.h"
#include "game/Launch.h"
#include "game/NAS_PickACard/GamePlay/VARORAEventManager.h"
#include "game/kernel/LoadingScreen.h"
#include "tests/Child.h"
#include <benchmark/benchmark.h>
#include <chrono>
#include <cstdio>
#include <ctime>
#include <filesystem>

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
    double longest = 0, most = 0, whole = 0;   // milliseconds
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
        double all = since(), work = double(std::clock() - worked) * 1000 / CLOCKS_PER_SEC;
        if (all > slow)
            std::fprintf(stderr, "frame %d in %s: %.0f ms, %.0f of them before it was drawn; processor time %.0f ms\n", frames,
                currentMode().c_str(), all, stepped, work);
        longest = std::max(longest, all);
        most = std::max(most, work);
        whole += all;
        ++frames;
    }
    template<class F> void until(const F& isThere) { for (int i = 0; i < 60 * 60 && !isThere(); ++i) frame(); }
    void rest(int count) { while (count-- > 0) frame(); }
    void forget() { longest = most = whole = 0; }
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

}
