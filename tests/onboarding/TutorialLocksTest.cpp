// Tests the lessons of the tutorial that lock everything except the next step, with random touches. The game is closed and opened again
// during a lesson, with and without coins, and with the possible states of older save files. The pointing hand must never show a locked
// object, something must always react to touches, and players must get out of a lesson both by following the hand and by pressing Escape.
//
//   SEED=7 ROUNDS=50 ./test TutorialLocks      runs more rounds; a failure names its seed
#include "engine/core/Host.h"
#include "engine/screen/Button.h"
#include "engine/screen/Draggable.h"
#include "engine/screen/Graphic.h"
#include "engine/screen/Input.h"
#include "game/Launch.h"
#include "game/MissionsEngine/Play/EventController.h"
#include "game/MissionsEngine/Play/MissionController.h"
#include "game/VelmoTheater/Playback/TheaterManager.h"
#include "game/VelmoTheater/Playback/TheaterSession.h"
#include "game/kernel/GameContextManager.h"
#include "game/kernel/LoadingScreen.h"
#include "game/kernel/VelmoSceneManager.h"
#include "game/onboarding/Guide/Pointing.h"
#include "game/onboarding/OnboardingManager.h"
#include "game/onboarding/main_tutorial/OnboardingMainGameTraversalEvent.h"
#include "game/ui/UIPopupBase.h"
#include "game/world/player/VelmoPlayerController.h"
#include "game/world/tokens/TokenManager.h"
#include "tests/Child.h"
#include "tests/WildHands.h"
#include <map>
#include <set>

namespace {

using Tarnwick::PlayerController::VelmoPlayerController;

bool isBelow(const Object* o, const Object* above) {
    for (; o; o = o->parent().get()) if (o == above) return true;
    return false;
}

std::optional<Vector2> middleOf(const Object& o) {
    auto at = screen().toScreen(o, o.transform.toWorld(Vector3(o.transform.rectangle().centre())));
    return at && Rectangle{{0, 0}, screen().size()}.contains(*at) ? at : std::nullopt;
}

bool isIn(const std::string& mode) { return currentMode() == mode && !GameContextManager::Get()->IsMiddleOfContextChange(); }

bool isReading() {
    auto comic = TheaterSession::Get();
    auto theater = TheaterManager::Get();
    return (comic && comic->IsPlaying()) || (theater && theater->ActivePanel());
}

// Returns why a touch can't use the object; empty if it can.
std::string obstacleOf(const Object& o) {
    auto met = screen().at(*middleOf(o));
    auto* front = met.empty() ? nullptr : &met.front()->object();
    if (!front || (!isBelow(front, &o) && !isBelow(&o, front))) return front ? front->path() + " covers it" : "it can't be seen";
    auto control = o.get<Control>();
    auto tile = o.get<Draggable>();
    return (control && !control->isUsable()) || (tile && !tile->isAvailable) ? "it is locked" : "";
}

// Watches the game while it is played, and collects faults that last longer than a moment.
class Watch {
public:
    explicit Watch(TestGame& game) : mGame(game) {
        game.at(Phase::EndOfFrame, [this](float seconds) {
            if ((mSince += seconds) >= 0.25f) look(double(std::exchange(mSince, 0.f)));
        });
    }
    std::set<std::string> wrong;

private:
    void look(double seconds) {
        std::set<std::string> now;
        auto modes = GameContextManager::Get();
        auto cover = LoadingScreen::Get();
        bool isBusy = !modes || modes->IsMiddleOfContextChange() || (cover && cover->IsLoading()) || isReading() || input().isDown();
        if (!isBusy) {
            for (auto& hand : mGame.findAll<Pointing>()) {
                bool isSeen = hand->object().find("Hand")->isActive() && hand->target && !screen().cameraOf(*hand->target);
                auto why = isSeen && middleOf(*hand->target) ? obstacleOf(*hand->target) : "";
                if (!why.empty()) now.insert("the hand shows " + hand->target->path() + ", but " + why);
            }
            if (!canTouch()) now.insert("nothing can be touched");
        }
        std::erase_if(mTimes, [&](auto& each) { return !now.contains(each.first); });
        constexpr double tileDelay = 2, pageDelay = 10; // seconds until a new tile has popped up, and until a page has opened
        for (auto& fault : now) {
            bool isHand = fault.starts_with("the hand");
            if ((mTimes[fault] += seconds) > (isHand ? tileDelay : pageDelay)) wrong.insert(currentMode() + ": " + fault);
        }
    }
    bool canTouch() const {
        auto hero = VelmoPlayerController::Get();
        if (hero && hero->object().isActive() && hero->CanMove() && hero->IsControlsEnabled()) return true;
        auto isOpen = [](auto& one) {
            auto* part = dynamic_cast<Component*>(one.get());
            return part && part->object().isActive() && middleOf(part->object()) && obstacleOf(part->object()).empty();
        };
        return mGame.Player::find("Blocker") || std::ranges::any_of(mGame.findAll<PressHandler>(), isOpen)
            || std::ranges::any_of(mGame.findAll<ClickHandler>(), isOpen);
    }
    TestGame& mGame;
    float mSince = 0;
    std::map<std::string, double> mTimes;
};

// Starts the release build of the game in this mode, with the save files in `data`.
struct Game : TestGame {
    Game(const std::filesystem::path& data, GameContextId mode) : TestGame(Build::Release) {
        host.dataFolder = data;
        part<Shortcut>().mode = mode;
        load("01_Main");
        arrive(mode);
    }
    Watch watch{*this};

