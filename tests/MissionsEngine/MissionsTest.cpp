// Tests stories in the street, from their first event to their end: which events the map shows, what is saved, and that nothing is lost or
// repeated, whenever the game is closed.
#include "engine/core/Describe.h"
#include "game/MissionsEngine/Play/EventDeck.h"
#include "game/audio/AudioController.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/content/ResourceContainer.h"
#include "game/content/SavedComics.h"
#include "game/frontend/achievements/AchievementManager.h"
#include "game/frontend/story/StoryStart.h"
#include "game/services/analytics/AnalyticsManager.h"
#include "game/ui/VelmoUIManager.h"
#include "game/world/ExploreContext.h"
#include "tests/InParts.h"
#include "tests/MissionsEngine/PlayedStory.h"
#include "tests/WildHands.h"
#include <random>
#include <set>

using Tarnwick::MissionSystem::FindEvent;
using enum EventExitResult;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::IsSupersetOf;
using testing::SizeIs;

namespace {

const Guid Tale = Guid::of("11111111-1111-4111-8111-111111111111").value();

std::string event(const std::string& id, const std::string& type, const std::string& place, const std::string& more) {
    return "<EventData ID='" + id + "' MissionEventType='" + type + "' EventMarker='Marker' EventSpawnLocations='" + place + "' " + more
        + "/>";
}

// Returns the files of a story with one act in High Street. `act`: XML elements that are added to the act's record. `events`: further event
// files; keys: their ids. The story always has the events G_1 to G_4, A_1 and S_1, but `events` can replace them.
std::map<std::string, std::string> tale(const std::string& act, std::map<std::string, std::string> events = {}) {
    std::string issue = "<SeriesIssue><UniqueID>22222222-2222-4222-8222-222222222222</UniqueID><MapTime>Day</MapTime><MapRegionID>City</"
                        "MapRegionID><MapLocationID>HighStreet</MapLocationID>"
                        "<GeneralEvents><item><key><string>G_1</string></key><value><boolean>true</boolean></value></"
                        "item><item><key><string>G_2</string></key><value><boolean>true</boolean></value></item>"
                        "<item><key><string>G_3</string></key><value><boolean>true</boolean></value></item><item><key><string>G_4</"
                        "string></key><value><boolean>true</boolean></value></item></GeneralEvents>"
                        "<NumGeneralEvents>3</NumGeneralEvents>"
        + act + "</SeriesIssue>";
    std::map<std::string, std::string> files{
        {"WritersTool/SeriesData/SeriesLibrary.xml",
            "<SeriesCollection><Series><item><key><guid>" + Tale.str() + "</guid></key><value><Series><UniqueID>" + Tale.str()
                + "</UniqueID><Title>Tale</Title><IssueID><string>22222222-2222-4222-8222-222222222222</string></IssueID></Series></"
                  "value></item></Series></SeriesCollection>"},
        {"WritersTool/IssueData/IssueLibrary.xml",
            "<IssueCollection><Issues><item><key><guid>22222222-2222-4222-8222-222222222222</guid></key><value>" + issue
                + "</value></item></Issues></IssueCollection>"}};
    std::map<std::string, std::string> all{
        {"G_1", event("G_1", "General", "Street, Alley, Crossroads", "EventEndState='RespawnAnotherEvent'")},
        {"G_2", event("G_2", "General", "Street, Alley, Crossroads", "EventEndState='RespawnAnotherEvent'")},
        {"G_3", event("G_3", "General", "Street, Alley, Crossroads", "EventEndState='RespawnAnotherEvent'")},
        {"G_4", event("G_4", "General", "Street, Alley, Crossroads", "EventEndState='RespawnAnotherEvent'")},
        {"A_1", event("A_1", "AlterEgo", "AlterEgo", "EventEndState='Remove' EventSequenceFinished='true'")},
        {"S_1", event("S_1", "StoryBeat", "Story", "EventEndState='RespawnOnFail'")}};
    for (auto& [id, text] : events) all[id] = text;
    for (auto& [id, text] : all) files["SerialisedData/EventData/" + id + ".xml"] = text;
    return files;
}

constexpr auto wholeAct = "<StoryPoints>6</StoryPoints><AlterEgoEventStoryPoint>4</"
                          "AlterEgoEventStoryPoint><StoryTriggerThreshhold>SpawnStoryEvent</StoryTriggerThreshhold>"
                          "<StoryEvents><string>S_1</string></StoryEvents><AlterEgoEvents><IssueAlterEgoEvent><HeroID>lumira</"
                          "HeroID><AlterEgoEvent>A_1</AlterEgoEvent></IssueAlterEgoEvent></AlterEgoEvents>";

// Kills and restarts the game twice, and expects the same events and points on the map as before.
void expectSameAfterKill(PlayedStory& story, const std::string& when) {
    SCOPED_TRACE(when);
    auto shown = story.onMap();
    auto points = story.act().StoryPoint;
    bool isAlterEgo = story.missions()->IsAlterEgo();
    story.killAndContinue();
    EXPECT_EQ(story.onMap(), shown);
    EXPECT_EQ(story.act().StoryPoint, points);
    EXPECT_EQ(story.missions()->IsAlterEgo(), isAlterEgo);
    story.killAndContinue();
    EXPECT_EQ(story.onMap(), shown);
    EXPECT_THAT(story.game->errors(), IsEmpty());
}

}

