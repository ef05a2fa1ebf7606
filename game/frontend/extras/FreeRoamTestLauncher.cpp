#include "game/frontend/extras/FreeRoamTestLauncher.h"
#include "engine/core/Describe.h"
#include "engine/screen/Dropdown.h"
#include "game/MissionsEngine/UserSaveDataManager.h"
#include "game/frontend/story/StoryStart.h"
#include "game/kernel/GlobalData.h"

DESCRIBE(FreeRoamTestLauncher, REQUIRED(Acts_), OPERATION(OnClickBegin))

void FreeRoamTestLauncher::Enabled() {
    mChoices.clear();
    Acts_->setOptions({});
    for (auto& [id, series] : SeriesCollection::Library()->Series)
        for (auto& act : series->IssuesList()) {
            Acts_->addOption(series->GetResourceId().str() + "_" + std::to_string(act->IssueNumber + 1));
            mChoices.push_back({id, act->IssueNumber});
        }
}

void FreeRoamTestLauncher::OnClickBegin() {
    auto chosen = std::size_t(Acts_->choice());
    if (chosen >= mChoices.size()) return;
    auto [series, issue] = mChoices[chosen];
    std::string hero(nameOf(GlobalData::Get()->ActiveSelectedHero));
    auto saves = UserSaveDataManager::Get();
    saves->CreateNewActProfile(series, issue, hero);
    saves->GetIssueSaveDataForHero(series, hero)->Acts.at(std::size_t(issue))->UnlockedTheatre.push_back(nameOf(WritersToolSceneType::Issue1Intro));
    StartStory(series, issue, hero);
}
