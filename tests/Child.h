// A child who plays by themselves: touches what can be touched, the Play button a little more often, and runs to the right where nothing
// can be. Given time, they get through every run.
//
//   Child child(game);
//   EXPECT_TRUE(child.playUntil("FrontEnd", 900));
#pragma once
#include "tests/Player.h"
#include "tests/SkilledHands.h"
#include <random>

class Child {
public:
    explicit Child(Player& player, engine::World& world, unsigned seed = 1) : mPlayer(player), mWorld(world), mRandom(seed) {}
    int frameRate = 60;
    bool choosesWell = false;                  // cards and sentences that will do, and wins games of skill; otherwise whatever looks good
    bool followsHand = false;                  // can't read: waits until a hand shows what to do, and does that
    bool losesAll = false;                     // each game that can be lost: waits until its time is up
    bool givesUp = false;                      // goes home from an encounter that was lost, now and then

    // Until something is seen, by name or text, or the game is in the mode of that name. False: it didn't come in so many seconds.
    bool playUntil(const std::string& what, double seconds);
    void act();                                // one touch
    bool matchWords();                         // the matching game: brings each word to its duck. False: it isn't played
    bool saySentence();                        // one that solves the room, and "Let's go". False: none is asked for
    // The next word of a sentence there, and never one that doesn't suit. False: the hero is in no event
    bool sayInStreet();
    bool follow();                             // does what the hand shows. False: it shows nothing
    bool followWay();                          // in the city: to what the hand shows there, or where arrows run. False: it isn't walked in
    bool walkToEvent();                        // in the city: a while towards the story's next one, and into it. False: none is there
    void touchAnything();                      // anywhere, in any way: for storms

private:
    std::vector<engine::Vector2> chances() const;
    bool loseGame();                           // False: none is played that can be lost
    bool playCard();                           // the next one of a good sentence, or Play. False: there is none to choose
    void press(engine::Vector2 at, double seconds);
    bool steer(engine::Vector2 ahead, double seconds);         // with the knob. False: it can't be reached
    void run(double seconds);
    template<class T> T any(T from, T to) { return T(std::uniform_real_distribution<double>(double(from), double(to))(mRandom)); }

    Player& mPlayer;
    engine::World& mWorld;
    std::mt19937 mRandom;
    SkilledHands mHands{mWorld};
};
