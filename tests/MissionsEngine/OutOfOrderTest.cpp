// Children who don't play in order: four stories begun by four heroes, each left by another door. The game is closed in between, and
// nothing of them is lost or mixed up.
#include "game/Launch.h"
#include "game/MissionsEngine/Play/MissionController.h"
#include "game/MissionsEngine/UserSaveDataManager.h"
#include "game/content/ResourceContainer.h"
#include "game/frontend/story/FrontEndIssueSelectedPopup.h"
#include "game/frontend/story/StoryStart.h"
#include "game/kernel/GameContextManager.h"
#include "game/kernel/LoadingScreen.h"
#include "game/kernel/VelmoSceneManager.h"
#include "tests/Child.h"
#include "tests/TestGame.h"

namespace {

struct Story {
    const char *title, *hero;
    Guid series() const { return ResourceContainer::GetSeriesByName(title)->UniqueID; }
};

struct Won {
    int events, coins;
    std::size_t panels;
    auto operator<=>(const Won&) const = default;
    friend void PrintTo(const Won& won, std::ostream* out) {
        *out << won.events << " events, " << won.coins << " coins, " << won.panels << " panels";
    }
};
Won wonIn(const Story& story) {
    auto& act = *UserSaveDataManager::Get()->GetIssueSaveDataForHero(story.series(), story.hero)->Acts.front();
    std::size_t panels = 0;
    for (auto& strip : act.ComicProgress) panels += strip->ComicPanels.size();
    return {act.TotalEventsPlayed, act.TokenCollected, panels};
}

struct OutOfOrder : testing::Test {
    TestFolder home;
    std::unique_ptr<TestGame> game;

    OutOfOrder() { open(); }
    void open() {                              // closes it first, wherever it is
        if (game) { EXPECT_THAT(game->errors(), testing::IsEmpty()); }
        game.reset();
        game = std::make_unique<TestGame>();
        game->host.dataFolder = home.folder;
        game->part<Shortcut>().mode = GameContextId::FrontEnd;
        game->load("01_Main");
        arrive(GameContextId::FrontEnd);
    }
    void arrive(EnumName mode) {
        auto modes = [] { return GameContextManager::Get(); };
        auto isThere = [&] { return modes() && currentMode() == mode.str() && !modes()->IsMiddleOfContextChange(); };
        for (int i = 0; i < 60 && !isThere(); ++i) game->run(0.5);
        for (int i = 0; i < 20 && LoadingScreen::Get()->IsLoading(); ++i) game->run(0.5);
        ASSERT_EQ(currentMode(), mode.str());
    }
    void playUntil(GameContextId mode) {
        Child child(*game, *game, 1);
        child.choosesWell = true;
        ASSERT_TRUE(child.playUntil(std::string(nameOf(mode)), 300));
    }
    // What lies in front is closed first.
    void leaveStreet(bool hasKeys) {
        for (int i = 0; i < 8 && !game->sees("EXIT STORY?"); ++i) {
            if (hasKeys) game->press("Escape");
            else game->tap(game->Player::find("Close") ? "Close" : "BtnBackWidgets");
            game->run(2);
        }
        game->tap("\"Yes\"");
        arrive(GameContextId::FrontEnd);
    }
    void playAndLeave(int door) {
        arrive(GameContextId::Explore);
        playUntil(GameContextId::NASVersion01);
        arrive(GameContextId::NASVersion01);
        if (door == 0) return open();          // in the middle of a room
        playUntil(GameContextId::Explore);
        if (door == 1) return open();          // as soon as it is won
        arrive(GameContextId::Explore);
        game->run(3);
        leaveStreet(door == 2);
    }
};

TEST_F(OutOfOrder, FourStoriesOfFourHeroesKeepWhatWasWonInThem) {
    const Story stories[] = {{"The Very Big Left Shoe", "lumira"}, {"The Bus That Could Not Stop", "quarrix"}, {"Snow in July", "kestro"},
        {"The Very Big Left Shoe", "tovira"}};
    std::map<int, Won> won;
    for (int turn = 0; turn < 8; ++turn) {
        int number = turn < 4 ? turn : (turn * 3 + 1) % 4, door = (turn + turn / 4) % 4;
        auto& story = stories[number];
        SCOPED_TRACE(std::string(story.title) + " with " + story.hero + ", door " + std::to_string(door));
        AskHowToPlay(story.series(), 0, story.hero);
        game->run(1);
        game->tap(turn < 4 ? "NewStoryRoot" : "ContinueStoryRoot");
        game->run(4);
        if (turn < 4) {
            open();                            // half-way through its first comic
            ASSERT_FALSE(UserSaveDataManager::Get()->IsNewGame());
            UserSaveDataManager::Get()->ContinueGame();
            arrive(GameContextId::IntroPanels);
            playUntil(GameContextId::Explore);
        }
        playAndLeave(door);
        if (HasFatalFailure()) return;
        auto waiting = WaitingPart();
        EXPECT_TRUE(waiting && waiting->series == story.series() && waiting->act == 0 && waiting->hero == story.hero);
        auto now = wonIn(story);
        if (door > 0) { EXPECT_GT(now.events, won[number].events); }
        EXPECT_TRUE(now.coins >= won[number].coins && now.panels >= won[number].panels) << testing::PrintToString(now);
        won[number] = now;
        for (auto& [other, before] : won) EXPECT_EQ(wonIn(stories[other]), before) << stories[other].hero;
        int coins = 0;
        for (auto& each : won) coins += each.second.coins;
        EXPECT_LE(UserSaveDataManager::Get()->ActiveProfile().CollectedTokens, coins) << "a word costs one";
    }
    EXPECT_THAT(game->errors(), testing::IsEmpty());
}

}
