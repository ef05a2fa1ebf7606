#include "engine/core/Describe.h"
#include "engine/core/Template.h"
#include "engine/core/World.h"
#include "engine/screen/Gpu.h"
#include "engine/screen/Label.h"
#include "engine/screen/Screen.h"
#include "engine/screen/Window.h"
#include <benchmark/benchmark.h>

namespace {

using namespace engine;

struct Idle : Component { DESCRIBED(Idle); };
DESCRIBE(Idle)

// Measures the time to draw 1,000 elements, half of them texts. The world has another 3,000 objects with 9,000 components, which aren't
// drawn. In each frame, 40 elements move, and 10 texts change. With the argument 1, an object is also created and destroyed in each frame.
// On a computer without a graphics chip, set the environment variable GALLIUM_NOOP=1: then the driver draws nothing.
void drawElements(benchmark::State& state) {
    Host host;
    host.resourceFolders = {BUILD_FOLDER "/resources"};
    World world(host);
    Window window(world, {.width = 1920, .height = 1080, .isHidden = true});
    std::string sheet = "<object><Canvas/>";
    for (int i = 0; i < 500; ++i)
        sheet += "<object at='bottom-left' position='" + std::to_string(60 + i % 25 * 75) + " " + std::to_string(40 + i / 25 * 50)
            + "' size='70 45'><Image drawing='UI/Button' colour='#ffd24a'/><object at='fill'><Label text='word" + std::to_string(i)
            + "' size='18' colour='#241634'/></object></object>";
    auto& all = world.adopt(readTemplate(sheet + "</object>", "benchmark"));
    std::string idle = "<object>";
    for (int i = 0; i < 3000; ++i) idle += "<object><Idle/><Idle/><Idle/></object>";
    world.adopt(readTemplate(idle + "</object>", "benchmark"));
    auto guest = readTemplate("<object><Idle/></object>", "benchmark");
    gpu::Surface surface(1920, 1080, gpu::Format::Colour, 0);
    int round = 0;
    for (auto _ : state) {
        ++round;
        for (int i = 0; i < 40; ++i) all.child(std::size_t(i * 12)).transform.setPosition(Vector2{float(60 + (i + round) % 1800), 500});
        for (int i = 0; i < 10; ++i) all.child(std::size_t(i * 50)).child(0).get<Label>()->text = "new" + std::to_string(round % 1000 + i);
        if (state.range(0)) instantiate(guest.get(), &all)->destroyNow();
        screen().draw(surface);
    }
}
BENCHMARK(drawElements)->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);

}
