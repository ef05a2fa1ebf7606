// Tests which stories the front end offers and suggests, and how it starts them.
#include "engine/core/Describe.h"
#include "engine/core/RecordXml.h"
#include "engine/screen/Image.h"
#include "engine/screen/Puppet.h"
#include "engine/system/Preferences.h"
#include "game/MissionsEngine/UserSaveDataManager.h"
#include "game/MissionsEngine/Play/MissionController.h"
#include "game/content/ResourceContainer.h"
#include "game/frontend/story/IssueSelectLayout.h"
#include "game/frontend/story/StoryStart.h"
#include "game/kernel/GameContextManager.h"
#include "game/kernel/IAnalytics.h"
#include "game/nas/ui/CharactersThatCanPopUp.h"
#include "tests/frontend/FrontEndGame.h"

namespace {

using ::testing::ElementsAre;
using ::testing::IsEmpty;
using ::testing::SizeIs;

// Replaces the missions and the analytics, and logs which acts are started.
struct StoryStartLog : Component, IMissions, IAnalytics {
    bool StartNewIssue(const Guid&, int issue, const std::string& hero, const Text& macGuffin) override {
        callLog.push_back("act " + std::to_string(issue) + ", " + hero + ", " + (macGuffin.empty() ? "no object" : macGuffin.str()));
        return true;
    }
    void SetScreenName(std::string_view, std::string_view) override {}
    void LogAnalyticsEvent(std::string_view event) override { if (event.starts_with("Issues_")) callLog.emplace_back(event); }
    void LogAnalyticsEvent(std::string_view, std::vector<AnalyticsParameter>) override {}
    DESCRIBED(StoryStartLog);
};
DESCRIBE(StoryStartLog)

struct City : Component, IGameContext {
    Routine OnEnterContextIEnu() override { co_await nextFrame(); }
    Routine OnExitContextIEnu(EnumName) override { co_await nextFrame(); }
    EnumName GetContextId() const override { return GameContextId::Explore; }
    DESCRIBED(City);
};
DESCRIBE(City)

struct Stories : ::testing::Test {
    TestGame game;
    Guid shoe, bus;

