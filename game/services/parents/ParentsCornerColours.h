// Which colours look alike to the child? The tiles of words, whose kinds are told by their colours, take others then.
#pragma once
#include "game/nas/Words.h"
#include "game/services/parents/ParentCornerLanding.h"

class ParentsCornerColours : public ParentsCornerSectionBase {
public:
    void OnActive() override { ShowChoice(); }
    void Choose(Tarnwick::NAS::ColourBlindType type);

private:
    void ShowChoice();
    List<Ref<Object>> Ticks;                   // None, Deuteranopia, Tritanopia, Achromatopsia
    DESCRIBED(ParentsCornerColours);
};
