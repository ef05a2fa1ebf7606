// Comics are written once for all heroes. Where a line shall sound like the one who plays, it holds a quip's key, and the hero's own
// words, drawn by chance, take its place.
#pragma once
#include "game/NAS_PickACard/Model/Dialogs.h"
#include "game/VelmoTheater/Assembly/PACPanelSequence.h"
#include "game/VelmoTheater/TheaterPanelSequence.h"

struct HeroQuipFormatter {
    using HeroQuips = Map<std::string, List<Text>>;

    // Both fill in the strip itself: designed ones are shared, so give it a copy. An unknown deck changes nothing.
    static void FormatWithHeroQuips(TheaterPanelSequence& sequence, const std::string& heroDeckId);
    // What the hero says
    static void FormatWithHeroQuips(Tarnwick::MissionSystem::PACPanelSequence& sequence, const std::string& heroDeckId);
    static std::string FormatPanelDialog(
        std::string text, const Tarnwick::NASPickACard::Model::HeroDialogQuipCollection& defaults, const HeroQuips& heroQuips);
};
