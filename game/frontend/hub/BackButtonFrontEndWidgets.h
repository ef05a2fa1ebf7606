// The back button of the story pages. Beside it, up to three tabs show how many steps the player has gone; each new tab slides out from
// under the previous tab. A press on the button goes one step back. A press on a tab goes back to that step. The active screen handles both
// kinds of presses.
#pragma once
#include "game/ui/UIWidgetBase.h"
#include <optional>
#include <string>

namespace engine { class Label; }
class IVelmoUITweenBase;

ENUM(ActivePanelEnum, First, Second, Third)

class BackButtonFrontEndWidgets : public UIWidgetBase {
public:
    // Every screen that listens to these events gets them, even while another screen is active. So check whether your screen is the active
    // one.
    Event<> OnTapBackButtonEvent, OnTapFirstPanelEvent, OnTapSecondPanelEvent;
    int MinPanelsOpen = 1;                     // 2: a press on the first tab has no effect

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
    // Opens the tabs up to `deepest`, and closes those after it, one at a time. The tabs then stay like that until the next Show().
    void GoToPanel(ActivePanelEnum deepest);
    void OnClickButton();
    void OnClickPanel(int tappedPanelIndex);   // `tappedPanelIndex`: 0 is the first tab, 1 the second
    ActivePanelEnum DeepestPanel() const { return mCurrentActivePanel; }

private:
    void Step(float) override;
    IVelmoUITweenBase& TweenOf(int panel) const;
    using TweenCallback = void (BackButtonFrontEndWidgets::*)();
    // Returns the tween of a tab. The callback is called once, as soon as the tween of any tab ends.
    IVelmoUITweenBase& TweenWith(int panel, TweenCallback);
    void OnTweenEnd();
    void IsNoLongerAnimating();
    void DisablePanelGO();
    void DisableAllButOnePanelGO();

    Array<Ref<Object>> ColoredUI;
    Ref<Label> BackButtonText, BackButtonTextLVL1, BackButtonTextLVL2;
    List<Ref<Object>> PanelsList;
    TweenCallback mTweenCallback = nullptr;
    bool mIsAnimating = false;
    ActivePanelEnum mCurrentActivePanel = ActivePanelEnum::First;
    std::optional<ActivePanelEnum> mWantedPanel;
    DESCRIBED(BackButtonFrontEndWidgets);
};