    Stories() {
        game.write("scenes/Stories.xml",
            "<scene><object name='Modes'><GameContextManager/><IntroPanelContext ContextId='IntroPanels'/><City/></object><object "
            "name='Saves'><UserSaveDataManager/><HeroSettingsManager/></object>"
            "<object name='StoryStartLog'><StoryStartLog/></object></scene>");
        game.load("Stories");
        shoe = ResourceContainer::GetSeriesByName("The Very Big Left Shoe")->UniqueID;
        bus = ResourceContainer::GetSeriesByName("The Bus That Could Not Stop")->UniqueID;
    }
    std::vector<std::string> start(const Guid& series, int act) {
        callLog.clear();
        StartStoryAfresh(series, act, "lumira");
        return takeCallLog();
    }
};

TEST_F(Stories, NextActIsAboutTheSameObjectAsTheActBefore) {
    EXPECT_TRUE(IsNew(**SeriesCollection::Library()->Series.find(shoe)));
    EXPECT_THAT(start(shoe, 0), ElementsAre("Issues_Total_Started", "act 0, lumira, no object"));
    auto& played = UserSaveDataManager::Get()->ActiveProfile().PlayedIssues;
    played.at(0).MacGuffin = "LEFT_SHOE";
    // As if the player had played another story in between, which is about a bell.
    UserSaveDataManager::Get()->ActiveProfile().MacGuffin = "BUS_BELL";
    EXPECT_THAT(start(shoe, 0), ElementsAre("Issues_Total_Continued", "act 0, lumira, no object"));
    EXPECT_THAT(start(shoe, 1), ElementsAre("Issues_Total_Started", "act 1, lumira, LEFT_SHOE"));
    EXPECT_THAT(start(bus, 2), ElementsAre("Issues_Total_Started", "act 2, lumira, no object"));

    ASSERT_THAT(played, SizeIs(2));
    EXPECT_THAT(played[0].ActsPlayed, ElementsAre(0, 1));
}

TEST_F(Stories, SuggestedActContinuesTheStoryThatWasPlayedLast) {
    auto saves = UserSaveDataManager::Get();
    auto play = [&](const Guid& series, int act, const char* hero) {
        StartStoryAfresh(series, act, hero);
        saves->ActiveUserActData()->IsActSaved = true;
        saves->ActiveProfile().LastActPlayed = act;
        saves->ActiveProfile().LastHeroPlayed = hero;
    };
    play(shoe, 0, "lumira");
    saves->CompleteIssue();
    play(bus, 2, "lumira");
    saves->ActiveUserActData()->StoryPoint = 4;
    play(bus, 0, "quarrix");
    play(shoe, 1, "lumira");
    saves->CompleteIssue();
    auto suggested = SuggestedPart();
    ASSERT_TRUE(suggested);
    EXPECT_TRUE(suggested->series == shoe && suggested->act == 2 && suggested->hero == "lumira");

    play(bus, 1, "lumira");
    saves->CompleteIssue();
    suggested = SuggestedPart();
    ASSERT_TRUE(suggested);
    EXPECT_TRUE(suggested->series == bus && suggested->act == 2);
    StartStory(suggested->series, suggested->act, suggested->hero);
    EXPECT_EQ(saves->ActiveUserActData()->StoryPoint, 4) << "this act was started before, so its progress is kept";
    saves->CompleteIssue();
    suggested = SuggestedPart();
    ASSERT_TRUE(suggested) << "lumira has finished this story, but quarrix has an unfinished act";
    EXPECT_TRUE(suggested->series == bus && suggested->act == 0 && suggested->hero == "quarrix");
    EXPECT_TRUE(HasUnfinishedPart("quarrix"));
    EXPECT_FALSE(HasUnfinishedPart("lumira"));

    for (int act : {0, 2}) {
        play(bus, act, "quarrix");
        saves->CompleteIssue();
    }
    suggested = SuggestedPart();
    ASSERT_TRUE(suggested) << "no act is unfinished, but lumira's other story has a third act";
    EXPECT_TRUE(suggested->series == shoe && suggested->act == 2 && suggested->hero == "lumira");
    play(shoe, 2, "lumira");
    saves->CompleteIssue();
    EXPECT_FALSE(SuggestedPart()) << "all stories that were started are finished";
}

// This test has no theater, so the comic can't be shown.
TEST_F(Stories, StoryStartsInTheStreetIfItsComicCannotBeShown) {
    for (int act : {0, 7}) {                   // act 7 doesn't exist, so it has no comic either
        StartStoryAfresh(shoe, act, "lumira");
        game.run(0.5);
        EXPECT_EQ(GameContextManager::Get()->CurrentContextId(), GameContextId::Explore);
        EXPECT_THAT(UserSaveDataManager::Get()->ActiveUserActData()->UnlockedTheatre, ElementsAre("Issue1Intro"));
    }
}

TEST(InternalActs, AreShownInDevelopmentBuildsOnly) {
    for (auto build : {Build::Development, Build::Release}) {
        TestGame game(build);
        SeriesIssue open, draft;
        open.Availability = draft.Availability = Availability::Available;
        open.IsInternal = false;
        draft.IssueNumber = 1;
        IssueCollection issues;
        for (auto* act : {&open, &draft}) issues.Issues[act->UniqueID] = std::make_shared<const SeriesIssue>(*act);
        game.write("scenes/Saves.xml", "<scene><object><UserSaveDataManager/></object></scene>");
        game.write("WritersTool/IssueData/IssueLibrary.xml", toXml(issues));
        Series begun, unfinished;
        begun.IssueID = {open.UniqueID.str(), draft.UniqueID.str()};
        unfinished.IssueID = {draft.UniqueID.str()};
        bool isDevelopment = build == Build::Development;
        game.load("Saves");
        EXPECT_THAT(ShownActs(begun), SizeIs(isDevelopment ? 2 : 1));
        EXPECT_TRUE(IsNew(begun));
        for (int act = 0; act < int(ShownActs(begun).size()); ++act) {
            EXPECT_TRUE(IsNew(begun)) << "a series is new until all its acts were started";
            Tarnwick::MissionSystem::MissionController::NoteAsPlayed(begun.UniqueID, act);
        }
        EXPECT_FALSE(IsNew(begun));
        EXPECT_THAT(ShownActs(unfinished), SizeIs(isDevelopment ? 1 : 0));
        EXPECT_EQ(IsNew(unfinished), isDevelopment);
    }
}

TEST_F(Stories, AreOrderedByTheLayoutFile) {
    using namespace FrontEndIssueScreen::Data;
    FrontEndIssueSelectLayOut layout;
    std::string text = R"(<FrontEndIssueSelectLayOut xmlns:xsi="http://www.w3.org/2001/XMLSchema-instance"><CurrentLayoutSlots>
      <LayOutSlotBase xsi:type="TutorialIssueLayOutSlot"><HeaderText>First steps</HeaderText></LayOutSlotBase>
      <LayOutSlotBase xsi:type="FreeRoamIssueLayOutSlot"/>
      <LayOutSlotBase xsi:type="MultiIssueSeriesLayOutSlot"><HeaderText>Snow in July</HeaderText></LayOutSlotBase>
      </CurrentLayoutSlots></FrontEndIssueSelectLayOut>)";
    fromXml(type_of<FrontEndIssueSelectLayOut>(), &layout, text);
    auto shelf = ArrangeShelf(layout, "tovira");
    auto all = SeriesCollection::Library()->GetIssueIdsWhereHeroAvailable("tovira").size();
    ASSERT_EQ(shelf.size(), all + 1) << "series without a slot are added at the end";
    EXPECT_EQ(shelf[0].words, "First steps");
    EXPECT_TRUE(shelf[1].series->IsFreeRoam);
    EXPECT_EQ(shelf[2].series->Title, "Snow in July");
    EXPECT_EQ(shelf[3].series->Title, "The Very Big Left Shoe");
    EXPECT_THAT(ArrangeShelf(layout, "nobody"), IsEmpty());
    for (auto type : valuesOf<LayOutSlotType>()) EXPECT_EQ(LayOutSlotAbstractFactory::CreateSlot(type)->GetLayOutSlotType(), type);
}

