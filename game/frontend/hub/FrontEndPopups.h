// The front end's small popups: news, questions, notices. Whoever opens one hands it what its buttons do.
#pragma once
#include "game/frontend/hub/FrontEndUIView.h"
#include "game/ui/PopupOptions.h"
#include "game/ui/UIPopupBase.h"

namespace engine { class Image; }
class UITween2DGroup;

class FrontEndAnnouncementPopup : public UIPopupBase, public IOkPopup {        // a story has come to the city
public:
    std::string CurrentEvent = "Sarnel";
    EnumName GetPopupId() const override { return GlobalPopUps::VARORAAnnouncement; }
    void LoadMissionHub();
    void OnClickCloseButton();
    DESCRIBED(FrontEndAnnouncementPopup);
};

// Asks whether the family would like to rate the game. Closed, it is offered once more on another day.
class FrontEndRatemePopup : public UIPopupBase, public IOkPopup {
public:
    EnumName GetPopupId() const override { return GlobalPopUps::VARORARateme; }
    void ShowRateme();
    void OnClickCloseButton();
    DESCRIBED(FrontEndRatemePopup);
};

class FrontEndNoInternetPopup : public UIPopupBase, public IOkPopup {
public:
    EnumName GetPopupId() const override { return FrontEndUIViewPopups::NoInternetPopup; }
    void OnClickCloseButton() { Hide(); }
    DESCRIBED(FrontEndNoInternetPopup);
};

class FrontEndMarketingEventPopup : public UIPopupBase, public IPopupWithSingleAction {        // a poster; each is called like its object
public:
    Routine IEnuShow() override;
    Routine IEnuHide() override;               // waits until it has gone from sight
    void OnClickClose() { start(IEnuHide()); }
    void OnClickRead();                        // the story that it is about, as whoever plays

private:
    std::string Story_;                        // its title
    Ref<Image> Bg;
    Ref<UITween2DGroup> Tweener;
    DESCRIBED(FrontEndMarketingEventPopup);
};

class FrontEndGenericTutorialPopup : public UIPopupBase, public IPopupWithSingleOption {
public:
    EnumName GetPopupId() const override { return FrontEndUIViewPopups::FrontEndGenericTutorialPopup; }
    void OnClickOption01();                    // answers once
    void OnClickCloseButton() { Hide(); }
    DESCRIBED(FrontEndGenericTutorialPopup);
};
