// Players keep their save files and comic books for ever. Each folder in tests/persistence/Kept contains those of one version of the game,
// which were made by playing. New versions must go on with them, so never change these files (docs/files.md).
#include "engine/core/Log.h"
#include "game/MissionsEngine/UserSaveDataManager.h"
#include "game/VelmoTheater/ComicBooks/ComicRecorderManager.h"
#include "game/VelmoTheater/Panel/TheaterActiveComicPanel.h"
#include "game/content/SavedComics.h"
#include "game/nas/data/LearningManager.h"
#include "tests/Child.h"
#include "tests/Deeds.h"
#include "tests/world/CityWalk.h"

namespace {

std::vector<std::string> keptVersions() {
    std::vector<std::string> names;
    for (auto& entry : std::filesystem::directory_iterator(SOURCE_FOLDER "/tests/persistence/Kept"))
        names.push_back(entry.path().filename());
    return names;
}

struct KeptSaves : testing::TestWithParam<std::string> {
    // The files of released games are encrypted, so only a released game can read them.
    TestGame game{GetParam().ends_with("Released") ? Build::Release : Build::Development};
    KeptSaves() {
        std::filesystem::copy(SOURCE_FOLDER "/tests/persistence/Kept/" + GetParam(), game.host.dataFolder,
            std::filesystem::copy_options::recursive);
        game.part<Shortcut>().mode = GameContextId::FrontEnd;
        game.load("01_Main");
        arrive(GameContextId::FrontEnd);
    }
    void arrive(EnumName mode) {
        for (int i = 0; i < 40 && !CityWalk::IsIn(mode); ++i) game.run(0.5);
        for (int i = 0; i < 20 && LoadingScreen::Get()->IsLoading(); ++i) game.run(0.5);
        ASSERT_TRUE(CityWalk::IsIn(mode)) << "in " << currentMode();
    }
};

TEST_P(KeptSaves, ComicBookCanBeRead) {
    auto comics = SavedComics::ComicsInFolder(SavedComics::FolderOfNewestComic());
    ASSERT_FALSE(comics.empty());
    ASSERT_GE(comics[0].Sequence.ComicPanels.size(), 10u);
    for (auto& panel : comics[0].Sequence.ComicPanels) {
        auto shown = TheaterActiveComicPanel::Load(panel, nullptr);
        shown->ShowPanel(true);
        EXPECT_FALSE(shown->CharacterSlots().empty()) << panel.TypeOfPanel.str();
        shown->object().destroyNow();
    }
    ComicRecorderManager::Get()->SelectedComic = comics[0];
    GameContextManager::Get()->ChangeContext(GameContextId::ComicViewer);
    arrive(GameContextId::ComicViewer);
    game.run(3);
    game.picture("kept-comic-" + GetParam());
    // A verb can be removed from the game. Then its panel is replaced by a general one, and this is logged.
    EXPECT_THAT(game.errors(), testing::Each(testing::HasSubstr("We are missing a comic panel")));
}

TEST_P(KeptSaves, StoryGoesOn) {
    ASSERT_FALSE(UserSaveDataManager::Get()->IsNewGame());
    UserSaveDataManager::Get()->ContinueGame();
    arrive(GameContextId::Explore);
    int before = UserSaveDataManager::Get()->ActiveUserActData()->StoryPoint;
    EXPECT_GT(before, 0) << "the points of the events that were won must be there";
    Deeds deeds(game);
    Child child(game, game);
    child.choosesWell = true;
    for (double end = game.host.clock.now() + 600; !deeds.events() && game.host.clock.now() < end;) if (!child.walkToEvent()) child.act();
    EXPECT_EQ(deeds.events(), 1) << deeds;
    EXPECT_GT(UserSaveDataManager::Get()->ActiveUserActData()->StoryPoint, before);
    EXPECT_THAT(game.errors(), testing::IsEmpty());
}

// Each version has given its players some words for free. They keep these words, even if new players have to buy them.
TEST_P(KeptSaves, PlayerStillHasAllWords) {
    bool isFirstVersion = GetParam() == "Version1" || GetParam() == "Version1Released";
    std::vector<std::string> given{"Grab", "Block", "Catch", "Colour", "Convince", "Squash", "Transport"};
    if (isFirstVersion) given = {"Accurately", "Coat", "Coax", "Cram", "Grab", "Halt", "Lug", "Nab"};
    EXPECT_THAT(Tarnwick::NAS::LearningManager::Get()->GetAllUnlockedSynonyms(), testing::IsSupersetOf(given));
}

INSTANTIATE_TEST_SUITE_P(, KeptSaves, testing::ValuesIn(keptVersions()), [](auto& version) { return version.param; });

}
