// Events in the street itself, played by touch in the real city: won, lost, left and come back to.
#include "engine/core/Letters.h"
#include "engine/screen/Input.h"
#include "engine/screen/Screen.h"
#include "game/MissionsEngine/Play/MissionController.h"
#include "game/VelmoTheater/Playback/TheaterSession.h"
#include "game/nas/data/NASObjectDataHandler.h"
#include "game/nas/ui/NASWordButtons.h"
#include "game/nas_1_5/street/NASEvent.h"
#include "game/nas_1_5/street/NASManager.h"
#include "game/nas_1_5/street/NASPlayerManager.h"
#include "game/nas_1_5/street/VelmoNASEnvironmentScreen.h"
#include "game/world/player/VelmoPlayerController.h"
#include "tests/Child.h"
#include "tests/WildHands.h"
#include "tests/world/CityWalk.h"
#include <random>

namespace Tarnwick::NAS_1_5 {

using MissionSystem::MissionController;

struct StreetEvent : CityWalk {
    StreetEvent() {
        MissionController::Get()->TryEvent("G_111");
        game.run(0.1);
        come();
    }
    Ref<NASManager> street() { return NASManager::Get(); }
    void come() {
        game.findAll<NASEvent>().at(0)->Visit();
        game.run(1.5);
    }
    NASInteractableObject& thing(const char* id) { return *street()->Live()->Find(id); }
    bool isThere() { return !game.findAll<NASEvent>().empty(); }

    // The words of a sentence, the last of which is an adverb that is this good.
    void say(std::vector<std::string> words, bool isWell) {
        for (auto& word : words) {
            game.tap('"' + word + '"');
            game.run(1.6);
        }
        auto live = street()->Live();
        for (auto& each : NAS::NASObjectDataHandler::GetAdverbs()) {
            auto& adverb = each->AdverbID.str();
            if ((live->DegreeOf(adverb) == TrackDegreeOfSuccess::Fail) == isWell || !game.Player::find('"' + lowerCase(adverb) + '"')) continue;
            game.tap('"' + lowerCase(adverb) + '"');
            game.run(8);
            return;
        }
        FAIL() << "no word was offered that is " << (isWell ? "good" : "bad");
    }
};

TEST_F(StreetEvent, GivesWhatIsSearchedAndIsWonByAThrow) {
    EXPECT_FALSE(thing("BALL").object().isActive());
    say({"heap", "examine"}, true);
    EXPECT_TRUE(thing("BALL").object().isActive());
    say({"ball", "throw", "balloon"}, true);
    EXPECT_TRUE(game.sees("Down it comes."));
    for (int i = 0; i < 8 && isThere(); ++i) {
        game.tap(Vector2{960, 540});
        game.run(2);
    }
    EXPECT_FALSE(isThere());
    EXPECT_FALSE(street()->IsPlaying());
    EXPECT_TRUE(PlayerController::VelmoPlayerController::Get()->IsControlsEnabled());
    EXPECT_THAT(game.errors(), testing::IsEmpty());
}

TEST_F(StreetEvent, IsLostWithTheThirdWordThatDoesntSuit) {
    for (int hearts = 3; hearts > 0; --hearts) {
        EXPECT_EQ(NASPlayerManager::Get()->GetPlayerHP(), hearts);
        say({"girl", "hug"}, false);
    }
    EXPECT_TRUE(game.sees("Those were my words for today."));
}

TEST_F(StreetEvent, IsAsItWasForWhoComesBack) {
    say({"heap", "examine"}, true);
    say({"girl", "hug"}, false);
    game.press("Escape");                      // the hero walks out
    game.run(4);
    EXPECT_FALSE(street()->IsPlaying());
    EXPECT_TRUE(game.Player::find("TokenButton"));
    come();
    EXPECT_TRUE(thing("BALL").object().isActive());
    EXPECT_EQ(NASPlayerManager::Get()->GetPlayerHP(), 2);
}

TEST_F(StreetEvent, PutsBackWhatWasLiftedWhenTheSentenceIsDropped) {
    say({"heap", "examine"}, true);
    auto place = thing("BALL").transform().worldPosition();
    for (auto word : {"\"ball\"", "\"throw\""}) {
        game.tap(word);
        game.run(1.6);
    }
    EXPECT_GT(thing("BALL").transform().worldPosition().y, 1.5f);
    game.tap("ClearButton");
    game.run(0.5);
    EXPECT_EQ(thing("BALL").transform().worldPosition(), place);
    EXPECT_TRUE(game.sees("girl"));
}

// Whatever is touched in whatever order, the event can still be won. Hands that may touch all of the screen are gone from the city in
// seconds, so these keep to the event: its words, its things, two at once, and the way out of a sentence.
struct StreetEventInAStorm : StreetEvent, testing::WithParamInterface<int> {};
TEST_P(StreetEventInAStorm, GoesOnAfterwards) {
    std::mt19937 random{unsigned(settingOr("SEED", GetParam()))};
    auto any = [&](std::size_t end) { return std::size_t(random() % end); };
    float frame = GetParam() % 2 ? 1 / 60.f : 0.2f;
    int deeds = 0;
    auto last = NASStates::None;
    for (int i = 0; i < 400 && isThere(); ++i) {
        if (!street()->IsPlaying()) come();
        if (!street()->IsPlaying()) break;     // it is over, and its comic plays
        std::vector<Vector2> places{{float(any(1920)), float(any(1080))}};
        for (auto& word : game.findAll<NAS::NASWordButton>()) places.push_back(word->transform().worldPosition().xy());
        for (auto& each : street()->Live()->Interactables()) if (auto at = screen().toScreen(each->object(), each->Middle())) places.push_back(*at);
        std::erase_if(places, [](Vector2 at) { return at.y > 900; });          // not the way home
        for (int finger = 1; finger <= (any(4) == 0 ? 2 : 1); ++finger) {
            auto at = places[any(places.size())];
            input().take({.kind = InputEvent::Press, .pointer = finger, .position = at});
            input().take({.kind = InputEvent::Release, .pointer = finger, .position = at});
        }
        if (any(12) == 0 && street()->Live()->Active.InstanceId != "") VelmoNASEnvironmentScreen::Current()->Back();
        for (std::size_t frames = 1 + any(frame < 0.1f ? 50 : 5); frames > 0; --frames) {
            game.frames(1, frame);
            auto now = NASStateController::Get()->GetActiveStateId();
            deeds += now == NASStates::Behaviour && last != now;
            last = now;
        }
    }
    EXPECT_GE(deeds, 2) << "the storm hardly touched the event";
    EXPECT_THAT(game.errors(), testing::IsEmpty());
    game.run(12);
    bool isOver = !isThere() || TheaterSession::Get()->IsPlaying();
    if (isOver) return;
    if (!street()->IsPlaying()) come();
    ASSERT_TRUE(street()->IsPlaying());
    Child clever(game, game, 1);
    for (int i = 0; i < 90 && !TheaterSession::Get()->IsPlaying(); ++i) clever.sayInStreet();
    EXPECT_TRUE(TheaterSession::Get()->IsPlaying()) << "in state " << nameOf(NASStateController::Get()->GetActiveStateId());
}
INSTANTIATE_TEST_SUITE_P(Seeds, StreetEventInAStorm, testing::Range(1, 13));

}
