// In the parents' corner: parents choose how long the child may play from now on. If they choose the same length again, the time starts
// again.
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

    List<Ref<Object>> Ticks;                   // ticks beside the lengths, in the order of GameLengthPreset
    Ref<Label> PlayUntil;
    DESCRIBED(ParentsCornerGameLengths);
};
