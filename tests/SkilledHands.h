// Hands that know the games of skill, and win them on every level.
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
    float hesitates = 0;                       // seconds before each touch: children need some 0.6
    bool play();                               // what the running game wants next, for a moment. False: none runs

private:
    void draw(Charisma&);
    void carry(Dexterity&);
    void throwAt(Skill&);
    void touch(engine::Vector2 at);
    void run(float seconds);
    float runOn();
    void send(engine::InputEvent::Kind, engine::Vector2 at);

    engine::World& mWorld;
    bool mIsHolding = false;
};
