#include "game/frontend/extras/FreeRoamTestLauncher.h"
#include "engine/core/Describe.h"
#include "engine/screen/Dropdown.h"
#include "game/frontend/story/StoryStart.h"
#include "game/kernel/GlobalData.h"
#include "game/kernel/QuenorHeroID.h"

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
    WalkIntoStory(mChoices[chosen].seriesId, mChoices[chosen].issueNumber, std::string(nameOf(GlobalData::Get()->ActiveSelectedHero)));
}
