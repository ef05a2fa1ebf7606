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
    std::vector<std::pair<Comic, int>> stories;                // one of each, and how many there are
    for (auto& folder : SavedComics::GetAllComicFolders())
        if (auto comic = SavedComics::OneInFolder(folder)) stories.emplace_back(std::move(*comic), SavedComics::GetNumComicsOfTitle(folder));
    fill(Row_, StoryTile_, stories, [this](Object& row, const std::pair<Comic, int>& story) {
        auto tile = row.get<SavedComicTile>();
        tile->Show(story.first, false);
        tile->SetLabel(completedStories(story.second));
        tile->OnClick = {this, &FrontEndMyComicBrowserScreen::ShowIssueSelect};
    });
    NothingYet_->setActive(stories.empty());
    for (auto i = stories.size(); i < fewestPlaces; ++i) instantiate(EmptySlot_, Row_);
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
