// What popups ask the player. Who opens a popup wires its buttons through one of these, without knowing its class.
#pragma once
#include "game/Game.h"

class UIPopupBase;

// Options tell which popup was answered.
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

// Actions are simply done.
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
