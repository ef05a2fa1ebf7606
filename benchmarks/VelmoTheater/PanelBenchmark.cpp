// Measures the time for a frame of an animated comic panel. On a computer without a graphics chip, set the environment variable
// GALLIUM_NOOP=1: then the driver draws nothing, and only the game's own work is measured.
#include "engine/core/World.h"
#include "engine/screen/Gpu.h"
#include "engine/screen/Screen.h"
#include "engine/screen/Window.h"
#include "game/Launch.h"
#include "tests/VelmoTheater/CardPanel.h"
#include "game/VelmoTheater/Playback/TheaterManager.h"
#include <benchmark/benchmark.h>

namespace {

using namespace engine;

void drawPanel(benchmark::State& state, const char* id) {
    World world(gameHost(Build::Release, {}));
    Window window(world, {.width = 1280, .height = 720, .isHidden = true});
    launch(world, {"10_VelmoTheatre"});
    for (int i = 0; i < 3; ++i) world.step(1.f / 60);
    auto strip = std::make_shared<Tarnwick::MissionSystem::ComicPanelSequence>();
    for (int i = 0; i < 3; ++i) strip->ComicPanels.push_back(cardPanel(id, {"tovira", "Thief"}));
    TheaterManager::Get()->LoadTheater(strip, false);
    for (int i = 0; i < 70; ++i) world.step(1.f / 60);         // plays until the panel fills the screen
    gpu::Surface surface(1280, 720, gpu::Format::Colour, 1);
    for (int i = 0; i < 5; ++i) screen().draw(surface);        // draws until all pictures are loaded
    for (auto _ : state) {
        world.step(1.f / 60);
        screen().draw(surface);
        gpu::wait();
    }
}
BENCHMARK_CAPTURE(drawPanel, street, "Panel_Street_LeftShoes_Friend")
    ->Unit(benchmark::kMillisecond)
    ->MeasureProcessCPUTime()
    ->UseRealTime();
BENCHMARK_CAPTURE(drawPanel, flash, "Panel_CometDash")->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();

}