TEST(Missions, ActContinuesAfterTheGameIsKilledAtAnyStage) {
    PlayedStory story(tale(wholeAct));
    story.begin(Tale, 0, "lumira");
    EXPECT_THAT(story.onMap(), SizeIs(3));
    expectSameAfterKill(story, "at the beginning");
    story.play(story.onMap().front(), Fail, 0);
    EXPECT_THAT(story.onMap(), SizeIs(3));
    story.play(story.onMap().front(), QuitEarly, 0);
    story.play(story.onMap().front(), Success, 3);
    EXPECT_EQ(story.act().StoryPoint, 3);
    expectSameAfterKill(story, "while points are collected");
    story.play(story.onMap().front(), Success, 3);
    EXPECT_EQ(story.act().StoryPoint, 4);      // not 6: at 4 points, the alter ego's event appears, and further points are lost
    EXPECT_THAT(story.onMap(), SizeIs(4));
    EXPECT_EQ(story.onMap().front(), "A_1");
    auto general = story.onMap();
    general.erase(general.begin());
    expectSameAfterKill(story, "when the alter ego's event is on the map");

    story.start("A_1");
    EXPECT_THAT(story.onMap(), ElementsAre("A_1"));
    EXPECT_TRUE(story.missions()->IsAlterEgo());
    expectSameAfterKill(story, "in the alter ego's event");
    story.play("A_1", QuitEarly, 0);
    expectSameAfterKill(story, "after leaving the alter ego's event");
    story.play("A_1", Success, 2);
    EXPECT_EQ(story.act().StoryPoint, 2);
    EXPECT_FALSE(story.missions()->IsAlterEgo());
    EXPECT_EQ(story.onMap(), general);
    expectSameAfterKill(story, "after winning the alter ego's event");

    story.play(story.onMap().front(), Success, 3);
    story.play(story.onMap().front(), Success, 3);
    EXPECT_THAT(story.onMap(), SizeIs(4));
    EXPECT_EQ(story.onMap().back(), "S_1");
    expectSameAfterKill(story, "when the story event is on the map");
    story.start("S_1");
    EXPECT_THAT(story.onMap(), ElementsAre("S_1"));
    expectSameAfterKill(story, "in the story event");
    story.play("S_1", Fail, 0);
    EXPECT_THAT(story.onMap(), SizeIs(4));
    expectSameAfterKill(story, "after losing the story event");
    story.play("S_1", Success, 3);
    EXPECT_TRUE(story.act().IsActCompleted);
    EXPECT_TRUE(story.isIn(GameContextId::StoryBeatOutro));
    story.killAndContinue();                   // killed before the final comic was shown
    EXPECT_TRUE(story.isIn(GameContextId::StoryBeatOutro));
    EXPECT_TRUE(story.act().IsActCompleted);
}

TEST(Missions, VisitToTheFrontEndKeepsTheEventsOnTheMap) {
    PlayedStory story(tale(wholeAct));
    story.begin(Tale, 0, "lumira");
    for (int i = 0; i < 2; ++i) story.play(story.onMap().front(), Success, 3);
    auto shown = story.onMap();
    for (int i = 0; i < 3; ++i) {
        story.missions()->ClearMission();
        story.enter(GameContextId::FrontEnd);
        UserSaveDataManager::Get()->ContinueGame();
        story.enter(GameContextId::Explore);
        EXPECT_EQ(story.onMap(), shown);
    }
}

TEST(Missions, StoryCanBeContinuedAfterWalkingInTheCityWithoutAStory) {
    PlayedStory story;
    Guid tale, walk;
    for (auto& [id, series] : SeriesCollection::Library()->Series) (series->IsFreeRoam ? walk : tale) = id;
    auto begin = [&](const Guid& series, const char* hero) {
        StartStoryAfresh(series, 0, hero);
        story.enter(GameContextId::Explore);
    };
    begin(tale, "lumira");
    auto shown = story.onMap();
    auto object = story.missions()->MacGuffinId();
    story.missions()->ClearMission();
    story.enter(GameContextId::FrontEnd);
    begin(walk, "tovira");
    story.killAndContinue();
    EXPECT_TRUE(UserSaveDataManager::Get()->IsNewGame()) << "a free walk can't be continued";
    auto waiting = SuggestedPart();
    ASSERT_TRUE(waiting) << "no story is suggested";
    StartStory(waiting->series, waiting->act, waiting->hero);
    story.enter(GameContextId::Explore);
    EXPECT_EQ(story.onMap(), shown);
    EXPECT_EQ(story.missions()->MacGuffinId(), object);
    EXPECT_EQ(story.missions()->ActiveHeroId(), "lumira");
}

TEST(Missions, StoryEventFollowsDirectlyIfTheHeroHasNoAlterEgoEvent) {
    PlayedStory story(tale(wholeAct));
    story.begin(Tale, 0, "tovira");
    for (int i = 0; i < 2; ++i) story.play(story.onMap().front(), Success, 3);
    EXPECT_EQ(story.act().StoryPoint, 6);
    EXPECT_EQ(story.onMap().back(), "S_1");
}

// If this event were shown on the map, it would stay there for ever, because nobody could win it.
TEST(Missions, EventIsSkippedIfItsRoomDoesNotExist) {
    PlayedStory story(tale(wholeAct,
        {{"A_1", event("A_1", "AlterEgo", "AlterEgo", "SceneName='Gone'")},
            {"S_1", event("S_1", "StoryBeat", "Story", "SceneName='Gone'")}}));
    story.begin(Tale, 0, "lumira");
    for (int i = 0; i < 4; ++i) story.play(story.onMap().front(), Success, 3);
    EXPECT_TRUE(story.act().IsActCompleted);
    EXPECT_TRUE(story.isIn(GameContextId::StoryBeatOutro));
}

TEST(Missions, EventMusicStopsWhenTheEventEnds) {
    PlayedStory story(tale(""));
    story.game->load("03_Audio");
    story.begin(Tale, 0, "lumira");
    story.start(story.onMap().front());
    GameAudio()->StartLayeredMusic(EventClass::Rescue);
    story.finish(QuitEarly, 0);
    auto audio = AudioController::Get();
    EXPECT_FALSE(audio->object().find("Layers/Encounter")->get<Sound>()->isPlaying());
    auto music = audio->CurrentMusic();
    EXPECT_EQ(music->object().name, "TraversalMusic");
    EXPECT_EQ(music->clip->name, "MapOverrideMusic/HighStreet");
    story.game->run(2);
    ExploreContext::PlayMusic();
    EXPECT_GT(music->position(), 1.5f) << "the street's music must continue instead of restarting";
}

