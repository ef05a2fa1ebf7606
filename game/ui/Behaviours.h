// Simple components that rotate, show or hide their objects.
#pragma once
#include "game/Game.h"

// Turns its object around the object's vertical axis.
class Spinner : public Component {
public:
    float spinRate = 0;                                    // degrees a second
private:
    void Step(float seconds) override;
    DESCRIBED(Spinner);
};

// Turns its object around one or more axes. Stops after a minute without input, until the player is back.
class RotateObject : public Component {
public:
    Vector3 mRotateSpeed;                                  // degrees a second
private:
    void Step(float seconds) override;
    DESCRIBED(RotateObject);
};

// Rotates its object so that it always faces the main camera.
class BillboardLabel : public Component {
    void Step(float seconds) override;
    DESCRIBED(BillboardLabel);
};

// Hides its object on every device: despite the name, not only on Android.
class HideInAndroidPlatform : public Component {
    void Created() override;
    DESCRIBED(HideInAndroidPlatform);
};

// Shows its object only on Android devices, or only on all other devices. For example, the button that quits the game isn't needed on
// Android.
class FrontEndTextSwitch : public Component {
    void Enabled() override;
    bool isAndroid = false;                    // true: shown only on Android; false: shown only on other devices
    DESCRIBED(FrontEndTextSwitch);
};
