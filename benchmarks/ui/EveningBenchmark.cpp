// Measures how much memory the game uses while a simulated child plays stories and runs, and looks at all pages, as fast as the machine
// allows. The memory of an empty window with sound is subtracted. The results are in MB:
//
//   title      at the title screen
//   most       the most memory that the game has used at a time
//   after      at the end
//   grows      what each story leaves in memory. Measured from the third story on
//
//   EVENING=8 build/play/benchmarks --benchmark_filter=evening/1      plays 8 stories, and prints the memory for each screen
//   UNTIL=180 EVENING=1 heaptrack build/play/benchmarks ...           ends as soon as the game uses 180 MB. What heaptrack then
//                                                                     lists as leaks is all memory that is still in use
#include "engine/core/Log.h"
#include "engine/core/World.h"
#include "engine/screen/CachedPicture.h"
#include "engine/screen/Gpu.h"
#include "engine/screen/Screen.h"
#include "engine/screen/Window.h"
#include "engine/sound/Speakers.h"
#include "game/Launch.h"
#include "game/MissionsEngine/Series.h"
#include "game/tools/debug/FrontEndMapViewDebugger.h"
#include "game/frontend/story/StoryStart.h"
#include "game/kernel/GameContextManager.h"
#include "game/kernel/LoadingScreen.h"
#include "game/ui/UIScreenBase.h"
#include "game/ui/VelmoUIManager.h"
#include "tests/Child.h"
#include "tests/HeapUse.h"
#include <benchmark/benchmark.h>
#include <cstdio>
#include <fstream>
#include <map>
#include <vector>

namespace {

using namespace engine;

struct MemoryUse { double now, highest; };     // in MB; `highest`: the highest value since the last forgetHighest()
MemoryUse memoryUse() {
    std::ifstream file("/proc/self/status");
    std::map<std::string, double> values;
    for (std::string line; std::getline(file, line);)
        if (auto colon = line.find(':'); colon != line.npos) values[line.substr(0, colon)] = std::atof(line.c_str() + colon + 1) / 1000;
    return {values["VmRSS"], values["VmHWM"]};
}
void forgetHighest() { std::ofstream("/proc/self/clear_refs") << 5; }

// Returns the names of the current mode and of the screen that is open.
std::string currentPlace() {
    auto views = VelmoUIManager::Get();
    auto view = views ? views->ActiveOverlayView() : nullptr;
    auto screen = view ? view->GetActiveScreen() : nullptr;
    return currentMode() + (screen ? " " + screen->GetScreenId().str() : "");
}

struct Evening {
    std::filesystem::path data = BUILD_FOLDER "/data/evening";
    int silent = setenv("ALSOFT_DRIVERS", "null", 0);          // plays no audible sound, but uses as much memory as usual
    World world{gameHost(Build::Development, data)};
    Window window{world, {.width = 1280, .height = 720, .isHidden = true}};
    Speakers speakers{world};
    Player player{world};
    Child child{player, world};
    MemoryUse emptyWindow{};
    std::map<std::string, double> highest;     // highest memory use for each place
    std::string place;
    int frames = 0, framesAtPlace = 0;
    bool isVerbose = std::getenv("EVENING");
    double maxMemory = std::getenv("UNTIL") ? std::atof(std::getenv("UNTIL")) : 1e9;

