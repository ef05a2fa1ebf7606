// Starts an act in the real game, beginning with its comic. A button leads back to the page on which the story is written.
#pragma once
#include "game/MissionsEngine/Series.h"
#include <optional>

// The component of the button that leads back to the writers' tool. The button is in a scene of its own.
class Tryout : public Component {
public:
    static void Begin(const Series& series, int act, const std::string& heroId);
    // Returns the story that was just tried out, but only once: the next call returns nothing.
    static std::optional<Guid> TakeTriedOutStory();
    void End() { mIsEnding = true; }

private:
    void Step(float) override;
    bool mIsEnding = false;
    DESCRIBED(Tryout);
};
