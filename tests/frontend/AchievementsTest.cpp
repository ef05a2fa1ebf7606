#include "game/frontend/achievements/AchievementManager.h"
#include "engine/screen/Label.h"
#include "engine/sound/Sound.h"
#include "game/nas/RoomObjects.h"
#include "game/nas/data/NASObjectDataHandler.h"
#include "game/ui/UITweens.h"
#include "tests/TestGame.h"
#include <gtest/gtest.h>
#include <pugixml.hpp>

using namespace Achievements;
using ::testing::ElementsAre;
using ::testing::HasSubstr;

namespace {

struct AchievementsTest : ::testing::Test {
    TestGame game;
    void write(const std::string& list) { game.write("Achievements/Achievements.xml", "<Achievements>" + list + "</Achievements>"); }
    void start() {
        if (auto old = game.scenes.find("Achievements")) old->destroyNow();
        game.add(R"(<object name="Achievements"><AchievementManager AchievementPopup="Screen/AchievementPopup"/>
          <object name="Screen"><Canvas/><template from="Prefabs/UI/Popups/AchievementPopup"/></object></object>)");
        game.step(0);
    }
    void SetUp() override {
        write(R"(<Achievement UniqueID="A" GroupID="G" Name="First" TotalProgress="1"/><Achievement UniqueID="B" GroupID="G" TotalProgress="3"/>
          <Achievement UniqueID="C" GroupID="Other" Name="Third" TotalProgress="2"/>)");
        start();
    }
    static AchievementManager& all() { return *AchievementManager::Get(); }
    static std::vector<int> progress() {
        std::vector<int> counts;
        for (auto& id : all().AchievementIds()) counts.push_back(all().GetAchievementCurrentProgress(id));
        return counts;
    }
    std::string shown() {
        auto root = game.scenes.find("Achievements")->find("Screen/AchievementPopup/Root");
        return root->isActive() ? root->find("Name")->get<Label>()->text : "";
    }
    static auto saved() { return Serialization::ReadFileFromXML<AchievementSaveDataHolder>(AchievementManager::FILEPATH).Achievements; }
};

TEST_F(AchievementsTest, ProgressCountsForAllAchievementsOfAGroupAndIsSaved) {
    EXPECT_EQ(saved().size(), 3u) << "saved at the first start";
    all().MakeProgress("A", 2);
    EXPECT_THAT(progress(), ElementsAre(2, 2, 0));
    EXPECT_TRUE(all().IsAchievementUnlocked("A"));
    EXPECT_FALSE(all().IsAchievementUnlocked("B"));
    EXPECT_TRUE(all().HasNewAchievements());
    start();
    EXPECT_THAT(progress(), ElementsAre(2, 2, 0));
    all().SetAchievementsToSeen();
    EXPECT_FALSE(saved().front().IsNew);
    all().MakeProgress("A", 1);
    EXPECT_FALSE(all().IsAchievementNew("A")) << "the player has already seen it";
    EXPECT_TRUE(all().IsAchievementUnlocked("B"));
    EXPECT_TRUE(all().IsAchievementNew("B")) << "progress for any achievement of the group counts";
}

TEST_F(AchievementsTest, PopupsAppearOneAfterTheOtherAndOnlyOnce) {
    auto question = game.add(R"(<object><UIPopupBase Root="Root"/><object name="Root"/></object>)")->get<UIPopupBase>();
    question->Show();
    all().MakeProgress("C", 2);
    all().MakeProgress("A", 1);
    all().MakeProgress("C", 1);
    game.run(0.1);
    EXPECT_EQ(shown(), "Third") << "the notice covers no question, so it needn't wait";
    game.run(5.3);
    auto popup = game.scenes.find("Achievements")->find("Screen/AchievementPopup");
    EXPECT_EQ(popup->get<UITween2DPositionFromTo>()->To.x, popup->transform.position().x) << "time to read five words aloud";
    game.run(0.4);
    EXPECT_EQ(shown(), "Third");
    game.run(0.4);
    EXPECT_EQ(shown(), "First");
    game.run(6.1);
    EXPECT_EQ(shown(), "");
}

// On tablets, people in comics stand where the notice appears.
TEST_F(AchievementsTest, NoticeIsSmallInFrontOfAFigure) {
    auto page = game.add(R"(<object><Canvas/>
      <object name="Pim" at="right" position="-600 -300" size="300 600"><Puppet figure="pim"/></object></object>)");
    auto figure = page->find("Pim");
    auto notice = game.scenes.find("Achievements")->find("Screen/AchievementPopup/Root");
    all().MakeProgress("A", 1);
    game.run(1);
    EXPECT_TRUE(notice->find("Name")->isActive());
    figure->transform.setPosition(Vector2{-20, -300});
    game.run(1);
    EXPECT_FALSE(notice->find("Name")->isActive());
    EXPECT_LT(notice->transform.rectangle().size.y, 160);
    figure->destroyNow();
    game.run(5);
    all().MakeProgress("C", 2);
    game.run(1);
    EXPECT_TRUE(notice->find("Name")->isActive()) << "the next notice is whole again";
}

// Prizes are often won together with an encounter, which has its own fanfare.
TEST_F(AchievementsTest, NoticesAreSilentDuringAFanfare) {
    game.load("03_Audio");
    auto sound = [&](const char* name) { return game.scenes.find("Audio")->find(std::string("Effects/") + name)->get<Sound>(); };
    sound("EventSuccess")->play();
    all().MakeProgress("A", 1);
    game.run(6.1);
    EXPECT_FALSE(sound("AchievementUnlock")->isPlaying());
    sound("HF_Ombrak")->play();                // a long sound that isn't a fanfare
    all().MakeProgress("C", 2);
    game.run(0.2);
    EXPECT_EQ(shown(), "Third");
    EXPECT_TRUE(sound("AchievementUnlock")->isPlaying());
}

TEST_F(AchievementsTest, MistakeInTheAchievementListDoesNotLoseProgress) {
    all().MakeProgress("C", 1);
    write(R"(<Achievement UniqueID="C"/><Achievement UniqueID="C"/>)");
    start();
    all().MakeProgress("C", 1);
    all().SetAchievementsToSeen();
    EXPECT_EQ(saved().size(), 3u);
    EXPECT_EQ(saved().back().CurrentProgress, 1);
    EXPECT_THAT(game.errors(), ::testing::Contains(HasSubstr("two achievements 'C'")));
}

TEST(AchievementList, AllAchievementsHaveAGroupAndAnIcon) {
    TestGame game;
    game.add(R"(<object><AchievementManager AchievementPopup="AchievementPopup"/><template from="Prefabs/UI/Popups/AchievementPopup"/></object>)");
    auto all = AchievementManager::Get();
    EXPECT_EQ(all->AchievementScriptablesAmount(), 29);
    for (auto& id : all->AchievementIds()) {
        EXPECT_NE(all->GetAchievementGroupID(id), "") << id;
        EXPECT_TRUE(engine::hasResource(all->GetAchievementIconPath(id), ".drawing")) << id;
    }
    EXPECT_TRUE(all->GetAchievementByID(AchievementIDS::USE_ALLITERATION_10));
}

TEST(RoomAchievements, ReferToExistingObjectsAndStates) {
    TestGame game;
    std::string scene;
    ASSERT_TRUE(readResource("scenes/NAS_Main", ".xml", scene));
    pugi::xml_document document;
    document.load_string(scene.c_str());
    Tarnwick::NAS::NASObjectDataHandler::LoadGenericObjects();
    for (auto& found : document.select_nodes("//NASAchievementInterpreter/Achievements/*")) {
        std::string thing = found.node().attribute("GenericObjectID").value(), state = found.node().attribute("State").value();
        auto known = Tarnwick::NAS::NASObjectDataHandler::GetGenericObjectByID(thing);
        EXPECT_TRUE(known && known->GetState(state)) << thing << " " << state;
    }
}

}
