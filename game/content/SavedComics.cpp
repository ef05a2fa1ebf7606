#include "game/content/SavedComics.h"
#include "engine/core/Log.h"
#include "engine/core/World.h"
#include "engine/system/Background.h"
#include "engine/system/Digest.h"
#include "engine/system/Files.h"
#include "engine/system/Preferences.h"
#include "game/MissionsEngine/UserSaveDataManager.h"
#include "game/content/ResourceContainer.h"
#include "game/kernel/ApplicationSpecific.h"
#include "game/persistence/SaveTrouble.h"
#include "game/persistence/Serialization.h"
#include <algorithm>
#include <chrono>
#include <cstring>
#include <ctime>
#include <map>
#include <memory>
#include <set>

namespace fs = std::filesystem;

namespace {

void updateFolderNames();

fs::path comicsFolder() {
    updateFolderNames();
    return host().dataFolder / "Comics";
}
// Changes a title so that it can be a part of a file name. For example, "Left/Right" would mean a file in another folder, and a USB stick
// can't store a file called "Who Is It?". A file name can have 255 bytes. The id of the comic is added to the title, so long titles are
// shortened.
std::string safeFileName(std::string title) {
    constexpr std::size_t longest = 160;       // maximum length of the title in bytes
    auto end = std::min(title.size(), longest);
    while (end < title.size() && (title[end] & 0xc0) == 0x80) --end; // doesn't cut a character in two, if it consists of several bytes
    title.resize(end);
    for (auto& letter : title)
        if (!isPlainFileName("_" + std::string(1, letter)) || std::strchr(":*?\"<>|", letter)) letter = '-';
    return title;
}
std::string folderName(const Text& seriesTitle, int issueNumber) {
    return safeFileName(seriesTitle.str()) + "_" + std::to_string(issueNumber);
}

// Returns a folder in the folder Comics. If the name would lead to a place outside Comics, returns an empty path.
fs::path folder(const std::string& name) {
    if (isPlainFileName(name)) return comicsFolder() / name;
    logError("No folder for comics can be called " + name);
    return {};
}
fs::path file(const Comic& comic) {
    return folder(SavedComics::FolderOf(comic)) / (safeFileName(comic.SeriesTitle.str()) + "_" + comic.UniqueID.str() + ".xml");
}

std::vector<fs::path> entriesIn(const fs::path& in, bool folders) {
    std::vector<fs::path> all;
    std::error_code ignored;
    for (auto& entry : fs::directory_iterator(in, ignored))
        if (folders ? entry.is_directory() : entry.is_regular_file()) all.push_back(entry.path());
    std::ranges::sort(all);
    return all;
}

// Returns the files of the comics in a folder, the newest first. Leaves out their backup copies, and temporary files, which remain after a
// crash.
std::vector<fs::path> comicFilesIn(const fs::path& in) {
    auto all = entriesIn(in, false);
    std::erase_if(all, [](auto& path) { return path.extension() != ".xml"; });
    std::ranges::stable_sort(all, std::greater(), [](auto& path) {
        std::error_code ignored;
        return fs::last_write_time(path, ignored);
    });
    return all;
}

// Returns the day on which a comic was played, such as "23 December 2026". This is the date of the file, which doesn't change when the
// player reads the comic.
Text dayOf(const fs::path& path) {
    std::error_code error;
    auto time = fs::last_write_time(path, error);
    if (error) return "";
    std::time_t seconds = std::chrono::system_clock::to_time_t(
        std::chrono::time_point_cast<std::chrono::system_clock::duration>(std::chrono::file_clock::to_sys(time)));
    std::tm day{};
    localtime_r(&seconds, &day);
    char monthAndYear[40];
    std::strftime(monthAndYear, sizeof monthAndYear, "%B %Y", &day);
    return std::to_string(day.tm_mday) + " " + monthAndYear;
}

// Sets the day on which the comic was played, and the title that its series has now.
void addDateAndTitle(Comic& comic, const fs::path& path) {
    comic.SavedAt = dayOf(path);
    if (auto* series = SeriesCollection::Library()->Series.find(comic.SeriesID); series && *series) comic.SeriesTitle = (*series)->Title;
}

std::optional<Comic> read(const fs::path& path) {
    std::optional<Comic> comic;
    auto take = [&](const fs::path& from) {
        return guarded("reading the comic " + from.string(), [&] { comic = Serialization::ReadFileFromXML<Comic>(from.string()); });
    };
    if (!take(path) && fs::exists(lastCopy(path))) take(lastCopy(path));
    if (comic) addDateAndTitle(*comic, path);
    return comic;
}

// Reads a comic without its pages, which are in the middle of the file. Reading a hundred whole comics would take a tenth of a second.
std::optional<Comic> readCover(const fs::path& path) {
    constexpr std::size_t keptAtStart = 2048, keptAtEnd = 128, block = 8;
    std::string text;
    bool isRead = guarded("reading the cover of " + path.string(), [&] {
        text = readFile(path);
        if (text.size() > keptAtStart + keptAtEnd) text.erase(keptAtStart, (text.size() - keptAtStart - keptAtEnd) / block * block);
        if (Serialization::UseEncryption()) text = decryptDes(text, ApplicationSpecific::Get().ENCRYPTION_SALT_FOR_XML);
    });
    auto pages = text.find("<Sequence>"), rest = text.rfind("<Opened>");
    // The pages can't be left out if the file is damaged or short: reads all of it.
    if (!isRead || pages == text.npos || rest == text.npos || rest < pages) return read(path);
    auto comic = Serialization::FromString<Comic>(text.erase(pages, rest - pages));
    if (!comic) return read(path);
    // The game tells the player that this comic is new. So make sure that the whole comic can be read, not only its cover.
    if (!comic->Opened && !read(path)) return {};
    addDateAndTitle(*comic, path);
    return comic;
}

struct CheckedLibrary {
    explicit CheckedLibrary(World&) {}
    std::weak_ptr<const SeriesCollection> library;
};

// If the title of a story has changed, moves its comics to a folder with the new title. They are moved, not copied, so that this needs no
// disk space, and the dates of the files stay the same.
void updateFolderName(const fs::path& folder) {
    std::error_code isInUse, ignored;
    for (auto& path : comicFilesIn(folder)) {
        auto comic = read(path);
        if (!comic) continue;                  // damaged comics stay where they are
        auto now = file(*comic);
        if (now.parent_path() == path.parent_path()) continue;
        makeFolder(now.parent_path());
        fs::rename(lastCopy(path), lastCopy(now), ignored);
        fs::rename(path, now);
    }
    fs::remove(folder, isInUse);
}

// The names of comic folders contain the titles of stories. When writers change a title, the comics must be moved to a new folder. This
// function looks for such comics once for each library of series that is loaded. If no title has changed since the previous check, it skips
// the folders with the title of a story. If one has changed, it also checks these folders: their title may have belonged to another story.
void updateFolderNames() {
    auto& known = World::current().part<CheckedLibrary>().library;
    if (known.lock() == SeriesCollection::Library()) return;
    known = SeriesCollection::Library();
    std::set<std::string> expected;
    std::string titles;
    for (auto& [id, series] : SeriesCollection::Library()->Series) {
        if (!series) continue;
        titles += id.str() + series->Title.str() + "\n";
        for (int issue = 0; issue < int(series->IssueID.size()); ++issue) expected.insert(folderName(series->Title, issue));
    }
    constexpr auto lastTitles = "ComicsFollowedTitles";
    bool areTheSame = preferences().text(lastTitles) == md5(titles);
    for (auto& each : entriesIn(host().dataFolder / "Comics", true))
        if (auto name = each.filename().string(); !areTheSame || !expected.contains(name))
            guarded("the comics in " + name, [&] { updateFolderName(each); });
    if (!areTheSame) preferences().set(lastTitles, md5(titles));
}

struct CachedState {                           // what is known about a file; valid until the file changes
    std::uintmax_t size;
    fs::file_time_type time;
    bool isUnread;
};
struct UnreadCache {
    explicit UnreadCache(World&) {}
    std::map<fs::path, CachedState> files;
};

bool isUnread(const fs::path& path) {
    auto& files = World::current().part<UnreadCache>().files;
    auto size = fs::file_size(path);
    auto time = fs::last_write_time(path);
    auto known = files.find(path);
    if (known == files.end() || known->second.size != size || known->second.time != time) {
        auto comic = readCover(path);
        known = files.insert_or_assign(path, CachedState{size, time, comic && !comic->Opened}).first;
    }
    return known->second.isUnread;
}

}

