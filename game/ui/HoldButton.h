// For what must not happen by mistake: it does its thing once it was held long enough, and shows how far that is. Let go before, and
// nothing has happened.
//
//   <HoldButton fill="Fill" OnHeld="DeleteData.Confirm"/>
#pragma once
#include "engine/screen/Button.h"
#include "game/Game.h"

namespace engine { class Image; }

class HoldButton : public engine::Control {
public:
    float seconds = 1.6f;
    Event<> OnHeld;
    void Pressed(const Pointer&) override;
    void Released(const Pointer&) override;

private:
    void Enabled() override;
    void Step(float passed) override;
    Ref<Image> fill;                           // grows meanwhile
    bool mIsHeld = false;
    float mHeld = 0;                           // seconds
    DESCRIBED(HoldButton);
};
