// An act is tried out in the real game, from its comic on, and from there a button leads back to the page where it is written.
#pragma once
#include "game/MissionsEngine/Series.h"
#include <optional>

class Tryout : public Component {              // the button, in a scene of its own
public:
    static void Begin(const Series& series, int act, const std::string& heroId);
    static std::optional<Guid> ComesBackTo();  // once: the story that was tried out
    void End() { mIsEnding = true; }

private:
    void Step(float) override;
    bool mIsEnding = false;
    DESCRIBED(Tryout);
};
