// Simulated children play whole events, from the intro to the end, with all screens, comics and games.
#include "engine/core/Describe.h"
#include "game/MissionsEngine/HeroSettingsManager.h"
#include "game/MissionsEngine/IMissions.h"
#include "game/content/ResourceContainer.h"
#include "game/kernel/GameContextManager.h"
#include "game/kernel/IAnalytics.h"
#include "game/kernel/Manager.h"
#include "game/minigames/DraggableWord.h"
#include "game/minigames/synonyms/WordMiniGameManager.h"
#include "game/nas/controller/NASController.h"
#include "game/nas/data/NASObjectDataHandler.h"
#include "game/nas/EventData.h"
#include "game/nas/room/NASCameraControl.h"
#include "game/nas/room/RoomThing.h"
#include "game/onboarding/Guide/Pointing.h"
#include "engine/screen/Draggable.h"
#include "engine/screen/Screen.h"
#include "game/Launch.h"
#include "tests/Child.h"
#include "tests/Deeds.h"
#include "tests/InParts.h"
#include "tests/TestGame.h"
#include "tests/nas/StoryInPlay.h"

namespace {

using Tarnwick::NAS::NASController;
using Store = Tarnwick::NAS::NASObjectDataHandler;

// Replaces the game's story and the analytics service: provides the active event and records its result.
struct EventsStory : Component, StoryInPlay, IAnalytics {
    static inline std::shared_ptr<const Tarnwick::NAS::EventData> event;
    int exits = 0;
    std::vector<AnalyticsParameter> report;

    std::shared_ptr<const Tarnwick::NAS::EventData> ActiveEvent() const override { return event; }
    void CompleteActiveEvent(EventExitResult result, int) override {
        results.push_back(result);
        GameContextManager::Get()->ChangeContext(GameContextId::FrontEnd);
    }
    void OnExitCurrentEvent() override { ++exits; }
    void SetScreenName(std::string_view, std::string_view) override {}
    void LogAnalyticsEvent(std::string_view) override {}
    void LogAnalyticsEvent(std::string_view id, std::vector<AnalyticsParameter> parameters) override {
        if (id == "Nas_Event") report = std::move(parameters);
    }
    DESCRIBED(EventsStory);
};
DESCRIBE(EventsStory)

struct WholeEvents : ::testing::Test {
    TestGame game{"03_Audio", "12_UI", "05_GlobalManagers"};
    Counter ends{NASController::OnSuccessCondition};
    int wins = 0;