std::optional<Comic> SavedComics::SaveCompletedComic(const Tarnwick::MissionSystem::ComicPanelSequence& sequence, const Series& series,
    const Text& heroId, int issueNumber, const Guid& id) {
    if (sequence.ComicPanels.empty()) {
        logError("Comic Sequence is null or empty. So we are not saving this comic !");
        return {};
    }
    Comic comic;
    comic.SeriesTitle = series.Title;
    comic.SeriesID = series.UniqueID;
    comic.IssueNumber = issueNumber;
    comic.UniqueID = id;
    comic.HeroID = heroId;
    comic.Sequence = sequence;
    if (!SaveComic(comic)) return {};
    comic.SavedAt = dayOf(file(comic));
    return comic;
}

bool SavedComics::SaveComic(const Comic& comic) {
    auto path = file(comic);
    try {
        std::error_code isNew;
        auto played = fs::last_write_time(path, isNew);
        if (isNew) played = std::chrono::file_clock::from_sys(std::chrono::time_point_cast<std::chrono::nanoseconds>(host().clock.date()));
        Serialization::WriteFileToXML(comic, path.string(), "Comic");
        fs::last_write_time(path, played, isNew);
        World::current().part<UnreadCache>().files.erase(path);
        return true;
    } catch (std::exception& e) {
        logError("The comic " + path.string() + " can't be saved: " + e.what());
        World::current().part<SaveTrouble>().hasHappened = true;
        return false;
    }
}