    Evening() {
        screen().drawWindow();
        gpu::wait();
        emptyWindow = memoryUse();
        child.choosesWell = true;
        child.frameRate = 20;
        world.host.chance.seed(1);
        world.at(Phase::Drawing, [this](float) { frame(); });
    }
    void frame() {
        auto newPlace = currentPlace();
        if (newPlace != place) {
            recordHighest();
            place = newPlace;
            framesAtPlace = 0;
        }
        if (++framesAtPlace < 30 || ++frames % 20 == 0) screen().drawWindow();
        else {                                 // most frames aren't drawn, which saves nine tenths of the time
            CachedPicture::frameDone();
            gpu::frameDone();
        }
        // Waits until the frame is drawn, as on a real display. Until then, the driver needs memory for the frame.
        gpu::wait();
        if (maxMemory < 1e9 && memoryUse().now - emptyWindow.now > maxMemory) std::_Exit(0);
    }
    void recordHighest() {
        auto use = memoryUse();
        auto& most = highest[place];
        if (isVerbose && use.highest > most + 2)
            std::fprintf(stderr, "  %5.0f s %-45s %4.0f MB, highest %4.0f\n", host().clock.now(), place.c_str(),
                use.now - emptyWindow.now, use.highest - emptyWindow.now);
        most = std::max(most, use.highest);
        forgetHighest();
    }
    void print(const char* step) {
        recordHighest();
        if (isVerbose)
            std::fprintf(stderr, "%5.0f s %-45s   %4.0f MB; the heap holds %.0f\n", host().clock.now(), step,
                memoryUse().now - emptyWindow.now, heapUse());
    }
    void waitFor(const char* mode) {
        for (int i = 0; i < 60 && (currentMode() != mode || GameContextManager::Get()->IsMiddleOfContextChange()); ++i) player.run(0.5);
        for (int i = 0; i < 60 && LoadingScreen::Get()->IsCovering(); ++i) player.run(0.5);
        player.run(2);
    }
    void enter(GameContextId mode) {
        if (currentMode() != EnumName(mode).str()) GameContextManager::Get()->ChangeContext(mode);
        waitFor(EnumName(mode).str().c_str());
    }
    void showAllPages() {
        for (auto page : {"PACMissionHubScreen", "FrontEndLandingScreen", "StartStoryScreen", "IssueSelectScreen",
                 "CharacterHistorySelectionScreen", "AchievementScreen", "FrontEndMyComicBrowser", "ComicAlbum", "PACHeroDecksScreen",
                 "PACHeroDeckDictionaryScreen", "CollectionScreen", "GymScreen", "MapScreen"}) {
            VelmoUIManager::Get()->ShowScreen(EnumName(page));
            player.run(3);
        }
    }
    // ChooseForShortcut chooses a run, as a player does on the map. Without a chosen run, there are no encounters in the street.
    void playRun() {
        std::vector<std::string> any;
        GameContextManager::Get()->GetGameContext(GameContextId::PAC_Run)->ChooseForShortcut(any);
        enter(GameContextId::PAC_Run);
        if (!child.playUntil("FrontEnd", 900)) std::fprintf(stderr, "the run didn't end\n");
    }
    void playStory(const Guid& series, int act, const char* hero) {
        StartStoryAfresh(series, act, hero);
        waitFor("IntroPanels");
        bool isOver = child.playUntil("StoryBeatOutro", 3000);
        print("played a story");
        if (!isOver || !child.playUntil("Explore", 100)) return std::fprintf(stderr, "the story didn't end\n"), void();
        player.run(5);
        if (constexpr auto close = "LevelComplete/Root/Stage/Close"; player.find(close)) {     // first closes the page with the new words
            player.tap(close);
            player.run(2);
        }
        if (!player.find("\"Read my comic\"")) return;
        player.tap("\"Read my comic\"");
        waitFor("ComicViewer");
        for (int i = 0; i < 40 && player.find("Next"); ++i) {
            player.tap("Next");
            player.run(3);
        }
        print("read its comic");
    }
};

void evening(benchmark::State& state) {
    setLogQuiet(!std::getenv("LOG"));
    int stories = std::getenv("EVENING") ? std::atoi(std::getenv("EVENING")) : int(state.range(0));
    for (auto _ : state) {
        std::filesystem::remove_all(BUILD_FOLDER "/data/evening");
        std::filesystem::create_directories(BUILD_FOLDER "/data/evening");
        Evening e;
        launch(e.world, {});
        e.player.run(45);
        e.print("at the title");
        state.counters["title"] = memoryUse().now - e.emptyWindow.now;
        e.enter(GameContextId::FrontEnd);
        e.world.findAll<FrontEndMapViewDebugger>().front()->SimulateProgress();
        e.print("on the map");
        const char* heroes[] = {"lumira", "kestro", "quarrix", "jorrun"};
        std::vector left{heapUse()};           // MB of heap on the map after 0, 1, 2 ... stories; resident memory would be less exact
        std::vector<Guid> all;
        for (auto& [id, series] : SeriesCollection::Library()->Series) all.push_back(id);
        for (int i = 0; i < stories; ++i) {
            e.playStory(all[std::size_t(i) % all.size()], 0, heroes[i % 4]);
            e.enter(GameContextId::FrontEnd);
            e.showAllPages();
            e.print("saw all pages");
            e.playRun();
            e.print("played a run");
            e.enter(GameContextId::FrontEnd);
            left.push_back(heapUse());
        }
        double most = 0;
        for (auto& [place, highest] : e.highest) {
            if (e.isVerbose) std::fprintf(stderr, "%5.0f MB at most in %s\n", highest - e.emptyWindow.now, place.c_str());
            most = std::max(most, highest);
        }
        state.counters["after"] = memoryUse().now - e.emptyWindow.now;
        if (stories > 2) state.counters["grows"] = (left.back() - left[2]) / (stories - 2);
        state.counters["most"] = most - e.emptyWindow.now;
    }
}
BENCHMARK(evening)->Arg(1)->Arg(8)->Unit(benchmark::kSecond)->MeasureProcessCPUTime()->Iterations(1);

}
