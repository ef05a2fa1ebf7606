// Simulates an impatient child who uses both hands at random: taps with several fingers, presses keys, and sometimes resizes or hides the
// window.
//
//   WildHands hands(game, seed, 60);          // frames per second
//   hands.neverGoesBack = true;
//   hands.play(30);                           // tests/Deeds.h counts what was achieved
#pragma once
#include "tests/TestGame.h"
#include <random>

class WildHands {
public:
    WildHands(TestGame& game, unsigned seed, int frameRate) : mGame(game), mRandom(seed), mFrame(1.f / float(frameRate)) {}
    void play(double seconds);
    std::vector<std::string> last;             // the places of the latest inputs, for failure messages
    // True: never touches the back button, and never presses Escape. Otherwise, the player leaves the tested place within seconds.
    bool neverGoesBack = false;

private:
    int any(int end) { return int(mRandom() % unsigned(end)); }
    void wait(int frames) { mGame.frames(frames, mFrame); }
    void send(InputEvent::Kind kind, int finger, Vector2 at);
    Vector2 point();                           // centre of a random object that reacts to touches (maybe a covered one), or a random point
    void act();

    TestGame& mGame;
    std::mt19937 mRandom;
    float mFrame;
};

int settingOr(const char* name, int usual);    // returns the number in an environment variable, such as SEED=7; without it, `usual`