TEST(Missions, SideStoryEventAppearsOnlyOnce) {
    PlayedStory story(tale("<StoryPoints>9</StoryPoints><SubStoryEvents><IssueSubStoryEvent><SubStoryEvent>N_1</"
                           "SubStoryEvent><UnlockThreshold>3</UnlockThreshold></IssueSubStoryEvent></SubStoryEvents>",
        {{"N_1", event("N_1", "General", "Rooftops", "EventEndState='Remove'")}}));
    story.begin(Tale, 0, "lumira");
    EXPECT_THAT(story.onMap(), SizeIs(3));
    story.play(story.onMap().front(), Success, 3);
    EXPECT_THAT(story.onMap(), SizeIs(4));
    expectSameAfterKill(story, "while the side story is on the map");
    story.play("N_1", Success, 1);
    EXPECT_THAT(story.onMap(), SizeIs(3));
    expectSameAfterKill(story, "after the side story");
}

// Most rooms save their result as soon as the player has won. It must count even if the game is closed before the room's
// comic has ended.
TEST(Missions, SavedEventResultCountsEvenIfTheGameIsKilledBeforeTheRoomCloses) {
    PlayedStory story(tale(wholeAct));
    story.begin(Tale, 0, "lumira");
    auto first = story.onMap().front();
    story.start(first);
    story.missions()->SaveActiveEventResult(Success, 3);
    story.game->run(1);
    EXPECT_TRUE(story.isIn(GameContextId::NASVersion01));
    story.finish(Success, 3);
    EXPECT_EQ(story.act().StoryPoint, 3);
    EXPECT_TRUE(story.isIn(GameContextId::Explore));

    for (auto& id : {story.onMap().front(), std::string("A_1")}) {
        story.start(id);
        story.missions()->SaveActiveEventResult(Success, 1);
        story.killAndContinue();
    }
    EXPECT_TRUE(story.act().AlterEgoEvenCompleted);
    for (int i = 0; i < 2; ++i) story.play(story.onMap().front(), Success, 3);
    story.start("S_1");
    story.missions()->SaveActiveEventResult(Success, 3);
    story.game->run(1);
    EXPECT_TRUE(story.isIn(GameContextId::NASVersion01)) << "the final comic must wait until the room closes";
    story.finish(Success, 3);
    EXPECT_TRUE(story.isIn(GameContextId::StoryBeatOutro));
}

TEST(Missions, OnlyWonEventsCountForPrizes) {
    PlayedStory story(tale(wholeAct));
    story.begin(Tale, 0, "lumira");
    auto prizes = Achievements::AchievementManager::Get();
    prizes->Initialise();
    auto counted = [&] { return prizes->GetAchievementCurrentProgress(AchievementIDS::COMPLETED_50_EVENTS); };
    story.play(story.onMap().front(), Fail, 0);
    EXPECT_EQ(counted(), 0);
    story.play(story.onMap().front(), Success, 3);
    EXPECT_EQ(counted(), 1);
}

TEST(Missions, EventIsStartedAndCompletedOnlyOnce) {
    PlayedStory story(tale(wholeAct));
    story.begin(Tale, 0, "lumira");
    auto missions = story.missions();
    missions->SetActiveEvent("G_1_99");        // this event doesn't exist, so the call has no effect
    missions->StartActiveEvent();
    EXPECT_FALSE(missions->IsPlayingEvent());
    auto id = story.onMap().front();
    missions->SetActiveEvent(missions->EventController().InstanceOf(id));
    missions->StartActiveEvent();
    missions->ClearActiveEvent();              // has no effect, because the event has already started
    missions->StartActiveEvent();
    story.game->frames(10);
    EXPECT_EQ(missions->ActiveEvent()->ID, id);
    story.finish(Success, 3);
    missions->CompleteActiveEvent(Success, 3); // ignored: the event has already ended
    EXPECT_EQ(story.act().StoryPoint, 3);
    EXPECT_TRUE(story.isIn(GameContextId::Explore));
}

// A story must reach its end with every end state (EventEndState) that designers can give to events.
TEST(Missions, ActCanBeCompletedWithEveryEventEndState) {
    for (auto state : valuesOf<EventEndState>()) {
        std::string end = "EventEndState='" + std::string(nameOf(state)) + "' ";
        SCOPED_TRACE(end);
        PlayedStory story(tale(wholeAct,
            {{"G_1", event("G_1", "General", "Street, Alley, Crossroads", end)},
                {"G_2", event("G_2", "General", "Street, Alley, Crossroads", end)},
                {"G_3", event("G_3", "General", "Street, Alley, Crossroads", end)},
                {"G_4", event("G_4", "General", "Street, Alley, Crossroads", end)},
                {"A_1", event("A_1", "AlterEgo", "AlterEgo", end + "EventSequenceFinished='true'")},
                {"S_1", event("S_1", "StoryBeat", "Story", end)}}));
        story.begin(Tale, 0, "lumira");
        std::mt19937 chance(1);
        for (int i = 0; i < 60 && !story.act().IsActCompleted; ++i) {
            auto waiting = story.onMap();
            ASSERT_THAT(waiting, testing::Not(IsEmpty()));
            ASSERT_LE(waiting.size(), 5u);     // at most three general events, and an alter ego or story event
            auto id = waiting[chance() % waiting.size()];
            story.play(id, EventExitResult(i % 3), 1);
            if (i % 10 == 9) expectSameAfterKill(story, "after event " + std::to_string(i));
        }
        EXPECT_TRUE(story.act().IsActCompleted);
    }
}

