// Functions that say which stories the player can choose and which they have started, and that start a story.
#pragma once
#include "game/MissionsEngine/Series.h"
#include <optional>

// Returns the acts of a series that players can see. Release builds leave out the acts that only developers can play.
std::vector<std::shared_ptr<const SeriesIssue>> ShownActs(const Series& series);
bool IsAnyActAvailable(const Series& series);
bool WasBegun(const Series& series);
bool WasAnyStoryBegun();
bool IsNew(const Series& series);              // true if an act is available, and was never played
bool IsNew(const Series& series, const SeriesIssue& act);
bool HasNewEvent(const Series& walk);          // true if the walk has an event that the player has never won
// Walks are never finished. So the game suggests another place each time: the next one with an event that the player has never won, or
// else simply the next one.
int NextPlace(const Series& walk);
// True if this hero has started the act and not finished it.
bool IsActInProgress(const Guid& seriesId, int actIndex, const std::string& heroId);

struct StoryPart {
    Guid series;
    int act;
    std::string hero;
};
// Returns the act that the game suggests to play next, with its hero. It is the first of these that exists: the act that was played last,
// if it isn't finished; the act after the one that was finished last; another unfinished act; an act that follows a finished one.
std::optional<StoryPart> SuggestedPart();
// Returns the story that the poster on the first page of the stories announces: the first one on the shelf that the player has never
// started. After the last one, it is the story that was played longest ago. Null if there are no stories.
std::shared_ptr<const Series> AnnouncedStory();
bool HasUnfinishedPart(const std::string& heroId);         // true if the hero has started an act of any story and not finished it

// Continues an act that has a saved record. Shows the intro comic first, if the hero hasn't seen it yet. Then the player is in the city.
void StartStory(const Guid& seriesId, int actIndex, const std::string& heroId);
// Starts the act from the beginning, and replaces its saved record.
void StartStoryAfresh(const Guid& seriesId, int actIndex, const std::string& heroId);
// For developers: starts the act from the beginning, without its intro comic.
void StartStoryWithoutIntro(const Guid& seriesId, int actIndex, const std::string& heroId);
