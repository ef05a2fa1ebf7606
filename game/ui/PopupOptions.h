// Interfaces of popups that have buttons for the player's answer. Code that opens a popup uses them to set what the buttons do, without
// including the popup's class. Set the handlers each time you show the popup: most popups remove them after an answer (see
// UIPopupBase::Answer).
#pragma once
#include "game/Game.h"

class UIPopupBase;

struct IPopupOptions {
    virtual ~IPopupOptions() = default;
    virtual void ResetSubscriptions() = 0;                     // removes the handlers of all buttons
};

// The handlers of OnPressOption01 and the other options get the popup as an argument.
struct IPopupWithSingleOption : IPopupOptions {
    void ResetSubscriptions() override { OnPressOption01.clear(); }
    Event<Ref<UIPopupBase>> OnPressOption01;
};
struct IPopupWithTwoOptions : IPopupOptions {
    void ResetSubscriptions() override { OnPressOption01.clear(); OnPressOption02.clear(); }
    Event<Ref<UIPopupBase>> OnPressOption01, OnPressOption02;
};
struct IPopupWithThreeOptions : IPopupOptions {
    void ResetSubscriptions() override { OnPressOption01.clear(); OnPressOption02.clear(); OnPressOption03.clear(); }
    Event<Ref<UIPopupBase>> OnPressOption01, OnPressOption02, OnPressOption03;
};

// The handlers of OnPressOption01Action and the other actions have no arguments. SetUpActions() replaces all handlers.
struct IPopupWithSingleAction : IPopupOptions {
    void SetUpActions(Action action01) { ResetSubscriptions(); OnPressOption01Action.add(action01); }
    void ResetSubscriptions() override { OnPressOption01Action.clear(); }
    Event<> OnPressOption01Action;
};
struct IPopupWithTwoActions : IPopupOptions {
    void SetUpActions(Action action01, Action action02) {
        ResetSubscriptions();
        OnPressOption01Action.add(action01);
        OnPressOption02Action.add(action02);
    }
    void ResetSubscriptions() override { OnPressOption01Action.clear(); OnPressOption02Action.clear(); }
    Event<> OnPressOption01Action, OnPressOption02Action;
};

// A popup that only tells something. Its handlers stay until ResetSubscriptions() is called.
struct IOkPopup {
    virtual ~IOkPopup() = default;
    virtual void ResetSubscriptions() { OnPressOk.clear(); }
    Event<> OnPressOk;
};
