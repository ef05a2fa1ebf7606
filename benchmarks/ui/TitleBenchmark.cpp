#include "engine/core/Log.h"
#include "engine/core/World.h"
#include "engine/screen/Gpu.h"
#include "engine/screen/Screen.h"
#include "engine/screen/Window.h"
#include "game/Launch.h"
#include <benchmark/benchmark.h>
#include <filesystem>

namespace {

// A frame of the title with its five heroes, in the size of a window as it first opens.
void drawTitle(benchmark::State& state) {
    engine::setLogQuiet(true);
    std::filesystem::path data = BUILD_FOLDER "/data/title";
    std::filesystem::create_directories(data);
    engine::World world(gameHost(engine::Build::Release, data));
    engine::Window window(world, {.width = 1600, .height = 900, .isHidden = true});
    launch(world, "01_Main");
    for (int i = 0; i < 60 * 45; ++i) world.step(1.f / 60);
    engine::gpu::Surface surface(1600, 900, engine::gpu::Format::Colour, 0);
    for (auto _ : state) {
        world.step(1.f / 60);
        engine::screen().draw(&surface);
        surface.finish();
        benchmark::DoNotOptimize(surface.pixels());
    }
}
BENCHMARK(drawTitle)->Unit(benchmark::kMillisecond);

}
