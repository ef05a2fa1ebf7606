// A target to tap, either lit or dark. Its Animator has the states Lit, Dark, Hit and Miss. In the game Intellect, targets have the state
// Blink instead of Hit: with it, they show the sequence to repeat.
#pragma once
#include "engine/screen/Input.h"
#include "game/Game.h"

class CircleSpriteTap : public Component, public PressHandler {
public:
    // OnClickNonInteractable: called for taps while the target isn't interactable, except for the second tap of a double tap.
    static inline Event<> OnClick, OnClickNonInteractable;
    static inline Event<Ref<CircleSpriteTap>> OnClickCircleObject;

    void SetDarker(bool);
    void SetInteractable() { mIsInteractable = true; }
    void SetNonInteractable() { mIsInteractable = false; }
    bool IsInteractable() const { return mIsInteractable; }
    void Play(const char* state);              // plays a state of the Animator, such as "Hit"
    void CallClickEvent();

private:
    bool AllowsOtherPresses() const override { return true; }                  // players tap with two thumbs
    void Pressed(const Pointer&) override { CallClickEvent(); }                // reacts when the finger goes down, because speed counts
    void Released(const Pointer&) override {}
    bool mIsInteractable = true;
    double mLastTap = -1;                      // time of the last tap, in seconds
    DESCRIBED(CircleSpriteTap);
};
