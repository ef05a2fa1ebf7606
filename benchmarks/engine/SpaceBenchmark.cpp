// Measures the time for a frame of the street, while the hero runs. On a computer without a graphics chip, set the environment variable
// GALLIUM_NOOP=1: then the driver draws nothing, and only the game's own work is measured.
#include "engine/core/Template.h"
#include "engine/core/World.h"
#include "engine/screen/FrameRate.h"
#include "engine/screen/Gpu.h"
#include "engine/screen/Puppet.h"
#include "engine/screen/Screen.h"
#include "engine/screen/Window.h"
#include "engine/space/Agent.h"
#include "engine/space/NavigationMesh.h"
#include "game/Launch.h"
#include <array>
#include <benchmark/benchmark.h>
#include <utility>

namespace {

using namespace engine;

struct Street {
    World world{gameHost(Build::Release, {})};
    Window window{world, {.width = 1280, .height = 720, .isHidden = true}};
    explicit Street(const char* scene = "01_GeneralRun") {
        launch(world, {scene, "11_PlaySetMain"});
        for (int i = 0; i < 3; ++i) world.step(1.f / 60);
    }
};

// Lets the hero run back and forth: `reach` metres to each side, or up to the end of the navigation mesh.
struct Runner {
    Ref<Agent> hero = scenes().find("Player")->get<Agent>();
    Vector3 next, last;                        // the hero runs back and forth between these two points

    explicit Runner(float reach) : next(endOfWay(reach, 5)), last(endOfWay(-reach, -5)) { hero->speed = 3; }
    Vector3 endOfWay(float distance, float step) const {
        Vector3 end = hero->transform().worldPosition() + Vector3(distance, 0, 0);
        while (!NavigationMesh::current()->nearest(end, hero->areas)) end.x -= step;
        return end;
    }
    void run() {
        // At the start, the hero lands in the street, and then stands still until the player touches the screen.
        hero->resume();
        if (hero->hasArrived() && hero->setDestination(next)) std::swap(next, last);
    }
};

// Draws a street or another place of a story. `crowd` is the number of people around the hero. `over` is the template of a popup that is
// shown above the street. `isSlow` simulates an old laptop, on which the game draws moving streets in a lower resolution.
void drawStreet(benchmark::State& state, const char* scene, int crowd = 0, const char* over = nullptr, bool isSlow = false) {
    Street street(scene);
    if (over) {
        auto& sheet = street.world.adopt(readTemplate("<object><Canvas order='20'/></object>", "benchmark"));
        instantiate(loadTemplate(over), Ref<Object>(&sheet))->find("Root")->setActive(true);
    }
    for (int i = 0; i < crowd; ++i) {
        auto person = instantiate(loadTemplate("Prefabs/Street/Person"), Ref<Object>());
        person->transform.setPosition(
            scenes().find("Player")->transform.worldPosition() + Vector3(float(i % 10) * 1.2f + 2, 0, 2 + float(i / 10) * 0.8f));
        auto figure = person->findBelow<Puppet>();
        figure->figure = std::array{
            "ada", "Rosalind", "Osman", "Grandma", "Tam", "Noor", "Gus", "Mei", "pim", "Grizzle", "Quillia", "Brevok"}[std::size_t(i) % 12];
        figure->pose = "Walk";
        figure->isPasserBy = true;
    }
    Runner hero(crowd ? 12 : 95);              // runs this many metres to each side; with 12, the hero stays inside the crowd
    auto step = [&] {
        if (!over) hero.run();                 // in the game, the hero usually stands still while a popup is open
        if (isSlow) street.world.part<FrameRate>().addFrameTime(0.1f);
        street.world.step(1.f / 60);
    };
    for (int i = 0; i < 60; ++i) step();       // plays until the hero has landed in the street
    gpu::Surface surface(1280, 720, gpu::Format::Colour, 1);
    for (int i = 0; i < 60; ++i) {             // isn't measured: the first frames take longer, because they load pictures
        step();
        screen().draw(surface);
    }
    for (auto _ : state) {
        step();
        screen().draw(surface);
        gpu::wait();
    }
}
#define PLACE(scene) BENCHMARK_CAPTURE(drawStreet, scene, #scene)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();
PLACE(01_GeneralRun)
PLACE(HighStreet_Day)
BENCHMARK_CAPTURE(drawStreet, HighStreet_Day_WithThirtyPeople, "HighStreet_Day", 30)
    ->Unit(benchmark::kMillisecond)
    ->MeasureProcessCPUTime()
    ->UseRealTime();
BENCHMARK_CAPTURE(drawStreet, HighStreet_Day_WithThirtyPeople_OnAnOldLaptop, "HighStreet_Day", 30, nullptr, true)
    ->Unit(benchmark::kMillisecond)
    ->MeasureProcessCPUTime()
    ->UseRealTime();
BENCHMARK_CAPTURE(drawStreet, BehindGoodNews, "01_GeneralRun", 0, "Prefabs/UI/Popups/Reward")
    ->Unit(benchmark::kMillisecond)
    ->MeasureProcessCPUTime()
    ->UseRealTime();
PLACE(HighStreet_Night)
PLACE(HighStreet_Winter)
PLACE(Market_Day)
PLACE(Pond_Day)
PLACE(Playground_Day)
PLACE(Harbour_Day)
PLACE(Street_Day)
PLACE(20_RooftopRun)
PLACE(21_RooftopNight)

// Measures a frame of the street without drawing it.
void stepStreet(benchmark::State& state, const char* scene) {
    Street street(scene);
    scenes().find("Player")->get<Agent>()->setDestination({95, 0, 0});
    for (auto _ : state) street.world.step(1.f / 60);
}
BENCHMARK_CAPTURE(stepStreet, 01_GeneralRun, "01_GeneralRun")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(stepStreet, HighStreet_Day, "HighStreet_Day")->Unit(benchmark::kMillisecond);

// Measures how long it takes to compute the navigation mesh of the street. The argument is the width in metres of a meadow around the
// street; 0: no meadow.
void bakeNavigation(benchmark::State& state) {
    Street street;
    auto size = std::to_string(state.range(0));
    if (state.range(0))
        street.world.adopt(readTemplate(
            "<object position='50 -0.4 10'><Collider kind='Ground' size='" + size + " 0.2 " + size + "'/></object>", "benchmark"));
    for (auto _ : state) NavigationMesh::current()->bake();
}
BENCHMARK(bakeNavigation)->Arg(0)->Arg(100)->Unit(benchmark::kMillisecond);

// Measures how long it takes to find a path through the street.
void findPath(benchmark::State& state) {
    Street street;
    auto mesh = NavigationMesh::current();
    for (auto _ : state) benchmark::DoNotOptimize(mesh->findPath({5, 0, 0}, {63, 0, 25}, 15));
}
BENCHMARK(findPath)->Unit(benchmark::kMicrosecond);

}
