#include "game/frontend/hub/FrontEndNavigationButtonsWidget.h"
#include "engine/core/Describe.h"
#include "game/frontend/hub/FrontEndContext.h"
#include "game/frontend/hub/FrontEndPopups.h"
#include "game/frontend/hub/OpenOtherModes.h"
#include "game/kernel/GameContextManager.h"
#include "game/kernel/IAnalytics.h"
#include "game/ui/UIPopupCollection.h"
#include "game/ui/UIScreenBase.h"
#include "game/ui/UITween2DGroup.h"
#include "game/ui/UITweens.h"

DESCRIBE(FrontEndNavigationButtonsWidget, BASE(UIWidgetBase), MEMBER(OnEnterTweenHandler), MEMBER(Buttons), REQUIRED(Tutorial),
    MEMBER(CharacterSelectTextTween), MEMBER(buttonScaleUp), MEMBER(buttonScaleDown), OPERATION(OnClickNews),
    OPERATION(OnClickAchievements), OPERATION(OnClickHeros), OPERATION(OnClickMyComics), OPERATION(OnClickGrownUpCorner),
    OPERATION(OnClickTutorial))

void FrontEndNavigationButtonsWidget::Show() {
    UIWidgetBase::Show();
    bool isInNews = GameContextManager::IsIn(GameContextId::VelmoNews);
    auto modes = GameContextManager::Get();
    bool comesFromNews = modes && modes->ComesFrom(GameContextId::VelmoNews);
    Tutorial->setActive(!isInNews);
    if (isInNews || comesFromNews) OnEnterTweenHandler->ResetToEnd();      // skips the animation, because the buttons were visible before
    else OnEnterTweenHandler->PlayForward();
    if (isInNews) TweenUIButton(News);
}

void FrontEndNavigationButtonsWidget::ShowWithCharacterSelectText() {
    OnEnterTweenHandler->ResetToBegining();
    UIWidgetBase::Show();
    CharacterSelectTextTween->AnimateForwardWithInspectorValues();
}

void FrontEndNavigationButtonsWidget::HideCharacterSelectText() { CharacterSelectTextTween->AnimateReverseFromCurrentValue(); }

void FrontEndNavigationButtonsWidget::TweenUIButton(int index) {
    for (int i = 0; i < int(Buttons.size()); ++i) {
        float scale = i == index ? buttonScaleUp : buttonScaleDown;
        Buttons[std::size_t(i)]->transform.setScale({scale, scale, scale});
    }
}

void FrontEndNavigationButtonsWidget::OnClickScreen(FrontEndUIViewScreens desticationScreen) {
    if (mViewContainer->GetUiViewId() != ViewID::FrontEndView) return FrontEndContext::OpenFrontEnd(desticationScreen);
    auto shown = mViewContainer->GetActiveScreen();
    if (shown && shown->GetScreenId() == desticationScreen) return;
    mViewContainer->ShowScreen(desticationScreen);
}

void FrontEndNavigationButtonsWidget::Highlight(const EnumName& screen) {
    using enum FrontEndUIViewScreens;
    const std::pair<EnumName, ButtonIndex> ButtonOfPage[] = {{AchievementScreen, Achievements}, {CharacterHistorySelectionScreen, Heroes},
        {FrontEndMyComicBrowser, MyComics}, {FrontEndMorePages::ComicAlbum, MyComics}};
    int current = -1;
    for (auto& [page, button] : ButtonOfPage) if (screen == page) current = button;
    TweenUIButton(current);
}

void FrontEndNavigationButtonsWidget::HighlightPage() {
    if (mViewContainer->GetUiViewId() == ViewID::VelmoNewsView) TweenUIButton(News);
    else if (auto shown = mViewContainer->GetActiveScreen()) Highlight(shown->GetScreenId());
}

void FrontEndNavigationButtonsWidget::OnClickNews() {
    if (mViewContainer->GetUiViewId() != ViewID::VelmoNewsView) OpenNews();
}

void FrontEndNavigationButtonsWidget::OnClickGrownUpCorner() {
    auto gate = FindPopup(GlobalPopUps::AgeVerificationPopup);
    if (!gate) return;
    TweenUIButton(GrownUps);
    AskForGrownUp(Action(this, [] { ShowParentsCorner(); }));
    gate->OnClose.removeAll(this);
    gate->OnClose.add(this, [this](Ref<UIPopupBase>) { HighlightPage(); });
    ReportEvent("GUC_Screen");
    ReportScreen("GUC", ScreenClass::GUC);
}

void FrontEndNavigationButtonsWidget::OnClickTutorial() {
    auto view = LoadedFrontEnd();
    auto popup = view ? view->PopupLibrary().GetPopUp<FrontEndGenericTutorialPopup>(FrontEndUIViewPopups::FrontEndGenericTutorialPopup)
                      : nullptr;
    if (!popup) return;
    popup->ResetSubscriptions();                               // removes earlier handlers, so that the tutorial starts only once
    popup->OnPressOption01.add(this, [](Ref<UIPopupBase>) { StartTutorial(); });
    popup->Show();
}
