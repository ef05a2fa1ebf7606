// Saves and loads the player's own comic books. Each comic has its own file. A player who plays an issue (one of the comic books of a
// story) several times gets several comics of this issue, which are all in one folder:
//
//   Comics/The Comet Cake_0/The Comet Cake_0f8fad5b-d9cb-469f-a165-70867728950e.xml
//
// These files aren't in the save folder, so they are kept when a new version of the game deletes that folder.
#pragma once
#include "game/MissionsEngine/Series.h"
#include "game/VelmoTheater/Comic.h"
#include <filesystem>
#include <optional>

struct SavedComics {
    // Creates a comic and saves it. If there is a comic with the same id, replaces that one. If there are no panels, or if the comic can't
    // be saved, logs an error and returns nothing.
    static std::optional<Comic> SaveCompletedComic(const Tarnwick::MissionSystem::ComicPanelSequence&, const Series&, const Text& heroId,
        int issueNumber, const Guid& id = Guid::random());
    // Saves a comic: in a new file, or in its old file if it was saved before. Returns false if that fails, and logs the reason.
    static bool SaveComic(const Comic&);
    static void DeleteComic(const Comic&);
    static void DeleteAllComics();

    // These two functions return the newest comic first. They skip damaged comics, and log them. The files of damaged comics are kept.
    static std::vector<Comic> GetSavedComics(const Guid& seriesId, int issueNumber);
    static std::vector<Comic> ComicsInFolder(const std::string& folderName);
    // Returns the newest comic of the folder that can be read. Its cover can stand for all of them. To save time, its pages are left out,
    // unless the file is short.
    static std::optional<Comic> CoverInFolder(const std::string& folderName);
    static std::vector<std::string> GetAllComicFolders();      // also returns empty folders
    static std::string FolderOfNewestComic();                  // returns an empty text if there are no comics
    static int GetNumComicsOfTitle(const std::string& folderName);             // counts the files without reading them
    static std::string GenerateComicFolderName(const Guid& seriesId, int issueNumber); // returns an empty text if there is no such series
    static std::string FolderOf(const Comic&);

    // These functions return true if there are comics that the player hasn't opened yet. They only read files that have changed since the
    // last call.
    static bool HasUnreadComics();
    static bool HasUnreadComicsOfSeries(const Guid& seriesId);
    static bool HasUnreadComicsOfIssueInSeries(const Guid& seriesId, int issueNumber);
    static bool HasUnreadComicsInFolder(const std::string& folderName);

    // These two functions save and return the panels of the issue that is being played, as far as it has been played.
    static void SaveComicProgress(List<std::shared_ptr<Tarnwick::MissionSystem::ComicPanelSequence>>);
    static const List<std::shared_ptr<Tarnwick::MissionSystem::ComicPanelSequence>>& GetComicProgress();
};
