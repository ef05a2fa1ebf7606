// A child with both hands and no patience plays from the very first start: taps anywhere and everywhere at once, keys, a window that
// changes its shape or goes away, and the power that fails in the middle. Nothing breaks, something always leads on, and what was won
// counts once and stays won.
//
//   SEED=7 MINUTES=300 ./test WildChild        more of it, in minutes of play; a failure names its seed
#include "engine/core/Host.h"
#include "engine/screen/Input.h"
#include "engine/screen/Screen.h"
#include "game/Launch.h"
#include "game/NAS_PickACard/Controller/PickACardPlayerSaveDataManager.h"
#include "tests/Child.h"
#include "tests/TestGame.h"
#include <cstdlib>

namespace {

int setting(const char* name, int usual) {
    auto* text = std::getenv(name);
    return text ? std::atoi(text) : usual;
}

struct Game : TestGame {
    Game(const std::filesystem::path& data, unsigned seed, int pointsBefore) : TestGame(Build::Release), points(pointsBefore) {
        host.dataFolder = data;
        host.chance.seed(seed);
        at(Phase::EndOfFrame, [this](float) { count(); });
        load("01_Main");
    }
    int points;                                // as the player has them

private:
    void count() {
        auto saves = Quenor_2_0::PlayerData::Controller::PickACardPlayerSaveDataManager::Get();
        if (!saves) return;
        int now = saves->ActiveData.HeroPoints;
        bool isFair = now == points || (now > points && !mHasWon && currentMode() == "PAC_Run");
        EXPECT_TRUE(isFair) << points << " points became " << now << " in " << currentMode();
        mHasWon = now != points || (mHasWon && currentMode() == "PAC_Run");
        points = now;
    }
    bool mHasWon = false;                      // this run
};

class WildHands {
public:
    WildHands(Game& game, unsigned seed, int frameRate) : mGame(game), mRandom(seed), mFrame(1.f / float(frameRate)) {}
    std::vector<std::string> last;             // what they touched

    void play(double seconds) {
        for (double end = host().clock.now() + seconds; host().clock.now() < end;) act();
        for (int finger = 0; finger < 4; ++finger) send(InputEvent::Release, finger, {1, 1});
        screen().setPixels(1920, 1080);
        wait(1);
    }

private:
    int any(int end) { return int(mRandom() % unsigned(end)); }
    void wait(int frames) { mGame.frames(frames, mFrame); }
    void send(InputEvent::Kind kind, int finger, Vector2 at) { input().take({.kind = kind, .pointer = finger, .position = at}); }

    Vector2 point() {                          // of something to touch, whatever lies in front of it; or just any
        auto all = mGame.findAll<ClickHandler>();
        auto* one = all.empty() || any(3) == 0 ? nullptr : dynamic_cast<Component*>(all[std::size_t(any(int(all.size())))].get());
        auto at = one ? screen().toScreen(one->object(), one->object().transform.toWorld(Vector3(one->object().transform.rectangle().centre()))) : std::nullopt;
        last.push_back(currentMode() + (at ? ": " + one->object().path() : ": anywhere"));
        if (last.size() > 15) last.erase(last.begin());
        return at ? *at : screen().size() * Vector2{float(any(120) - 10) / 100, float(any(120) - 10) / 100};
    }

    void act() {
        static const char* keys[] = {"Escape", "Return", "Space", "Left", "Backspace", "F2"};
        int finger = any(4), what = any(100);
        Vector2 at = point();
        if (what < 55) {
            for (int taps = any(5) ? 1 : 5; taps > 0; --taps) {
                send(InputEvent::Press, finger, at);
                wait(any(3));
                send(InputEvent::Release, finger, at);
                wait(any(3));
            }
        } else if (what < 65) send(InputEvent::Press, finger, at);         // and holds it
        else if (what < 80) send(InputEvent::Move, finger, at);
        else if (what < 88) send(InputEvent::Release, finger, at);
        else if (what < 94) for (auto kind : {InputEvent::KeyPress, InputEvent::Type, InputEvent::KeyRelease}) input().take({.kind = kind, .text = keys[any(6)]});
        else if (what < 96) input().take({.kind = InputEvent::Scroll, .position = at, .scroll = {0, float(any(7) - 3)}});
        else if (what < 98) screen().setPixels(300 + any(2300), 200 + any(1300));
        else for (bool isAway : {true, false}) mGame.pause(isAway);
        wait(any(10) ? any(10) : 60);
    }

    Game& mGame;
    std::mt19937 mRandom;
    float mFrame;
};

struct WildChild : testing::TestWithParam<int> {};
TEST_P(WildChild, AlwaysFindsAWayOn) {
    namespace fs = std::filesystem;
    int seed = setting("SEED", GetParam());
    double left = setting("MINUTES", 8) * 60.;
    TestFolder data;
    std::mt19937 random{unsigned(seed)};
    for (int points = 0; left > 0;) {
        auto game = std::make_unique<Game>(data.folder, unsigned(random()), points);
        for (int rounds = 1 + int(random() % 2); rounds >= 0; --rounds) {
            WildHands hands(*game, unsigned(random()), GetParam());
            hands.play(10 + double(random() % 60));
            Child child(*game, *game, unsigned(random()));
            child.frameRate = 10;
            child.givesUp = true;
            bool leadsOn = rounds == 0 || child.playUntil("FrontEnd", 3600);
            if (leadsOn && game->errors().empty() && !HasFailure()) continue;
            std::string story;
            for (auto& one : hands.last) story += "\n  " + one;
            for (auto& text : game->texts()) story += " \"" + text + "\"";
            FAIL() << "seed " << seed << (leadsOn ? ": " : ": no way on. ") << testing::PrintToString(game->errors()) << story;
        }
        left -= host().clock.now();
        points = game->points;
        TestFolder kept;                       // the power fails: what the game would save at its end is lost
        constexpr auto all = fs::copy_options::recursive;
        fs::copy(data.folder, kept.folder, all);
        game.reset();
        fs::remove_all(data.folder);
        fs::copy(kept.folder, data.folder, all);
    }
}
INSTANTIATE_TEST_SUITE_P(, WildChild, testing::Values(60, 5), [](auto& info) { return "At" + std::to_string(info.param) + "FramesASecond"; });

}
