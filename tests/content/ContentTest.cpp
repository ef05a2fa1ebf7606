#include "engine/core/RecordXml.h"
#include "engine/system/Background.h"
#include "engine/system/Files.h"
#include "game/content/CachedResourceGameObject.h"
#include "game/content/ResourceContainer.h"
#include "game/content/SavedComics.h"
#include "game/kernel/QuenorHeroID.h"
#include "tests/TestGame.h"

namespace fs = std::filesystem;

namespace {

using ::testing::ElementsAre;
using ::testing::IsEmpty;
using ::testing::SizeIs;

struct Content : ::testing::Test {
    TestGame game;
    std::shared_ptr<SeriesIssue> issue = std::make_shared<SeriesIssue>();
    std::shared_ptr<Series> series = std::make_shared<Series>("Comet Cake");
    Tarnwick::MissionSystem::ComicPanelSequence strip;

    Content() {
        issue->IssueNumber = 1;
        series->IssueID = {"", issue->UniqueID.str(), "nonsense"};
        series->Heroes = {"tovira"};
        SeriesCollection all;
        all.Series[series->UniqueID] = series;
        IssueCollection issues;
        issues.Issues[issue->UniqueID] = issue;
        game.write("WritersTool/SeriesData/SeriesLibrary.xml", toXml(all));
        game.write("WritersTool/IssueData/IssueLibrary.xml", toXml(issues));
        strip.ComicPanels.emplace_back();
    }
    Comic save() { return SavedComics::SaveCompletedComic(strip, *series, "tovira", 1).value(); }
};

TEST_F(Content, StoriesAreFoundByIdTitleAndHero) {
    EXPECT_EQ(ResourceContainer::GetISeries(series->UniqueID)->Title, "Comet Cake");
    EXPECT_FALSE(ResourceContainer::GetISeries(Guid::random()));
    EXPECT_TRUE(ResourceContainer::GetSeriesByName("Comet Cake"));
    EXPECT_FALSE(ResourceContainer::GetSeriesByName("comet cake"));
    EXPECT_THAT(ResourceContainer::GetIssuesByHero("tovira"), SizeIs(1));
    EXPECT_THAT(ResourceContainer::GetIssuesByHero("quarrix"), IsEmpty());
    EXPECT_TRUE(ResourceContainer::HasIssueByID(issue->UniqueID.str()));
    EXPECT_FALSE(ResourceContainer::HasIssueByID("nonsense"));
}

TEST_F(Content, AComicBookIsKeptUntilItIsDeleted) {
    EXPECT_FALSE(SavedComics::SaveCompletedComic({}, *series, "tovira", 1));
    EXPECT_FALSE(SavedComics::HasUnreadComics());
    auto comic = save();
    auto other = save();
    EXPECT_TRUE(fs::exists(game.host.dataFolder / "Comics/Comet Cake_1" / ("Comet Cake_" + comic.UniqueID.str() + ".xml")));
    EXPECT_THAT(SavedComics::GetSavedComics(series->UniqueID, 1), SizeIs(2));
    EXPECT_TRUE(SavedComics::HasUnreadComics());
    for (auto* each : {&comic, &other}) {
        each->Opened = true;
        SavedComics::SaveComic(*each);
    }
    EXPECT_FALSE(SavedComics::HasUnreadComics());
    SavedComics::DeleteComic(comic);
    SavedComics::DeleteComic(other);
    EXPECT_THAT(SavedComics::GetAllComicFolders(), ElementsAre("Comet Cake_1"));
    EXPECT_EQ(SavedComics::GetNumComicsOfTitle("Comet Cake_1"), 0);
    SavedComics::DeleteAllComics();
    EXPECT_THAT(SavedComics::GetAllComicFolders(), IsEmpty());
}

// The cover of a saved comic is read without the comic's pages, whether the file is encrypted or not.
TEST_F(Content, ACoverIsReadWithoutTheComicsPages) {
    strip.ComicPanels.resize(40);
    for (auto build : {Build::Development, Build::Release}) {
        game.host.build = build;
        auto comic = save();
        for (bool isOpened : {false, true}) {
            comic.Opened = isOpened;
            SavedComics::SaveComic(comic);
            auto cover = SavedComics::CoverInFolder("Comet Cake_1");
            ASSERT_TRUE(cover);
            EXPECT_EQ(cover->HeroID, "tovira");
            EXPECT_EQ(cover->UniqueID, comic.UniqueID);
            EXPECT_EQ(cover->Opened, isOpened);
            EXPECT_THAT(cover->Sequence.ComicPanels, IsEmpty());
            EXPECT_EQ(SavedComics::HasUnreadComics(), !isOpened);
        }
        SavedComics::DeleteAllComics();
    }
    EXPECT_THAT(game.errors(), IsEmpty());
}

TEST_F(Content, NewestComicStandsForAllOfItsFolder) {
    auto today = game.host.clock.date();
    std::map<int, Guid> comics;
    for (int daysAgo : {2, 0, 1}) {
        game.host.clock.setDate(today - std::chrono::days(daysAgo));
        comics[daysAgo] = save().UniqueID;
    }
    EXPECT_EQ(SavedComics::CoverInFolder("Comet Cake_1")->UniqueID, comics[0]);
    std::vector<Guid> inFolder;
    for (auto& comic : SavedComics::ComicsInFolder("Comet Cake_1")) inFolder.push_back(comic.UniqueID);
    EXPECT_THAT(inFolder, ElementsAre(comics[0], comics[1], comics[2]));
}

TEST_F(Content, ComicsAreRenamedWithTheirStory) {
    auto comic = save();
    background().finish();                     // now there is a copy of the file
    series->Title = "Comet Pie";
    SeriesCollection all;
    all.Series[series->UniqueID] = series;
    game.write("WritersTool/SeriesData/SeriesLibrary.xml", toXml(all));
    SeriesCollection::Refresh();
    EXPECT_THAT(SavedComics::GetAllComicFolders(), ElementsAre("Comet Pie_1"));
    EXPECT_THAT(SavedComics::GetSavedComics(series->UniqueID, 1), ElementsAre(testing::Field(&Comic::SeriesTitle, "Comet Pie")));
    std::ofstream(game.host.dataFolder / "Comics/Comet Pie_1" / ("Comet Pie_" + comic.UniqueID.str() + ".xml")) << "<Comic><Series";
    EXPECT_THAT(SavedComics::GetSavedComics(series->UniqueID, 1), SizeIs(1)) << "the last good copy must have been renamed, too";
}

TEST_F(Content, ComicsStayWithTheirStoriesWhenTwoStoriesSwapTitles) {
    auto other = std::make_shared<Series>("Moon Soup");
    other->IssueID = series->IssueID;
    save();
    auto theirs = SavedComics::SaveCompletedComic(strip, *other, "quarrix", 1).value();
    background().finish();
    std::swap(series->Title, other->Title);
    SeriesCollection all;
    for (auto& each : {series, other}) all.Series[each->UniqueID] = each;
    game.write("WritersTool/SeriesData/SeriesLibrary.xml", toXml(all));
    SeriesCollection::Refresh();
    EXPECT_THAT(SavedComics::GetSavedComics(series->UniqueID, 1), ElementsAre(testing::Field(&Comic::HeroID, "tovira")));
    auto moved = SavedComics::GetSavedComics(other->UniqueID, 1);
    ASSERT_THAT(moved, ElementsAre(testing::Field(&Comic::UniqueID, theirs.UniqueID)));
    SavedComics::DeleteComic(moved[0]);
    EXPECT_THAT(SavedComics::GetSavedComics(other->UniqueID, 1), IsEmpty());
}

TEST_F(Content, ADamagedComicDoesntHideOtherComics) {
    save();
    auto damaged = game.host.dataFolder / "Comics/Comet Cake_1/A.xml";
    std::ofstream(damaged) << "<Comic><Series";
    EXPECT_THAT(SavedComics::GetSavedComics(series->UniqueID, 1), SizeIs(1));
    EXPECT_TRUE(SavedComics::HasUnreadComics());
    EXPECT_TRUE(fs::exists(damaged));
}

TEST_F(Content, AComicWithDamagedPagesDoesntCountAsUnread) {
    strip.ComicPanels.resize(40);
    auto comic = save();
    auto path = game.host.dataFolder / "Comics/Comet Cake_1" / ("Comet Cake_" + comic.UniqueID.str() + ".xml");
    auto text = readFile(path);
    background().finish();
    fs::remove(lastCopy(path));
    std::ofstream(path) << text.replace(text.size() / 2, 9, "</Comic><");
    EXPECT_FALSE(SavedComics::CoverInFolder("Comet Cake_1"));
    EXPECT_FALSE(SavedComics::HasUnreadComics());
}

TEST_F(Content, OnlyComicsAreListedAndADamagedOneIsReadFromItsLastGoodCopy) {
    auto comic = save();
    background().finish();
    auto path = game.host.dataFolder / "Comics/Comet Cake_1" / ("Comet Cake_" + comic.UniqueID.str() + ".xml");
    std::ofstream(path.string() + ".new") << "half writ";
    EXPECT_THAT(SavedComics::GetSavedComics(series->UniqueID, 1), SizeIs(1));
    EXPECT_EQ(SavedComics::GetNumComicsOfTitle("Comet Cake_1"), 1);
    std::ofstream(path) << "<Comic><Series";
    EXPECT_THAT(SavedComics::GetSavedComics(series->UniqueID, 1), SizeIs(1));
    SavedComics::DeleteComic(comic);
    EXPECT_THAT(SavedComics::GetSavedComics(series->UniqueID, 1), IsEmpty());
}

TEST_F(Content, TitlesWithPathsOrManyLettersGiveValidFolderNames) {
    auto comic = save();
    comic.SeriesTitle = "../../Left/Right?";
    EXPECT_TRUE(SavedComics::SaveComic(comic));
    EXPECT_THAT(SavedComics::GetAllComicFolders(), ElementsAre("..-..-Left-Right-_1", "Comet Cake_1"));
    EXPECT_THAT(SavedComics::ComicsInFolder(SavedComics::FolderOf(comic)), SizeIs(1));
    std::string longest = "A";
    for (int i = 0; i < 200; ++i) longest += "é";
    comic.SeriesTitle = longest;
    EXPECT_TRUE(SavedComics::SaveComic(comic)) << "a comic with a very long title must be saved, too";
    EXPECT_THAT(SavedComics::ComicsInFolder(SavedComics::FolderOf(comic)), SizeIs(1));
    EXPECT_THAT(SavedComics::ComicsInFolder("../Comics/Comet Cake_1"), IsEmpty());
    EXPECT_EQ(SavedComics::GetNumComicsOfTitle(".."), 0);
}

TEST_F(Content, CachedObjectsExistOncePerKeyAndMissingOnesGetAPlaceholder) {
    game.write("Icons/tovira.xml", "<object name='Tovira'/>");
    game.write("Icons/Unknown.xml", "<object name='Nobody'/>");
    auto root = game.add("<object><object name='Old'/></object>");
    CachedResourceGameObject<QuenorHeroID> icons("Icons/", *root, "Unknown");
    game.frames();
    auto tovira = icons.GetGameObject(QuenorHeroID::tovira);
    EXPECT_EQ(icons.GetGameObject(QuenorHeroID::tovira), tovira);
    EXPECT_EQ(icons.GetGameObject(QuenorHeroID::kestro)->name, "Nobody");
    icons.HideAll();
    EXPECT_FALSE(tovira->isActive());
    icons.RemoveAndDestroy(QuenorHeroID::tovira);
    EXPECT_FALSE(icons.GetGameObject(QuenorHeroID::tovira) == tovira);
    icons.Reset(true);
    game.frames();
    EXPECT_EQ(root->childCount(), 0u);
}

}
