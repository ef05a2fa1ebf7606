#include "game/content/SpriteResourceContainer.h"
#include "engine/core/Host.h"
#include "engine/core/Log.h"
#include "game/persistence/FilePaths.h"

using engine::Drawing;

SpriteResourceContainer::Sprite SpriteResourceContainer::GetHeroSprite(const std::string& heroId, int number) {
    auto path = FilePaths::HerosImagesPath + heroId + "/" + heroId;
    if (auto sprite = Drawing::load(path + std::to_string(number))) return sprite;
    engine::logError("Failed to load Sprite at " + path + std::to_string(number) + ". Please make sure add at least "
        + std::to_string(NumberOfHerosPerFolder) + " per given hero.");
    return Drawing::load(path + "1");
}

SpriteResourceContainer::Sprite SpriteResourceContainer::GetRandomHeroSprite(const std::string& heroId) {
    return GetHeroSprite(heroId, engine::host().chance.between(1, NumberOfHerosPerFolder + 1));
}

SpriteResourceContainer::Sprite SpriteResourceContainer::load(const std::string& series, const std::string& name) {
    auto path = series + (series.ends_with('/') ? "" : "/") + name;
    auto sprite = Drawing::load(path);
    if (!sprite) engine::logError("Failed to load Sprite at " + path);
    return sprite;
}
