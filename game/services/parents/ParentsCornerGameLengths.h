// In the parents' corner: how long the game may be played from now on. A press on the time that holds already counts anew.
#pragma once
#include "game/services/parents/ParentCornerLanding.h"
#include "game/services/parents/ParentsCornerSettings.h"

namespace engine { class Label; }

class ParentsCornerGameLengths : public ParentsCornerSectionBase {
public:
    void OnActive() override { ShowChoice(); }
    void Choose(GameLengthPreset length);

private:
    void ShowChoice();

    List<Ref<Object>> Ticks;                   // by preset
    Ref<Label> PlayUntil;
    DESCRIBED(ParentsCornerGameLengths);
};
