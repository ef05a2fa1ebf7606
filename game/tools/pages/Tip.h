// A tooltip, shown when the mouse rests on the object: `<Tip Text="Undo"/>`. Without a text, it shows the object's name as words: "Move
// left" for "MoveLeft".
#pragma once
#include "game/Game.h"

class Tip : public Component {
public:
    Text Text_;
    bool IsShown() const { return bool(mTooltip); }

private:
    void Step(float) override;
    void Disabled() override { Hide(); }
    bool IsUnderMouse() const;
    void Show();
    void Hide();

    Vector2 mMouse;                            // last position of the mouse
    float mRestSeconds = 0;                    // time since the mouse moved; after a press, a very high number, which prevents the tooltip
    Ref<Object> mTooltip;
    DESCRIBED(Tip);
};