TEST(Missions, StoryEventCanFollowAComicOrAnIntroEvent) {
    auto ending = [](std::string trigger) {
        return "<StoryPoints>2</StoryPoints><StoryTriggerThreshhold>" + trigger
            + "</StoryTriggerThreshhold><StoryIntroEvent>S_0</StoryIntroEvent><StoryEvents><string>S_1</string></StoryEvents>";
    };
    std::map<std::string, std::string> events{
        {"S_0", event("S_0", "StoryBeat", "Story", "EventEndState='Remove' ConnectedEventsBySuccess='S_1'")}};
    PlayedStory withComic(tale(ending("TriggerTheater"), events));
    withComic.begin(Tale, 0, "lumira");
    withComic.play(withComic.onMap().front(), Success, 3);
    EXPECT_TRUE(withComic.isIn(GameContextId::StoryBeatIntro));
    withComic.killAndContinue();               // the game is closed before the comic was read to its end
    EXPECT_TRUE(withComic.isIn(GameContextId::StoryBeatIntro));
    withComic.skipComic();
    EXPECT_EQ(withComic.onMap().back(), "S_1");
    expectSameAfterKill(withComic, "after the comic");
    withComic.play("S_1", Success, 0);
    EXPECT_TRUE(withComic.act().IsActCompleted);

    PlayedStory withEvent(tale(ending("SpawnIntroEvent"), events));
    withEvent.begin(Tale, 0, "lumira");
    withEvent.play(withEvent.onMap().front(), Success, 3);
    EXPECT_EQ(withEvent.onMap().back(), "S_0");
    withEvent.play("S_0", Success, 0);
    EXPECT_FALSE(withEvent.act().IsActCompleted);
    EXPECT_EQ(withEvent.onMap().back(), "S_1");
    expectSameAfterKill(withEvent, "between the intro event and the story event");
    withEvent.play("S_1", Success, 0);
    EXPECT_TRUE(withEvent.act().IsActCompleted);
}

TEST(Missions, QuestEventIsAloneOnTheMapUntilTheQuestEnds) {
    std::string quest = "IsQuestChain='true' PersistentObjects='Thief' EventEndState='Remove' ";
    PlayedStory story(tale("<StoryPoints>9</StoryPoints>",
        {{"G_1", event("G_1", "General", "Street", quest + "ConnectedEventsBySuccess='Q_2' ConnectedEventsByFail='Q_1'")},
            {"Q_1", event("Q_1", "General", "Alley, Street", quest)},
            {"Q_2", event("Q_2", "General", "Alley, Street", "EventEndState='Remove' ")}}));
    story.begin(Tale, 0, "lumira");
    while (!std::ranges::count(story.onMap(), "G_1")) story.play(story.onMap().front(), Success, 0);
    story.start("G_1");
    story.missions()->RecordPersistentObject("Thief", "Mordrake");
    story.missions()->RecordPersistentObject("Stranger", "Mordrake");
    story.finish(Success, 1);
    EXPECT_THAT(story.onMap(), ElementsAre("Q_2"));
    EXPECT_EQ(story.missions()->PersistentObject("Thief"), "Mordrake");
    EXPECT_EQ(story.missions()->PersistentObject("Stranger"), "");
    expectSameAfterKill(story, "in the middle of the quest");
    EXPECT_EQ(story.missions()->PersistentObject("Thief"), "Mordrake");
    story.play("Q_2", Success, 1);
    EXPECT_THAT(story.onMap(), testing::Not(IsEmpty()));
    EXPECT_FALSE(std::ranges::count(story.onMap(), "Q_2"));
}

TEST(Missions, NextQuestEventCanAppearBesideOtherEvents) {
    PlayedStory story(tale("<StoryPoints>9</StoryPoints><SubStoryEvents><IssueSubStoryEvent><SubStoryEvent>Q_1</SubStoryEvent>"
                           "</IssueSubStoryEvent></SubStoryEvents>",
        {{"Q_1", event("Q_1", "General", "Rooftops",
                     "IsQuestChain='true' EventEndState='RespawnAnotherEvent' ConnectedEventsBySuccess='Q_2'")},
            {"Q_2", event("Q_2", "General", "Rooftops", "EventEndState='Remove'")}}));
    story.begin(Tale, 0, "lumira");
    story.play("Q_1", Success, 1);
    EXPECT_THAT(story.onMap(), SizeIs(4));
    EXPECT_EQ(story.onMap().back(), "Q_2");
    expectSameAfterKill(story, "in the middle of the quest, among other events");
}

TEST(Missions, WalkWithoutAStoryShowsTheEventsScheduledForToday) {
    auto files = tale("<StoryPoints>0</StoryPoints>",
        {{"L_1", event("L_1", "General", "OutsideBuilding", "")}, {"L_2", event("L_2", "General", "Rooftops", "")}});
    auto schedule = [](const char* id, const char* eventId, int year) {
        return "<ScheduleData ID='" + std::string(id) + "' EventIDs='" + eventId + "' StartDay='1' StartMonth='1' StartYear='"
            + std::to_string(year) + "' EndDay='1' EndMonth='1' EndYear='" + std::to_string(year + 90) + "'/>";
    };
    files["SerialisedData/NASEventSchedules/Now.xml"] = schedule("Now", "L_1", 2020);
    files["SerialisedData/NASEventSchedules/Once.xml"] = schedule("Once", "L_2", 1920);
    PlayedStory story(files);
    using namespace std::chrono;
    auto& clock = story.game->host.clock;
    clock.setDate(sys_days(2026y / January / 15));             // in January, the seasonal event G_041 is on the map
    story.begin(Tale, 0, "lumira");
    EXPECT_EQ(std::ranges::count(story.onMap(), "G_041"), 1);
    story.missions()->ClearMission();
    clock.setDate(sys_days(2026y / November / 15));
    story.begin(Tale, 0, "lumira");
    EXPECT_THAT(story.onMap(), SizeIs(4));
    EXPECT_EQ(std::ranges::count(story.onMap(), "L_1"), 1);
    story.play("L_1", Success, 3);
    EXPECT_EQ(story.act().StoryPoint, 0);
    EXPECT_FALSE(story.act().StoryBeatSpawned);

    ScheduleData later;                        // a saved schedule, which replaces the one in the game's files
    later.ID = "Now";
    EventScheduleSaveData::Get()->SaveScheduleData({{later}});
    story.missions()->ClearMission();
    story.begin(Tale, 0, "lumira");
    EXPECT_THAT(story.onMap(), SizeIs(3));
    story.killAndContinue();                   // schedules and stories must not overwrite each other's files
    EXPECT_TRUE(UserSaveDataManager::Get()->IsActDataSaved(Tale, 0, "lumira"));
    EXPECT_THAT(EventScheduleSaveData::Get()->SavedScheduleData.data, SizeIs(1));
    EXPECT_THAT(story.game->errors(), IsEmpty());
}

