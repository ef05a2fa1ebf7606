#include "game/frontend/hub/NewBanners.h"
#include "engine/core/Describe.h"
#include "game/MissionsEngine/UserSaveDataManager.h"
#include "game/content/ResourceContainer.h"
#include "game/content/SavedComics.h"
#include "game/frontend/story/StoryStart.h"
#include "game/nas/data/LearningManager.h"
#include "game/nas/data/NASObjectDataHandler.h"
#include "game/services/news/NewsUserSaveDataController.h"
#include "game/services/news/ReadersNewsDataController.h"
#include <algorithm>

DESCRIBE(UINewBannerBase, REQUIRED(BannerTransform), OPERATION(ShowBannerIfNew))
DESCRIBE(StartStoryNewBanner, BASE(UINewBannerBase))
DESCRIBE(MyNewsNewBanner, BASE(UINewBannerBase))
DESCRIBE(MyComicsNewBanner, BASE(UINewBannerBase))
DESCRIBE(MyWordsNewBanner, BASE(UINewBannerBase))

void UINewBannerBase::ShowBanner(bool show) {
    if (mBanner) mBanner->setActive(show);
    else if (show) mBanner = instantiate(ResourceContainer::GetNewBannerPrefab(), BannerTransform);
}

bool StartStoryNewBanner::HasNew() const {
    return UserSaveDataManager::Get()
        && std::ranges::any_of(ResourceContainer::GetSeriesByAvailablity(Availability::Available),
            [](auto& series) { return IsAnyActAvailable(*series) && !WasBegun(*series); });
}

bool MyNewsNewBanner::HasNew() const {
    auto news = ReadersNewsDataController::Get()->ActiveNewsFeed;
    return news && HaveNewNewsItems(*news);
}

bool MyComicsNewBanner::HasNew() const { return SavedComics::HasUnreadComics(); }

// Ignores words that exist only in old save files: the player could never look at them.
bool MyWordsNewBanner::HasNew() const {
    auto learning = Tarnwick::NAS::LearningManager::Get();
    return learning && std::ranges::any_of(learning->NewlyUnlockedWords(), [](auto& word) {
        return bool(Tarnwick::NAS::NASObjectDataHandler::GetSynonymByID(word));
    });
}
