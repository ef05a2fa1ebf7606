// A child who can't read, and trusts what the game shows: does what the pointing hand does, runs where arrows run, turns the pages of
// comics, and touches what stirs, or one of a row. Where no button is, the picture. Knows nothing else of the game but how its games of
// skill go.
//
//   TrustingHand child(game);
//   for (int i = 0; i < 2500 && !isThere(); ++i) child.act();
//   EXPECT_THAT(child.guesses, testing::IsEmpty());
//
// LOUD=1 tells each step, LOUD=2 leaves pictures as well.
#pragma once
#include "tests/SkilledHands.h"
#include "tests/TestGame.h"

class TrustingHand {
public:
    explicit TrustingHand(TestGame& game, double reads = 0.7, int touches = 1) : mGame(game), mReads(reads), mTouches(touches) {}
    void act();
    std::vector<std::string> guesses;          // where nothing was shown for long, and more than one thing could be touched

private:
    struct Choice;
    std::vector<Choice> choices() const;       // all buttons that are within reach
    bool follow();
    bool runAlong();
    void wonder();
    void say(const std::string& what);
    void touch(Vector2 at, double seconds = 0.1);

    TestGame& mGame;
    double mReads;                             // seconds before each touch
    int mTouches;                              // each time
    double mStuckSince = 0;
    std::string mLast;
    int mPictures = 0, mTurn = 0;
    SkilledHands mSkill{mGame};
};
