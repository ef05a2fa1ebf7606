// A story for tests: the hero tovira is playing an event, and no comics are recorded. Tests override what they need.
#pragma once
#include "game/nas/IStoryInPlay.h"

struct StoryInPlay : IStoryInPlay {
    // `savedResults`: results that were saved while the event was still playing. `results`: results at the end of the events.
    std::vector<EventExitResult> results, savedResults;

    std::shared_ptr<const Series> ActiveSeries() const override { return nullptr; }
    int ActiveIssueNumber() const override { return 0; }
    std::string ActiveHeroId() const override { return "tovira"; }
    std::string MacGuffinId() const override { return ""; }
    bool IsSandboxModeOn() const override { return true; }
    bool IsPlayingEvent() const override { return true; }
    std::shared_ptr<const Tarnwick::NAS::EventData> ActiveEvent() const override { return nullptr; }
    void SaveActiveEventResult(EventExitResult result, int) override { savedResults.push_back(result); }
    void CompleteActiveEvent(EventExitResult result, int) override { results.push_back(result); }
};
