#include "game/frontend/comics/ShelfScreen.h"
#include "engine/core/Describe.h"
#include "engine/screen/Input.h"
#include "game/frontend/comics/FrontEndMyComicBrowserIssueSelectSubScreen.h"
#include "game/frontend/hub/BackButtonFrontEndWidgets.h"

DESCRIBE(ShelfScreen, BASE(HubScreen))

void ShelfScreen::Construct(Ref<UIViewBase> view) {
    HubScreen::Construct(view);
    auto toTitles = [this] { if (mViewBaseContainer->GetActiveScreen() == this) ShowTitles(); };
    if (auto back = BackButton()) back->OnTapFirstPanelEvent.add(this, toTitles);
}

void ShelfScreen::Show() {
    HubScreen::Show();
    ShowBackButton(PageName());
    ShowTitles();
}

void ShelfScreen::Hide() {
    bool wasShown = object().isSwitchedOn();
    HubScreen::Hide();
    if (auto back = BackButton(); back && wasShown) back->Hide();
}

void ShelfScreen::Back() {
    if (Shelf()->IsShown()) ShowTitles();
    else HubScreen::Back();
}

void ShelfScreen::ShowTitles() {
    FillTitles();
    Titles()->setActive(true);
    Shelf()->Hide();
    if (auto back = BackButton()) back->GoToPanel(ActivePanelEnum::First);
}

void ShelfScreen::ShowShelf(const std::string& folder, const std::string& title) {
    Shelf()->Show(folder);
    Titles()->setActive(false);
    input().ignoreSecondTouch();
    auto back = BackButton();
    if (!back) return;
    back->SetText(title, ActivePanelEnum::Second);
    back->GoToPanel(ActivePanelEnum::Second);
}
