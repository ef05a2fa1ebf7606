// Measures the time for a frame of an encounter in the street, while the player chooses cards. On a computer without a graphics chip, set
// the environment variable GALLIUM_NOOP=1: then the driver draws nothing, and only the game's own work is measured.
#include "engine/core/World.h"
#include "engine/screen/Button.h"
#include "engine/screen/Gpu.h"
#include "engine/screen/Input.h"
#include "engine/screen/Screen.h"
#include "engine/screen/Window.h"
#include "game/Launch.h"
#include "game/NAS_PickACard/GamePlay/VARORAEventManager.h"
#include "game/NAS_PickACard/View/Cards/VARORACard.h"
#include <benchmark/benchmark.h>
#include <filesystem>

namespace {

using namespace engine;
using namespace Tarnwick::NASPickACard::GamePlay;
using Tarnwick::NASPickACard::View::VARORACard;

void drawEncounter(benchmark::State& state) {
    auto data = std::filesystem::temp_directory_path() / "tarnwick-benchmark";
    std::filesystem::create_directories(data);
    auto host = gameHost(Build::Development, data);
    for (auto* chance : {&host.chance, &host.shuffles}) chance->seed(7);       // so that each run of the benchmark deals the same cards
    World world{std::move(host)};
    Window window{world, {.width = 1280, .height = 720, .isHidden = true}};
    launch(world, {"PAC_Run", "Event_KingCards"});
    gpu::Surface surface(1280, 720, gpu::Format::Colour, 1);
    auto frame = [&] { world.step(1.f / 60); screen().draw(surface); };
    auto run = [&](auto isDone) { for (int i = 0; i < 60 * 60 && !isDone(); ++i) frame(); };
    run([] { return currentMode() == "PAC_Run" && VARORAEventManager::Get(); });
    for (int i = 0; i < 60; ++i) frame();
    VARORAEventManager::Get()->StartEvent("Event_KingCards", {}, [] {});
    run([] { return VARORAEventManager::Get()->CurrentState() == VARORAManagerStates::UpdateEvent; });

    for (int i = 0; i < 60 * 4; ++i) world.step(1.f / 60);
    for (auto kind : {InputEvent::Press, InputEvent::Release}) {               // skips the comic before the encounter
        input().take({.kind = kind, .pointer = 1, .position = {1825, 90}});
        world.step(1.f / 60);
    }
    for (int i = 0; i < 60 * 15; ++i) world.step(1.f / 60);    // plays until the camera has arrived and the figures have spoken
    for (int i = 0; i < 40; ++i) frame();                      // draws until all pictures are loaded, and the still parts are cached
    int count = 0;
    for (auto _ : state) {
        if (++count % 20 == 0)
            for (auto& card : world.findAll<VARORACard>())
                if (card->IsInteractable()) {
                    card->object().get<Button>()->Click();
                    break;
                }
        frame();
        gpu::wait();
    }
    std::filesystem::remove_all(data);
}
// Always measures the same number of frames. Frames in which cards move take longer, so another number would give another average.
BENCHMARK(drawEncounter)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime()->Iterations(120);

}
