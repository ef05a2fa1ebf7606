// Measures the time for whole frames, in a small window. On a computer without a graphics chip, LP_NUM_THREADS=0 draws them with a single
// processor core.
#include "engine/core/Log.h"
#include "engine/core/World.h"
#include "engine/screen/Gpu.h"
#include "engine/screen/Input.h"
#include "engine/screen/Screen.h"
#include "engine/screen/Window.h"
#include "game/Launch.h"
#include <benchmark/benchmark.h>
#include <filesystem>

namespace {

// Measures how long frames of the given scenes take. First waits for `seconds`, and then taps the point `tapped` as often as `taps` says,
// to skip the comic before a room or to open a skill game. If `finger` is given, a finger stays down at this point, so that the hero runs
// there.
void draw(benchmark::State& state, const std::vector<std::string>& scenes, int seconds, engine::Vector2 finger = {}, int taps = 0,
    engine::Vector2 tapped = {960, 540}) {
    engine::setLogQuiet(true);
    std::filesystem::path data = BUILD_FOLDER "/data/pictures";
    std::filesystem::create_directories(data);
    engine::World world(gameHost(engine::Build::Release, data));
    engine::Window window(world, {.width = 1280, .height = 720, .isHidden = true});
    launch(world, scenes);
    for (int i = 0; i < 60 * seconds; ++i) world.step(1.f / 60);
    for (; taps > 0; --taps) for (auto kind : {engine::InputEvent::Press, engine::InputEvent::Release}) {
        engine::input().take({.kind = kind, .pointer = 1, .position = tapped});
        for (int i = 0; i < 60; ++i) world.step(1.f / 60);
    }
    engine::gpu::Surface surface(1280, 720, engine::gpu::Format::Colour, 1);
    auto frame = [&] {
        world.step(1.f / 60);
        engine::screen().draw(surface);
        engine::gpu::wait();
    };
    if (finger.x > 0) engine::input().take({.kind = engine::InputEvent::Press, .pointer = 1, .position = finger});
    for (int i = 0; i < 60; ++i) frame();                      // draws until the parts that don't move are cached
    for (auto _ : state) frame();
}
BENCHMARK_CAPTURE(draw, title, {}, 45)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();
BENCHMARK_CAPTURE(draw, map, {"FrontEnd"}, 12)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();
BENCHMARK_CAPTURE(draw, street, {"01_GeneralRun", "11_PlaySetMain"}, 3, {1700, 330})
    ->Unit(benchmark::kMillisecond)
    ->MeasureProcessCPUTime()
    ->UseRealTime()
    ->Iterations(60);
BENCHMARK_CAPTURE(draw, room, {"NASVersion01", "MarketCake"}, 5, {}, 8)
    ->Unit(benchmark::kMillisecond)
    ->MeasureProcessCPUTime()
    ->UseRealTime();
BENCHMARK_CAPTURE(draw, game, {"FrontEnd", "GymScreen"}, 5, {}, 2, {286, 331})
    ->Unit(benchmark::kMillisecond)
    ->MeasureProcessCPUTime()
    ->UseRealTime();
BENCHMARK_CAPTURE(draw, city, {"Explore"}, 10)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();

}
