// Finds a comic panel for a sentence that doesn't have its own comic, and fills this panel. The flags of a panel name what it can show, for
// example verbs, "Success" or "Fail", a hero, or the sizes of its things.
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

    // Returns the id of a panel with all `tags` and with this number of props and characters, or an empty text if no panel fits. As long as
    // there is no panel for things of these sizes, increases the smallest size in `footprints` and `heights`: pass copies if you still need
    // the sizes.
    static std::string FindPanelID(const List<Text>& tags, int propCount, int characterCount, Footprints& footprints, Heights& heights);
    // Logs an error and returns nullopt if the panel is unknown. If a thing has no prop (template for comics) for its state, uses another
    // prop of the same thing, and empties the state in `sentence`.
    static std::optional<Tarnwick::MissionSystem::ComicPanel> BuildNewComicPanel(
        const std::string& panelId, Tarnwick::NAS::ActionPanelVariables& sentence);

    static void IncreaseSmallestTag(Footprints& footprints, Heights& heights);
    // Returns true if the number of the panel's flags that are in `sizeTags` is the same as the number of tags.
    static bool HasAllSizeTags(const TheaterComicPanelDesignData& panel, const List<Text>& sizeTags);
    static TheaterPropFootprint GetNextSizeUp(TheaterPropFootprint);           // after the largest size comes "not defined"
    static TheaterPropHeight GetNextSizeUp(TheaterPropHeight);
};
