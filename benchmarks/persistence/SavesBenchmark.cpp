#include "engine/core/World.h"
#include "engine/system/Background.h"
#include "game/MissionsEngine/UserSaveDataManager.h"
#include "game/VelmoTheater/QuenorSpeechBubbleType.h"
#include "game/persistence/Serialization.h"
#include <benchmark/benchmark.h>
#include <future>

namespace {

using namespace Tarnwick::MissionSystem;

// One issue that was played for a while: a comic of six panels with two bubbles each, events and places.
std::shared_ptr<UserIssueProfile> playedIssue() {
    ComicPanel panel;
    panel.TypeOfPanel = "TwoHeroesOnARoof";
    panel.Background = "HalcyreTower";
    panel.Characters = {"tovira", "brevok"};
    panel.Props = {"", "bell"};
    for (int row : {0, 1})
        panel.ComicPanelDialogCollection.push_back({0, row, "Hold on tight, and don't look down!", QuenorSpeechBubbleType::Default});
    auto issue = std::make_shared<UserIssueProfile>();
    issue->IsActSaved = true;
    issue->ActiveUniqueEvents = {"story_1", "story_2"};
    issue->UnlockedTheatre = {"Issue1Intro"};
    auto& strip = *issue->ComicProgress.emplace_back(std::make_shared<Tarnwick::MissionSystem::ComicPanelSequence>());
    for (int i = 0; i < 6; ++i) strip.ComicPanels.push_back(panel);
    return issue;
}

UserIssueProfiles playedIssues(int count) {
    UserIssueProfiles all;
    for (int i = 0; i < count; ++i) {
        if (i % 3 == 0) {
            all.profiles.push_back(std::make_shared<UserSeriesProfile>());
            all.profiles.back()->HeroID = "tovira";
            all.profiles.back()->SeriesID = Guid::fresh().str();
        }
        all.profiles.back()->Acts.push_back(playedIssue());
        all.profiles.back()->IsIssueFinished[i % 3] = true;
    }
    return all;
}

// A player with 200 issues behind them.
struct Played {
    World world{testHost()};
    Ref<UserSaveDataManager> saves;

    Played() {
        auto& object = world.adopt(std::make_unique<Object>());
        saves = object.add<UserSaveDataManager>();
        for (auto& series : playedIssues(200).profiles) saves->SeriesSaveData[series->SeriesID][series->HeroID] = series;
        saves->SetActiveUserSeriesData(saves->SeriesSaveData.begin()->second.begin()->second);
    }
    ~Played() { std::filesystem::remove_all(world.host.dataFolder); }
    static Host testHost() {
        Host host;
        host.resourceFolders = {BUILD_FOLDER "/../../resources"};      // which hold the key of the files
        host.dataFolder = std::filesystem::temp_directory_path() / "tarnwick-benchmark";
        return host;
    }
};

void saveProfile(benchmark::State& state) {
    Played game;
    for (auto _ : state) {
        ++game.saves->ActiveUserActData()->TokenCollected;     // as a coin does
        game.saves->Save();
        state.PauseTiming();                                   // the next coin comes once this one's flush is done
        std::promise<void> isFlushed;
        background().add([&] { isFlushed.set_value(); }, [] {});
        isFlushed.get_future().wait();
        state.ResumeTiming();
    }
}
BENCHMARK(saveProfile)->Unit(benchmark::kMillisecond);

void loadProfile(benchmark::State& state) {
    Played game;
    for (auto _ : state) game.saves->Initialize();
    state.counters["MB"] = double(std::filesystem::file_size(Serialization::AddFullPath("UserSaveData/IssueSaveData.xml"))) / 1e6;
}
BENCHMARK(loadProfile)->Unit(benchmark::kMillisecond);

}