// If all events of an act take place in the street itself, the street has no progress bar. A popup shows the progress instead.
TEST(Missions, ProgressPopupAppearsBrieflyAfterAStreetEvent) {
    PlayedStory story(tale("<StoryPoints>0</StoryPoints><IsNewNas>true</IsNewNas>"));
    auto& game = *story.game;
    game.load("12_UI");
    VelmoUIManager::Get()->OpenUIView(ViewID::TraversalView);
    story.begin(Tale, 0, "lumira");
    auto missions = story.missions();
    missions->UpdateStoryPointProgress();      // the game calls this as soon as the street has loaded
    EXPECT_FALSE(game.sees("Spotlight"));
    for (auto& [points, text] : {std::pair{2, "Soon: Spotlight"}, {3, "Spotlight! Try it."}}) {
        missions->SetActiveNewEvent(missions->EventController().InstanceOf(story.onMap().front()));
        missions->CompleteActiveNewEvent(Success, points);
        missions->LeaveActiveNewEvent();
        missions->ShowProgressPopUp();
        missions->UpdateStoryPointProgress();
        game.run(1);
        EXPECT_TRUE(game.sees(text)) << text;
        game.run(5);
        EXPECT_FALSE(game.sees("Spotlight")) << "the popup must close by itself";
    }
    EXPECT_THAT(game.errors(), IsEmpty());
}

TEST(Missions, StreetWithoutRoomsAlwaysHasAnEvent) {
    PlayedStory story;
    story.game->host.clock.setDate(std::chrono::sys_days(std::chrono::year(2026) / 11 / 15));     // a day without seasonal events
    story.begin(ResourceContainer::GetSeriesByName("Just for a Walk")->UniqueID, 5, "lumira");
    std::vector<std::string> met;
    Ref<Tarnwick::MissionSystem::EventObjectiveMarker> last;
    constexpr std::size_t events = 8;
    for (std::size_t i = 0; i < 2 * events + 1; ++i) {
        ASSERT_THAT(story.onMap(), SizeIs(1)) << "the street has a place for one event";
        met.push_back(story.onMap().front());
        auto spots = story.game->findAll<Tarnwick::MissionSystem::EventObjectiveMarker>();
        auto spot = *std::ranges::find_if(spots, [](auto& each) { return each->IsOccupied(); });
        EXPECT_NE(spot, last) << "the next event must not begin where the hero stands";
        last = spot;
        story.play(met.back(), i % 3 ? Success : Fail, 2);
    }
    EXPECT_THAT(std::set(met.begin(), met.begin() + events), testing::IsSupersetOf({"G_961", "G_962", "G_431"}))
        << "the walk's own events, and one of a story";
    for (std::size_t i = events; i < met.size(); ++i) EXPECT_EQ(met[i], met[i - events]) << "all events must take turns";
    EXPECT_THAT(story.game->errors(), IsEmpty());
}

// Players who often go for a walk must not run out of new events while there are any.
TEST(Missions, WalkAlwaysHasAnEventThatIsNewToThePlayer) {
    PlayedStory story;
    story.game->host.clock.setDate(std::chrono::sys_days(std::chrono::year(2026) / 11 / 15));     // a day without seasonal events
    auto walk = ResourceContainer::GetSeriesByName("Just for a Walk");
    auto& won = UserSaveDataManager::Get()->ActiveProfile().EventsPlayedPerIssue;
    auto winAllVisits = [&](Text id) {
        for (; !id.empty() && !std::ranges::count(won, id); id = FindEvent(id.str())->NextVisitID) won.push_back(id);
    };
    std::string onlyNewOne = "G_005";
    for (auto& [id, isOn] : walk->IssuesList().front()->GeneralEvents) if (id != onlyNewOne) winAllVisits(id);
    for (int day = 0; day < 8; ++day) {
        story.begin(walk->UniqueID, 0, "lumira");
        EXPECT_EQ(std::ranges::count(story.onMap(), onlyNewOne), 1);
        story.missions()->ClearMission();
    }
    winAllVisits(onlyNewOne);
    story.begin(walk->UniqueID, 0, "lumira");
    EXPECT_THAT(story.onMap(), SizeIs(3)) << "nothing is new any more";
    auto isFromStory = [](auto& id) { return id == "G_211" || id == "G_611"; };
    for (int i = 0; i < 50 && std::ranges::none_of(story.onMap(), isFromStory); ++i) story.play(story.onMap().front(), Success, 1);
    auto shown = story.onMap();
    auto found = std::ranges::find_if(shown, isFromStory);
    ASSERT_NE(found, shown.end());
    story.play(*found, Success, 1);
    EXPECT_THAT(story.onMap(), SizeIs(3)) << "another event must take the place of one that comes from a story";
}

struct TutorialReports : Component, IAnalytics {
    std::vector<std::string> events;
    void SetScreenName(std::string_view, std::string_view) override {}
    void LogAnalyticsEvent(std::string_view id) override { if (id.starts_with("Tutorial_")) events.emplace_back(id); }
    void LogAnalyticsEvent(std::string_view id, std::vector<AnalyticsParameter>) override { LogAnalyticsEvent(id); }
    DESCRIBED(TutorialReports);
};
DESCRIBE(TutorialReports)

