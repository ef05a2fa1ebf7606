// The way back through the story pages. Up to three tabs show how deep one is: they slide out from under each other as one goes in.
// A press on the button goes one step back, one on a tab goes back to that tab. The screen in front hears of it.
#pragma once
#include "game/ui/UIWidgetBase.h"
#include <optional>
#include <string>

namespace engine { class Label; }
class IVelmoUITweenBase;

ENUM(ActivePanelEnum, First, Second, Third)

class BackButtonFrontEndWidgets : public UIWidgetBase {
public:
    Event<> OnTapBackButtonEvent, OnTapFirstPanelEvent, OnTapSecondPanelEvent;     // everybody hears them: ask whether you are in front
    int MinPanelsOpen = 1;                     // 2: the first tab leads nowhere

    EnumName GetUIWidgetId() const override { return Widgets::BackButtonFrontEndWidgets; }
    void Show() override;
    void Hide() override;
    Routine ShowIEnu() override;
    Routine HideIEnu() override;
    void SetViewContainer(Ref<UIViewBase> view) override;

    void SetText(const std::string& text, ActivePanelEnum panel = ActivePanelEnum::First);
    void SetCustomColor(const Colour& color);
    void SetTextGlowColor(const Colour& color);
    void EnableNextPanel();
    void DisableNextPanel();
    void GoToPanel(ActivePanelEnum deepest);   // one tab after the other, until this is the last one
    void OnClickButton();
    void OnClickPanel(int tappedPanelIndex);   // 0 the first tab, 1 the second
    ActivePanelEnum DeepestPanel() const { return mCurrentActivePanel; }

private:
    void Step(float) override;
    IVelmoUITweenBase& TweenOf(int panel) const;
    using Then = void (BackButtonFrontEndWidgets::*)();
    IVelmoUITweenBase& TweenWith(int panel, Then);              // done as soon as one of those that play ends
    void OnTweenEnd();
    void IsNoLongerAnimating();
    void DisablePanelGO();
    void DisableAllButOnePanelGO();

    Array<Ref<Object>> ColoredUI;
    Ref<Label> BackButtonText, BackButtonTextLVL1, BackButtonTextLVL2;
    List<Ref<Object>> PanelsList;
    Then mThen = nullptr;
    bool mIsAnimating = false;
    ActivePanelEnum mCurrentActivePanel = ActivePanelEnum::First;
    std::optional<ActivePanelEnum> mWantedPanel;
    DESCRIBED(BackButtonFrontEndWidgets);
};
