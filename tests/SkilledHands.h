// Plays the skill games, and nearly always wins, at every level.
//
//   SkilledHands hands(world);
//   while (hands.play()) {}                   // until the game is over
#pragma once
#include "engine/core/World.h"
#include "engine/screen/Window.h"

class Charisma;
class Dexterity;
class Skill;

class SkilledHands {
public:
    explicit SkilledHands(engine::World& world) : mWorld(world) {}
    float secondsBeforeTouch = 0;              // reaction time; children need about 0.6 seconds
    bool play();                               // makes the next move in the running skill game. False if none is running

private:
    void dragPresent(Charisma&);
    void moveEgg(Dexterity&);
    void throwPillow(Skill&);
    void touch(engine::Vector2 at);
    void run(float seconds);
    float runFrame();
    void send(engine::InputEvent::Kind, engine::Vector2 at);

    engine::World& mWorld;
    bool mIsHolding = false;
};
