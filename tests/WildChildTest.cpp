// Plays with random input from the very first start: taps with several fingers, keys, a window that changes its shape or is hidden, and
// power cuts. The game must not report errors, must always lead back to the map, and must count and save the player's points correctly.
//
//   SEED=7 MINUTES=300 ./test WildChild        plays longer, in minutes of game time; a failure names its seed
#include "engine/core/Host.h"
#include "engine/system/Background.h"
#include "game/Launch.h"
#include "game/NAS_PickACard/Controller/PickACardPlayerSaveDataManager.h"
#include "game/kernel/GameContextManager.h"
#include "tests/Child.h"
#include "tests/Deeds.h"
#include "tests/WildHands.h"

namespace {

struct Game : TestGame {
    Game(const std::filesystem::path& data, unsigned seed, int pointsBefore) : TestGame(Build::Release), points(pointsBefore) {
        host.dataFolder = data;
        host.chance.seed(seed);
        at(Phase::EndOfFrame, [this](float) { count(); });
        load("01_Main");
    }
    int points;                                // the player's points after the previous frame
    Deeds deeds{*this};

private:
    void count() {
        auto saves = Quenor_2_0::PlayerData::Controller::PickACardPlayerSaveDataManager::Get();
        if (!saves) return;
        int now = saves->ActiveData.HeroPoints;
        // Points may grow once in each run.
        bool isAllowed = now == points || (now > points && !mHasWon && currentMode() == "PAC_Run");
        EXPECT_TRUE(isAllowed) << points << " points became " << now << " in " << currentMode();
        mHasWon = now != points || (mHasWon && currentMode() == "PAC_Run");
        points = now;
    }
    bool mHasWon = false;                      // true: the current run has already earned points
};

void goSomewhere(unsigned chance) {
    constexpr GameContextId places[] = {GameContextId::PAC_Run, GameContextId::Explore, GameContextId::NASVersion01};
    auto place = places[chance % std::size(places)];
    auto modes = GameContextManager::Get();
    std::vector<std::string> words;
    modes->GetGameContext(place)->ChooseForShortcut(words);
    modes->ChangeContext(place);
}

struct WildChild : testing::TestWithParam<int> {};
TEST_P(WildChild, RandomInputNeverBreaksTheGameOrItsSaveFiles) {
    namespace fs = std::filesystem;
    int seed = settingOr("SEED", GetParam());
    double secondsLeft = settingOr("MINUTES", 8) * 60.;
    TestFolder data;
    std::mt19937 random{unsigned(seed)};
    int sentences = 0, events = 0;
    for (int points = 0; secondsLeft > 0;) {
        auto game = std::make_unique<Game>(data.folder, unsigned(random()), points);
        for (int rounds = 1 + int(random() % 2); rounds >= 0; --rounds) {
            WildHands hands(*game, unsigned(random()), GetParam());
            hands.neverGoesBack = random() % 4 > 0;
            hands.play(10 + double(random() % 60));
            Child child(*game, *game, unsigned(random()));
            child.frameRate = 10;
            child.givesUp = true;
            bool leadsOn = rounds == 0 || child.playUntil("FrontEnd", 3600);
            if (leadsOn && game->errors().empty() && !HasFailure()) {
                if (rounds > 0) goSomewhere(unsigned(random()));               // the next random input begins in another mode
                continue;
            }
            std::string story;
            for (auto& one : hands.last) story += "\n  " + one;
            for (auto& text : game->texts()) story += " \"" + text + "\"";
            FAIL() << "seed " << seed << (leadsOn ? ": " : ": the child is stuck. ") << testing::PrintToString(game->errors()) << story;
        }
        secondsLeft -= host().clock.now();
        points = game->points;
        sentences += game->deeds.sentences();
        events += game->deeds.events();
        background().finish();                 // otherwise, files may be renamed while they are copied here
        TestFolder backup;                     // simulates a power cut: what the game saves when it ends is lost
        constexpr auto all = fs::copy_options::recursive;
        fs::copy(data.folder, backup.folder, all);
        game.reset();
        fs::remove_all(data.folder);
        fs::copy(backup.folder, data.folder, all);
    }
    EXPECT_GE(sentences, 3);
    EXPECT_GE(events, 1);
}
INSTANTIATE_TEST_SUITE_P(
    , WildChild, testing::Values(60, 5), [](auto& info) { return "At" + std::to_string(info.param) + "FramesASecond"; });
}
