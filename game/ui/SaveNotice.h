// Tells the player about problems with save files. The message is in front of everything except the loading screen, so it waits until the
// loading screen is gone.
#pragma once
#include "game/Game.h"

namespace engine { class Label; }

class SaveNotice : public Component {
public:
    static constexpr float SecondsToRead = 12;

private:
    void Step(float) override;

    Ref<Object> Root_;
    Ref<Label> Text_;
    float mSecondsLeft = 0;
    DESCRIBED(SaveNotice);
};
