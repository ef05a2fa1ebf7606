// A popup is a dialog in front of a view: a question, a reward, a hint. The id of a popup is the name of its object. A popup that only
// shows something doesn't need its own class. Show and Hide switch the object Root_ on and off; the popup's own object stays active. Any
// code can take a popup from the open view, set its texts, and show it:
//
//   auto popup = FindPopup<GenericOneButtonConfirmationPopup>(GlobalPopUps::GenericOneButtonConfirmationPopup);
//   popup->SetText("Good news", "The pond is frozen.", "Hurray!");
//   popup->Show();
//
// While any popup of any view is open, the music is quieter.
#pragma once
#include "game/kernel/EnumName.h"
#include "game/kernel/PopupSignals.h"
#include <vector>

// The names of popups. Every overlay view has the two confirmation popups and the NarrativePopUp; some views have others, too. Don't add
// new popups here: give them an enumeration in their own header.
ENUM(GlobalPopUps, AchievementPopup, WordUnlockPopUp, OnboardingPopupTop, OnboardingPopupCenter, OnboardingPopupBottom,
    AgeVerificationPopup, GenericOneButtonConfirmationPopup, GenericTwoButtonConfirmationPopup, NarrativePopUp,
    PolicyPopup = 10, VARORAUnlockNewHero, VARORAAnnouncement, VARORARateme)

class UIPopupBase : public Component, public PopupSignals {
public:
    virtual EnumName GetPopupId() const;
    virtual void Construct() {}                            // for derived classes: called once, when the view is created
    virtual void Show();
    virtual void Hide();
    virtual Routine IEnuShow();                            // the same as Show(), but as a routine, which ends one frame later
    virtual Routine IEnuHide();
    bool IsVisible() const { return mIsVisible; }

    Event<Ref<UIPopupBase>> OnClose;                       // raised each time Hide() is called

    // Returns the open popups. If Show() was called several times for a popup, the list contains it several times.
    static const std::vector<Ref<UIPopupBase>>& ActivePopups() { return sActivePopups; }

protected:
    void Created() override;
    void Destroyed() override;

    // Call this when the player presses a button that answers the popup (see PopupOptions.h). Removes the handlers of all buttons, ends the
    // presses of other fingers on the popup, and hides it. Only then calls the handlers of the pressed button, and finally `last`. So they
    // can show the same popup again, with other handlers. Does nothing if the popup is already hidden, for example after a second touch.
    template<class... Popup> void Answer(Event<Popup...>& pressed, Action last = {}) {
        if (!mIsVisible) return;
        Event<Popup...> handlers;
        handlers = std::move(pressed);
        StopListening();
        Hide();
        handlers(Popup(this)...);              // handlers with an argument get the popup
        last();
    }

    Ref<Object> Root_;

private:
    void StopListening();                                  // removes the handlers of all buttons, and ends presses of other fingers
    static bool IsAnyOpen();

    static inline std::vector<Ref<UIPopupBase>> sActivePopups;
    bool mIsVisible = false;
    DESCRIBED(UIPopupBase);
};
