// A player in front of the screen: what they see, and what their finger does. Journeys and tests have the same one:
//
//   game.tap("Play");                         // an object, by its name; "\"Play\"" is a text that it shows, "960,300" a point
//   game.drag("CardHero", "SentenceSlot");
//   EXPECT_TRUE(game.sees("Well done!"));
//
// What can't be seen, or lies behind something, can't be touched: that throws, and says what is in the way.
#pragma once
#include "engine/core/World.h"
#include "engine/screen/Window.h"
#include <string>
#include <vector>

class Player {
public:
    explicit Player(engine::World& world) : mWorld(world) {}

    void run(double seconds);
    void wait(const std::string& name, double atMost = 10);    // until it is seen

    void tap(const std::string& name);
    void tap(engine::Vector2 point);
    void drag(const std::string& from, const std::string& to) { hold(from); holdAt(to); letGo(); }
    void hold(const std::string& name);        // presses it, and stays there
    void holdAt(const std::string& name);      // takes what is held there
    void letGo();
    void press(const std::string& key);
    void type(const std::string& text);

    engine::Ref<engine::Object> find(const std::string& name) const;           // none when it isn't seen
    std::vector<std::string> texts() const;
    bool sees(const std::string& words) const;                 // a text that holds them
    std::vector<std::string> touchable() const;

private:
    void send(engine::InputEvent::Kind, engine::Vector2);
    engine::Vector2 placeOf(const std::string& name) const;

    engine::World& mWorld;
    engine::Vector2 mFinger;                   // while it holds something
};
