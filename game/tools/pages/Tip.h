// What an icon is for, in words, under a mouse that rests on it: `<Tip Text="Undo"/>`. Without a text it is called as its object is,
// "MoveLeft" is "Move left".
#pragma once
#include "game/Game.h"

class Tip : public Component {
public:
    Text Text_;
    bool IsShown() const { return bool(mShown); }

private:
    void Step(float) override;
    void Disabled() override { Hide(); }
    bool IsUnderMouse() const;
    void Show();
    void Hide();

    Vector2 mMouse;                            // where it rests
    float mRested = 0;                         // real seconds; far too many after a press: who has used it knows it
    Ref<Object> mShown;
    DESCRIBED(Tip);
};