std::map<std::string, std::string> taleWithOnboardingEvents() {
    return tale("<StoryPoints>9</StoryPoints><HasOnboardingEvents>true</HasOnboardingEvents><OnBoardingEvents><string>T_1</string>"
                "<string>T_2</string></OnBoardingEvents>",
        {{"T_1", event("T_1", "Onboarding", "Street", "EventEndState='Remove'")},
            {"T_2", event("T_2", "Onboarding", "Street", "EventEndState='RespawnOnFail'")}});
}

TEST(Missions, OnboardingEventsComeOneAfterTheOther) {
    PlayedStory story(taleWithOnboardingEvents());
    story.begin(Tale, 0, "lumira");
    EXPECT_THAT(story.onMap(), ElementsAre("T_1"));
    AnalyticsManager::Get()->destroyNow();
    auto reports = story.game->add("<object><TutorialReports/></object>")->get<TutorialReports>();
    story.play("T_1", Success, 3);
    EXPECT_THAT(reports->events, ElementsAre("Tutorial_Event_01_Start", "Tutorial_Event_01_Complete"));
    EXPECT_EQ(story.act().StoryPoint, 3) << "an onboarding event must give as many points as any other";
    EXPECT_THAT(story.onMap(), ElementsAre("T_2"));
    story.killAndContinue();
    EXPECT_THAT(story.onMap(), ElementsAre("T_2"));            // the first event, T_1, stays completed
    story.play("T_2", Fail, 0);
    EXPECT_THAT(story.onMap(), SizeIs(3));
    EXPECT_TRUE(UserSaveDataManager::Get()->ActiveProfile().hasUserCompletedNASTutorial);
    expectSameAfterKill(story, "after the onboarding events");
}

// If only a won event were followed by the next one, a child who can't win the first room would never see another one.
TEST(Missions, LostOnboardingEventIsFollowedByTheNextOne) {
    PlayedStory story(taleWithOnboardingEvents());
    story.begin(Tale, 0, "lumira");
    story.play("T_1", QuitEarly, 0);
    EXPECT_THAT(story.onMap(), ElementsAre("T_1")) << "an event that was left early must stay on the map";
    story.play("T_1", Fail, 0);
    EXPECT_THAT(story.onMap(), ElementsAre("T_2"));
    story.killAndContinue();
    EXPECT_THAT(story.onMap(), ElementsAre("T_2"));
    story.play("T_2", Fail, 0);
    EXPECT_THAT(story.onMap(), SizeIs(3));
}

// After an update, the game may lack events that a save file still names.
TEST(Missions, UnknownEventsAndActsAreIgnored) {
    PlayedStory story(tale(wholeAct));
    story.begin(Tale, 0, "lumira");
    story.act().ActiveGeneralEvents.push_back("G_GONE");
    story.act().ActiveUniqueEvents.push_back("A_GONE");
    UserSaveDataManager::Get()->Save();
    story.killAndContinue();
    EXPECT_THAT(story.onMap(), SizeIs(3));
    EXPECT_FALSE(std::ranges::count(story.act().ActiveGeneralEvents, "G_GONE"));

    auto before = story.onMap();
    auto missions = story.missions();
    EXPECT_FALSE(missions->StartNewIssue(Guid::random(), 0, "lumira", ""));
    EXPECT_FALSE(missions->StartNewIssue(Tale, 1, "lumira", ""));
    EXPECT_FALSE(missions->StartNewIssue(Tale, -1, "lumira", ""));
    EXPECT_FALSE(missions->HaveNextIssue());
    missions->PlayNextIssue();
    story.game->frames(5);
    EXPECT_TRUE(story.isIn(GameContextId::Explore));
    EXPECT_EQ(story.onMap(), before);
}

TEST(Missions, PlayNextIssueStartsTheNextActAndSavesTheComic) {
    PlayedStory story;
    auto series = SeriesCollection::Library()->Series.begin()->first;
    story.begin(series, 0, "lumira");
    story.act().ComicProgress.push_back(std::make_shared<Tarnwick::MissionSystem::ComicPanelSequence>());
    story.act().ComicProgress.back()->ComicPanels.emplace_back();
    story.act().IsActCompleted = true;
    story.missions()->PlayNextIssue();
    story.enter(GameContextId::Explore);
    EXPECT_EQ(story.missions()->ActiveIssueNumber(), 1);
    EXPECT_THAT(story.onMap(), SizeIs(4));
    EXPECT_THAT(SavedComics::GetSavedComics(series, 0), SizeIs(1));
    EXPECT_TRUE(UserSaveDataManager::Get()->IsPreviousIssueFinished(series, "lumira", 1));
    expectSameAfterKill(story, "in the next act");
}

TEST(Missions, ObjectThatAStoryIsAboutIsKeptWhileOtherStoriesArePlayed) {
    PlayedStory story;
    auto stories = SeriesCollection::Library()->Series.begin();
    auto shoe = stories->first, bus = (++stories)->first;
    auto objectIn = [&](const Guid& series, int act) {
        story.missions()->ClearMission();
        story.enter(GameContextId::FrontEnd);
        StartStoryAfresh(series, act, "lumira");
        story.enter(GameContextId::Explore);
        return story.missions()->GetMacGuffinID();
    };
    EXPECT_EQ(objectIn(shoe, 0), "LEFT_SHOE");
    EXPECT_EQ(objectIn(bus, 0), "BUS_BELL");
    EXPECT_EQ(objectIn(shoe, 1), "LEFT_SHOE");
    story.killAndContinue();
    EXPECT_EQ(story.missions()->GetMacGuffinID(), "LEFT_SHOE");
}

