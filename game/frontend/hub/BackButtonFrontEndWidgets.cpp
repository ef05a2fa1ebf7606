#include "game/frontend/hub/BackButtonFrontEndWidgets.h"
#include "engine/core/Describe.h"
#include "engine/screen/Label.h"
#include "game/ui/UITweens.h"
#include "game/ui/UIViewBase.h"
#include <utility>

DESCRIBE(BackButtonFrontEndWidgets, BASE(UIWidgetBase), MEMBER(ColoredUI), MEMBER(BackButtonText), MEMBER(BackButtonTextLVL1),
    MEMBER(BackButtonTextLVL2), MEMBER(PanelsList), MEMBER(MinPanelsOpen), OPERATION(OnClickButton), OPERATION_WITH(OnClickPanel, int))

void BackButtonFrontEndWidgets::SetViewContainer(Ref<UIViewBase> view) {
    UIWidgetBase::SetViewContainer(view);
    for (auto* event : {&OnTapBackButtonEvent, &OnTapFirstPanelEvent, &OnTapSecondPanelEvent}) *event = Event<>();
}

void BackButtonFrontEndWidgets::Show() {
    UIWidgetBase::Show();
    mTweenCallback = nullptr;
    mIsAnimating = false;
    mCurrentActivePanel = ActivePanelEnum::First;
    mWantedPanel.reset();
    for (std::size_t panel = 1; panel < PanelsList.size(); ++panel) PanelsList[panel]->setActive(false);
}

void BackButtonFrontEndWidgets::Hide() { UIWidgetBase::Hide(); }
Routine BackButtonFrontEndWidgets::ShowIEnu() { co_await nextFrame(); }
Routine BackButtonFrontEndWidgets::HideIEnu() { co_await nextFrame(); }

void BackButtonFrontEndWidgets::SetText(const std::string& text, ActivePanelEnum panel) {
    Ref<Label> names[] = {BackButtonText, BackButtonTextLVL1, BackButtonTextLVL2};
    names[int(panel)]->text = text;
    if (panel != ActivePanelEnum::Second) return;
    constexpr float heroTabWidth = 330, storyTabWidth = 440;
    constexpr std::size_t longestHeroName = 14;
    auto& tab = PanelsList.at(std::size_t(panel))->transform;
    tab.setSize({text.size() > longestHeroName ? storyTabWidth : heroTabWidth, tab.size().y});
}

void BackButtonFrontEndWidgets::SetCustomColor(const Colour& color) {
    for (auto& part : ColoredUI) part->get<Graphic>()->colour = color;
}

void BackButtonFrontEndWidgets::SetTextGlowColor(const Colour& color) {
    for (auto& panel : PanelsList)
        if (auto words = panel->findBelow<Label>(Find::All)) words->glowColour = color;
}

IVelmoUITweenBase& BackButtonFrontEndWidgets::TweenOf(int panel) const {
    return *PanelsList.at(std::size_t(panel))->get<UITween2DPositionFromTo>();
}

IVelmoUITweenBase& BackButtonFrontEndWidgets::TweenWith(int panel, TweenCallback then) {
    mTweenCallback = then;
    auto& tween = TweenOf(panel);
    tween.OnCompleteEvent.removeAll(this);
    tween.OnCompleteEvent.add(this, &BackButtonFrontEndWidgets::OnTweenEnd);
    return tween;
}

void BackButtonFrontEndWidgets::OnTweenEnd() { if (auto then = std::exchange(mTweenCallback, nullptr)) (this->*then)(); }

void BackButtonFrontEndWidgets::EnableNextPanel() {
    if (mCurrentActivePanel == ActivePanelEnum::Third || mIsAnimating) return;
    mIsAnimating = true;
    mCurrentActivePanel = ActivePanelEnum(int(mCurrentActivePanel) + 1);
    int panel = int(mCurrentActivePanel);
    PanelsList[std::size_t(panel)]->setActive(true);
    TweenWith(panel, &BackButtonFrontEndWidgets::IsNoLongerAnimating).AnimateForwardWithInspectorValues();
}

void BackButtonFrontEndWidgets::DisableNextPanel() {
    if (mCurrentActivePanel == ActivePanelEnum::First || mIsAnimating) return;
    mIsAnimating = true;
    int panel = int(mCurrentActivePanel);
    mCurrentActivePanel = ActivePanelEnum(panel - 1);
    TweenWith(panel, &BackButtonFrontEndWidgets::DisablePanelGO).AnimateReverseWithInspectorValues();
}

void BackButtonFrontEndWidgets::GoToPanel(ActivePanelEnum deepest) { mWantedPanel = deepest; }

void BackButtonFrontEndWidgets::Step(float) {
    if (!mWantedPanel) return;
    if (mCurrentActivePanel < *mWantedPanel) EnableNextPanel();
    if (mCurrentActivePanel > *mWantedPanel) DisableNextPanel();
}

void BackButtonFrontEndWidgets::OnClickButton() {
    if (mIsAnimating) return;
    DisableNextPanel();
    OnTapBackButtonEvent();
    mViewContainer->Back();
}

void BackButtonFrontEndWidgets::OnClickPanel(int tappedPanelIndex) {
    if (tappedPanelIndex == 1 && mCurrentActivePanel != ActivePanelEnum::Second) {
        if (PanelsList[2]->isSwitchedOn()) TweenWith(2, &BackButtonFrontEndWidgets::DisablePanelGO).AnimateReverseWithInspectorValues();
        OnTapSecondPanelEvent();
        mCurrentActivePanel = ActivePanelEnum::Second;
    }
    if (tappedPanelIndex == 0 && mCurrentActivePanel != ActivePanelEnum::First && MinPanelsOpen <= 1) {
        for (int panel = int(PanelsList.size()) - MinPanelsOpen; panel > 0; --panel) {
            if (!PanelsList[std::size_t(panel)]->isSwitchedOn()) continue;
            TweenWith(panel, &BackButtonFrontEndWidgets::DisableAllButOnePanelGO).AnimateReverseWithInspectorValues();
        }
        OnTapFirstPanelEvent();
        mCurrentActivePanel = ActivePanelEnum::First;
    }
}

void BackButtonFrontEndWidgets::IsNoLongerAnimating() { mIsAnimating = false; }

void BackButtonFrontEndWidgets::DisablePanelGO() {
    if (std::size_t above = std::size_t(mCurrentActivePanel) + 1; above < PanelsList.size()) PanelsList[above]->setActive(false);
    mIsAnimating = false;
}

void BackButtonFrontEndWidgets::DisableAllButOnePanelGO() {
    for (std::size_t panel = 1; panel < PanelsList.size(); ++panel) PanelsList[panel]->setActive(false);
    mIsAnimating = false;
}
