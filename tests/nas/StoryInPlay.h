// A story that is being played, as far as others ask: a hero, in an event, and nothing is recorded. A test says what is different.
#pragma once
#include "game/nas/IStoryInPlay.h"

struct StoryInPlay : IStoryInPlay {
    std::vector<EventExitResult> results, counted;             // of its events

    std::shared_ptr<const Series> ActiveSeries() const override { return nullptr; }
    int ActiveIssueNumber() const override { return 0; }
    std::string ActiveHeroId() const override { return "tovira"; }
    std::string MacGuffinId() const override { return ""; }
    bool IsSandboxModeOn() const override { return true; }
    bool IsPlayingEvent() const override { return true; }
    std::shared_ptr<const Tarnwick::NAS::EventData> ActiveEvent() const override { return nullptr; }
    void CountActiveEvent(EventExitResult result, int) override { counted.push_back(result); }
    void CompleteActiveEvent(EventExitResult result, int) override { results.push_back(result); }
};
