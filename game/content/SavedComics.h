// The player's own comic books: a file each, in a folder for each issue of a series. They stay when the saves' layout changes.
//
//   Comics/The Comet Cake_0/The Comet Cake_0f8fad5b-d9cb-469f-a165-70867728950e.xml
#pragma once
#include "game/MissionsEngine/Series.h"
#include "game/VelmoTheater/Comic.h"
#include <filesystem>
#include <optional>

struct SavedComics {
    // A new one, already on disk; the same id again replaces it. None, with an error, when nothing was recorded or it can't be written.
    static std::optional<Comic> SaveCompletedComic(const Tarnwick::MissionSystem::ComicPanelSequence&, const Series&, const Text& heroId,
        int issueNumber, const Guid& id = Guid::fresh());
    // Writes it where it is, or where it belongs; false, with an error, when it can't be
    static bool SaveComic(const Comic&);
    static void DeleteComic(const Comic&);
    static void DeleteAllComics();

    // A damaged one is reported, left out, and left where it is.
    static std::vector<Comic> GetSavedComics(const Guid& seriesId, int issueNumber);
    static std::vector<Comic> ComicsInFolder(const std::string& folderName);
    // The first that can be read, which stands for all. It has no pages: what only shows a cover needn't read them.
    static std::optional<Comic> CoverInFolder(const std::string& folderName);
    static std::vector<std::string> GetAllComicFolders();      // also those that are empty by now
    static int GetNumComicsOfTitle(const std::string& folderName);             // counts files, and reads none
    static std::string GenerateComicFolderName(const Guid& seriesId, int issueNumber);      // empty for an unknown series
    static std::string FolderOf(const Comic&);

    // Not opened yet. A file is read again only when it has changed.
    static bool HasUnreadComics();
    static bool HasUnreadComicsOfSeries(const Guid& seriesId);
    static bool HasUnreadComicsOfIssueInSeries(const Guid& seriesId, int issueNumber);
    static bool HasUnreadComicsInFolder(const std::string& folderName);

    // What has been recorded of the issue that is being played.
    static void SaveComicProgress(List<std::shared_ptr<Tarnwick::MissionSystem::ComicPanelSequence>>);
    static const List<std::shared_ptr<Tarnwick::MissionSystem::ComicPanelSequence>>& GetComicProgress();
};
