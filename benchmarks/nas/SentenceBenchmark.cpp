// Measures how long it takes after a touch on an object in a room, until the game offers the words that fit this object. The game chooses
// them from its whole vocabulary.
#include "engine/core/World.h"
#include "engine/screen/Input.h"
#include "game/Launch.h"
#include "game/nas/controller/NASController.h"
#include "game/nas/ui/NASSimpleUI.h"
#include <benchmark/benchmark.h>
#include <filesystem>

namespace {

using namespace engine;
using namespace Tarnwick::NAS;

void offerWords(benchmark::State& state) {
    auto data = std::filesystem::temp_directory_path() / "tarnwick-benchmark";
    std::filesystem::create_directories(data);
    World world{gameHost(Build::Development, data)};
    launch(world, {"NASVersion01", "MarketCake"});
    auto run = [&](int frames) { while (frames-- > 0) world.step(1.f / 60); };
    run(60 * 5);
    for (int i = 0; i < 10 && NASController::Get()->CurrentState() != NASState::Running; ++i) {        // skips the intro
        for (auto kind : {InputEvent::Press, InputEvent::Release}) {
            input().take({.kind = kind, .pointer = 1, .position = {960, 540}});
            run(60);
        }
    }
    for (auto _ : state) {
        NASController::Get()->InteractWithObject("CAKE_1");
        state.PauseTiming();
        run(1);
        NASSimpleUI::Get()->OnClickClear();
        run(1);
        state.ResumeTiming();
    }
    std::filesystem::remove_all(data);
}
BENCHMARK(offerWords)->Unit(benchmark::kMicrosecond);

}
