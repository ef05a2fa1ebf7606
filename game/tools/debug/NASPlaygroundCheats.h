// Buttons for developers who test an event: ./play development NASVersion01 Chimney tools
#pragma once
#include "game/Game.h"

namespace Tarnwick::NAS {

class NASPlaygroundCheats : public Component {
public:
    void ToggleCheats();
    void SkipTheater();                        // skips the comic that is playing
    void AddTurn();
    void RemoveTurn();

private:
    void Started() override { ToggleCheats(); }
    Ref<Object> View_;
    DESCRIBED(NASPlaygroundCheats);
};

}
