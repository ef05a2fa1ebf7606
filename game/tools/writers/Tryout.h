// Starts an act in the real game, beginning with its comic. A button leads back to the page on which the story is written.
#pragma once
#include "game/MissionsEngine/Series.h"
#include <optional>

// The component of this button. The button is in a scene of its own.
class Tryout : public Component {
public:
    static void Begin(const Series& series, int act, const std::string& heroId);
    static std::optional<Guid> TakeTriedOutStory();            // returns the story that was tried out; empty after the first call
    void End() { mIsEnding = true; }

private:
    void Step(float) override;
    bool mIsEnding = false;
    DESCRIBED(Tryout);
};
