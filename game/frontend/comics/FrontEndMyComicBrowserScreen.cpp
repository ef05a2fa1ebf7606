#include "game/frontend/comics/FrontEndMyComicBrowserScreen.h"
#include "engine/core/Describe.h"
#include "game/content/SavedComics.h"
#include "game/frontend/comics/SavedComicTile.h"
#include "game/frontend/comics/SavedComicsShelf.h"
#include "game/frontend/hub/BackButtonFrontEndWidgets.h"
#include "game/kernel/HiddenCopy.h"

DESCRIBE(FrontEndMyComicBrowserScreen, BASE(HubScreen), REQUIRED(SubScreenRootCoverSelect_), REQUIRED(Row_), REQUIRED(SubScreenRootIssueSelect_), REQUIRED(StoryTile_),
    REQUIRED(EmptySlot_), REQUIRED(NothingYet_))

void FrontEndMyComicBrowserScreen::Construct(Ref<UIViewBase> view) {
    HubScreen::Construct(view);
    SubScreenRootIssueSelect_->OnEmpty.add(this, &FrontEndMyComicBrowserScreen::ShowCoverSelect);
    auto toStories = [this] { if (mViewBaseContainer->GetActiveScreen() == this) ShowCoverSelect(); };
    if (auto back = WayBack()) back->OnTapFirstPanelEvent.add(this, toStories);
}

void FrontEndMyComicBrowserScreen::Show() {
    HubScreen::Show();
    if (auto back = WayBack()) {
        back->Show();
        back->SetText("My comics");
    }
    ShowCoverSelect();
}

void FrontEndMyComicBrowserScreen::Hide() {
    bool wasShown = object().isSwitchedOn();
    HubScreen::Hide();
    if (auto back = WayBack(); back && wasShown) back->Hide();
}

void FrontEndMyComicBrowserScreen::Back() {
    if (SubScreenRootIssueSelect_->IsShown()) ShowCoverSelect();
    else HubScreen::Back();
}

void FrontEndMyComicBrowserScreen::ShowCoverSelect() {
    constexpr std::size_t fewestPlaces = 3;
    std::size_t stories = 0;
    for (auto& old : Row_->children()) old->destroy();
    for (auto& folder : SavedComics::GetAllComicFolders()) {
        auto comic = SavedComics::OneInFolder(folder);
        if (!comic) continue;
        auto tile = copyHidden(StoryTile_, Row_)->get<SavedComicTile>();
        tile->Show(*comic, false);
        tile->SetLabel(completedStories(SavedComics::GetNumComicsOfTitle(folder)));
        tile->OnClick = {this, &FrontEndMyComicBrowserScreen::ShowIssueSelect};
        tile->object().setActive(true);
        ++stories;
    }
    NothingYet_->setActive(stories == 0);
    for (auto i = stories; i < fewestPlaces; ++i) instantiate(EmptySlot_, Row_);
    SubScreenRootCoverSelect_->setActive(true);
    SubScreenRootIssueSelect_->Hide();
    if (auto back = WayBack()) back->GoToPanel(ActivePanelEnum::First);
}

void FrontEndMyComicBrowserScreen::ShowIssueSelect(const Comic& one) {
    auto title = one.SeriesTitle.str();
    SubScreenRootIssueSelect_->Show(title + "_" + std::to_string(one.IssueNumber));
    SubScreenRootCoverSelect_->setActive(false);
    auto back = WayBack();
    if (!back) return;
    back->SetText(title, ActivePanelEnum::Second);
    back->GoToPanel(ActivePanelEnum::Second);
}
