// Tests the mode Explore, in which the hero walks in a story's city, and the markers of the events there.
#include "engine/screen/Button.h"
#include "engine/screen/Image.h"
#include "engine/screen/Input.h"
#include "engine/screen/Label.h"
#include "engine/screen/Mouse.h"
#include "engine/screen/Screen.h"
#include "engine/space/Cutout.h"
#include "game/MissionsEngine/Play/MissionController.h"
#include "game/kernel/Manager.h"
#include "game/nas/data/LearningManager.h"
#include "game/onboarding/Guide/Pointing.h"
#include "game/services/parents/ParentsCornerSettings.h"
#include "game/world/events/EventMarkers.h"
#include "game/world/events/MissionSystemView.h"
#include "game/world/player/CursorManager.h"
#include "game/world/player/HeroGoal.h"
#include "game/world/player/VelmoPlayerController.h"
#include "game/world/tokens/TokenManager.h"
#include "game/world/view/Arrow.h"
#include "game/world/view/RadarManager.h"
#include "tests/world/CityWalk.h"

namespace Tarnwick::MissionSystem {

struct City : CityWalk {
    Ref<EventMarkerManager> markers = EventMarkerManager::Get();
    EventData event;
    City() {
        event.ID = "G_001";
        event.EventMarker = "Marker";
        event.EventType = EventClass::Rescue;
        event.EventExpositionText = "The bakery is floating away!";
        event.EventSpawnLocations = {EventLocation::Crossroads};
    }
};

TEST_F(City, StreetIsLoadedInExploreAndUnloadedInFrontEnd) {
    ASSERT_TRUE(IsIn(GameContextId::Explore));
    EXPECT_EQ(game.scenes.active().name, "HighStreet_Day");
    EXPECT_TRUE(RadarManager::Get()->InformationHolder_->isActive());
    EXPECT_TRUE(game.Player::find("TokenButton"));
    GameContextManager::Get()->ChangeContext(GameContextId::FrontEnd);
    game.run(5);
    EXPECT_FALSE(game.scenes.isLoaded("HighStreet_Day"));
    EXPECT_FALSE(game.scenes.isLoaded("11_PlaySetMain"));
    EXPECT_THAT(game.errors(), testing::IsEmpty());
}

// If the place stayed loaded, its hero and event signs would also be in the street of the next run.
TEST_F(City, PlaceIsUnloadedIfThePlayerReturnsToTheFrontEndThroughTheWordGame) {
    for (auto next : {GameContextId::WordGame, GameContextId::FrontEnd}) {
        GameContextManager::Get()->ChangeContext(next);
        game.run(5);
        ASSERT_TRUE(IsIn(next));
    }
    EXPECT_FALSE(game.scenes.isLoaded("11_PlaySetMain"));
}

// As long as the camera moves, the whole street is drawn again in each frame, which is slow on computers without a graphics chip.
TEST_F(City, CameraStandsStillSoonAfterTheHeroHasStopped) {
    auto hero = PlayerController::VelmoPlayerController::Get();
    hero->SetTarget(hero->GetPosition() + Vector3(8, 0, 0), {});
    game.run(1);                               // the hero needs this long
    auto place = [] { return screen().mainCamera()->transform().worldPosition(); };
    auto moving = place();
    game.run(4);
    auto still = place();
    EXPECT_GT((still - moving).length(), 0.5f);
    game.run(1);
    EXPECT_EQ(place(), still);
}

// When an event's sign has faded, the pointing hand would show something invisible, so arrows show the way instead.
TEST_F(City, ArrowsReplaceThePointingHandWhenTheEventSignHasFaded) {
    UserSaveDataManager::Get()->ActiveProfile().FirstTokenCollected = true;
    markers->LoadEventMarkerGroup();
    markers->SpawnMarker("one", event);
    auto marker = HeroGoal::NearestEvent({});
    auto sign = marker->object().findBelow<Cutout>(Find::All);
    marker->transform().setWorldPosition({0, 0, -2.4f});
    PlayerController::VelmoPlayerController::Get()->Teleport({0, 0, 2});
    game.run(12);
    ASSERT_LT(sign->opacity, 0.5f);
    EXPECT_FALSE(manager<Pointing>()->target);
    EXPECT_FALSE(game.findAll<Arrow>().empty());
}

// Otherwise, players who only follow the pointing hand would never spend their coins.
TEST_F(City, PointingHandLeadsToTheWordShopIfThePlayerCanBuyFiveWords) {
    auto& profile = UserSaveDataManager::Get()->ActiveProfile();
    profile.FirstTokenCollected = true;
    markers->LoadEventMarkerGroup();
    markers->SpawnMarker("one", event);
    auto isShopShown = [&](int coins) {
        profile.CollectedTokens = coins;
        game.run(13);
        auto shown = manager<Pointing>()->target;
        return shown && shown->name == "DictionaryButton";
    };
    EXPECT_FALSE(isShopShown(4));
    EXPECT_TRUE(isShopShown(5));
    profile.UnlockedSynonyms = {};
    for (auto& word : NAS::LearningManager::GetAllSynonyms()) profile.UnlockedSynonyms.push_back(word);
    for (auto mode : {GameContextId::FrontEnd, GameContextId::Explore}) {
        GameContextManager::Get()->ChangeContext(mode);
        arrive(mode);
    }
    EXPECT_FALSE(isShopShown(99)) << "the shop has no more words";
}

TEST_F(City, TouchOnACoinBesideAPersonMeansTheCoin) {
    auto position = PlayerController::VelmoPlayerController::Get()->GetPosition();
    auto person = game.add("<object><HeroGoal Size='2.4 3.2' Centre='0 1.5'/></object>");
    auto coin = game.add("<object><HeroGoal Size='1.1 1.2' Centre='0 0.6'/></object>");
    person->transform.setWorldPosition(position + Vector3(3, 0, 0));
    coin->transform.setWorldPosition(position + Vector3(3.9f, 0, 1));
    auto goalAt = [](auto& object, float height) {
        return HeroGoal::FindUnder(*screen().toScreen(*object, object->transform.worldPosition() + Vector3(0, height, 0)));
    };
    EXPECT_EQ(goalAt(coin, 0.6f), coin->get<HeroGoal>());
    EXPECT_EQ(goalAt(person, 2.8f), person->get<HeroGoal>());
}

TEST_F(City, BreakPopupLeadsToFrontEndWhenTheGameTimeIsUp) {
    UserSaveDataManager::Get()->ActiveProfile().FirstTokenCollected = true;
    ParentsCornerSaveDataManager::Get()->ChooseGameLength(GameLengthPreset::Short);
    game.run(3);
    EXPECT_FALSE(game.sees("Time for a break!"));
    game.host.clock.setDate(game.host.clock.date() + std::chrono::minutes(11));
    game.run(3);
    game.tap("\"All right");
    game.run(6);
    EXPECT_TRUE(IsIn(GameContextId::FrontEnd));
}

TEST_F(City, MarkersOfTouchedPlacesDisappearAndThereAreAtMostTwenty) {
    using PlayerController::CursorManager, PlayerController::MarkerBehaviour;
    for (int i = 0; i < 25; ++i) CursorManager::Get()->GenerateMarker({float(i), 0, 0});
    auto marks = game.findAll<MarkerBehaviour>();
    ASSERT_EQ(marks.size(), 20u);
    EXPECT_TRUE(std::ranges::any_of(marks, [](auto& mark) { return mark->transform().worldPosition().x == 24; }));
    game.run(4);
    EXPECT_TRUE(game.findAll<MarkerBehaviour>().empty());
}

TEST(MousePointer, HideMouseCursorHidesItUntilTheObjectIsDestroyed) {
    TestGame game;
    auto cursor = game.add("<object><CursorManager hideMouseCursor='true'/></object>");
    EXPECT_FALSE(isMouseShown());
    cursor->destroyNow();
    EXPECT_TRUE(isMouseShown());
}

TEST_F(City, JoystickSteersTheHeroAndIsHiddenDuringAPause) {
    auto hero = PlayerController::VelmoPlayerController::Get();
    UserSaveDataManager::Get()->ActiveProfile().FirstTokenCollected = true;    // prevents the tutorial about the first coin on the way
    game.run(3);
    auto at = [&] { return hero->GetPosition(); };
    auto start = at();
    game.hold("Joystick");
    game.run(0.5);
    EXPECT_LT((at() - start).length(), 0.1f);  // the finger is at the joystick's centre, so the hero stays
    game.letGo();
    game.hold("Joystick");
    input().take({.kind = InputEvent::Move, .pointer = 1, .position = {1600, 180}});       // far to the right of the joystick
    game.run(1.5);
    EXPECT_GT(at().x, start.x + 4);
    EXPECT_LT(std::abs(at().z - start.z), 2.5f);
    game.letGo();
    game.run(0.2);
    auto stopped = at();
    game.run(0.5);
    EXPECT_LT((at() - stopped).length(), 0.1f);
    hero->Pause();
    game.run(0.1);
    EXPECT_FALSE(game.Player::find("Joystick"));
    hero->Resume();
    game.run(0.1);
    EXPECT_TRUE(game.Player::find("Joystick"));
}

TEST_F(City, JoystickFollowsOnlyTheFingerThatHoldsIt) {
    auto hero = PlayerController::VelmoPlayerController::Get();
    UserSaveDataManager::Get()->ActiveProfile().FirstTokenCollected = true;
    game.run(3.2);
    auto finger = [](InputEvent::Kind kind, int number, Vector2 at) { input().take({.kind = kind, .pointer = number, .position = at}); };
    auto knob = game.Player::find("JoystickBase");
    Vector2 middle = *screen().toScreen(*knob, knob->transform.toWorld(Vector3(knob->transform.rectangle().centre())));
    finger(InputEvent::Press, 7, {1900, 700});                 // another finger rests on the screen, far to the right
    finger(InputEvent::Press, 8, middle);
    game.run(0.1);
    auto start = hero->GetPosition();
    finger(InputEvent::Move, 8, middle - Vector2(90, 0));
    game.run(1);
    EXPECT_LT(hero->GetPosition().x, start.x - 3);
    EXPECT_FALSE(hero->Marker_->isActive()) << "the marker belongs to a hero who follows a finger, not to the joystick";
    finger(InputEvent::Move, 8, middle);
    game.run(0.2);
    auto stopped = hero->GetPosition();
    game.run(0.6);
    EXPECT_LT((hero->GetPosition() - stopped).length(), 0.1f) << "the joystick is back in its centre";
    finger(InputEvent::Press, 9, {1900, 700});
    finger(InputEvent::Move, 8, middle - Vector2(90, 0));
    game.run(1);
    EXPECT_LT(hero->GetPosition().x, stopped.x - 3) << "a second finger on the screen must not disturb the joystick";

    input().allowsSeveralTouches = false;
    auto button = game.add("<object at='fill'><Canvas order='90'/><object name='B' size='200 200'><Image/><Button/></object></object>");
    Counter clicks(button->findBelow<Button>()->OnClick);
    for (Vector2 at : {Vector2{960, 540}, {1900, 700}}) {
        auto before = hero->GetPosition();
        finger(InputEvent::Press, 9, at);
        finger(InputEvent::Release, 9, at);
        game.run(0.5);
        EXPECT_EQ(clicks, 1) << "another finger must be able to press the button, once, while the joystick is held";
        EXPECT_LT(hero->GetPosition().x, before.x - 2);
    }
    button->add<Image>();
    game.run(0.2);
    stopped = hero->GetPosition();
    game.run(1);
    EXPECT_LT((hero->GetPosition() - stopped).length(), 0.1f) << "the hero must stop when a page covers the joystick";
}

TEST_F(City, ThumbThatRestsOnTheJoystickLetsAnotherFingerSteer) {
    auto hero = PlayerController::VelmoPlayerController::Get();
    UserSaveDataManager::Get()->ActiveProfile().FirstTokenCollected = true;
    input().allowsSeveralTouches = false;
    game.run(3.2);
    game.hold("Joystick");
    game.run(2.5);
    float start = hero->GetPosition().x;
    input().take({.kind = InputEvent::Press, .pointer = 2, .position = {1700, 330}});
    game.run(1);
    EXPECT_GT(hero->GetPosition().x, start + 3);
}

TEST_F(City, EventIsActiveOnlyWhileTheHeroIsAtItsMarker) {
    game.write("SerialisedData/EventData/G_001.xml",
        "<EventData ID='G_001' EventMarker='Marker' EventSpawnLocations='Crossroads' EventExpositionText='The bakery is floating away!'/>");
    UserSaveDataManager::Get()->ActiveProfile().FirstTokenCollected = true;    // prevents the tutorial about the first coin on the way
    auto missions = MissionController::Get();
    markers->LoadEventMarkerGroup();
    ASSERT_TRUE(missions->EventController().SpawnEventByID("G_001", false));
    auto marker = game.findAll<EventMarker>().at(0);
    auto hero = PlayerController::VelmoPlayerController::Get();
    hero->Teleport(marker->transform().worldPosition() + Vector3(0.8f, 0, -0.6f));
    game.run(1);
    ASSERT_TRUE(missions->ActiveEvent());
    EXPECT_EQ(missions->ActiveEvent()->ID, "G_001");
    EXPECT_TRUE(game.sees("The bakery is floating away!"));
    game.picture("event-in-the-city");
    hero->Teleport(marker->transform().worldPosition() - Vector3(8, 0, 0));
    game.run(3);
    EXPECT_FALSE(missions->ActiveEvent());
    EXPECT_FALSE(game.sees("The bakery is floating away!"));

    // Many children touch a sign twice. The second touch misses the sign, because the camera follows the hero. This touch must not stop the
    // hero.
    auto goal = HeroGoal::NearestEvent(hero->GetPosition());
    auto sign = screen().toScreen(goal->object(), goal->transform().worldPosition() + Vector3(goal->Centre));
    for (int touch = 0; touch < 2; ++touch) {
        game.tap(*sign);
        game.run(0.3);
    }
    game.run(3);
    EXPECT_TRUE(missions->ActiveEvent());
    EXPECT_THAT(game.errors(), testing::IsEmpty());
}

TEST_F(City, EventMarkersUseFreeSlotsOfTheirLocationAndReleaseThem) {
    markers->LoadEventMarkerGroup();
    EXPECT_EQ(markers->SpawnMarker("one", event), EventLocation::Crossroads);
    EXPECT_EQ(markers->SpawnMarker("two", event), EventLocation::None);        // the first marker has taken the only suitable slot
    event.EventSpawnLocations = {EventLocation::Crossroads, EventLocation::Street};
    EXPECT_EQ(markers->SpawnMarker("two", event), EventLocation::Street);
    auto count = [&] { return game.findAll<EventMarker>().size(); };
    EXPECT_EQ(count(), 2u);

    markers->CleanUpMarker("one", EventEndState::Repeat);
    markers->CleanUpMarker("one", EventEndState::Close);
    EXPECT_EQ(count(), 1u);                    // the closed marker isn't counted, because it can't start its event any more
    event.EventSpawnLocations = {EventLocation::Crossroads};
    EXPECT_EQ(markers->SpawnMarker("three", event), EventLocation::None);
    markers->CleanUpMarker("one", EventEndState::Remove);
    markers->CleanUpMarker("one", EventEndState::Remove);
    EXPECT_EQ(markers->SpawnMarker("three", event), EventLocation::Crossroads);
    markers->ClearMarkers();
    game.frames(1);
    EXPECT_EQ(count(), 0u);
}

}
