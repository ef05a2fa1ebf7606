// Simulates a player who can't read, but trusts the game's hints: does what the pointing hand shows, runs where arrows point, and turns the
// pages of comics. After a long time without a hint, this player touches the only button that moves, or else one button after another; if
// there are no buttons, the middle of the screen. This player is good at the skill games.
//
//   TrustingHand child(game);
//   for (int i = 0; i < 2500 && !isThere(); ++i) child.act();
//   EXPECT_THAT(child.guesses, testing::IsEmpty());
//
// LOUD=1 prints each step, LOUD=2 also saves pictures.
#pragma once
#include "tests/SkilledHands.h"
#include "tests/TestGame.h"

class TrustingHand {
public:
    explicit TrustingHand(TestGame& game, double secondsBeforeTouch = 0.7, int touches = 1)
        : mGame(game), mSecondsBeforeTouch(secondsBeforeTouch), mTouches(touches) {}
    void act();
    // Moments at which the player had to guess, because there was no hint for a long time: the mode, and the buttons to choose from. A
    // choice within one row of buttons doesn't count, because a player can simply try them.
    std::vector<std::string> guesses;

private:
    struct Choice;
    std::vector<Choice> choices() const;       // all buttons that can be touched
    bool followHand();
    bool followArrow();
    void touchWithoutHint();
    void report(const std::string& step);      // prints the step if LOUD is set
    void touch(Vector2 at, double seconds = 0.1);

    TestGame& mGame;
    double mSecondsBeforeTouch;
    int mTouches;                              // number of touches in a row at the same place
    double mStuckSince = 0;                    // game time in seconds when the player last knew what to do, or guessed
    std::string mLastStep;
    int mPictures = 0, mTurn = 0;
    SkilledHands mSkill{mGame};
};
