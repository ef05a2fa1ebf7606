#include "game/VelmoTheater/Assembly/PanelHandler.h"
#include "engine/core/Log.h"
#include "engine/resources/Resources.h"
#include "engine/sound/Clip.h"
#include "game/MissionsEngine/QuenorWritersToolActorLibrary.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/content/ResourceContainer.h"
#include <algorithm>

using Tarnwick::MissionSystem::ComicPanel;
using Tarnwick::NAS::ActionPanelVariables;

namespace {

using Panel = const TheaterComicPanelDesignData*;

bool has(const List<Text>& flags, std::string_view flag) {
    return std::ranges::any_of(flags, [&](auto& one) { return one.str() == flag; });
}

template<class F> void keepIf(std::vector<Panel>& panels, F fits) { std::erase_if(panels, [&](auto panel) { return !fits(*panel); }); }

bool namesAHero(const List<Text>& tags) {
    auto heroes = QuenorWritersToolActorLibrary::GetHeroes();
    return std::ranges::any_of(heroes, [&](auto& hero) { return has(tags, hero->Name.str()); });
}

template<class S> S nextOf(S size) { return size == S{} || size == valuesOf<S>().back() ? S{} : S(int(size) + 1); }

// Replaces the first size that has this level by the result of GetNextSizeUp(). Returns false if no size has this level.
template<class S> bool growFirst(List<S>& sizes, int level) {
    auto found = std::ranges::find_if(sizes, [&](S size) { return size != S{} && int(size) == level; });
    if (found == sizes.end()) return false;
    *found = PanelHandler::GetNextSizeUp(*found);
    return true;
}

}

TheaterPropFootprint PanelHandler::GetNextSizeUp(TheaterPropFootprint size) { return nextOf(size); }
TheaterPropHeight PanelHandler::GetNextSizeUp(TheaterPropHeight size) { return nextOf(size); }

void PanelHandler::IncreaseSmallestTag(Footprints& footprints, Heights& heights) {
    for (int level = 1; level <= 4; ++level) if (growFirst(footprints, level) || growFirst(heights, level)) return;
}

bool PanelHandler::HasAllSizeTags(const TheaterComicPanelDesignData& panel, const List<Text>& sizeTags) {
    List<Text> flags = panel.TheaterComicPanelActionFlags;
    std::size_t found = 0;
    for (auto& tag : sizeTags) found += std::size_t(std::erase(flags, tag));
    return found == sizeTags.size();
}

std::string PanelHandler::FindPanelID(const List<Text>& tags, int propCount, int characterCount, Footprints& footprints, Heights& heights) {
    std::string query = "[";
    for (auto& tag : tags) query += tag.str() + ", ";
    for (auto size : footprints) query += std::string(nameOf(size)) + ", ";
    for (auto size : heights) query += std::string(nameOf(size)) + ", ";
    query += "] and PropCount: [" + std::to_string(propCount) + "] and CharCount: [" + std::to_string(characterCount) + "]";
    logInfo("Searching for panel with id " + query);

    auto all = ResourceContainer::GetPanelDesignData();
    std::vector<Panel> panels;
    if (all) for (auto& [id, panel] : all->TheaterPanels) panels.push_back(panel.get());
    keepIf(panels, [&](auto& panel) {
        return std::ranges::all_of(tags, [&](auto& tag) { return has(panel.TheaterComicPanelActionFlags, tag.str()); });
    });
    for (auto* result : {"Success", "Fail"})
        if (!has(tags, result)) keepIf(panels, [&](auto& panel) { return !has(panel.TheaterComicPanelActionFlags, result); });
    auto isDefault = [](auto& panel) { return has(panel.TheaterComicPanelActionFlags, "Default"); };
    if (!namesAHero(tags) && std::ranges::any_of(panels, [&](auto panel) { return isDefault(*panel); })) keepIf(panels, isDefault);
    keepIf(panels, [&](auto& panel) { return panel.CharacterCount() == characterCount && panel.PropsCount() == propCount; });

    for (;;) {                                 // each time that no panel fits, increases one of the sizes
        List<Text> sizes;
        for (auto size : footprints) if (size != TheaterPropFootprint{}) sizes.push_back(nameOf(size));
        for (auto size : heights) if (size != TheaterPropHeight{}) sizes.push_back(nameOf(size));
        auto found = std::ranges::find_if(panels, [&](auto panel) { return sizes.empty() || HasAllSizeTags(*panel, sizes); });
        if (found != panels.end()) return (*found)->UniqueId;
        if (sizes.empty()) break;
        IncreaseSmallestTag(footprints, heights);
    }
    logInfo("Cannot find panel with tags: " + query);
    return "";
}

// Returns the thing's prop for this state, or else the prop for all states, or else the prop for the default state.
static std::string propFor(const std::string& thing, const std::string& state) {
    for (auto& id : {thing + "_" + state, thing, thing + "_Default"}) if (hasResource("VelmoTheater/Props/" + id, ".xml")) return id;
    return thing;
}

std::optional<ComicPanel> PanelHandler::BuildNewComicPanel(const std::string& panelId, ActionPanelVariables& sentence) {
    auto design = ResourceContainer::GetPanelDesignData(panelId);
    if (!design) return {};
    ComicPanel panel;
    panel.TypeOfPanel = design->UniqueId;
    panel.Characters = sentence.Characters;

    auto& objects = sentence.UsedObjects;
    panel.InitializePropsSlots(design->PropsCount());
    for (std::size_t i = 0; i < objects.size(); ++i) {
        std::string state = i < sentence.ObjectStates.size() ? sentence.ObjectStates[i].str() : std::string();
        auto prop = objects[i].empty() ? std::string() : propFor(objects[i].str(), state);
        if (prop != objects[i].str() + "_" + state && i < sentence.ObjectStates.size()) sentence.ObjectStates[i] = "";
        if (!prop.empty()) panel.TryAssignPropAt(int(i), prop);
    }

    auto first = objects.empty() ? std::string() : objects[0].str();
    auto nameOf = [&](std::size_t i) { return i < sentence.Names.size() ? sentence.Names[i].str() : i == 0 ? first : std::string(); };
    for (auto& line : sentence.Dialogue)
        if (auto words = line.GetRandomString(nameOf(0), nameOf(1)); !words.empty())
            panel.ComicPanelDialogCollection.push_back({line.Column, line.Row, words, line.Type});
    panel.UseReadyToCloseTrigger = sentence.UseReadyToCloseTrigger;
    panel.ExitTransition = own<Tarnwick::MissionSystem::ComicPanelTransition>();
    if (auto& category = sentence.AdverbCategory; !category.empty()) {
        panel.Background = category.str() + (sentence.Success ? "_Success" : sentence.Fail ? "_Failure" : "");
        if (!sentence.Success && !sentence.Fail) panel.Decal = category;
    }
    if (auto sounds = GameAudio())
        for (auto& path : sounds->GetNASSFXPath(sentence.Action, first, sentence.Hero, sentence.Success, sentence.Fail))
            if (Clip::load(path)) panel.AudioClip.push_back(path);
    return panel;
}
