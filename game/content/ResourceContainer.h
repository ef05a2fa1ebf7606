// Finds the game's stories, and the events, places and comic panels that belong to them. A story is called a series, and each of its comic
// books an issue. Writers edit stories in resources/Stories, and rooms in resources/Rooms. When the game is built, generators/stories.cpp
// makes two libraries from these files: one of all series, and one of all issues.
//
// The libraries, the regions of the city and the table of panel designs are kept in memory. Templates and other records are taken from the
// engine's resources in each call. Most functions return null if the content is missing. The comic books that players make are in
// SavedComics.h.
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
    static void RefreshSeriesCollection() { SeriesCollection::Refresh(); }     // reads the library of series again
    static void RefreshIssueCollection() { IssueCollection::Refresh(); }
    static const std::vector<std::shared_ptr<const MapData>>& GetMapData() { return MapData::All(); }

    // ---- stories. GetIssue throws if there is no such issue: check with HasIssueByID first.
    static SeriesRecord GetISeries(const Guid&);               // if there is no series with this id, logs an error and returns null
    static SeriesRecord GetSeriesByName(std::string_view title);
    static std::vector<SeriesRecord> GetSeriesByAvailablity(Availability);
    static IssueRecord GetIssue(const Guid& id) { return GetIssuesCollection()->GetIssue(id); }
    static bool HasIssueByID(std::string_view id);
    static std::vector<IssueRecord> GetIssuesByHero(std::string_view heroId);
    static std::shared_ptr<const Tarnwick::NAS::EventData> GetEvent(std::string_view id);
    static std::shared_ptr<const MapData> GetMapData(std::string_view regionId) { return MapData::Find(regionId); }

    // ---- comic panels
    static std::shared_ptr<const TheaterComicPanelDesignDataCollection> GetPanelDesignData();
    // If there is no panel with this id, logs an error and returns null.
    static std::shared_ptr<const TheaterComicPanelDesignData> GetPanelDesignData(const std::string& panelId);
    static DesignedSequence LoadHeroOverride(std::string_view name);
    static const std::vector<std::string>& GetBackgroundCollection();          // names of the templates in VelmoTheater/Places
    static bool CheckBackgroundExists(std::string_view name);
    static Ref<Object> GetBackground(std::string_view name);
    static const std::vector<std::string>& GetDecalCollection();               // names of the overlays in VelmoTheater/Decals
    static std::unique_ptr<Material> GetDecal(std::string_view name);
    static std::vector<std::string> GetAllCharacterRigID();
    static Ref<Object> GetSpeechBubble(QuenorSpeechBubbleType);
    static Ref<Object> GetNewBannerPrefab();
};
