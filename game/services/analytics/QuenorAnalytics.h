// Names of analytics events for the steps of a story, such as "Murkflood_Iss2_Started". They are reported without parameters.
#pragma once
#include "engine/core/Guid.h"
#include "game/Game.h"

struct QuenorAnalytics {
    static std::string GetIssueStartedEventID(const Guid& seriesId, int issue);
    static std::string GetIssueThresholdEventID(const Guid& seriesId, int issue);
    static std::string GetAlterEgoCompletedEventID(const Guid& seriesId, int issue);
    static std::string GetStoryCompletedEventID(const Guid& seriesId, int issue);
    static std::string GetOutroCompletedEventID(const Guid& seriesId, int issue);
};