TEST(Missions, PointsGivenByADeveloperCommandChangeTheMapAfterTheNextEvent) {
    PlayedStory story(tale(wholeAct));
    story.begin(Tale, 0, "lumira");
    for (int i = 0; i < 5; ++i) story.missions()->GiveStoryPoint();
    EXPECT_EQ(story.act().StoryPoint, 5);
    EXPECT_THAT(story.onMap(), SizeIs(3));
    story.play(story.onMap().front(), Success, 0);
    EXPECT_EQ(story.onMap().front(), "A_1");
}

TEST(Missions, FinishingAnActKeepsEarlierProgressInTheNextAct) {
    PlayedStory story;
    auto series = SeriesCollection::Library()->Series.begin()->first;
    story.begin(series, 1, "lumira");
    story.play(story.onMap().front(), Success, 3);
    auto shown = story.onMap();
    story.begin(series, 0, "lumira");
    story.act().IsActCompleted = true;
    story.missions()->PlayNextIssue();
    story.enter(GameContextId::Explore);
    EXPECT_EQ(story.missions()->ActiveIssueNumber(), 1);
    EXPECT_EQ(story.act().StoryPoint, 3);
    EXPECT_EQ(story.onMap(), shown);
}

// Players can go back while an event is still loading, and an event may fail to load. In both cases, the event must stay on the map.
TEST(Missions, EventThatWasNotPlayedStaysOnTheMap) {
    PlayedStory story(tale("<StoryPoints>3</StoryPoints><StoryTriggerThreshhold>SpawnStoryEvent</"
                           "StoryTriggerThreshhold><StoryEvents><string>S_1</string></StoryEvents>"));
    story.begin(Tale, 0, "lumira");
    story.play(story.onMap().front(), Success, 3);             // this result must not count for the next event
    auto missions = story.missions();
    missions->SetActiveEvent(missions->EventController().InstanceOf("S_1"));
    missions->StartActiveEvent();
    ASSERT_TRUE(GameContextManager::Get()->IsMiddleOfContextChange());
    missions->CompleteActiveEvent(QuitEarly, 0);
    story.game->frames(30, 0.05f);
    EXPECT_TRUE(story.isIn(GameContextId::Explore));
    EXPECT_THAT(story.onMap(), ElementsAre("S_1"));

    story.start("S_1");
    missions->OnExitCurrentEvent();
    EXPECT_FALSE(story.act().IsActCompleted);
    EXPECT_THAT(story.onMap(), ElementsAre("S_1"));
}

// Plays the game's own stories with each of their heroes. Each event must find a place on the map, and the player must reach the end of the
// story.
struct EveryStory : testing::Test, InParts<4> {};
TEST_P(EveryStory, LeadsToTheEndOfAllItsActs) {
    PlayedStory story;
    for (auto& [id, series] : partOf(SeriesCollection::Library()->Series)) {
        if (series->IsFreeRoam) continue;      // a walk without a story has no end
        auto acts = series->IssuesList();
        for (int number = 0; number < int(acts.size()); ++number)
            for (auto& hero : acts[std::size_t(number)]->IssueHeros) {
                SCOPED_TRACE(series->Title.str() + ", act " + std::to_string(number + 1) + ", " + hero.str());
                story.game->log.clear();
                story.begin(id, number, hero.str());
                bool hadAlterEgo = false;
                int played = 0;
                for (; played < 20 && !story.act().IsActCompleted; ++played) {
                    auto waiting = story.onMap();
                    ASSERT_THAT(waiting, testing::Not(IsEmpty()));
                    auto next = std::ranges::find_if(
                        waiting, [](auto& event) { return !event.starts_with("G_") && !event.starts_with("T_"); });
                    auto event = next == waiting.end() ? waiting[std::size_t(played) % waiting.size()] : *next;
                    hadAlterEgo |= event.starts_with("A_");
                    story.play(event, played == 1 ? Fail : Success, 3);
                    story.skipComic();
                }
                EXPECT_TRUE(story.act().IsActCompleted);
                EXPECT_TRUE(hadAlterEgo);
                EXPECT_TRUE(story.isIn(GameContextId::StoryBeatOutro));
                EXPECT_THAT(story.game->errors(), IsEmpty());
                for (auto& line : story.game->log) EXPECT_EQ(line.find("available spawn locations"), line.npos) << line;
                story.missions()->ClearMission();
                // Makes the test faster, because each save writes all stories.
                UserSaveDataManager::Get()->DeleteIssueSaveDataForHero(id, hero.str());
                if (testing::Test::HasFailure()) return;
            }
    }
}
IN_PARTS(EveryStory);

// Loses, leaves and wins events in any order, and sometimes kills the game. A player who then wins must still be able to complete the act.
struct UnluckyChild : testing::Test, InParts<4> {};
TEST_P(UnluckyChild, CanCompleteEveryActAfterManyLosses) {
    std::mt19937 chance{unsigned(settingOr("SEED", GetParam() + 1))};
    PlayedStory story;
    std::vector<std::pair<Guid, int>> acts;
    for (auto& [id, series] : SeriesCollection::Library()->Series)
        for (auto& issue : series->IssuesList()) if (issue->StoryPoints > 0) acts.emplace_back(id, issue->IssueNumber);
    for (auto& [id, number] : partOf(acts)) {
        SCOPED_TRACE(id.str() + ", act " + std::to_string(number + 1));
        story.begin(id, number, chance() % 2 ? "lumira" : "kestro");
        constexpr int mixedResults = 25, wins = 40;
        for (int i = 0; i < mixedResults + wins && !story.act().IsActCompleted; ++i) {
            auto waiting = story.onMap();
            ASSERT_THAT(waiting, testing::Not(IsEmpty()));
            auto result = i >= mixedResults || chance() % 6 == 0 ? Success : chance() % 4 == 0 ? QuitEarly : Fail;
            story.play(waiting[chance() % waiting.size()], result, result == Success ? 1 : 0);
            story.skipComic();
            if (chance() % 8 == 0 && !story.act().IsActCompleted) expectSameAfterKill(story, "after event " + std::to_string(i));
            if (HasFailure()) return;
        }
        EXPECT_TRUE(story.act().IsActCompleted);
        story.missions()->ClearMission();
    }
}
IN_PARTS(UnluckyChild);

