#include "engine/core/Describe.h"
#include "engine/core/Template.h"
#include "engine/core/World.h"
#include "game/ui/UIScreenBase.h"
#include "game/ui/VelmoUIManager.h"
#include <benchmark/benchmark.h>

namespace {

struct MeasuredView : UIOverlayViewBase {
    DESCRIBED(MeasuredView);
};
DESCRIBE(MeasuredView, BASE(UIOverlayViewBase))

struct MeasuredScreen : UIOverlayScreenBase {
    std::string id;
    EnumName GetScreenId() const override { return EnumName(id); }
    DESCRIBED(MeasuredScreen);
};
DESCRIBE(MeasuredScreen, BASE(UIOverlayScreenBase), MEMBER(id))

std::string viewWithTenScreens() {
    std::string view = "<object name='View' at='fill'><MeasuredView RootOfUi='Root' DefaultScreen='S0'/><object name='Root' at='fill'>";
    for (int s = 0; s < 10; ++s) {
        auto id = "S" + std::to_string(s);
        view += "<object name='" + id + " screen' at='fill'><MeasuredScreen id='" + id + "'/>";
        for (int b = 0; b < 30; ++b)
            view += "<template from='Button' name='B" + std::to_string(b) + "' position='0 " + std::to_string(b * 30) + "'/>";
        view += "</object>";
    }
    return view + "</object></object>";
}

// Measures how long it takes to open a view. With the argument 1, the game has to read the template first. With 0, the template is cached.
void openView(benchmark::State& state) {
    World world{Host()};
    auto text = viewWithTenScreens();
    setTemplateSource([&](std::string_view path, std::string& to, std::string& name) {
        name = path;
        to = path == "Button"
            ? "<object size='200 80'><Image colour='#ffd24a'/><object name='Caption' at='fill'><Label text='Play'/></object></object>"
            : text;
        return true;
    });
    auto& ui = world.adopt(
        readTemplate("<object><VelmoUIManager UIRoot='Overlay'/><object name='Overlay'><Canvas/></object></object>", "benchmark"));
    bool isFirstTime = state.range(0) != 0;
    for (auto _ : state) {
        if (isFirstTime) forgetTemplates();
        ui.get<VelmoUIManager>()->OpenUIView(ViewID::FrontEndView);
        state.PauseTiming();
        ui.get<VelmoUIManager>()->CloseUiView(ViewID::FrontEndView);
        world.step(0);
        state.ResumeTiming();
    }
    setTemplateSource({});
}
BENCHMARK(openView)->ArgName("first time")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);

}
