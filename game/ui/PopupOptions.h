// Interfaces of popups that have buttons for the player's answer. Code that opens a popup uses them to set what the buttons do, without
// including the popup's class.
#pragma once
#include "game/Game.h"

class UIPopupBase;

// The handlers of OnPressOption01 and the other options get the popup as an argument.
struct IPopupWithSingleOption {
    virtual ~IPopupWithSingleOption() = default;
    virtual void ResetSubscriptions() { OnPressOption01.clear(); }
    Event<Ref<UIPopupBase>> OnPressOption01;
};
struct IPopupWithTwoOptions {
    virtual ~IPopupWithTwoOptions() = default;
    virtual void ResetSubscriptions() { OnPressOption01.clear(); OnPressOption02.clear(); }
    Event<Ref<UIPopupBase>> OnPressOption01, OnPressOption02;
};
struct IPopupWithThreeOptions {
    virtual ~IPopupWithThreeOptions() = default;
    virtual void ResetSubscriptions() { OnPressOption01.clear(); OnPressOption02.clear(); OnPressOption03.clear(); }
    Event<Ref<UIPopupBase>> OnPressOption01, OnPressOption02, OnPressOption03;
};

// The handlers of OnPressOption01Action and the other actions have no arguments.
struct IPopupWithSingleAction {
    virtual ~IPopupWithSingleAction() = default;
    virtual void SetUpActions(Action action01) { IPopupWithSingleAction::ResetSubscriptions(); OnPressOption01Action.add(action01); }
    virtual void ResetSubscriptions() { OnPressOption01Action.clear(); }
    Event<> OnPressOption01Action;
};
struct IPopupWithTwoActions {
    virtual ~IPopupWithTwoActions() = default;
    virtual void SetUpActions(Action action01, Action action02) {
        IPopupWithTwoActions::ResetSubscriptions();
        OnPressOption01Action.add(action01);
        OnPressOption02Action.add(action02);
    }
    virtual void ResetSubscriptions() { OnPressOption01Action.clear(); OnPressOption02Action.clear(); }
    Event<> OnPressOption01Action, OnPressOption02Action;
};

struct IOkPopup {
    virtual ~IOkPopup() = default;
    virtual void ResetSubscriptions() { OnPressOk.clear(); }
    Event<> OnPressOk;
};
