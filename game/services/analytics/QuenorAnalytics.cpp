#include "game/services/analytics/QuenorAnalytics.h"
#include "game/MissionsEngine/Series.h"

namespace {

struct ShortTitle { const char* seriesId; const char* title; };
constexpr ShortTitle shortTitles[] = {{"5f54e4f4-b126-4159-aca0-dc7cd250bdb3", "Murkflood"}};

std::string GetIssueShortTitle(const Guid& seriesId) {
    auto id = seriesId.str();
    for (auto& entry : shortTitles) if (id == entry.seriesId) return entry.title;
    auto* series = SeriesCollection::Library()->Series.find(seriesId);
    // A series that was removed from the game has no name, so its id is used.
    return series ? (*series)->GetResourceId().str() : id;
}

std::string EventId(const Guid& seriesId, int issue, const char* step) {
    return GetIssueShortTitle(seriesId) + "_Iss" + std::to_string(issue) + step;
}
}

std::string QuenorAnalytics::GetIssueStartedEventID(const Guid& seriesId, int issue) { return EventId(seriesId, issue, "_Started"); }
std::string QuenorAnalytics::GetIssueThresholdEventID(const Guid& seriesId, int issue) { return EventId(seriesId, issue, "_Threshold"); }
std::string QuenorAnalytics::GetAlterEgoCompletedEventID(const Guid& seriesId, int issue) {
    return EventId(seriesId, issue, "_AlterEgo_Comp");
}
std::string QuenorAnalytics::GetStoryCompletedEventID(const Guid& seriesId, int issue) { return EventId(seriesId, issue, "_Story_Comp"); }
std::string QuenorAnalytics::GetOutroCompletedEventID(const Guid& seriesId, int issue) { return EventId(seriesId, issue, "_Outro_Comp"); }
