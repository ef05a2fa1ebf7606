#include "engine/space/NavigationMesh.h"
#include "game/persistence/Serialization.h"
#include "game/world/collectables/CollectableManager.h"
#include "tests/TestGame.h"

namespace {

using ::testing::HasSubstr;
using ::testing::IsEmpty;
using ::testing::SizeIs;
using Data = CollectableDataManager;

struct HiddenCovers : ::testing::Test {
    TestGame game;
    Ref<CollectableManager> covers;
    Ref<Object> map;

    HiddenCovers() {
        game.write("Collectables/CollectableData/Covers.xml",
            "<Covers><CollectableComicBookCover ID='Cake'/><CollectableComicBookCover ID='Kite'/></Covers>");
        game.write("Collectables/CollectableGroups/Groups.xml",
            "<Groups><CollectableGroup ID='Friday' GroupType='HeroUnlockCollection' Collectables='Cake, Kite' SpawnDays='Friday'/>"
            "<CollectableGroup ID='Both' Collectables='Cake' SpawnDays='Saturday'/></Groups>");
        setenv("TZ", "UTC", 1);
        start(2, 12);
    }
    void start(int day, int hour) {                            // a day of January 1970; the 2nd was a Friday
        game.host.clock.setDate(Clock::Date(std::chrono::hours((day - 1) * 24 + hour)));
        if (covers) covers->object().destroyNow();
        covers = game.add("<object><CollectableManager/></object>")->get<CollectableManager>();
        game.frames();
    }
    std::vector<Ref<CollectableObject>> enter() {
        if (map) map->destroyNow();
        map = instantiate(loadTemplate("Prefabs/Street/CoverPlaces"));
        covers->InitialiseCollectables();
        covers->SpawnCollectables();
        return map->findAllBelow<CollectableObject>();
    }
    static CollectablesSaveDataHolder stored() {
        return Serialization::ReadFileFromXML<CollectablesSaveDataHolder>("UserSaveData/CollectionSaveData.xml");
    }
};

TEST_F(HiddenCovers, FiveCoverPiecesAppearPerDayAndCollectedOnesDoNotReturn) {
    EXPECT_THAT(stored().Collection, SizeIs(2));
    EXPECT_FALSE(Data::HasSaveDataInitialised());
    EXPECT_THAT(enter(), SizeIs(5));
    EXPECT_EQ(stored().LastSpawnDay, 2);
    auto first = Data::GetActiveCollectables().front().str();
    covers->PickUpCollectable(first);
    EXPECT_EQ(Data::GetCollectableCurrentProgress(first), 1);
    EXPECT_THAT(enter(), SizeIs(4));
    start(2, 19);
    EXPECT_THAT(enter(), SizeIs(4)) << "the other four must be back after a restart at 19:00";
    start(2, 20);
    EXPECT_THAT(enter(), IsEmpty()) << "no pieces may appear at night";
    EXPECT_THAT(Data::GetActiveCollectables(), SizeIs(4));
    start(3, 12);
    EXPECT_THAT(enter(), IsEmpty()) << "the group for Saturday has another GroupType, so its pieces must not appear";
    EXPECT_THAT(stored().ActiveCollectables, IsEmpty());
    start(9, 12);
    EXPECT_THAT(enter(), SizeIs(5));
    covers->PickUpCollectable(Data::GetActiveCollectables().front());
    EXPECT_THAT(enter(), SizeIs(4));
    start(9 + 6 * 365 + 1, 12);
    EXPECT_THAT(enter(), SizeIs(5)) << "this is also a Friday the 9th of January, but of another year, so new pieces must appear";
}

TEST_F(HiddenCovers, FifthPieceUnlocksTheCoverOnlyOnce) {
    for (int i = 0; i < 5; ++i) covers->PickUpCollectable("Cake");
    EXPECT_FALSE(Data::HasUnlockedCollectable("Cake")) << "the covers aren't loaded yet";
    Data::LoadCollectablesFromScriptables();
    EXPECT_TRUE(Data::HasUnlockedCollectable("Cake"));
    EXPECT_TRUE(Data::HasNewCollectables());
    Data::SetCollectableIsNew("Cake", false);
    EXPECT_FALSE(Data::GetRandomCollectablePieceToAward("Cake"));
    covers->PickUpCollectable("Cake");
    EXPECT_FALSE(Data::GetCollectableIsNew("Cake"));
    auto pieces = stored().Collection.at(0).CollectedPieces;
    std::ranges::sort(pieces);
    EXPECT_THAT(pieces, testing::ElementsAre(0, 1, 2, 3, 4));
    for (int i = 0; i < 4; ++i) covers->PickUpCollectable("Kite");
    EXPECT_FALSE(Data::HasUnlockedCollectable("Kite"));
    enter();
    EXPECT_THAT(Data::GetActiveCollectables(), testing::ElementsAre("Kite")) << "all covers together lack only one piece";
}

TEST_F(HiddenCovers, DuplicateCoverIdIsReportedAndKeepsTheProgress) {
    covers->PickUpCollectable("Cake");
    game.write("Collectables/CollectableData/Covers.xml",
        "<Covers><CollectableComicBookCover ID='Cake'/><CollectableComicBookCover ID='Cake'/></Covers>");
    start(2, 12);
    enter();
    EXPECT_EQ(stored().Collection.at(0).CurrentProgress, 1);
    EXPECT_THAT(game.errors(), testing::Contains(HasSubstr("Two covers have the id Cake")));
}

TEST(CoversInTheCity, FivePiecesAppearOnEachDayOfTheWeek) {
    setenv("TZ", "UTC", 1);                    // pieces appear only by day, so the hour matters
    tzset();
    TestGame game("05_GlobalManagers");
    for (int day = 0; day < 7; ++day) {
        game.host.clock.setDate(Clock::Date(std::chrono::hours(day * 24 + 12)));
        auto map = instantiate(loadTemplate("Prefabs/Street/CoverPlaces"));
        CollectableManager::Get()->InitialiseCollectables();
        CollectableManager::Get()->SpawnCollectables();
        EXPECT_THAT(map->findAllBelow<CollectableObject>(), SizeIs(5)) << day;
        map->destroyNow();
    }
}

TEST(CoversInTheCity, HeroCanReachEachSpawnLocation) {
    for (std::string place : {"HighStreet", "Market", "Playground", "Pond", "Harbour"}) {
        TestGame game(place + "_Day");
        game.frames();
        auto covers = game.findAll<CollectableSpawnLocation>();
        EXPECT_THAT(covers, SizeIs(8)) << place;
        for (auto& cover : covers) {
            auto point = cover->transform().worldPosition();
            auto way = NavigationMesh::current()->findPath({-5, 0, 0}, point, ~0);
            EXPECT_TRUE(!way.empty() && (way.back() - point).length() < 0.8f) << place << ", x " << point.x;
        }
    }
}

}
