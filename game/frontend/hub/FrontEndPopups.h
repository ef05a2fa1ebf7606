// The front end's small popups: news, questions, notices. Code that opens such a popup can add handlers to its buttons: see PopupOptions.h.
#pragma once
#include "engine/core/Guid.h"
#include "game/frontend/hub/FrontEndUIView.h"
#include "game/ui/PopupOptions.h"
#include "game/ui/UIPopupBase.h"

namespace engine { class Image; class Label; }
class UITween2DGroup;
struct Series;

// Shown when the player has used up the play time that grown-ups have set. Only a grown-up can continue, through the parents' corner.
class TimesUpBlockerPopup : public UIPopupBase, public IPopupWithSingleOption {
public:
    void OnClickUnlock();
    void OnClickLeave();                       // quits the game
    void ShowParentsCorner();
    DESCRIBED(TimesUpBlockerPopup);
};

// Put this on the front end's view: it shows the popup over the open page as soon as the play time is over.
class PlayTimeWatch : public Component {
    void Step(float) override;
    bool mHasShown = false;
    DESCRIBED(PlayTimeWatch);
};

class FrontEndAnnouncementPopup : public UIPopupBase, public IOkPopup {        // tells the player that there are stories in the tower
public:
    std::string CurrentEvent = "Sarnel";       // sent to the analytics as `event_name`, to identify this announcement
    void LoadMissionHub();
    void OnClickCloseButton() { Hide(); OnPressOk(); }
    DESCRIBED(FrontEndAnnouncementPopup);
};

// Asks the family to rate the game. If they close the popup, it is shown once more in a later session.
class FrontEndRatemePopup : public UIPopupBase, public IOkPopup {
public:
    void ShowRateme();
    void OnClickCloseButton();
    DESCRIBED(FrontEndRatemePopup);
};

class FrontEndNoInternetPopup : public UIPopupBase, public IOkPopup {
public:
    void OnClickCloseButton() { Hide(); }
    DESCRIBED(FrontEndNoInternetPopup);
};

// A popup with a poster, which announces a story or explains something. The id of the popup is the name of its object.
class FrontEndMarketingEventPopup : public UIPopupBase, public IPopupWithSingleAction {
public:
    Routine IEnuShow() override;
    Routine IEnuHide() override;               // hides the popup; the routine ends when the poster has disappeared
    void OnClickClose() { start(IEnuHide()); }
    void Announce(const Series& story);        // shows this story on the poster
    void OnClickRead();                        // asks whether to start the poster's story or to continue it

private:
    Guid mStory;                               // the story that the poster announces
    Ref<Image> Bg;
    Ref<Label> Title_, About_;
    Ref<UITween2DGroup> Tweener;
    DESCRIBED(FrontEndMarketingEventPopup);
};

class FrontEndGenericTutorialPopup : public UIPopupBase, public IPopupWithSingleOption {
public:
    void OnClickOption01() { Answer(OnPressOption01); }
    void OnClickCloseButton() { Hide(); }
    DESCRIBED(FrontEndGenericTutorialPopup);
};
