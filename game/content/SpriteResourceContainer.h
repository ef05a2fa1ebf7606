// Loads the portraits of heroes, and the pictures of series and issues. If a picture of a series or an issue is missing, the functions log
// an error and return null.
#pragma once
#include "engine/screen/Drawing.h"
#include <string>

struct SpriteResourceContainer {
    using Sprite = std::shared_ptr<const engine::Drawing>;
    static constexpr int NumberOfHerosPerFolder = 4;

    // A hero can have several portraits. `number` starts at 1. If there is no portrait with this number, returns the first one.
    static Sprite GetHeroSprite(const std::string& heroId, int number);
    static Sprite GetRandomHeroSprite(const std::string& heroId);

    // `series` is the resource id of the series.
    static Sprite GetBackgroundForSeries(const std::string& series) { return load(series, "SeriesBg"); }
    static Sprite GetBackgroundForIssue(const std::string& series, int issue) { return load(series, "Background" + std::to_string(issue)); }
    static Sprite GetBadgeForIssue(const std::string& series, int issue) { return load(series, "Badge" + std::to_string(issue)); }
    static Sprite GetFeaturingForIssue(const std::string& series, int issue) { return load(series, "Featuring" + std::to_string(issue)); }
    static Sprite GetTitleForIssue(const std::string& series, int issue) { return load(series, "Title" + std::to_string(issue)); }

private:
    static Sprite load(const std::string& series, const std::string& name);
};
