#include "game/content/ResourceContainer.h"
#include "engine/core/Log.h"
#include "engine/core/Template.h"
#include "engine/core/World.h"
#include "engine/resources/Records.h"
#include "engine/resources/Resources.h"
#include "game/VelmoTheater/QuenorSpeechBubbleType.h"
#include "game/persistence/FilePaths.h"
#include <algorithm>

namespace {

constexpr auto backgrounds = "VelmoTheater/Places/", decals = "VelmoTheater/Decals/";

std::vector<std::string> namesIn(std::string_view folder, std::initializer_list<const char*> extensions = {".xml"}) {
    std::vector<std::string> names;
    for (auto* extension : extensions)
        for (auto& path : resourcesIn(folder, extension)) names.push_back(path.substr(path.rfind('/') + 1));
    std::ranges::sort(names);
    names.erase(std::ranges::unique(names).begin(), names.end());
    return names;
}

struct PanelContent {
    explicit PanelContent(World&) {}
    std::shared_ptr<const TheaterComicPanelDesignDataCollection> design;
    const std::vector<std::string> backgroundNames = namesIn(backgrounds);
    // Decals are templates or drawings, because a drawing can be used as a material
    const std::vector<std::string> decalNames = namesIn(decals, {".xml", ".drawing"});
};
PanelContent& panels() { return World::current().part<PanelContent>(); }

}

ResourceContainer::SeriesRecord ResourceContainer::GetISeries(const Guid& id) {
    if (auto* series = GetSeriesCollection()->Series.find(id)) return *series;
    logError("We are not able to find series with id = " + id.str());
    return nullptr;
}

ResourceContainer::SeriesRecord ResourceContainer::GetSeriesByName(std::string_view title) {
    for (auto& [id, series] : GetSeriesCollection()->Series) if (series->Title == title) return series;
    return nullptr;
}

std::vector<ResourceContainer::SeriesRecord> ResourceContainer::GetSeriesByAvailablity(Availability availability) {
    std::vector<SeriesRecord> all;
    for (auto& [id, series] : GetSeriesCollection()->Series) if (series->Availability == availability) all.push_back(series);
    return all;
}

bool ResourceContainer::HasIssueByID(std::string_view text) {
    auto id = Guid::of(text);
    return id && GetIssuesCollection()->Issues.contains(*id);
}

std::vector<ResourceContainer::IssueRecord> ResourceContainer::GetIssuesByHero(std::string_view heroId) {
    std::vector<IssueRecord> all;
    for (auto& [id, series] : GetSeriesCollection()->Series) {
        if (!series->ContainHero(heroId)) continue;
        for (auto& text : series->IssueID) if (auto issue = Guid::of(text)) all.push_back(GetIssue(*issue));
    }
    return all;
}

std::shared_ptr<const Tarnwick::NAS::EventData> ResourceContainer::GetEvent(std::string_view id) {
    return sharedRecord<Tarnwick::NAS::EventData>("SerialisedData/EventData/" + std::string(id));
}

// Loads the table at the first call, and keeps it. If the table is missing, the next call looks for it again.
std::shared_ptr<const TheaterComicPanelDesignDataCollection> ResourceContainer::GetPanelDesignData() {
    auto& design = panels().design;
    if (!design)
        if (auto table = TheaterPanelsDataHandler::LoadPanelsDesignerData())
            design = std::make_shared<const TheaterComicPanelDesignDataCollection>(std::move(*table));
    return design;
}

std::shared_ptr<const TheaterComicPanelDesignData> ResourceContainer::GetPanelDesignData(const std::string& panelId) {
    auto design = GetPanelDesignData();
    if (auto* panel = design ? design->TheaterPanels.find(panelId) : nullptr) return *panel;
    logError("Error - panelDesignerData.TheaterPanels missing a panel data for panel with id = " + panelId);
    return nullptr;
}

DesignedSequence ResourceContainer::LoadHeroOverride(std::string_view name) {
    return sharedRecord<TheaterPanelSequence>("VelmoTheater/HeroOverrides/" + std::string(name));
}

const std::vector<std::string>& ResourceContainer::GetBackgroundCollection() { return panels().backgroundNames; }
// Ignores what follows a colon: "Park:Chimney" is the background "Park".
static std::string pathOfBackground(std::string_view name) { return backgrounds + std::string(name.substr(0, name.find(':'))); }
bool ResourceContainer::CheckBackgroundExists(std::string_view name) {
    return !name.empty() && hasResource(pathOfBackground(name), ".xml");
}
Ref<Object> ResourceContainer::GetBackground(std::string_view name) {
    return CheckBackgroundExists(name) ? loadTemplate(pathOfBackground(name)) : nullptr;
}
const std::vector<std::string>& ResourceContainer::GetDecalCollection() { return panels().decalNames; }
std::unique_ptr<Material> ResourceContainer::GetDecal(std::string_view name) {
    return std::ranges::count(GetDecalCollection(), name) ? Material::load(decals + std::string(name)) : nullptr;
}

std::vector<std::string> ResourceContainer::GetAllCharacterRigID() { return namesIn(FilePaths::CHARACTER_PREFAB_PATH); }
Ref<Object> ResourceContainer::GetSpeechBubble(QuenorSpeechBubbleType style) {
    return loadTemplate("VelmoTheater/SpeechBubbles/TheaterSpeechBubble" + std::string(nameOf(style)));
}
Ref<Object> ResourceContainer::GetNewBannerPrefab() { return loadTemplate("UI/NewBanner/NewBanner"); }