void SavedComics::DeleteComic(const Comic& comic) {
    auto path = file(comic);
    std::error_code ignored;
    for (auto& each : {lastCopy(path), path}) fs::remove(each, ignored);
}

void SavedComics::DeleteAllComics() {
    background().finish();                     // comics that were just saved are still being copied into these folders
    std::error_code ignored;
    for (bool folders : {false, true}) for (auto& path : entriesIn(comicsFolder(), folders)) fs::remove_all(path, ignored);
}

std::vector<Comic> SavedComics::GetSavedComics(const Guid& seriesId, int issueNumber) {
    auto name = GenerateComicFolderName(seriesId, issueNumber);
    return name.empty() ? std::vector<Comic>() : ComicsInFolder(name);
}

std::vector<Comic> SavedComics::ComicsInFolder(const std::string& name) {
    std::vector<Comic> all;
    auto in = folder(name);
    if (!in.empty()) for (auto& path : comicFilesIn(in)) if (auto comic = read(path)) all.push_back(std::move(*comic));
    return all;
}

std::optional<Comic> SavedComics::CoverInFolder(const std::string& name) {
    auto in = folder(name);
    if (!in.empty()) for (auto& path : comicFilesIn(in)) if (auto comic = readCover(path)) return comic;
    return {};
}

std::vector<std::string> SavedComics::GetAllComicFolders() {
    std::vector<std::string> names;
    for (auto& path : entriesIn(comicsFolder(), true)) names.push_back(path.filename().string());
    return names;
}

std::string SavedComics::FolderOfNewestComic() {
    std::pair<fs::file_time_type, std::string> newest{fs::file_time_type::min(), ""};
    for (auto& in : entriesIn(comicsFolder(), true))
        if (auto comics = comicFilesIn(in); !comics.empty())
            newest = std::max(newest, {fs::last_write_time(comics.front()), in.filename().string()});
    return newest.second;
}

int SavedComics::GetNumComicsOfTitle(const std::string& name) {
    auto in = folder(name);
    return in.empty() ? 0 : int(comicFilesIn(in).size());
}

std::string SavedComics::GenerateComicFolderName(const Guid& seriesId, int issueNumber) {
    auto series = ResourceContainer::GetISeries(seriesId);
    return series ? folderName(series->Title, issueNumber) : "";
}

std::string SavedComics::FolderOf(const Comic& comic) { return folderName(comic.SeriesTitle, comic.IssueNumber); }

bool SavedComics::HasUnreadComics() {
    for (auto& [id, series] : SeriesCollection::Library()->Series) if (HasUnreadComicsOfSeries(id)) return true;
    return false;
}

bool SavedComics::HasUnreadComicsOfSeries(const Guid& seriesId) {
    auto series = ResourceContainer::GetISeries(seriesId);
    if (!series) return false;
    for (auto& id : series->IssueID)
        if (ResourceContainer::HasIssueByID(id)
            && HasUnreadComicsOfIssueInSeries(seriesId, IssueCollection::Library()->GetIssue(id.str())->IssueNumber))
            return true;
    return false;
}

bool SavedComics::HasUnreadComicsOfIssueInSeries(const Guid& seriesId, int issueNumber) {
    auto name = GenerateComicFolderName(seriesId, issueNumber);
    return !name.empty() && HasUnreadComicsInFolder(name);
}

bool SavedComics::HasUnreadComicsInFolder(const std::string& name) {
    auto in = folder(name);
    return !in.empty() && std::ranges::any_of(comicFilesIn(in), isUnread);
}

void SavedComics::SaveComicProgress(List<std::shared_ptr<Tarnwick::MissionSystem::ComicPanelSequence>> progress) {
    auto saves = UserSaveDataManager::Get();
    saves->ActiveUserActData()->ComicProgress = std::move(progress);
    saves->Save();
}

const List<std::shared_ptr<Tarnwick::MissionSystem::ComicPanelSequence>>& SavedComics::GetComicProgress() {
    return UserSaveDataManager::Get()->ActiveUserActData()->ComicProgress;
}
