// A banner on the first page of the stories. It announces the story that AnnouncedStory() chooses. A touch opens a poster with the details.
#pragma once
#include "game/ui/UIWidgetBase.h"

class UITween2DGroup;
struct Series;

class FrontEndEventBannerWidget : public UIWidgetBase {
public:
    EnumName GetUIWidgetId() const override { return Widgets::FrontEndEventBannerWidget; }
    void Show() override;                      // shows the banner without animation
    Routine ShowIEnu() override;               // shows the banner with its animation
    void Hide() override;
    void OnClickButton();

private:
    void Created() override;
    void ChooseBanner();
    Ref<Object> Banner4x3, Banner;             // templates of the banner: Banner4x3 for narrow screens, Banner for all others
    Ref<UITween2DGroup> TweenGroup;
    std::shared_ptr<const Series> mStory;      // the story that the banner announces; null if there are no stories
    bool mIsNarrow = false;
    DESCRIBED(FrontEndEventBannerWidget);
};
