// A picture that is too small to be read where it is: touched, it is shown as large as the screen, until the next tap.
//
//   <object name="Panel1"><Image/><SeenLarge Frame="@Prefabs/UI/Comics/Large"/></object>
#pragma once
#include "engine/screen/Input.h"
#include "game/Game.h"

class SeenLarge : public Component, public ClickHandler {
public:
    Ref<Object> Frame;                         // the template: the whole screen is its Button, and Frame/Picture has the Image

    void Clicked(const Pointer&) override;

private:
    DESCRIBED(SeenLarge);
};
