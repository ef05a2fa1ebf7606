// What gets done while somebody plays. Who plays by chance says what must have happened at least: hands that left the place under test
// test nothing, and find nothing wrong.
//
//   Deeds deeds(game);
//   hands.play(60);
//   EXPECT_GE(deeds.sentences(), 3) << deeds;
#pragma once
#include "engine/core/World.h"
#include <map>
#include <memory>
#include <ostream>
#include <string>

class Deeds {
public:
    explicit Deeds(engine::World&);

    int sentences() const { return mSeen->sentences; }         // that were acted on: with cards, in rooms and in the street
    int events() const { return mSeen->events; }               // that ended, well or badly
    double secondsIn(const std::string& mode) const;
    friend std::ostream& operator<<(std::ostream&, const Deeds&);

private:
    struct Seen {
        int sentences = 0, events = 0;
        std::map<std::string, double> seconds;                 // by mode
        bool isActing = false, isOver = false;
        void look(float seconds);
    };
    std::shared_ptr<Seen> mSeen = std::make_shared<Seen>();    // the world goes on looking
};
