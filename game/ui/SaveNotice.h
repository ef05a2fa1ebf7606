// Tells the player, in front of everything, what became of progress that couldn't simply be saved.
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
