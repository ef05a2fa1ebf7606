// Somebody in the street calls the hero for help. Tests that children can touch this character anywhere, and follow the hints.
#include "engine/screen/Graphic.h"
#include "engine/screen/Input.h"
#include "engine/screen/Screen.h"
#include "engine/space/Light.h"
#include "game/MissionsEngine/UserSaveDataManager.h"
#include "game/VelmoTheater/Playback/TheaterSession.h"
#include "game/kernel/GameContextManager.h"
#include "game/kernel/LoadingScreen.h"
#include "game/kernel/VelmoSceneManager.h"
#include "game/nas_1_5/street/NASEvent.h"
#include "game/nas_1_5/street/NASLiveDataHandler.h"
#include "game/nas_1_5/street/NASManager.h"
#include "game/onboarding/Guide/Pointing.h"
#include "game/world/player/HeroGoal.h"
#include "game/world/player/VelmoPlayerController.h"
#include "game/world/view/Arrow.h"
#include "tests/TestGame.h"
#include <optional>
#include <random>

namespace Tarnwick::NAS_1_5 {

using PlayerController::MovementState;
using PlayerController::VelmoPlayerController;

struct StreetCall { const char *place, *time, *event; };
std::ostream& operator<<(std::ostream& to, const StreetCall& call) { return to << call.event; }

struct CallForHelp : testing::TestWithParam<StreetCall> {
    CallForHelp() {
        game.part<Shortcut>().mode = GameContextId::Explore;
        game.part<Shortcut>().arguments = {GetParam().place, GetParam().time, GetParam().event};
        game.load("01_Main");
        for (int i = 0; i < 40 && (game.findAll<NASEvent>().empty() || LoadingScreen::Get()->IsLoading()); ++i) game.run(0.5);
        // Without this, a lesson begins when the hero passes a coin, and the street waits for it.
        UserSaveDataManager::Get()->ActiveProfile().FirstTokenCollected = true;
        event = game.findAll<NASEvent>().at(0);
        hero = VelmoPlayerController::Get();
        caller = &event->object().get<NASLiveDataHandler>()->GetInteractableObject(event->Host_.str())->object();
    }
    void goAway() {
        hero->Teleport(event->transform().worldPosition() + Vector3(-6.5f, 0, 0));
        hero->ResetTargetToPosition();
    }
    // Returns random points of the screen at which players see the caller, or the speech bubble: they look different without the caller.
    std::vector<Vector2> pointsOfCaller(std::size_t count) {
        for (auto& light : game.findAll<Light>()) light->hasShadows = false;
        auto group = caller->add<CanvasGroup>();
        auto before = screen().picture();
        group->alpha = 0;
        auto without = screen().picture();
        group->alpha = 1;
        auto after = screen().picture();
        constexpr int minDifference = 24;      // smaller ones can come from smooth edges
        std::vector<Vector2> points;
        for (std::size_t i = 0; i < without.bytes.size(); ++i) {
            auto differs = [&](const Pixels& with) { return std::abs(with.bytes[i] - without.bytes[i]) > minDifference; };
            if (!differs(before) || !differs(after)) continue; // if only one of them differs, something else has moved, such as a gull
            int pixel = int(i / 4), x = pixel % without.width, y = without.height - 1 - pixel / without.width;
            points.push_back(Vector2{float(x) + 0.5f, float(y) + 0.5f} * (1 / screen().pixelsInUnit()));
        }
        std::vector<Vector2> chosen;
        std::ranges::sample(points, std::back_inserter(chosen), std::ptrdiff_t(count), random);
        return chosen;
    }
    void touch(Vector2 point) {
        for (auto kind : {InputEvent::Press, InputEvent::Release}) {
            input().take({.kind = kind, .pointer = 2, .position = point});
            game.frames(2);
        }
    }
    static bool hasBegun() { return NASManager::Get()->IsPlaying() || TheaterSession::Get()->IsPlaying(); }
    // Returns the point that the pointing hand shows, or else the end of the arrows on the ground.
    std::optional<Vector2> shownPoint() {
        auto hand = manager<Pointing>();
        if (hand && hand->target) {
            auto& target = hand->target->transform;
            return screen().toScreen(*hand->target, target.toWorld(Vector3(target.rectangle().centre())));
        }
        for (auto& arrow : game.findAll<Arrow>())
            return screen().toScreen(arrow->object(), arrow->transform().toWorld({0, 0, arrow->Length}));
        return {};
    }
    TestGame game;
    Ref<NASEvent> event;
    Ref<VelmoPlayerController> hero;
    Ref<Object> caller;
    std::mt19937 random{1};
};

TEST_P(CallForHelp, HeroComesWhereverTheCallerIsTouched) {
    game.openWindow(960, 540);
    goAway();
    game.run(4);                               // until the camera has followed, and the player has control
    auto points = pointsOfCaller(300);
    ASSERT_EQ(points.size(), 300) << "the caller must be visible";
    std::vector<Vector2> pointsOfEvent;        // without those at which the caller's hand is beside a coin, and the touch means the coin
    for (auto point : points) {
        auto goal = HeroGoal::FindUnder(point);
        EXPECT_TRUE(goal) << "nothing happens after a touch at " << point.x << "," << point.y;
        if (goal && goal->IsEvent) pointsOfEvent.push_back(point);
    }
    ASSERT_GT(pointsOfEvent.size(), 270);
    touch(pointsOfEvent.at(0));
    EXPECT_EQ(hero->CurrentMovementState(), MovementState::Walking);
    goAway();
    game.run(1);
    game.hold("Joystick");                     // the player's other thumb rests there
    touch(pointsOfEvent.at(0));
    for (int i = 0; i < 20 && !hasBegun(); ++i) game.run(0.5);
    EXPECT_TRUE(hasBegun()) << "the hero must arrive, and the event must begin";
    EXPECT_THAT(game.errors(), testing::IsEmpty());
}

TEST_P(CallForHelp, HintsLeadToTheCaller) {
    for (int hints = 0; hints < 25 && !hasBegun(); ++hints) {
        for (int i = 0; i < 24 && !shownPoint(); ++i) game.run(0.5);
        auto point = shownPoint();
        ASSERT_TRUE(point) << "after " << hints << " hints";
        auto before = hero->GetPosition();
        input().take({.kind = InputEvent::Press, .pointer = 1, .position = *point});
        game.run(1);
        input().take({.kind = InputEvent::Release, .pointer = 1, .position = *point});
        EXPECT_GT((hero->GetPosition() - before).length(), 0.5f) << "hint " << hints << " at " << point->x << "," << point->y;
        game.run(1);
    }
    EXPECT_TRUE(hasBegun());
}
INSTANTIATE_TEST_SUITE_P(Events, CallForHelp,
    testing::Values(StreetCall{"HighStreet", "Day", "G_111"}, StreetCall{"Pond", "Night", "G_121"}, StreetCall{"Harbour", "Day", "G_131"},
        StreetCall{"HighStreet", "Day", "G_211"}, StreetCall{"Market", "Day", "G_221"}, StreetCall{"Pond", "Day", "G_231"},
        StreetCall{"Playground", "Day", "G_311"}, StreetCall{"HighStreet", "Day", "G_321"}, StreetCall{"Pond", "Night", "G_331"},
        StreetCall{"Market", "Day", "G_411"}, StreetCall{"Harbour", "Day", "G_421"}, StreetCall{"HighStreet", "Night", "G_431"},
        StreetCall{"HighStreet", "Winter", "G_511"}, StreetCall{"Market", "Winter", "G_521"}, StreetCall{"Pond", "Winter", "G_531"},
        StreetCall{"HighStreet", "Day", "G_611"}, StreetCall{"Playground", "Day", "G_621"}, StreetCall{"HighStreet", "Night", "G_631"},
        StreetCall{"Harbour", "Day", "G_711"}, StreetCall{"Pond", "Day", "G_721"}, StreetCall{"Harbour", "Night", "G_731"},
        StreetCall{"Market", "Day", "G_811"}, StreetCall{"HighStreet", "Day", "G_821"}, StreetCall{"Pond", "Day", "G_831"},
        StreetCall{"HighStreet", "Night", "G_961"}, StreetCall{"HighStreet", "Night", "G_962"},
        StreetCall{"HighStreet", "Night", "G_963"}, StreetCall{"HighStreet", "Night", "G_964"},
        StreetCall{"HighStreet", "Night", "G_965"}, StreetCall{"HighStreet", "Night", "G_966"}));

}
