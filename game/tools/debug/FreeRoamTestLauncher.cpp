// For developers: starts any act directly in the city, without its intro comic. The dropdown Heroes_ offers the heroes of the act's series.
// If Heroes_ is null, the act is played with the hero who is chosen on the map.
#include "engine/core/Describe.h"
#include "engine/screen/Dropdown.h"
#include "game/frontend/story/StoryStart.h"
#include "game/kernel/GlobalData.h"
#include "game/kernel/QuenorHeroID.h"
#include <algorithm>

static std::string SelectedHero() { return std::string(nameOf(GlobalData::Get()->ActiveSelectedHero)); }

class FreeRoamTestLauncher : public Component {
public:
    void OnClickBegin() {
        auto chosen = std::size_t(Acts_->choice());
        if (chosen >= mChoices.size()) return;
        auto hero = Heroes_ ? Heroes_->chosen() : nullptr;
        StartStoryWithoutIntro(mChoices[chosen].seriesId, mChoices[chosen].issueNumber, hero ? hero->text : SelectedHero());
    }

private:
    struct Choice { Guid seriesId; int issueNumber; };
    void Enabled() override {
        mChoices.clear();
        Acts_->setOptions({});
        for (auto& [id, series] : SeriesCollection::Library()->Series)
            for (auto& act : series->IssuesList()) {
                Acts_->addOption(series->GetResourceId().str() + "_" + std::to_string(act->IssueNumber + 1));
                mChoices.push_back({id, act->IssueNumber});
            }
        if (!Heroes_) return;
        Acts_->OnChange.removeAll(this);
        Acts_->OnChange.add(this, &FreeRoamTestLauncher::OfferHeroes);
        OfferHeroes(Acts_->choice());
    }

    void OfferHeroes(int choice) {
        Heroes_->setOptions({});
        if (choice < 0) return;
        auto& heroes = (*SeriesCollection::Library()->Series.find(mChoices.at(std::size_t(choice)).seriesId))->Heroes;
        for (auto& hero : heroes) Heroes_->addOption(hero.str());
        auto selected = std::ranges::find(heroes, Text(SelectedHero()));
        Heroes_->choose(selected == heroes.end() ? 0 : int(selected - heroes.begin()));
    }

    Ref<Dropdown> Acts_, Heroes_;
    std::vector<Choice> mChoices;              // the acts that Acts_ offers, in the same order
    DESCRIBED(FreeRoamTestLauncher);
};

DESCRIBE(FreeRoamTestLauncher, REQUIRED(Acts_), MEMBER(Heroes_), OPERATION(OnClickBegin))
