#include "game/frontend/heroes/FrontEndIssuesByHeroPopup.h"
#include "engine/core/Describe.h"
#include "game/frontend/story/FrontEndIssueSelectedPopup.h"
#include "game/frontend/story/StoryLists.h"
#include "game/frontend/story/StoryStart.h"
#include "game/kernel/HiddenCopy.h"
#include "game/kernel/VelmoUtils.h"

DESCRIBE(FrontEndIssuesByHeroPopup, BASE(UIPopupBase), REQUIRED(HeroRoot), REQUIRED(Tile_), MEMBER(MinumIssuesRequired),
    OPERATION(OnClickAllStories))

void FrontEndIssuesByHeroPopup::SetUp(const std::string& heroId) {
    ClearChildObjects(*HeroRoot);
    int count = 0;
    auto add = [&](const Series& series, const SeriesIssue& act) {
        auto tile = copyHidden(Tile_, HeroRoot);
        auto play = [id = series.UniqueID, heroId](int actIndex) { AskHowToPlay(id, actIndex, heroId); };
        tile->get<FrontEndIssueSelectActScrollViewItem>()->Initialize(series, act, heroId, ActionOf<int>(this, play));
        tile->setActive(true);
        ++count;
    };
    for (auto& [id, series] : SeriesCollection::Library()->Series) {
        if (!series->ContainHero(heroId)) continue;
        for (auto& act : ShownActs(*series))
            if (act->Availability == Availability::Available && act->IsIssuePlayAsHero(heroId)) add(*series, *act);
    }
    SeriesIssue toCome;
    toCome.Availability = Availability::ComingSoon;
    while (count < MinumIssuesRequired) add(Series(), toCome);
}
