// Finds a designed panel for a sentence that nobody drew a comic for, and fills it. Each panel says by its flags what it can show:
// verbs, "Success" or "Fail", a hero, and how large its things may be.
//
//   auto id = PanelHandler::FindPanelID({"Throw", "Success"}, 1, 2, sentence.Footprints, sentence.Heights);
//   if (auto panel = PanelHandler::BuildNewComicPanel(id, sentence)) TheaterManager::Get()->AddAdditionalPanelInRuntime(*panel);
#pragma once
#include "game/VelmoTheater/ComicPanelSequence.h"
#include "game/VelmoTheater/TheaterComicPanelDesignData.h"
#include "game/nas/ActionPanelVariables.h"
#include <optional>

struct PanelHandler {
    using Footprints = List<TheaterPropFootprint>;
    using Heights = List<TheaterPropHeight>;

    // Empty when there is none. When nothing fits the sizes, the smallest one grows, in the lists as well, and it looks again.
    static std::string FindPanelID(const List<Text>& tags, int propCount, int characterCount, Footprints& footprints, Heights& heights);
    // None, which is logged, for an unknown panel.
    static std::optional<Tarnwick::MissionSystem::ComicPanel> BuildNewComicPanel(
        const std::string& panelId, Tarnwick::NAS::ActionPanelVariables& sentence);

    static void IncreaseSmallestTag(Footprints& footprints, Heights& heights);
    static bool HasAllSizeTags(const TheaterComicPanelDesignData& panel, const List<Text>& sizeTags);     // counts them, whichever they are
    static TheaterPropFootprint GetNextSizeUp(TheaterPropFootprint);           // the largest becomes none
    static TheaterPropHeight GetNextSizeUp(TheaterPropHeight);
};
