// What elements do by themselves, all the time.
#pragma once
#include "game/Game.h"

// Turns about its own upright axis.
class Spinner : public Component {
public:
    float spinRate = 0;                                    // degrees a second
private:
    void Step(float seconds) override;
    DESCRIBED(Spinner);
};

// Turns about any of its axes, and rests while nobody is there.
class RotateObject : public Component {
public:
    Vector3 mRotateSpeed;                                  // degrees a second
private:
    void Step(float seconds) override;
    DESCRIBED(RotateObject);
};

// Faces whoever looks through the main camera.
class BillboardLabel : public Component {
    void Step(float seconds) override;
    DESCRIBED(BillboardLabel);
};

// For what this game never shows, on whatever device.
class HideInAndroidPlatform : public Component {
    void Created() override;
    DESCRIBED(HideInAndroidPlatform);
};

// For what only Android devices need, or only others do: there, a game is left without a button.
class FrontEndTextSwitch : public Component {
    void Enabled() override;
    bool isAndroid = false;                    // it is seen there, and nowhere else
    DESCRIBED(FrontEndTextSwitch);
};
