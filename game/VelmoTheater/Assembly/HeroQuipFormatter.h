// Many comics are written once for all heroes. In some lines, the hero should use a typical phrase, called a quip: these lines contain a
// key, which is replaced by one of the hero's own quips for this key, or by the default phrase if the hero has none.
#pragma once
#include "game/NAS_PickACard/Model/Dialogs.h"
#include "game/VelmoTheater/Assembly/PACPanelSequence.h"
#include "game/VelmoTheater/TheaterPanelSequence.h"

struct HeroQuipFormatter {
    using HeroQuips = Map<std::string, List<Text>>;

    // Both versions of FormatWithHeroQuips change the given sequence itself. A TheaterPanelSequence can be shared, so pass a copy of it. If
    // `heroDeckId` is unknown, nothing changes.
    static void FormatWithHeroQuips(TheaterPanelSequence& sequence, const std::string& heroDeckId);
    // Changes only the lines that the hero says.
    static void FormatWithHeroQuips(Tarnwick::MissionSystem::PACPanelSequence& sequence, const std::string& heroDeckId);
    static std::string FormatPanelDialog(
        std::string text, const Tarnwick::NASPickACard::Model::HeroDialogQuipCollection& defaults, const HeroQuips& heroQuips);
};
