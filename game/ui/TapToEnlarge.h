// Put this on a picture that is too small to be read. A tap on the picture enlarges it, so that it fills the screen. The next tap closes
// it.
//
//   <object name="Panel1"><Image/><TapToEnlarge Frame="@Prefabs/UI/Comics/Large"/></object>
#pragma once
#include "engine/screen/Input.h"
#include "game/Game.h"

class TapToEnlarge : public Component, public ClickHandler {
public:
    // Template of the enlarged picture. Its root has a Button that fills the screen. Below the root, the object Frame/Picture has the
    // Image.
    Ref<Object> Frame;

    void Clicked(const Pointer&) override;

private:
    DESCRIBED(TapToEnlarge);
};
