// The stories' content, as the game ships it. Their writers keep it in resources/Stories and resources/Rooms; the build makes the
// libraries of it (generators/stories.cpp). Those are read when they are first asked for, and kept; everything else comes from the
// engine's resources each time. What is missing is none. The player's own comic books are in SavedComics.h.
#pragma once
#include "engine/screen/Material.h"
#include "game/MissionsEngine/MapData.h"
#include "game/MissionsEngine/Series.h"
#include "game/VelmoTheater/TheaterComicPanelDesignData.h"
#include "game/VelmoTheater/TheaterPanelSequence.h"
#include "game/nas/EventData.h"

enum class QuenorSpeechBubbleType : int;

struct ResourceContainer {
    using SeriesRecord = std::shared_ptr<const Series>;
    using IssueRecord = std::shared_ptr<const SeriesIssue>;

    // ---- the libraries, and all of the city's regions
    static const std::shared_ptr<const SeriesCollection>& GetSeriesCollection() { return SeriesCollection::Library(); }
    static const std::shared_ptr<const IssueCollection>& GetIssuesCollection() { return IssueCollection::Library(); }
    static void RefreshSeriesCollection() { SeriesCollection::Refresh(); }     // reads it again
    static void RefreshIssueCollection() { IssueCollection::Refresh(); }
    static const std::vector<std::shared_ptr<const MapData>>& GetMapData() { return MapData::All(); }

    // ---- stories. GetIssue throws when there is no such issue: ask HasIssueByID first.
    static SeriesRecord GetISeries(const Guid&);               // a missing one is reported
    static SeriesRecord GetSeriesByName(std::string_view title);
    static std::vector<SeriesRecord> GetSeriesByAvailablity(Availability);
    static IssueRecord GetIssue(const Guid& id) { return GetIssuesCollection()->GetIssue(id); }
    static bool HasIssueByID(std::string_view id);
    static std::vector<IssueRecord> GetIssuesByHero(std::string_view heroId);
    static std::shared_ptr<const Tarnwick::NAS::EventData> GetEvent(std::string_view id);
    static std::shared_ptr<const MapData> GetMapData(std::string_view regionId) { return MapData::Find(regionId); }

    // ---- comic panels
    static std::shared_ptr<const TheaterComicPanelDesignDataCollection> GetPanelDesignData();
    // A missing one is reported
    static std::shared_ptr<const TheaterComicPanelDesignData> GetPanelDesignData(const std::string& panelId);
    static DesignedSequence LoadHeroOverride(std::string_view name);
    static const std::vector<std::string>& GetBackgroundCollection();          // the templates of VelmoTheater/Places
    static bool CheckBackgroundExists(std::string_view name);
    static Ref<Object> GetBackground(std::string_view name);
    static const std::vector<std::string>& GetDecalCollection();               // what may lie over a place: VelmoTheater/Decals
    static std::unique_ptr<Material> GetDecal(std::string_view name);
    static std::vector<std::string> GetAllCharacterRigID();
    static Ref<Object> GetSpeechBubble(QuenorSpeechBubbleType);
    static Ref<Object> GetNewBannerPrefab();
};
