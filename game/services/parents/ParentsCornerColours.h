// In the parents' corner: parents can choose the type of their child's colour blindness. The colours of word tiles show the kind of word,
// so they are replaced by colours that the child can tell apart.
#pragma once
#include "game/nas/Words.h"
#include "game/services/parents/ParentCornerLanding.h"

class ParentsCornerColours : public ParentsCornerSectionBase {
public:
    void OnActive() override { ShowChoice(); }
    void Choose(Tarnwick::NAS::ColourBlindType type);

private:
    void ShowChoice();
    List<Ref<Object>> Ticks;                   // ticks beside the types of colour blindness: None, Deuteranopia, Tritanopia, Achromatopsia
    DESCRIBED(ParentsCornerColours);
};
