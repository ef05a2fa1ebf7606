// A popup is a dialog over a view: a question, a reward, a hint. It is called like its object, unless its class says otherwise, so one
// that only shows things needs no class. Its object stays active for as long as its view lives; showing and hiding switch its root.
// Anybody may fetch one from the view that is open, fill it in, and show it:
//
//   FindPopup(GlobalPopUps::AchievementPopup)->Show();
//
// While any popup of any view is open, the music is lowered.
#pragma once
#include "game/kernel/EnumName.h"
#include "game/kernel/PopupSignals.h"
#include <vector>

// The popups that every overlay view has. Views name their own ones in enumerations of their own.
ENUM(GlobalPopUps, AchievementPopup, WordUnlockPopUp, OnboardingPopupTop, OnboardingPopupCenter, OnboardingPopupBottom,
    AgeVerificationPopup, GenericOneButtonConfirmationPopup, GenericTwoButtonConfirmationPopup, NarrativePopUp,
    PolicyPopup = 10, VARORAUnlockNewHero, VARORAAnnouncement, VARORARateme)

class UIPopupBase : public Component, public PopupSignals {
public:
    virtual EnumName GetPopupId() const;
    virtual void Construct() {}                            // set-up, once, when its view is built
    virtual void Show();
    virtual void Hide();
    virtual Routine IEnuShow();                            // shows, and ends a frame later
    virtual Routine IEnuHide();
    bool IsVisible() const { return mIsVisible; }

    Event<Ref<UIPopupBase>> OnClose;                       // raised by every Hide

    static const std::vector<Ref<UIPopupBase>>& ActivePopups() { return sActivePopups; }       // once for each Show

protected:
    void Created() override;
    void Destroyed() override;

    Ref<Object> Root_;

private:
    static bool IsAnyOpen();

    static inline std::vector<Ref<UIPopupBase>> sActivePopups;
    bool mIsVisible = false;
    DESCRIBED(UIPopupBase);
};
