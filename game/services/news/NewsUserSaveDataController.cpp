#include "game/services/news/NewsUserSaveDataController.h"
#include "engine/core/Describe.h"
#include <algorithm>

using namespace Tarnwick::NewsAndPollSystem;

DESCRIBE(NewsUserSaveDataModel, MEMBER(SeenNewsIds))
DESCRIBE(NewsUserSaveDataController, MEMBER(IsAllNewDebugCheatActive))

void NewsUserSaveDataController::Created() {
    VelmoSingleton::Created();
    if (!mFile.Load()) mFile.Save();
}

bool NewsUserSaveDataController::IsNewContent(const std::string& id) const {
    return std::ranges::find(mSaveData.SeenNewsIds, Text(id)) == mSaveData.SeenNewsIds.end();
}

void NewsUserSaveDataController::MarkContentNotNew(const std::string& id) {
    if (id.empty() || !IsNewContent(id)) return;
    mSaveData.SeenNewsIds.push_back(id);
    if (!std::exchange(mIsDirty, true)) mSinceFirstChange = 0;
}

void NewsUserSaveDataController::Step(float seconds) {
    mSinceFirstChange += seconds;
    if (!mIsDirty || mSinceFirstChange <= SAVE_DELAY_SECONDS) return;
    mSinceFirstChange = 0;                     // if saving fails, it is tried again after the same delay
    mIsDirty = !mFile.Save();
}

void NewsUserSaveDataController::Destroyed() {
    if (mIsDirty) mFile.Save();
    VelmoSingleton::Destroyed();
}

bool HaveNewNewsItems(const VelmoNewsBlockLayoutBase& block) {
    auto isNew = [&](auto* page) { return !page->UUID.empty() && NewsUserSaveDataController::Get()->IsNewContent(page->UUID); };
    return std::ranges::any_of(block.GetBlockContents(), [&](auto* row) { return std::ranges::any_of(PagesOf(*row), isNew); });
}

bool HaveNewNewsItems(const NewsAndPollFeed& feed) {
    return std::ranges::any_of(feed.LayoutBlocks, [](auto& block) { return HaveNewNewsItems(*block); });
}
