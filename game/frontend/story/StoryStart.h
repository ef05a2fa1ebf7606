// What is offered of the stories, what the player has begun of them, and how one begins.
#pragma once
#include "game/MissionsEngine/Series.h"
#include <optional>

// Players don't see those that are still in the making
std::vector<std::shared_ptr<const SeriesIssue>> ShownActs(const Series& series);
bool IsAnyActAvailable(const Series& series);
bool WasBegun(const Series& series);
bool WasAnyBegun();
bool WasReadToTheEnd(const Series& series);    // by some hero
bool IsNew(const Series& series);              // some of it can be played, and never was
bool IsNew(const Series& series, const SeriesIssue& act);
bool IsOpen(const Guid& seriesId, int actIndex, const std::string& heroId);                // the hero is in the middle of it

struct StoryPart {
    Guid series;
    int act;
    std::string hero;
};
// What a hand leads to: the one that was played last, its next part, another one that somebody is in the middle of, or a part that comes
// after one that somebody has finished.
std::optional<StoryPart> WaitingPart();
bool IsInTheMiddle(const std::string& heroId); // of any story

// Plays an act that has a saved record: first its comic, if the hero hasn't seen that yet, then the city.
void StartStory(const Guid& seriesId, int actIndex, const std::string& heroId);
void StartStoryAfresh(const Guid& seriesId, int actIndex, const std::string& heroId);      // makes its record anew
void WalkIntoStory(const Guid& seriesId, int actIndex, const std::string& heroId);         // the same without its comic, for developers
