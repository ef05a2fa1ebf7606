#include "engine/core/World.h"
#include "engine/system/Background.h"
#include "game/MissionsEngine/UserSaveDataManager.h"
#include "game/VelmoTheater/QuenorSpeechBubbleType.h"
#include "game/persistence/Serialization.h"
#include <benchmark/benchmark.h>

namespace {

using namespace Tarnwick::MissionSystem;

// Returns the saved progress of an issue, with a comic of six panels that have two speech bubbles each.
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
            all.profiles.back()->SeriesID = Guid::random().str();
        }
        all.profiles.back()->Acts.push_back(playedIssue());
        all.profiles.back()->IsIssueFinished[i % 3] = true;
    }
    return all;
}

// A world with the saved progress of a player who has played `count` issues.
struct Played {
    World world{testHost()};
    Ref<UserSaveDataManager> saves;

    explicit Played(int count) {
        auto& object = world.adopt(std::make_unique<Object>());
        saves = object.add<UserSaveDataManager>();
        for (auto& series : playedIssues(count).profiles) saves->SeriesSaveData[series->SeriesID][series->HeroID] = series;
        saves->SetActiveUserSeriesData(saves->SeriesSaveData.begin()->second.begin()->second);
    }
    ~Played() { std::filesystem::remove_all(world.host.dataFolder); }
    static Host testHost() {
        Host host;
        host.resourceFolders = {BUILD_FOLDER "/../../resources"};      // these contain the key that encrypts saved games
        host.dataFolder = std::filesystem::temp_directory_path() / "tarnwick-benchmark";
        std::filesystem::create_directory(host.dataFolder);
        return host;
    }
};

// Measures how long the game waits when it saves the progress of a player with 50 or 200 issues.
void saveProfile(benchmark::State& state) {
    Played game(int(state.range()));
    for (auto _ : state) {
        ++game.saves->ActiveUserActData()->TokenCollected;     // changes the progress, as when the player collects a coin
        game.saves->Save();
        // Doesn't measure how long the background thread writes the file: in the game, it has finished before the player collects the next
        // coin.
        state.PauseTiming();
        background().finish();
        state.ResumeTiming();
    }
}
BENCHMARK(saveProfile)->Arg(50)->Arg(200)->Unit(benchmark::kMillisecond);

// Measures how long it takes to load the progress of a player with 200 issues. `MB` is the size of the file.
void loadProfile(benchmark::State& state) {
    Played game(200);
    for (auto _ : state) game.saves->Initialize();
    state.counters["MB"] = double(std::filesystem::file_size(Serialization::AddFullPath("UserSaveData/IssueSaveData.xml"))) / 1e6;
}
BENCHMARK(loadProfile)->Unit(benchmark::kMillisecond);

}
