// In the parents' corner: parents can choose the type of their child's colour blindness. The colours of word tiles show the kind of word,
// so they are replaced by colours that the child can tell apart.
#include "engine/core/Describe.h"
#include "engine/system/Preferences.h"
#include "game/nas/Words.h"
#include "game/services/parents/ParentCornerLanding.h"

using Tarnwick::NAS::ColourBlindType;

class ParentsCornerColours : public ParentsCornerSectionBase {
public:
    void OnActive() override { ShowChoice(); }
    void Choose(ColourBlindType type) {
        preferences().set(Tarnwick::NAS::ColourBlindSetting, int(type));
        ShowChoice();
    }

private:
    void ShowChoice() {
        using enum ColourBlindType;
        constexpr ColourBlindType offered[] = {None, Deuteranopia, Tritanopia, Achromatopsia};
        int chosen = preferences().number(Tarnwick::NAS::ColourBlindSetting);
        for (std::size_t i = 0; i < Ticks.size(); ++i) Ticks[i]->setActive(int(offered[i]) == chosen);
    }
    List<Ref<Object>> Ticks;                   // ticks beside the types of colour blindness: None, Deuteranopia, Tritanopia, Achromatopsia
    DESCRIBED(ParentsCornerColours);
};

DESCRIBE(ParentsCornerColours, BASE(ParentsCornerSectionBase), REQUIRED(Ticks), OPERATION_WITH(Choose, ColourBlindType))