    void arrive(GameContextId mode) {
        for (int i = 0; i < 240 && !isIn(std::string(nameOf(mode))); ++i) run(0.5);
        for (int i = 0; i < 20 && LoadingScreen::Get()->IsLoading(); ++i) run(0.5);
        EXPECT_TRUE(isIn(std::string(nameOf(mode)))) << "but in " << currentMode();
    }

    // Plays one step like a child who can't read: taps a popup's button, the narrator's text or a comic, or does what the pointing hand
    // shows. Otherwise waits until the hand appears.
    void follow() {
        auto text = [](Vector2 at) { return std::to_string(at.x) + "," + std::to_string(at.y); };
        auto isOnPopup = [](auto& button) { return button->isUsable() && button->object().template findAbove<UIPopupBase>(); };
        auto buttons = findAll<Button>();
        auto onPopup = std::ranges::find_if(buttons, isOnPopup);
        auto middle = screen().size() * 0.5f;
        run(0.5);
        if (onPopup != buttons.end() && *onPopup && middleOf((*onPopup)->object())) return tap(*middleOf((*onPopup)->object()));
        if (Player::find("Blocker")) return tap(middle);
        for (auto& hand : findAll<Pointing>()) {
            auto finger = hand->object().find("Hand");
            if (!finger->isActive() || !hand->target) continue;
            auto from = middleOf(*hand->target).value_or(middleOf(*finger).value_or(middle));
            mWaits = 0;
            if (hand->gesture == Gesture::Drag && hand->to && middleOf(*hand->to)) return drag(text(from), text(*middleOf(*hand->to)));
            hold(text(from));
            run(hand->gesture == Gesture::Hold ? 2 : 0.05);
            return letGo();
        }
        constexpr int patience = 16;
        // The narrator's remarks stay until the player has done what they say, so they needn't be tapped.
        auto isToBeTapped = [](auto& popup) { return popup && popup->GetPopupId() != GlobalPopUps::NarrativePopUp; };
        bool isPopup = std::ranges::any_of(UIPopupBase::ActivePopups(), isToBeTapped);
        if (!isPopup && !(TheaterSession::Get()->IsPlaying()) && ++mWaits < patience) return;
        mWaits = 0;
        tap(middle);
    }

private:
    int mWaits = 0;
};

struct TutorialLocks : testing::TestWithParam<int> {
    std::mt19937 random;
    std::string where;
    TestFolder data;
    std::unique_ptr<Game> game;

