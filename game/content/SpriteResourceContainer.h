// The heroes' portraits and the pictures of series and issues. A missing one is reported and none.
#pragma once
#include "engine/screen/Drawing.h"
#include <string>

struct SpriteResourceContainer {
    using Sprite = std::shared_ptr<const engine::Drawing>;
    static constexpr int NumberOfHerosPerFolder = 4;

    static Sprite GetHeroSprite(const std::string& heroId, int number);        // from 1; the first one in place of a missing one
    static Sprite GetRandomHeroSprite(const std::string& heroId);

    // Series are named by their resource id.
    static Sprite GetBackgroundForSeries(const std::string& series) { return load(series, "SeriesBg"); }
    static Sprite GetBackgroundForIssue(const std::string& series, int issue) { return load(series, "Background" + std::to_string(issue)); }
    static Sprite GetBadgeForIssue(const std::string& series, int issue) { return load(series, "Badge" + std::to_string(issue)); }
    static Sprite GetFeaturingForIssue(const std::string& series, int issue) { return load(series, "Featuring" + std::to_string(issue)); }
    static Sprite GetTitleForIssue(const std::string& series, int issue) { return load(series, "Title" + std::to_string(issue)); }

private:
    static Sprite load(const std::string& series, const std::string& name);
};
