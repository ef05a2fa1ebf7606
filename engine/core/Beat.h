// Short waits in a row, for example between the letters of a typed text. They keep their rhythm at any frame rate: in a long frame, several
// waits end together.
//
//   for (Beat beat; Type();) co_await beat.next(0.05);
#pragma once
#include "engine/core/Host.h"
#include "engine/core/Routine.h"

namespace engine {

class Beat {
public:
    Wait next(double seconds) {                // waits for `seconds` of game time
        mDue += seconds;
        auto isDue = [due = mDue - rounding] { return host().clock.now() >= due; };
        return until(isDue);
    }
private:
    static constexpr double rounding = 1e-6;
    double mDue = host().clock.now();
};

}
