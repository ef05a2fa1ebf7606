// Four heroes each start a story, leave it in different ways, and continue in a different order. Two of them play the same story. The game
// is closed in between. No progress may be lost or mixed up.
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

struct ActProgress {
    int events, coins;
    std::size_t panels;
    auto operator<=>(const ActProgress&) const = default;
    friend void PrintTo(const ActProgress& progress, std::ostream* out) {
        *out << progress.events << " events, " << progress.coins << " coins, " << progress.panels << " panels";
    }
};
ActProgress progressIn(const Story& story) {
    auto& act = *UserSaveDataManager::Get()->GetIssueSaveDataForHero(story.series(), story.hero)->Acts.front();
    std::size_t panels = 0;
    for (auto& strip : act.ComicProgress) panels += strip->ComicPanels.size();
    return {act.TotalEventsPlayed, act.TokenCollected, panels};
}

struct OutOfOrder : testing::Test {
    TestFolder home;
    std::unique_ptr<TestGame> game;

    OutOfOrder() { open(); }
    void open() {                              // starts the game; closes it first if it is running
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
    // Goes back until the game asks whether to leave the story. Open popups close first, so this may take several steps.
    void leaveStreet(bool hasKeys) {
        for (int i = 0; i < 8 && !game->sees("EXIT STORY?"); ++i) {
            if (hasKeys) game->press("Escape");
            else game->tap(game->Player::find("Close") ? "Close" : "BtnBackWidgets");
            game->run(2);
        }
        game->tap("\"Yes\"");
        arrive(GameContextId::FrontEnd);
    }
    void playAndLeave(int wayOut) {
        arrive(GameContextId::Explore);
        playUntil(GameContextId::NASVersion01);
        arrive(GameContextId::NASVersion01);
        if (wayOut == 0) return open();        // closes the game in the middle of a room, and starts it again
        playUntil(GameContextId::Explore);
        if (wayOut == 1) return open();        // closes the game as soon as the player is back in the street
        arrive(GameContextId::Explore);
        game->run(3);
        leaveStreet(wayOut == 2);
    }
};

TEST_F(OutOfOrder, FourUnfinishedStoriesKeepTheirOwnProgress) {
    const Story stories[] = {{"The Very Big Left Shoe", "lumira"}, {"The Bus That Could Not Stop", "quarrix"}, {"Snow in July", "kestro"},
        {"The Very Big Left Shoe", "tovira"}};
    std::map<int, ActProgress> progress;
    for (int turn = 0; turn < 8; ++turn) {
        int number = turn < 4 ? turn : (turn * 3 + 1) % 4, wayOut = (turn + turn / 4) % 4;
        auto& story = stories[number];
        SCOPED_TRACE(std::string(story.title) + " with " + story.hero + ", way out " + std::to_string(wayOut));
        AskHowToPlay(story.series(), 0, story.hero);
        game->run(1);
        game->tap(turn < 4 ? "NewStoryRoot" : "ContinueStoryRoot");
        game->run(4);
        if (turn < 4) {
            open();                            // closes the game before the end of the story's first comic
            ASSERT_FALSE(UserSaveDataManager::Get()->IsNewGame());
            UserSaveDataManager::Get()->ContinueGame();
            arrive(GameContextId::IntroPanels);
            playUntil(GameContextId::Explore);
        }
        playAndLeave(wayOut);
        if (HasFatalFailure()) return;
        auto waiting = SuggestedPart();
        EXPECT_TRUE(waiting && waiting->series == story.series() && waiting->act == 0 && waiting->hero == story.hero);
        auto now = progressIn(story);
        if (wayOut > 0) { EXPECT_GT(now.events, progress[number].events); }
        EXPECT_TRUE(now.coins >= progress[number].coins && now.panels >= progress[number].panels) << testing::PrintToString(now);
        progress[number] = now;
        for (auto& [other, before] : progress) EXPECT_EQ(progressIn(stories[other]), before) << stories[other].hero;
        int coins = 0;
        for (auto& each : progress) coins += each.second.coins;
        EXPECT_LE(UserSaveDataManager::Get()->ActiveProfile().CollectedTokens, coins)
            << "there may be fewer coins than were won, because words cost one each";
    }
    EXPECT_THAT(game->errors(), testing::IsEmpty());
}

}
