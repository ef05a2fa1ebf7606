// A story for tests: the hero tovira is playing an event, and no comics are recorded. Tests override what they need.
#pragma once
#include "game/MissionsEngine/IMissions.h"

struct StoryInPlay : IMissions {
    // `savedResults`: results that were saved while the event was still playing. `results`: results at the end of the events.
    std::vector<EventExitResult> results, savedResults;

    std::string ActiveHeroId() const override { return "tovira"; }
    bool IsSandboxModeOn() const override { return true; }
    bool IsPlayingEvent() const override { return true; }
    void SaveActiveEventResult(EventExitResult result, int) override { savedResults.push_back(result); }
    void CompleteActiveEvent(EventExitResult result, int) override { results.push_back(result); }
};
