// Counts what a player who acts at random achieves: sentences, events, and the time in each mode. Tests with such players check these
// numbers. Otherwise, a test would also pass if the player left the tested place at once.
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

    int sentences() const { return mCounts->sentences; }       // sentences that were played: with cards, in rooms and in the street
    int events() const { return mCounts->events; }             // events that were won or lost
    double secondsIn(const std::string& mode) const;
    friend std::ostream& operator<<(std::ostream&, const Deeds&);

private:
    struct Counts {
        int sentences = 0, events = 0;
        std::map<std::string, double> seconds;                 // time in each mode; keys: names of the modes
        bool isShowingSentence = false, isOver = false;        // state in the previous frame, because only changes are counted
        void update(float seconds);
    };
    std::shared_ptr<Counts> mCounts = std::make_shared<Counts>(); // shared with the world's callback, which outlives this object
};
