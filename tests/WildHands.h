// Both hands of a child without any patience: taps anywhere and everywhere at once, keys, a window that changes its shape or goes away.
//
//   WildHands hands(game, seed, 60);          // frames a second
//   hands.stay = true;
//   hands.play(30);                           // tests/Deeds.h tells what came of it
#pragma once
#include "tests/TestGame.h"
#include <random>

class WildHands {
public:
    WildHands(TestGame& game, unsigned seed, int frameRate) : mGame(game), mRandom(seed), mFrame(1.f / float(frameRate)) {}
    void play(double seconds);
    std::vector<std::string> last;             // what they touched
    bool stay = false;                         // they leave the way back alone, or they are gone in seconds and test nothing

private:
    int any(int end) { return int(mRandom() % unsigned(end)); }
    void wait(int frames) { mGame.frames(frames, mFrame); }
    void send(InputEvent::Kind kind, int finger, Vector2 at);
    Vector2 point();                           // of something to touch, whatever lies in front of it; or just any
    void act();

    TestGame& mGame;
    std::mt19937 mRandom;
    float mFrame;
};

int settingOr(const char* name, int usual);    // from the environment: SEED=7
