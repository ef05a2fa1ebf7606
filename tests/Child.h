// Simulates a player who acts like a child: taps random objects, the Play button a little more often, and runs to the right if there is
// nothing to tap. Given enough time, this player finishes every run of the card game.
//
//   Child child(player, world);
//   EXPECT_TRUE(child.playUntil("FrontEnd", 900));
#pragma once
#include "tests/Player.h"
#include "tests/SkilledHands.h"
#include <random>

class Child {
public:
    explicit Child(Player& player, engine::World& world, unsigned seed = 1) : mPlayer(player), mWorld(world), mRandom(seed) {}
    int frameRate = 60;
    bool choosesWell = false;                  // uses words and cards that work, and wins the skill games
    bool followsHand = false;                  // follows the game's pointing hand, like a child who can't read yet; wins the skill games
    bool losesAll = false;                     // loses each game that can be lost, by waiting until the time is up
    bool givesUp = false;                      // sometimes touches the back button, or the map button after a lost encounter

    // Plays until an object or a text named `what` is visible, or until the game is in the mode `what`. Returns false if that takes longer
    // than `seconds`.
    bool playUntil(const std::string& what, double seconds);
    void act();                                // makes the player's next move, or waits for a moment
    // In the matching game: drags each word to the duck with the same meaning. Returns false if the game isn't running, or if its words are
    // covered.
    bool matchWords();
    bool playSentence();                       // in a room: plays a sentence that leads to the goal. False if that isn't possible now
    // In a street event: continues the dialogue, plays the skill game, or chooses the next word, but never an adverb that fails. Returns
    // false outside street events and during comics.
    bool playStreetEvent();
    bool followHand();                         // does what the pointing hand shows. False if no hand is shown
    // In the city: taps what the pointing hand shows, or follows arrows. Returns false outside the city, and during comics and popups.
    bool followCityHints();
    // In the city: runs towards the next event for a while, or starts the event if the hero is there. Returns false if there is no
    // event, or if the hero can't run now.
    bool walkToEvent();
    void touchAnything();                      // touches a random point, for a random time; for stress tests

private:
    // Returns the positions of the objects that the child may touch. Objects that a child prefers occur several times, so they are touched
    // more often.
    std::vector<engine::Vector2> touchPoints() const;
    bool loseGame();                           // waits for a second, to lose the running game. False if no game that can be lost is running
    // In an encounter: taps the next card of a good sentence, or the Play button. Returns false outside encounters, or if there is nothing
    // to tap.
    bool playCard();
    void press(engine::Vector2 at, double seconds);
    bool steer(engine::Vector2 ahead, double seconds);         // drags the joystick. False if no joystick can be touched
    void run(double seconds);
    template<class T> T random(T from, T to) { return T(std::uniform_real_distribution<double>(double(from), double(to))(mRandom)); }

    Player& mPlayer;
    engine::World& mWorld;
    std::mt19937 mRandom;
    SkilledHands mHands{mWorld};
};