TEST(HeroPictures, ReplaceTheHerosFigure) {
    TestGame game;
    game.write("Data/Hero/quarrix.xml", "<HeroSettings HeroID='quarrix' CharacterPopUpSlot='UI/Icons/Star'/>");
    game.add("<object><HeroSettingsManager/></object>");
    auto popup = game.add("<template from='Prefabs/UI/NAS/AvailableForCharacters'/>")->findBelow<Tarnwick::NAS::CharactersThatCanPopUp>();
    popup->SetUpCharactersList({"quarrix", "tovira"});
    auto heroes = popup->object().find("Root/Sheet/Heroes");
    std::vector<bool> areFigures;
    for (auto& figure : heroes->findAllBelow<Puppet>(Find::All)) areFigures.push_back(figure->isEnabled());
    EXPECT_THAT(areFigures, ElementsAre(false, true));
    auto picture = heroes->child(0).find("Figure")->get<engine::Image>();
    ASSERT_TRUE(picture);
    EXPECT_TRUE(picture->drawing);
}

TEST(LandingPage, HeroRunsInAndThenTakesThePoseThatWasChosenAtTheMirror) {
    FrontEndGame front;
    preferences().set("MirrorPose", std::string("Bow"));
    front.completeTutorials();
    front.open();
    LoadedFrontEnd()->ShowScreen(FrontEndUIViewScreens::FrontEndLandingScreen);
    front.game.run(1.3);                       // the heroes come after a second
    auto hero = LoadedFrontEnd()->GetActiveScreen()->object().findBelow<Puppet>();
    ASSERT_TRUE(hero);
    EXPECT_EQ(hero->pose, "Run");
    front.game.run(1);
    EXPECT_EQ(hero->pose, "Bow");
}

}
