#include "engine/space/Agent.h"
#include "engine/space/NavigationMesh.h"
#include "game/world/mapgen/MapGenerator.h"
#include "game/world/mapgen/PlaySet.h"
#include "game/world/player/VelmoPlayerController.h"
#include "tests/TestGame.h"
#include <set>

namespace {

using namespace Tarnwick::MapGenerator;
using enum DoorPosition;
using enum DoorStatus;

MapPiece piece(std::initializer_list<std::pair<DoorPosition, DoorStatus>> doors) {
    MapPiece piece;
    for (auto [side, status] : doors) piece.SetDoor({side, status});
    return piece;
}

struct MapPlans : testing::Test { TestGame game; };

TEST_F(MapPlans, TileNameAndRotationDependOnTheDoors) {
    struct Row { MapPiece piece; std::string name; int turn; bool isRaised = false; };
    for (auto& [piece, name, turn, isRaised] : std::vector<Row>{
        {piece({{North, OpenSmall}, {South, OpenSmall}}), "STRAIGHT", 0},
        {piece({{West, OpenSmall}, {East, OpenLarge}}), "STRAIGHT_WIDE_E", 90},
        {piece({{West, Elevated}, {East, Elevated}}), "STRAIGHT", 90, true},
        {piece({{West, OpenSmall}}), "END", 270},
        {piece({{West, OpenLarge}, {North, OpenSmall}}), "LCORNER_WIDE_E_1", 270},
        {piece({{East, Elevated}, {South, Elevated}}), "LCORNER", 90, true},
        {piece({{South, OpenSmall}, {West, OpenLarge}, {North, OpenSmall}}), "TJUNCTION_WIDE_E", 180},
        {piece({{North, OpenLarge}, {East, OpenLarge}, {South, Elevated}}), "TJUNCTION", 0},
        {piece({{North, OpenSmall}, {East, Elevated}, {South, OpenSmall}, {West, Elevated}}), "XJUNCTION_ELEVATED_S", 90},
        {piece({{North, Elevated}, {East, OpenSmall}, {South, OpenSmall}, {West, Elevated}}), "XJUNCTION_ELEVATED_L", 270},
        {piece({}), "VOID", 0}}) {
        auto look = GetFileNameByReference(piece);
        EXPECT_EQ(look.name, name);
        EXPECT_EQ(look.turn, turn) << name;
        EXPECT_EQ(look.isRaised, isRaised) << name;
    }
    EXPECT_EQ(piece({{East, OpenSmall}, {South, OpenLarge}}).GetRefID(), "d6,1,2,");
    auto entrance = piece({{East, OpenSmall}});
    entrance.SetPieceAsCritical(true, false);
    entrance.SetDoor({East, Closed});
    EXPECT_EQ(entrance.GetDoorCount(), 1);
}

// True if open doors and rooms connect the entrance with the exit.
bool leadsToExit(PlaySetMap& map) {
    std::vector<MapPiece*> open;
    std::set<MapPiece*> seen;
    for (auto& row : map.Grid) for (auto& piece : row) if (piece.IsEntrance) open.push_back(&piece);
    while (!open.empty()) {
        auto* piece = open.back();
        open.pop_back();
        if (!seen.insert(piece).second) continue;
        if (piece->IsExit) return true;
        for (auto side : clockwise)
            if (auto* next = map.Neighbour(*piece, side))
                if (piece->GetDoor(side).IsOpen() || (piece->IsRoom && next->IsRoom)) open.push_back(next);
    }
    return false;
}

TEST_F(MapPlans, EveryCityLeadsFromItsEntranceToItsExit) {
    for (auto& theme : ThemeHandler::Load()) {
        for (int seed = 0; seed < 200; ++seed) {
            game.host.chance.seed(std::uint64_t(seed));
            auto map = Tarnwick::MapGenerator::MapGenerator(*theme).GenerateMap();
            ASSERT_TRUE(map);
            EXPECT_TRUE(leadsToExit(*map)) << theme->Name.str() << " " << seed << ": " << map->Key();
            for (auto& row : map->Grid) for (auto& piece : row) {
                auto tile = "Themes/" + theme->ResourceFolder.str() + "/Tiles/" + GetFileNameByReference(piece).name;
                EXPECT_TRUE(hasResource(tile, ".xml")) << tile;
            }
        }
    }
    MapTheme narrow;
    narrow.MapWidth = 1;
    EXPECT_FALSE(Tarnwick::MapGenerator::MapGenerator(narrow).GenerateMap());
}

TEST(PlaySet, HeroCanWalkToTheExitAndAnUnknownThemeDoesNotReplaceTheMap) {
    TestGame game("PlaySet");
    auto maps = MapGenerationController::Get();
    auto player = PlaySetController::Get()->Player_;
    for (auto& name : ThemeHandler::GetThemeNames()) EXPECT_TRUE(ThemeHandler::GetThemeByName(name)) << name;
    for (int seed = 0; seed < 3; ++seed) {
        game.host.chance.seed(std::uint64_t(seed));
        PlaySetController::Get()->LoadNewGame(seed == 1 ? "Evening" : "City");
        game.run(2);
        auto start = maps->StartTile();
        EXPECT_FALSE(maps->CreateNewMapFromTheme("Atlantis"));
        EXPECT_EQ(maps->StartTile(), start);
        auto exit = maps->EndTile()->transform().worldPosition();
        player->SetTarget(exit, {});
        game.run(60);
        EXPECT_LT((player->GetPosition() - exit).length(), 4) << "seed " << seed;
        if (seed == 0) game.picture("play-set");
    }
    EXPECT_THAT(game.log, testing::Not(testing::Contains(testing::HasSubstr("is teleported"))));
}

TEST(PlaySet, HeroRunsToATouchedPlaceAfterTheFingerIsLifted) {
    TestGame game("PlaySet");
    game.run(4);
    auto hero = PlaySetController::Get()->Player_;
    auto start = hero->GetPosition();
    game.tap("1250,560");
    game.run(2);
    EXPECT_GT((hero->GetPosition() - start).length(), 3);
}

TEST(PlaySet, ScaledCityHasStructuresUpToItsFarCorner) {
    TestGame game("PlaySet");
    game.write("MapThemes/Themes/Large.xml",
        "<MapTheme Name='Large' ResourceFolder='City' MapWidth='3' MapHeight='3' Scale='2' NumberOfStructureVariations='2'"
        " NumberOfRooms='0'/>");
    PlaySetController::Get()->LoadNewGame("Large");
    game.run(1);
    constexpr float lastTileStart = 75;        // in metres; the last of three tiles is 50 metres wide, and its centre is at 100
    int inCorner = 0;
    for (auto& each : MapGenerationController::Get()->StartTile()->object().parent()->children()) {
        auto place = each->transform.position();
        inCorner += each->name.starts_with("Structure") && place.x >= lastTileStart && place.z <= -lastTileStart;
    }
    EXPECT_GT(inCorner, 0);
}

}
