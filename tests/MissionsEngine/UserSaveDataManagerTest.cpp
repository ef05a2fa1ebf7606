#include "engine/core/Describe.h"
#include "engine/core/RecordXml.h"
#include "engine/system/Background.h"
#include "engine/system/Files.h"
#include "game/MissionsEngine/IMissions.h"
#include "game/MissionsEngine/Series.h"
#include "game/MissionsEngine/UserSaveDataManager.h"
#include "game/kernel/GameContextManager.h"
#include "game/kernel/IAnalytics.h"
#include "game/kernel/Manager.h"
#include "game/persistence/Serialization.h"
#include "tests/TestGame.h"
#include "tests/Trouble.h"

namespace {

using ::testing::ElementsAre;
using ::testing::HasSubstr;
using ::testing::Not;

const Guid Race = *Guid::of("0f8fad5b-d9cb-469f-a165-70867728950e"), Roam = *Guid::of("7c9e6679-7425-40de-944b-e07fc1f90ae7");

// Replaces the managers that UserSaveDataManager calls, and records the calls that the tests check.
struct Neighbours : Component, ITutorial, IHeroRegistry, IMissions, IAnalytics {
    bool isTutorial = false;
    bool IsOnboardingActive() const override { return isTutorial; }
    void SetHero(const std::string& hero) override { callLog.push_back("hero " + hero); }
    bool StartNewIssue(const Guid&, int issue, const std::string& hero, const Text& macGuffin) override {
        callLog.push_back("issue " + std::to_string(issue) + " " + hero + " " + macGuffin);
        UserSaveDataManager::Get()->ActiveUserActData()->IsActSaved = true;
        return true;
    }
    std::vector<std::shared_ptr<const HeroSettings>> GetAllHeroSetting() const override { return {}; }
    void SetScreenName(std::string_view, std::string_view) override {}
    void LogAnalyticsEvent(std::string_view event) override { callLog.emplace_back(event); }
    void LogAnalyticsEvent(std::string_view event, std::vector<AnalyticsParameter>) override { callLog.emplace_back(event); }
    DESCRIBED(Neighbours);
};
DESCRIBE(Neighbours, MEMBER(isTutorial))

struct StoryMode : Component, IGameContext {
    EnumName id;
    Routine OnEnterContextIEnu() override { co_return; }
    void OnUpdateContext() override {}
    Routine OnExitContextIEnu(EnumName) override { co_return; }
    EnumName GetContextId() const override { return id; }
    DESCRIBED(StoryMode);
};
DESCRIBE(StoryMode, MEMBER(id))

struct UserSaves : testing::Test {
    TestGame game;
    Ref<UserSaveDataManager> saves;
    void start() {
        callLog.clear();
        saves = game.add("<object name='Saves'><UserSaveDataManager/></object>")->get<UserSaveDataManager>();
    }
    void restart() { saves->object().destroyNow(); start(); }
    UserSaves() {
        SeriesCollection library;
        IssueCollection issues;
        SeriesIssue issue;
        issues.Issues[issue.UniqueID] = std::make_shared<const SeriesIssue>(issue);
        game.write("WritersTool/IssueData/IssueLibrary.xml", toXml(issues));
        for (auto& id : {Race, Roam}) {
            Series series;
            series.IssueID = {issue.UniqueID.str(), issue.UniqueID.str()};
            series.IsFreeRoam = id == Roam;
            library.Series[id] = std::make_shared<Series>(series);
        }
        game.write(std::string(SeriesCollection::DATA_PATH) + ".xml", toXml(library));
        game.add("<object name='Neighbours'><Neighbours/></object>");
        start();
    }
    static bool isThere(const char* file) { return Serialization::FileExists(std::string("UserSaveData/") + file); }
};

TEST_F(UserSaves, ANewPlayerHasNoFilesUntilTheFirstSave) {
    EXPECT_TRUE(saves->IsNewGame());
    saves->ContinueGame();
    EXPECT_TRUE(takeCallLog().empty());
    EXPECT_FALSE(isThere("GeneralSaveData.xml"));
    saves->Save();
    EXPECT_FALSE(isThere("IssueSaveData.xml")) << "no series was played";
    auto text = readFile(Serialization::AddFullPath("UserSaveData/GeneralSaveData.xml"));
    EXPECT_THAT(text, HasSubstr("<SaveData>\n\t<Slot>\n\t\t<PlayerProfile>\n\t\t\t<FirstTimePlay>true</FirstTimePlay>\n"));
    EXPECT_THAT(text,
        HasSubstr("\t\t\t<ActiveBioReadHeroID>tovira</ActiveBioReadHeroID>\n\t\t\t<hasUserCompletedNASTutorial>false</"
                  "hasUserCompletedNASTutorial>\n"));
    EXPECT_THAT(text, Not(HasSubstr("LastIssuePlayed")));
}

TEST_F(UserSaves, ProgressIsSavedSeparatelyForEachSeriesAndHero) {
    saves->CreateNewActProfile(Race, 2, "tovira");
    saves->LoadIssueData(Race, 2, "tovira");
    EXPECT_THAT(
        takeCallLog(), ElementsAre("Character_select", "Issue_select", "First_character_select", "First_issue_select", "Selected_Tovira"));
    saves->ActiveUserActData()->StoryPoint = 7;
    saves->ActiveUserActData()->IsActSaved = true;
    saves->CreateNewActProfile(Race, 0, "kestro");
    saves->ActiveProfile().CollectedTokens = 12;
    saves->Save();

    restart();
    EXPECT_EQ(saves->ActiveProfile().CollectedTokens, 12);
    ASSERT_EQ(saves->SeriesSaveData.size(), 1u);
    EXPECT_EQ(saves->GetIssueSaveData(Race)->size(), 2u);
    auto tovira = saves->GetIssueSaveDataForHero(Race, "tovira");
    ASSERT_EQ(tovira->Acts.size(), 3u);
    EXPECT_EQ(tovira->Acts[2]->StoryPoint, 7);
    EXPECT_TRUE(saves->IsActDataSaved(Race, 2, "tovira"));
    EXPECT_FALSE(saves->IsActDataSaved(Race, 0, "tovira"));
    EXPECT_FALSE(saves->IsActDataSaved(Race, 3, "tovira"));
    EXPECT_TRUE(saves->HasUserCompletedAct(Race, "kestro", 0));
    EXPECT_FALSE(saves->HasUserCompletedAct(Roam, "kestro", 0));
    EXPECT_TRUE(saves->CanPlayIssue(Race, "kestro", 0));
    EXPECT_FALSE(saves->CanPlayIssue(Race, "kestro", 1));

    saves->CreateNewActProfile(Race, 2, "tovira");
    EXPECT_EQ(tovira->Acts[2]->StoryPoint, 0) << "the act was started again from the beginning";
    EXPECT_THROW(saves->LoadIssueData(Roam, 0, "tovira"), std::out_of_range);
}

TEST_F(UserSaves, ContinueGameResumesTheStoryUntilItIsCompleted) {
    game.add("<object><GameContextManager StartingContext='FrontEnd'/><object name='FrontEnd'><StoryMode id='FrontEnd'/></object>"
        "<object><StoryMode id='Explore'/></object><object><StoryMode id='IntroPanels'/></object></object>");
    auto& profile = saves->ActiveProfile();
    profile.LastIssuePlayed = Race.str();
    profile.LastActPlayed = 1;
    profile.LastHeroPlayed = "quarrix";
    profile.MacGuffin = "bell";
    saves->ContinueGame();                 // must work although the act's progress was lost
    EXPECT_THAT(takeCallLog(),
        ElementsAre("Character_select", "Issue_select", "First_character_select", "First_issue_select", "Selected_Quarrix", "hero quarrix",
            "issue 1 quarrix bell"));
    game.frames(3);
    EXPECT_EQ(GameContextManager::Get()->CurrentContextId(), GameContextId::IntroPanels);

    saves->ActiveUserActData()->UnlockedTheatre.push_back("Issue1Intro");
    saves->ContinueGame();
    game.frames(3);
    EXPECT_EQ(GameContextManager::Get()->CurrentContextId(), GameContextId::Explore);

    saves->CompleteIssue();
    EXPECT_TRUE(saves->IsNewGame());
    EXPECT_FALSE(saves->ActiveUserActData()->IsActSaved);
    EXPECT_TRUE(saves->IsPreviousIssueFinished(Race, "quarrix", 2));
    EXPECT_FALSE(saves->IsPreviousIssueFinished(Race, "quarrix", 1));
    for (auto& series : {Roam.str(), Guid::random().str(), std::string("gone")}) {
        profile.LastIssuePlayed = series;
        EXPECT_TRUE(saves->IsNewGame()) << series;
    }
    profile.LastIssuePlayed = Race.str();
    EXPECT_FALSE(saves->IsNewGame());
    profile.LastActPlayed = 7;             // the story has no act 7, so there is nothing to continue
    EXPECT_TRUE(saves->IsNewGame());
}

TEST_F(UserSaves, NothingIsSavedWhileTheTutorialRuns) {
    saves->LoadDummyDataForOnboarding();
    saves->ActiveUserActData()->StoryPoint = 5;
    EXPECT_TRUE(saves->ActiveUserSeriesData()->Acts.empty());
    EXPECT_TRUE(isThere("IssueSaveData.xml"));
    background().finish();
    Serialization::DeleteDirectory("UserSaveData");
    saves->LoadDummyDataForOnboarding();
    EXPECT_FALSE(isThere("IssueSaveData.xml")) << "only the first call saves the file";

    auto neighbours = manager<ITutorial>();
    dynamic_cast<Neighbours*>(neighbours.get())->isTutorial = true;
    saves->ActiveProfile().CollectedTokens = 3;
    saves->Save();
    EXPECT_FALSE(isThere("GeneralSaveData.xml"));
    dynamic_cast<Neighbours*>(neighbours.get())->isTutorial = false;
    saves->Save();
    restart();
    EXPECT_EQ(saves->ActiveProfile().CollectedTokens, 3);
}

TEST_F(UserSaves, RemoveLastStoryIDRemovesOnlyTheEventThatWasMarkedForRemoval) {
    saves->CreateNewActProfile(Race, 0, "tovira");
    saves->ActiveUserActData()->ActiveUniqueEvents = {"a", "b"};
    saves->RemoveLastStoryID();
    saves->ListenForEventIDRemove("a");
    saves->RemoveLastStoryID();
    EXPECT_THAT(saves->ActiveUserActData()->ActiveUniqueEvents, ElementsAre("b"));
}

// There must be a usable profile, whatever the files contain.
TEST_F(UserSaves, DamagedSaveFilesLeaveAUsableProfile) {
    Serialization::WriteAllBytes("UserSaveData/GeneralSaveData.xml", "<SaveData><Slot>half a");
    std::string entry = "<UserSeriesProfile><HeroID>tovira</HeroID><SeriesID>" + Race.str()
        + "</SeriesID><ActiveAct>-5</ActiveAct><Acts><UserIssueProfile xsi:nil='true'/></Acts></UserSeriesProfile>";
    Serialization::WriteAllBytes("UserSaveData/IssueSaveData.xml",
        "<UserIssueProfiles xmlns:xsi='http://www.w3.org/2001/XMLSchema-instance'><profiles>" + entry + entry
            + "</profiles></UserIssueProfiles>");
    restart();
    EXPECT_TRUE(saves->ActiveProfile().FirstTimePlay);
    EXPECT_TRUE(isThere("GeneralSaveData.xml.damaged"));
    EXPECT_FALSE(saves->IsActDataSaved(Race, 0, "tovira"));
    saves->SetActiveUserSeriesData(saves->GetIssueSaveDataForHero(Race, "tovira"));
    EXPECT_EQ(saves->ActiveUserActData()->StoryPoint, 0);

    Serialization::WriteAllBytes("UserSaveData/GeneralSaveData.xml", "<SaveData><Slot/></SaveData>");
    restart();
    EXPECT_EQ(saves->ActiveProfile().ActiveBioReadHeroID, "tovira");
    EXPECT_THROW(saves->CreateNewActProfile(Race, 2000000000, "tovira"), std::out_of_range);
}

TEST_F(UserSaves, FailedSaveIsLoggedAndSucceedsLater) {
    saves->Save();
    background().finish();
    auto folder = Serialization::AddFullPath("UserSaveData");
    std::filesystem::rename(folder, folder.string() + ".old");
    std::ofstream(folder) << "a file where the folder should be";
    saves->ActiveProfile().CollectedTokens = 4;
    EXPECT_NO_THROW(saves->Save());
    EXPECT_THAT(game.errors(), ElementsAre(HasSubstr("saving UserSaveData/GeneralSaveData.xml")));
    std::filesystem::remove(folder);
    saves->Save();
    restart();
    EXPECT_EQ(saves->ActiveProfile().CollectedTokens, 4);
}

// When the player finishes an issue (one comic book of a story), two files are saved: the profile, and the file with all stories. If only
// the profile were written, the game would offer the finished issue again.
TEST_F(UserSaves, FinishedIssueIsSavedWholeOrNotAtAll) {
    saves->CreateNewActProfile(Race, 0, "tovira");
    saves->ActiveUserActData()->UnlockedTheatre.assign(2000, "Issue1Intro");
    saves->ActiveProfile().LastIssuePlayed = Race.str();
    saves->Save();
    saves->CreateNewActProfile(Race, 1, "tovira");
    saves->ActiveUserSeriesData()->ActiveAct = 1;
    std::optional<FullDisk> trouble(std::in_place, 16 * 1024);           // disk space for the profile, but not for the stories
    saves->CompleteIssue();
    auto finished = saves->ActiveUserSeriesData();
    restart();
    trouble.reset();
    EXPECT_EQ(saves->ActiveProfile().LastIssuePlayed, Race.str());
    saves->SetActiveUserSeriesData(finished);
    saves->ActiveProfile().LastIssuePlayed = "";
    saves->Save();
    restart();
    EXPECT_TRUE(saves->IsPreviousIssueFinished(Race, "tovira", 2));
    EXPECT_TRUE(saves->IsNewGame());
}

// The game is closed after the file with all stories was written, but before the profile was written. The issue must count as finished, and
// the button "Go on" must not start it again.
TEST_F(UserSaves, IssueCountsAsFinishedIfOnlyTheStoriesFileWasWritten) {
    auto file = Serialization::GetFullPath("UserSaveData/GeneralSaveData.xml");
    saves->CreateNewActProfile(Race, 0, "tovira");
    saves->LoadIssueData(Race, 0, "tovira");
    saves->ActiveUserActData()->IsActSaved = true;
    auto& profile = saves->ActiveProfile();
    profile.LastIssuePlayed = Race.str();
    profile.LastHeroPlayed = "tovira";
    profile.LastActPlayed = 0;
    saves->Save();
    auto before = readFile(file);
    restart();
    EXPECT_FALSE(saves->IsNewGame());
    saves->LoadIssueData(Race, 0, "tovira");
    saves->CompleteIssue();
    replaceFile(file, before);
    restart();
    EXPECT_TRUE(saves->IsPreviousIssueFinished(Race, "tovira", 1));
    EXPECT_TRUE(saves->IsNewGame());
}

}
