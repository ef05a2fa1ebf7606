// Shows all acts (parts of stories) that one hero can play. After a touch on an act, another popup asks whether to start the act or to
// continue it.
#pragma once
#include "game/ui/PopupOptions.h"
#include "game/ui/UIPopupBase.h"

class FrontEndIssuesByHeroPopup : public UIPopupBase, public IPopupWithSingleAction {      // the action opens the page of the stories
public:
    void SetUp(const std::string& heroId);
    void OnClickAllStories() { Answer(OnPressOption01Action); }

private:
    Ref<Object> HeroRoot, Tile_;
    int MinumIssuesRequired = 4;               // if the hero has fewer acts, placeholders show that more will come
    DESCRIBED(FrontEndIssuesByHeroPopup);
};