    int randomBelow(int end) { return int(random() % unsigned(end)); }
    void open(GameContextId mode) {
        reportFaults();
        game.reset();
        game = std::make_unique<Game>(data.folder, mode);
    }
    void go(GameContextId mode) {
        if (currentMode() != nameOf(mode)) GameContextManager::Get()->ChangeContext(mode);
        game->arrive(mode);
    }
    void reportFaults() const {
        if (!game) return;
        for (auto& each : game->watch.wrong) ADD_FAILURE() << where << ", " << each;
        EXPECT_TRUE(game->errors().empty()) << where << testing::PrintToString(game->errors());
    }
    // Taps and drags at random. Now and then also presses a back key: Escape, or the one of a phone.
    void touchAtRandom(double seconds) {
        for (double end = host().clock.now() + seconds; host().clock.now() < end;) {
            WildHands hands(*game, unsigned(random()), GetParam());
            hands.neverGoesBack = true;
            hands.play(randomBelow(3) ? randomBelow(40) / 10. : 10);
            for (int i = randomBelow(4) ? 0 : 1 + randomBelow(3); i > 0; --i) {
                game->press(randomBelow(2) ? "Escape" : "AC Back");
                game->frames(randomBelow(30), 1.f / float(GetParam()));
            }
        }
    }
    template<class F> void eachRound(int usual, F play) {
        int seed = settingOr("SEED", 1);
        for (int round = 0, rounds = settingOr("ROUNDS", usual); round < rounds && !HasFailure(); ++round) {
            where = "seed " + std::to_string(seed + round);
            random.seed(unsigned(seed + round));
            play();
            reportFaults();
            if (HasFailure()) game->picture("tutorial-locks");
            game.reset();
        }
    }
};

TEST_P(TutorialLocks, ShopCanAlwaysBeLeft) {
    int bought = 0;
    auto play = [&] {
        open(GameContextId::Explore);
        auto& profile = UserSaveDataManager::Get()->ActiveProfile();
        auto steps = valuesOf<Onboarding::OnboardingWordUnlockState>();
        profile.UnlockedSynonyms.clear();
        profile.FirstTokenCollected = randomBelow(2);
        profile.CollectedTokens = randomBelow(3) * (1 + randomBelow(3));
        profile.OnboardingWordUnlockState = nameOf(steps[std::size_t(randomBelow(int(steps.size())))]);
        UserSaveDataManager::Get()->Save();
        auto street = randomBelow(2) ? GameContextId::OnboardingTraversal : GameContextId::Explore;
        for (int visits = 1 + randomBelow(2); visits > 0; --visits) {
            open(street);
            go(GameContextId::WordGame);
            if (randomBelow(3)) touchAtRandom(randomBelow(30));
            else for (int i = randomBelow(25); i > 0; --i) game->follow();
        }
        bool escapes = randomBelow(2);
        for (int i = 0; i < (escapes ? 100 : 600) && isIn("WordGame"); ++i) {
            if (escapes || game->sees("Workshop")) game->press("Escape"), game->run(1); // the workshop isn't a lesson, and never ends
            else game->follow();
        }
        EXPECT_FALSE(isIn("WordGame")) << where << (escapes ? ", Escape" : ", the hand") << testing::PrintToString(game->texts());
        bought += int(UserSaveDataManager::Get()->ActiveProfile().UnlockedSynonyms.size());
    };
    eachRound(6, play);
    EXPECT_GE(bought, 1);
}

TEST_P(TutorialLocks, GuidedFirstPlayAlwaysLeadsToTheFrontEnd) {
    auto play = [&] {
        open(GameContextId::OnboardingTraversal);
        if (randomBelow(3)) {                  // starts the first event directly
            auto missions = Tarnwick::MissionSystem::MissionController::Get();
            missions->SetActiveEvent(missions->EventController().InstanceOf("O_001_A"));
            missions->StartActiveEvent();
            game->arrive(GameContextId::NASVersion01);
            for (int i = randomBelow(40); i > 0; --i) game->follow();
        }
        touchAtRandom(5 + randomBelow(40));
        if (randomBelow(3) == 0) open(GameContextId::OnboardingTraversal);
        Child child(*game, *game, unsigned(random()));
        for (int i = 0; i < 1500 && !isIn("FrontEnd"); ++i) {
            bool isFree = isIn("OnboardingTraversal") && UIPopupBase::ActivePopups().empty();
            if (child.matchWords() || (isFree && child.walkToEvent())) continue;
            game->follow();
        }
        EXPECT_TRUE(isIn("FrontEnd")) << where << ", still in " << currentMode() << testing::PrintToString(game->texts());
    };
    eachRound(2, play);
}

TEST_P(TutorialLocks, FirstCoinLessonAlwaysEnds) {
    int shops = 0;
    auto play = [&] {
        open(GameContextId::Explore);
        VelmoPlayerController::Get()->Teleport(game->findAll<TokenObject>().at(0)->transform().worldPosition());
        game->run(randomBelow(5));
        touchAtRandom(randomBelow(15));
        auto holds = [] {
            auto coin = Onboarding::OnboardingMainGameTraversalEvent::Get();
            return coin && coin->CurrentState() != Onboarding::OnboardingMainGameTraversalStateIDs::Hidden;
        };
        for (int i = 0; i < 100 && holds(); ++i) game->follow();
        EXPECT_FALSE(holds()) << where << testing::PrintToString(game->texts());
        game->run(5);
        shops += isIn("WordGame");
    };
    eachRound(4, play);
    EXPECT_GE(shops, 1);
}

INSTANTIATE_TEST_SUITE_P(
    , TutorialLocks, testing::Values(60, 5), [](auto& info) { return "At" + std::to_string(info.param) + "FramesASecond"; });

}
