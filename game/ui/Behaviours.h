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

// Faces whoever looks through the main camera.
class BillboardLabel : public Component {
    void Step(float seconds) override;
    DESCRIBED(BillboardLabel);
};

// For what only other platforms show. The game runs as it does on Android, everywhere.
class HideInAndroidPlatform : public Component {
    void Created() override;
    DESCRIBED(HideInAndroidPlatform);
};
