#include "game/MissionsEngine/HeroSettingsManager.h"
#include "game/MissionsEngine/LocationHandler.h"
#include "game/MissionsEngine/QuenorWritersToolActorLibrary.h"
#include "game/nas/RoomObjects.h"
#include "tests/TestGame.h"

namespace {

using ::testing::ElementsAre;
using ::testing::HasSubstr;

struct Heroes : testing::Test {
    TestGame game;
    Ref<UserSaveDataManager> saves = game.add("<object name='Saves'><UserSaveDataManager/></object>")->get<UserSaveDataManager>();
    Ref<HeroSettingsManager> heroes = game.add("<object name='Heroes'><HeroSettingsManager/></object>")->get<HeroSettingsManager>();
};

TEST_F(Heroes, DataOfEveryHeroIsCompleteAndNamesExistingEnemies) {
    auto actors = QuenorWritersToolActorLibrary::GetHeroes();
    EXPECT_EQ(heroes->GetAllHeroSetting().size(), actors.size());
    for (auto& hero : actors) {
        auto settings = heroes->GetHeroSettingsByID(hero->UniqueID);
        ASSERT_TRUE(settings) << hero->UniqueID.str();
        EXPECT_TRUE(settings->CharacterModel()) << hero->UniqueID.str();
        EXPECT_GT(settings->HP, 0);
        EXPECT_FALSE(hero->GetRelatedActors(QuenorWritersToolTag::Location).empty());
        for (auto& id : hero->GetRelatedActors(QuenorWritersToolTag::Mastermind)) {
            auto boss = QuenorWritersToolActorLibrary::GetActor(QuenorWritersToolTag::Mastermind, id);
            ASSERT_TRUE(boss) << id.str();
            EXPECT_FALSE(boss->GetRelatedActors(QuenorWritersToolTag::Henchmen).empty());
            for (auto& villain : boss->GetRelatedActors(QuenorWritersToolTag::Villains))
                EXPECT_FALSE(QuenorWritersToolActorLibrary::IsNewActor(villain));
        }
    }
}

TEST_F(Heroes, UnknownHeroIsReplacedByTheDefaultHero) {
    EXPECT_EQ(heroes->GetActiveHeroSettings()->HeroID, "tovira");
    heroes->SetHero("lumira");
    heroes->SetHero("nobody");
    EXPECT_THAT(game.errors(), ElementsAre(HasSubstr("'nobody'")));
    EXPECT_EQ(heroes->GetActiveHeroSettings()->HeroID, "tovira");
    EXPECT_EQ(saves->ActiveProfile().CurrentSelectedHeroID, "nobody");
}

TEST_F(Heroes, ActionIsAvailableOnlyIfTheHerosLevelIsHighEnough) {
    game.write("WritersTool/ActorLibrary.xml", R"(<ActorLibrary xmlns:xsi="http://www.w3.org/2001/XMLSchema-instance"><Actors>
        <item><key><QuenorWritersToolTag>Hero</QuenorWritersToolTag></key><value><ArrayOfActor>
        <Actor xsi:type="Hero"><UniqueID>a</UniqueID><HeroStats><HeroStat><Category>Speed</Category><Level>5</Level></HeroStat></HeroStats>
        <HeroActions><HeroAction><Name>Comet</Name><Action>THROW</Action></HeroAction></HeroActions></Actor>
        <Actor xsi:type="Hero"><UniqueID>b</UniqueID><RelatedActors><item><key><QuenorWritersToolTag>AlterEgo</QuenorWritersToolTag></key>
        <value><ArrayOfString/></value></item></RelatedActors></Actor></ArrayOfActor></value></item></Actors></ActorLibrary>)");
    QuenorWritersToolActorLibrary::LoadLibrary();
    heroes->SetHero("a");
    EXPECT_EQ(heroes->GetHeroStatPoints("Speed"), 5);
    EXPECT_EQ(heroes->GetHeroStatPoints("Skill"), 0);
    EXPECT_THAT(heroes->GetAvailableHeroesForAction("Speed", 5), ElementsAre("a"));
    EXPECT_THAT(heroes->GetAvailableHeroesForAction("Speed", 0), ElementsAre("a", "b"));
    Tarnwick::NAS::StateAction action("THROW");
    std::string name;
    EXPECT_TRUE(heroes->CheckActionThreshold(action));
    EXPECT_FALSE(heroes->CheckIfHeroActionAvailable(action, name));
    EXPECT_EQ(name, "THROW");
    action.UseCategoryLevel = true, action.Category = "Speed", action.Level = 5;
    EXPECT_TRUE(heroes->CheckIfHeroActionAvailable(action, name));
    EXPECT_EQ(name, "Comet");
    action.Level = 6;
    EXPECT_FALSE(heroes->CheckIfHeroActionAvailable(action, name));

    heroes->SetHero("b");              // this hero has an alter ego, but the alter ego's id is missing
    auto series = std::make_shared<UserSeriesProfile>();
    series->Acts = {std::make_shared<UserIssueProfile>()};
    saves->SetActiveUserSeriesData(series);
    saves->SetActiveUserActData(series->Acts[0]);
    saves->ActiveUserActData()->IsPlayingAlterEgo = true;
    EXPECT_EQ(heroes->GetHeroTheatreID(), "b_Theatre_Rig");
}

TEST(Places, CurrentPlaceStaysIfAnUnknownPlaceIsSet) {
    TestGame game;
    auto places = game.add("<object name='Places'><LocationHandler/></object>")->get<LocationHandler>();
    EXPECT_EQ(places->CurrentMapSceneName(), "");
    EXPECT_TRUE(places->SetCurrentRegion("City", "Market", "winter"));
    EXPECT_TRUE(places->SetCurrentRegion("Park", "Pond", "NIGHT"));
    EXPECT_FALSE(places->SetCurrentRegion("Park", "Market", "Day"));
    EXPECT_FALSE(places->SetCurrentRegion("Moon", "Pond", "Day"));
    EXPECT_EQ(game.errors().size(), 2u);
    EXPECT_EQ(places->CurrentMapSceneName(), "Pond_Night");
    EXPECT_EQ(places->PreviousMapSceneName(), "Market_Winter");
    EXPECT_EQ(places->CurrentRegionID(), "Park");

    game.add("<object name='Tried'><LocationHandler TestRegion='Park' TestLocation='Pond' UseTestLocation='true'/></object>");
    EXPECT_EQ(LocationHandler::Get()->CurrentMapSceneName(), "Pond_Day");
}

// Each place must have scenes for exactly those times of day that its region lists.
TEST(Places, HaveScenesForTheTimesOfDayThatTheirRegionLists) {
    TestGame game;
    ASSERT_EQ(MapData::All().size(), 4u);
    for (auto& region : MapData::All())
        for (auto& place : region->MapLocations) {
            std::pair<bool, TimeOfDay> times[] = {
                {place.HasDayMap, TimeOfDay::Day}, {place.HasNightMap, TimeOfDay::Night}, {place.HasWinterMap, TimeOfDay::Winter}};
            for (auto& [isThere, time] : times)
                EXPECT_EQ(game.scenes.canLoad(place.GetSceneName(time)), isThere) << place.GetSceneName(time);
        }
}

}