// Acts with side stories, quests, several story events, follow-up events, or a comic before the last event ("finale"). The game is killed
// after each step. `expected`: ids of events that the player must meet, and "finale" for the comic.
struct SpecialAct { const char* title; int act; std::set<std::string> expected; };
struct ActsOfAllKinds : testing::TestWithParam<SpecialAct> {};
TEST_P(ActsOfAllKinds, ContinueAfterTheGameIsKilledAtAnyStep) {
    PlayedStory story;
    story.begin(ResourceContainer::GetSeriesByName(GetParam().title)->UniqueID, GetParam().act, "kestro");
    std::set<std::string> met;
    for (int played = 0; played < 25 && !story.act().IsActCompleted; ++played) {
        auto waiting = story.onMap();
        ASSERT_THAT(waiting, testing::Not(IsEmpty()));
        auto next = std::ranges::find_if(waiting, [&](auto& event) { return GetParam().expected.contains(event) && !met.contains(event); });
        if (next == waiting.end())
            next = std::ranges::find_if(waiting, [](auto& event) { return event.starts_with("A_") || event.starts_with("S_"); });
        auto event = next == waiting.end() ? waiting[std::size_t(played) % waiting.size()] : *next;
        met.insert(event);
        story.play(event, Success, 2);
        if (story.isIn(GameContextId::StoryBeatIntro)) {
            met.insert("finale");
            story.killAndContinue();
            EXPECT_TRUE(story.isIn(GameContextId::StoryBeatIntro)) << "the comic wasn't read to its end";
            story.skipComic();
        }
        if (!story.act().IsActCompleted) expectSameAfterKill(story, "after " + event);
    }
    EXPECT_TRUE(story.act().IsActCompleted);
    for (auto& event : GetParam().expected) EXPECT_TRUE(met.contains(event)) << event << " never appeared";
}
INSTANTIATE_TEST_SUITE_P(, ActsOfAllKinds,
    testing::Values(SpecialAct{"The Very Big Left Shoe", 0, {"N_111", "Q_111_A", "Q_111_B"}},
        SpecialAct{"The Very Big Left Shoe", 1, {"finale"}}, SpecialAct{"The Bus That Could Not Stop", 2, {"S_231_A", "S_231_B"}},
        SpecialAct{"Snow in July", 1, {"T_521_A", "T_521_B"}}),
    [](auto& info) { return "Kind" + std::to_string(info.index + 1); });

// The city has few rooms, so players come to the same room several times. After each win, it has another goal.
TEST(Missions, RoomThatAppearsAgainHasAnotherGoal) {
    std::map<std::string, std::string> events;
    const char* rooms[] = {"Bakery", "Crossing", "LetterBox", "Chimney"};
    for (int i = 0; i < 4; ++i) {
        std::string id = "G_" + std::to_string(i + 1),
                    rest = "EventEndState='RespawnAnotherEvent' SceneName='" + std::string(rooms[i]) + "'";
        events[id] = event(id, "General", "Street, Alley, Crossroads", rest + " NextVisitID='" + id + "_2'");
        events[id + "_2"] = event(id + "_2", "General", "Street, Alley, Crossroads", rest);
    }
    PlayedStory story(tale("", events));
    story.game->host.clock.setDate(std::chrono::sys_days(std::chrono::year(2026) / 11 / 15));     // a day without seasonal events
    story.begin(Tale, 0, "lumira");
    std::map<std::string, int> wins;           // number of wins by room
    for (int i = 0; i < 12; ++i) {
        auto waiting = story.onMap();
        std::set<std::string> different;
        for (auto& id : waiting) different.insert(id.substr(0, 3));
        ASSERT_EQ(different.size(), 3u) << "no room may be on the map twice";
        auto id = waiting[std::size_t(i) % 3], room = id.substr(0, 3);
        EXPECT_EQ(id, wins[room]++ % 2 == 0 ? room : room + "_2");
        story.play(id, Success, 0);
    }
}

TEST(Missions, FinishedEventIsReplacedByAnEventThatIsNotOnTheMapYet) {
    PlayedStory story(tale(wholeAct));
    story.begin(Tale, 0, "lumira");
    for (auto result : {Success, Fail})
        for (int i = 0; i < 8; ++i) {
            auto event = story.onMap().at(std::size_t(i) % 3);
            story.play(event, result, 0);
            EXPECT_THAT(story.onMap(), testing::Not(testing::Contains(event))) << "the fourth event should have replaced it";
        }
}

// After all events were chosen, the deck begins again with the first one.
TEST(Missions, EventDeckChoosesEachEventAtRandomBeforeItRepeatsAny) {
    PlayedStory any;
    std::map<std::string, int> first;          // how often each event was the first
    for (int round = 0; round < 200; ++round) {
        Tarnwick::MissionSystem::EventDeck deck;
        deck.SetUp({{"G_001", true}, {"G_002", true}, {"G_003", true}, {"G_005", true}}, MissionEventType::General);
        std::vector<std::string> drawn;
        for (int i = 0; i < 8; ++i) drawn.push_back(deck.Draw([](auto&) { return true; })->ID.str());
        ASSERT_EQ(std::set(drawn.begin(), drawn.begin() + 4).size(), 4u);
        ASSERT_TRUE(std::equal(drawn.begin(), drawn.begin() + 4, drawn.begin() + 4));
        // A won event doesn't come later than the others, but has its next goal.
        Tarnwick::MissionSystem::RememberAsWon(*ResourceContainer::GetEvent("G_001"));
        ++first[drawn.front().substr(0, 5)];
    }
    for (auto& [id, times] : first) EXPECT_THAT(times, testing::AllOf(testing::Gt(25), testing::Lt(80))) << id;
}
