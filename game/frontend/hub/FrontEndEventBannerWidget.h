// A banner on the stories' front door that tells of something special. Touched, it opens the poster with all about it.
#pragma once
#include "game/ui/UIWidgetBase.h"

class UITween2DGroup;

class FrontEndEventBannerWidget : public UIWidgetBase {
public:
    EnumName GetUIWidgetId() const override { return Widgets::FrontEndEventBannerWidget; }
    void Show() override;                      // it is there at once
    Routine ShowIEnu() override;               // it comes
    void Hide() override;
    void OnClickButton();

private:
    void Created() override;
    void ChooseBanner();
    Ref<Object> Banner4x3, Banner;             // templates: for narrow screens, and for all others
    Ref<UITween2DGroup> TweenGroup;
    bool mIsNarrow = false;
    DESCRIBED(FrontEndEventBannerWidget);
};
