// A button for actions that must not happen by mistake. The player has to hold it down for some time; then OnHeld is called. An image shows
// how much time has passed. If the player lets go earlier, nothing happens.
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
    Ref<Image> fill;                           // image that shows how much of the time has passed
    bool mIsHeld = false;
    float mHeld = 0;                           // seconds for which the button has been held; sinks to 0 after the player lets go
    DESCRIBED(HoldButton);
};
