// Finds a comic panel for a sentence that doesn't have its own comic, and fills this panel. Each panel has flags that name what it can
// show: verbs, "Success" or "Fail", a hero, and the sizes of its things.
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

    // Returns the id of a panel with all `tags` and with this number of props and characters. Returns an empty text if there is no such
    // panel. If there are such panels, but none for things of these sizes, increases the smallest size in `footprints` and `heights` and
    // searches again.
    static std::string FindPanelID(const List<Text>& tags, int propCount, int characterCount, Footprints& footprints, Heights& heights);
    // Logs an error and returns nullopt if the panel is unknown. If a thing has no prop for its state, uses another prop of the thing, and
    // empties the state in `sentence`.
    static std::optional<Tarnwick::MissionSystem::ComicPanel> BuildNewComicPanel(
        const std::string& panelId, Tarnwick::NAS::ActionPanelVariables& sentence);

    static void IncreaseSmallestTag(Footprints& footprints, Heights& heights);
    // Returns true if as many of the panel's flags match as there are tags.
    static bool HasAllSizeTags(const TheaterComicPanelDesignData& panel, const List<Text>& sizeTags);
    static TheaterPropFootprint GetNextSizeUp(TheaterPropFootprint);           // after the largest size comes "not defined"
    static TheaterPropHeight GetNextSizeUp(TheaterPropHeight);
};
