// All that one hero can play, from every story. A touched comic asks how to begin it.
#pragma once
#include "game/ui/PopupOptions.h"
#include "game/ui/UIPopupBase.h"

class FrontEndIssuesByHeroPopup : public UIPopupBase, public IPopupWithSingleAction {      // to the shelf where they stand in order
public:
    EnumName GetPopupId() const override;
    void SetUp(const std::string& heroId);
    void OnClickAllStories();

private:
    Ref<Object> HeroRoot, Tile_;
    int MinumIssuesRequired = 4;               // with fewer, the shelf shows that more are to come
    DESCRIBED(FrontEndIssuesByHeroPopup);
};
