#include "game/services/parents/ParentsCornerColours.h"
#include "engine/core/Describe.h"
#include "engine/system/Preferences.h"

using Tarnwick::NAS::ColourBlindType;

DESCRIBE(ParentsCornerColours, BASE(ParentsCornerSectionBase), REQUIRED(Ticks), OPERATION_WITH(Choose, ColourBlindType))

void ParentsCornerColours::Choose(ColourBlindType type) {
    preferences().set(Tarnwick::NAS::ColourBlindSetting, int(type));
    ShowChoice();
}

void ParentsCornerColours::ShowChoice() {
    using enum ColourBlindType;
    constexpr ColourBlindType offered[] = {None, Deuteranopia, Tritanopia, Achromatopsia};
    int chosen = preferences().number(Tarnwick::NAS::ColourBlindSetting);
    for (std::size_t i = 0; i < Ticks.size(); ++i) Ticks[i]->setActive(int(offered[i]) == chosen);
}