    WholeEvents() {
        game.add("<object><VelmoSceneManager enabled='false'/></object>");
        NASController::OnSuccessCondition.add(&ends, [this](int isWon) { wins += isWon; });
        game.run(1);
    }
    void begin(std::string room) {
        std::vector<std::string> words{std::move(room)};
        auto modes = GameContextManager::Get();
        modes->GetGameContext(GameContextId::NASVersion01)->ChooseForShortcut(words);
        modes->ChangeContext(GameContextId::NASVersion01);
        game.run(1);
    }
    bool play(std::string room, Child& child) {
        begin(std::move(room));
        return child.playUntil("FrontEnd", 900);
    }
};

struct EveryRoomEvent : WholeEvents, InParts<4> {};
TEST_P(EveryRoomEvent, IsWonByRightSentences) {
    Child child(game, game);
    child.choosesWell = true;
    auto events = Store::LoadEvents();
    std::erase_if(events, [](auto& event) {
        auto& id = event->ID.str();
        bool isOfStory = !id.starts_with("G_") && !id.starts_with("O_");       // G_: events of the city; O_: of the tutorial
        return isOfStory || event->IsNewEvent;                 // IsNewEvent: played in the street, not in a room
    });
    EXPECT_GE(events.size(), 24u);
    int rooms = 0;
    for (auto& event : partOf(events)) {
        ASSERT_TRUE(play(event->ID, child)) << event->SceneName.str();
        EXPECT_EQ(wins, ++rooms) << event->SceneName.str();
    }
    EXPECT_EQ(ends, rooms);
}
IN_PARTS(EveryRoomEvent);

struct AnyEvent : WholeEvents, testing::WithParamInterface<const char*> {};
TEST_P(AnyEvent, EndsAfterRandomTouches) {
    Child child(game, game, 3);
    ASSERT_TRUE(play(GetParam(), child));
    EXPECT_EQ(ends, 1);
}
INSTANTIATE_TEST_SUITE_P(
    , AnyEvent, testing::Values("Chimney", "Swing", "Pier", "MarketCake", "ShyWave"), [](auto& room) { return std::string(room.param); });

// Most of a room is covered by things, so players often touch one when they want to look around.
TEST_F(WholeEvents, DragOverAThingTurnsTheViewUnlessItLeadsToTheSentence) {
    Child child(game, game);
    begin("Chimney");
    ASSERT_TRUE(child.playUntil("\"Cure the hiccups!\"", 60));
    game.run(2);
    auto things = game.findAll<RoomThing>();
    auto chimney = *std::ranges::find(things, "CHIMNEY", [](auto& thing) { return thing->id; });
    auto turn = [] {
        auto& camera = Tarnwick::NAS::NASCameraControl::Get()->transform();
        return std::abs(std::remainder(camera.rotation().eulerAngles().y, 360));
    };
    auto point = [](Vector2 at) { return std::to_string(at.x) + "," + std::to_string(at.y); };
    Counter taps(chimney->NameLabel->OnTap);
    auto start = chimney->Box().centre();

    game.hold(point(start));
    game.dragTo(point(start + Vector2{-300, 40}));
    game.run(1);
    EXPECT_FALSE(chimney->NameLabel->isDragged());
    EXPECT_GT(turn(), 5);
    game.dragTo(point(start));
    game.letGo();
    game.run(1);
    EXPECT_EQ(taps, 0) << "a drag that ends on the thing isn't a tap";

    start = chimney->Box().centre();
    game.hold(point(start));
    game.dragTo(point(start - Vector2{0, 200}));
    EXPECT_TRUE(chimney->NameLabel->isDragged());
    game.letGo();
}

// Children who form right sentences, but play the matching game in different ways. The third game can't be lost: if the child does nothing,
// the pointing hand shows the answers until the child follows it.
struct EventWithMatchingGame : WholeEvents, testing::WithParamInterface<const char*> {};
TEST_P(EventWithMatchingGame, IsWonHoweverTheFirstTwoGamesEnd) {
    Child child(game, game);
    child.choosesWell = true;
    std::vector<std::string> words{"ShoeThief"};
    GameContextManager::Get()->GetGameContext(GameContextId::NASVersion01)->ChooseForShortcut(words);
    GameContextManager::Get()->ChangeContext(GameContextId::NASVersion01);
    Counter games(NASController::OnStartWordGame);
    auto matchWrongly = [&] {
        for (auto& word : game.findAll<DraggableWord>())
            for (auto* duck : {"Duck1", "Duck2"}) {
                auto place = game.scenes.find(duck)->findBelow<DropSlot>(Find::All);
                if (place == word->RightPlace() || !game.Player::find(word->object().name)) continue;
                auto at = screen().toScreen(place->object(), place->transform().worldPosition()).value();
                game.drag(word->object().name, std::to_string(at.x) + "," + std::to_string(at.y));
                return game.run(2);
            }
    };
    std::string behaviour = GetParam();
    for (int i = 0; i < 3000 && !(ends && currentMode() == "FrontEnd"); ++i) {
        auto match = WordMiniGameManager::Get();
        if (!match || !match->IsRunning()) child.act();
        else if (behaviour == "Wrong" && match->CanBeLost) matchWrongly();
        else if ((behaviour == "Nothing" && match->CanBeLost) || !child.followHand()) game.run(1);
    }
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(wins, 1);
    EXPECT_EQ(games, behaviour == "AsShown" ? 1 : 3);
}
INSTANTIATE_TEST_SUITE_P(
    , EventWithMatchingGame, testing::Values("Nothing", "Wrong", "AsShown"), [](auto& child) { return std::string(child.param); });

// Lumira lacks the skill for "Pour the soup". This verb is offered first, but the pointing hand must show another one.
TEST_F(WholeEvents, PointingHandShowsNoLockedWord) {
    HeroSettingsManager::Get()->SetHero("lumira");
    std::vector<std::string> words{"Plughole"};
    GameContextManager::Get()->GetGameContext(GameContextId::NASVersion01)->ChooseForShortcut(words);
    GameContextManager::Get()->ChangeContext(GameContextId::NASVersion01);
    Child child(game, game);
    auto isThere = [] {
        auto rules = NASController::Get();
        return rules && rules->CurrentState() == Tarnwick::NAS::NASState::Running;
    };
    for (int i = 0; i < 60 && !isThere(); ++i) child.act();
    auto rules = NASController::Get();
    auto keys = rules->RoomKeys();
    rules->InteractWithObject(*std::ranges::find_if(keys, [](auto& key) { return key.starts_with("SOUP_"); }));
    game.run(1);
    ASSERT_TRUE(game.Player::find("AttributeLock"));
    auto hands = game.findAll<Pointing>();
    auto hand = std::ranges::find(hands, Gesture::Drag, [](auto& each) { return each->gesture; });
    ASSERT_NE(hand, hands.end());
    EXPECT_TRUE((*hand)->target->findAbove<Draggable>()->isAvailable);
}

// A new tip replaces one that still waits for the end of the comic, so each tip needs a turn of its own.
TEST_F(WholeEvents, ShowThreeTipsToAPlayerWhoChangesNothing) {
    std::vector<std::string> words{"Chimney"};
    GameContextManager::Get()->GetGameContext(GameContextId::NASVersion01)->ChooseForShortcut(words);
    GameContextManager::Get()->ChangeContext(GameContextId::NASVersion01);
    Child child(game, game);
    std::map<std::string, int> hints;          // for each tip: the number of turns before it appeared
    int turns = 0;
    for (int i = 0; i < 500 && !ends; ++i) {
        auto rules = NASController::Get();
        if (rules && rules->CurrentState() == Tarnwick::NAS::NASState::Running && !rules->IsTheaterActive()) {
            game.run(1);
            for (auto& text : game.texts()) if (text.starts_with("TIP: ")) hints.emplace(text, turns);
            auto keys = rules->RoomKeys();
            rules->InteractWithObject(*std::ranges::find_if(keys, [](auto& key) { return key.starts_with("Noor"); }));
            rules->InteractWithAction("Ask", "ask");           // asks a question that changes nothing in the room
            rules->InteractWithAdverb("Kindly", "kindly");
            game.run(1);
            game.tap("\"Let's go\"");
            ++turns;
        } else if (!child.matchWords()) child.act();
    }
    using namespace testing;
    EXPECT_THAT(hints,
        ElementsAre(Pair(StartsWith("TIP: Drag"), _), Pair(StartsWith("TIP: Few"), _), Pair(StartsWith("TIP: Win three"), Le(2))))
        << "this tip must appear while the third star can still be won";
}

TEST_F(WholeEvents, ReportTheirResultToTheStoryAndToAnalytics) {
    if (auto missions = manager<IMissions>()) dynamic_cast<Component&>(*missions).object().setActive(false);
    auto story = game.add("<object><EventsStory/></object>")->get<EventsStory>();
    EventsStory::event = ResourceContainer::GetEvent("G_015");
    HeroSettingsManager::Get()->SetHero("lumira");
    GameContextManager::Get()->ChangeContext(GameContextId::NASVersion01);
    game.run(1);
    Child child(game, game);
    child.choosesWell = true;
    ASSERT_TRUE(child.playUntil("FrontEnd", 300));
    EventsStory::event = nullptr;
    EXPECT_THAT(story->results, ::testing::ElementsAre(EventExitResult::Success));
    EXPECT_EQ(story->exits, 1);
    ASSERT_EQ(story->report.size(), 4u);
    EXPECT_EQ(std::get<std::string>(story->report[0].value), "G_015") << "the first event after the game's start must be reported, too";
    EXPECT_GT(std::get<std::int64_t>(story->report[1].value), 5);
    EXPECT_EQ(std::get<std::int64_t>(story->report[2].value), 1);
    EXPECT_NE(std::get<std::string>(story->report[3].value), "");
}

// After fast and wrong touches, with two fingers at once and on a slow machine, the event can still be played to its end.
struct WildTouches { const char* room; int frameRate; };
std::ostream& operator<<(std::ostream& out, const WildTouches& touches) {
    return out << touches.room << " at " << touches.frameRate << " frames a second";
}
struct EventWithWildTouches : WholeEvents, testing::WithParamInterface<WildTouches> {};
TEST_P(EventWithWildTouches, CanStillBePlayedToItsEnd) {
    std::mt19937 chance(7);
    auto any = [&](int end) { return int(chance() % unsigned(end)); };
    std::vector<std::string> words{GetParam().room};
    GameContextManager::Get()->GetGameContext(GameContextId::NASVersion01)->ChooseForShortcut(words);
    GameContextManager::Get()->ChangeContext(GameContextId::NASVersion01);
    game.run(4);
    float frame = 1 / float(GetParam().frameRate);
    Deeds deeds(game);
    Child child(game, game, 5);                // plays sensibly between the random touches
    for (int touches = 0; touches < 1500 && !ends && currentMode() == "NASVersion01"; ++touches) {
        int finger = any(2) + 1;
        Vector2 at{float(240 + any(1680)), float(any(900))};                       // leaves out the back button
        auto all = game.findAll<Draggable>();
        if (!all.empty() && any(3)) {
            auto one = all[std::size_t(any(int(all.size())))];
            at = screen().toScreen(one->object(), one->transform().worldPosition()).value_or(at);
        }
        input().take({.kind = InputEvent::Press, .pointer = finger, .position = at});
        game.frames(any(3), frame);
        if (any(2)) input().take({.kind = InputEvent::Move, .pointer = finger, .position = {float(400 + any(1400)), float(any(260))}});
        game.frames(any(3), frame);
        input().take({.kind = InputEvent::Release, .pointer = finger, .position = {float(400 + any(1400)), float(any(260))}});
        if (any(3) == 0) child.act();
    }
    EXPECT_GE(deeds.sentences(), 1) << deeds;
    for (int finger : {1, 2}) input().take({.kind = InputEvent::Release, .pointer = finger, .position = {900, 500}});
    ASSERT_TRUE(child.playUntil("FrontEnd", 900));
    EXPECT_EQ(ends, 1);
}
INSTANTIATE_TEST_SUITE_P(, EventWithWildTouches,
    testing::Values(WildTouches{"LetterBox", 60}, WildTouches{"SnailRace", 7}, WildTouches{"Bakery", 60}),
    [](auto& test) { return std::string(test.param.room); });
}
