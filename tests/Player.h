// A simulated player, who sees the screen and touches it with one finger. Used by tests, and by the scripts in tests/journeys.
//
//   game.tap("Play");                         // an object's name; "\"Play\"" is a text on the screen, "960,300" a point
//   game.drag("CardHero", "SentenceSlot");
//   EXPECT_TRUE(game.sees("Well done!"));
//
// Functions that touch an object throw an error if it is invisible. tap() also throws if the object is covered, and names the object in
// front. The errors list what is visible instead.
#pragma once
#include "engine/core/World.h"
#include "engine/screen/Window.h"
#include <string>
#include <vector>

class Player {
public:
    explicit Player(engine::World& world) : mWorld(world) {}

    void run(double seconds);                  // lets game time pass
    void wait(const std::string& name, double atMost = 10);    // waits until the object is visible; throws after `atMost` seconds

    void tap(const std::string& name);
    void tap(engine::Vector2 point);
    void drag(const std::string& from, const std::string& to) { hold(from); dragTo(to); letGo(); }
    void hold(const std::string& name);        // presses the object, and keeps the finger down
    void dragTo(const std::string& name);      // moves the finger to the object, and keeps the finger down
    void letGo();
    void press(const std::string& key);
    void type(const std::string& text);

    engine::Ref<engine::Object> find(const std::string& name) const;           // null if no such object is visible
    std::vector<std::string> texts() const;
    bool sees(const std::string& words) const;                 // true if a visible text contains the words
    std::vector<std::string> touchable() const;
    std::string whatIsVisible() const;         // lists the texts and the touchable objects, for messages about failures

private:
    [[noreturn]] void fail(const std::string& what) const;
    void send(engine::InputEvent::Kind, engine::Vector2);
    engine::Vector2 placeOf(const std::string& name) const;

    engine::World& mWorld;
    engine::Vector2 mFinger;                   // position of the finger while it is down
};
