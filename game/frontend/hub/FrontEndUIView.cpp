#include "game/frontend/hub/FrontEndUIView.h"
#include "engine/core/Describe.h"
#include "game/frontend/hub/FrontEndContext.h"
#include "game/frontend/hub/FrontEndNavigationButtonsWidget.h"
#include "game/onboarding/OnboardingManager.h"
#include "game/ui/UIScreenCollection.h"
#include "game/ui/UIWidgetCollection.h"
#include "game/ui/VelmoUIManager.h"

DESCRIBE(FrontEndUIView, BASE(UIOverlayViewBase))

EnumName FrontEndUIView::GetLandingScreenId() const {
    auto mode = FrontEndContext::Find();
    bool hasOverride = mode && mode->OverrideLandingContext && ScreenCollection().Find(mode->LandingScreen);
    return hasOverride ? mode->LandingScreen : UIOverlayViewBase::GetLandingScreenId();
}

void FrontEndUIView::Construct() {
    UIOverlayViewBase::Construct();
    if (auto back = WidgetsCollection().GetWidget(Widgets::BackButtonFrontEndWidgets)) back->Hide();
    mNavButtonsWidget = WidgetsCollection().GetWidget<FrontEndNavigationButtonsWidget>(Widgets::FrontEndNavigationButtonsWidget);
    if (!UserSaveDataManager::Get()->ActiveProfile().HasSelectedCharacter) ShowNavBarNoButtons();
    else ShowNavButtons();
}

void FrontEndUIView::OpenUiView() {
    // The banner is hidden until FrontEndLandingScreen shows it.
    if (auto banner = WidgetsCollection().GetWidget(Widgets::FrontEndEventBannerWidget)) banner->Hide();
    UIOverlayViewBase::OpenUiView();
}

void FrontEndUIView::ShowScreen(const EnumName& screenId) {
    UIOverlayViewBase::ShowScreen(screenId);
    if (mNavButtonsWidget) mNavButtonsWidget->Highlight(screenId);
}

void FrontEndUIView::OnFinishLoadAllSecondaryViews() {
    using enum Onboarding::OnboardingState;
    if (auto tutorial = Onboarding::OnboardingManager::Get(); tutorial->ActualOnboardinState() == Played)
        tutorial->SetActualOnboardinState(CompletedLevel);
}

void FrontEndUIView::ShowNavButtons() { if (mNavButtonsWidget) mNavButtonsWidget->Show(); }
void FrontEndUIView::ShowNavBarNoButtons() { if (mNavButtonsWidget) mNavButtonsWidget->ShowWithCharacterSelectText(); }

void FrontEndUIView::OnClickClickHero() {
    auto saves = UserSaveDataManager::Get();
    if (saves->ActiveProfile().HasSelectedCharacter) return;
    saves->ActiveProfile().HasSelectedCharacter = true;
    saves->Save();
    ShowNavButtons();
    if (mNavButtonsWidget) mNavButtonsWidget->HideCharacterSelectText();
}

Ref<FrontEndUIView> LoadedFrontEnd() {
    auto ui = VelmoUIManager::Get();
    auto* view = ui ? ui->LoadedUIViews().find(ViewID::FrontEndView) : nullptr;
    return view ? view->as<FrontEndUIView>() : nullptr;
}
