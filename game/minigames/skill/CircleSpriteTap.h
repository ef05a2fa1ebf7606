// Something to tap: lit or dark. What that looks like is its animator's, with the states Lit, Dark, Hit and Miss.
#pragma once
#include "engine/screen/Input.h"
#include "game/Game.h"

class CircleSpriteTap : public Component, public PressHandler {
public:
    static inline Event<> OnClick, OnClickNonInteractable;     // the second: it was dark
    static inline Event<Ref<CircleSpriteTap>> OnClickCircleObject;

    void SetDarker(bool);
    void SetInteractable() { mIsInteractable = true; }
    void SetNonInteractable() { mIsInteractable = false; }
    bool IsInteractable() const { return mIsInteractable; }
    void Play(const char* state);              // "Hit"
    void CallClickEvent();

private:
    void Pressed(const Pointer&) override { CallClickEvent(); }                // at once: it is a matter of speed
    void Released(const Pointer&) override {}
    bool mIsInteractable = true;
    double mTouched = -1;                      // when
    DESCRIBED(CircleSpriteTap);
};
