#include "game/content/SavedComics.h"
#include "engine/core/Log.h"
#include "engine/core/World.h"
#include "engine/system/Digest.h"
#include "engine/system/Files.h"
#include "engine/system/Preferences.h"
#include "game/MissionsEngine/UserSaveDataManager.h"
#include "game/content/ResourceContainer.h"
#include "game/kernel/ApplicationSpecific.h"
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

void followTitles();

fs::path root() {
    followTitles();
    return host().dataFolder / "Comics";
}
// "Left/Right" is a title, and leads nowhere else. "Who Is It?" is one, too, and no stick has a file of that name. There is room for 255
// letters, and a comic's id stands behind the title.
std::string plain(std::string title) {
    constexpr std::size_t longest = 160;
    auto end = std::min(title.size(), longest);
    while (end < title.size() && (title[end] & 0xc0) == 0x80) --end;           // within a letter
    title.resize(end);
    for (auto& letter : title)
        if (!isPlainFileName("_" + std::string(1, letter)) || std::strchr(":*?\"<>|", letter)) letter = '-';
    return title;
}
std::string folderName(const Text& seriesTitle, int issueNumber) { return plain(seriesTitle.str()) + "_" + std::to_string(issueNumber); }

// Nothing outside is touched.
fs::path folder(const std::string& name) {
    if (isPlainFileName(name)) return root() / name;
    logError("No folder for comics can be called " + name);
    return {};
}
fs::path file(const Comic& comic) {
    return folder(SavedComics::FolderOf(comic)) / (plain(comic.SeriesTitle.str()) + "_" + comic.UniqueID.str() + ".xml");
}

std::vector<fs::path> entries(const fs::path& in, bool folders) {
    std::vector<fs::path> all;
    std::error_code none;
    for (auto& entry : fs::directory_iterator(in, none))
        if (folders ? entry.is_directory() : entry.is_regular_file()) all.push_back(entry.path());
    std::ranges::sort(all);
    return all;
}

// Beside them lie last good copies, and what a crash left half written.
std::vector<fs::path> comics(const fs::path& in) {
    auto all = entries(in, false);
    std::erase_if(all, [](auto& path) { return path.extension() != ".xml"; });
    return all;
}

// "23 December": when it was played. The file's own date tells, which stays when the comic is read.
Text dayOf(const fs::path& path) {
    std::error_code none;
    auto time = fs::last_write_time(path, none);
    if (none) return "";
    std::time_t seconds = std::chrono::system_clock::to_time_t(
        std::chrono::time_point_cast<std::chrono::system_clock::duration>(std::chrono::file_clock::to_sys(time)));
    std::tm day{};
    localtime_r(&seconds, &day);
    char month[32];
    std::strftime(month, sizeof month, "%B", &day);
    return std::to_string(day.tm_mday) + " " + month;
}

// What its file doesn't tell.
void complete(Comic& comic, const fs::path& path) {
    comic.SavedAt = dayOf(path);
    if (auto* series = SeriesCollection::Library()->Series.find(comic.SeriesID); series && *series) comic.SeriesTitle = (*series)->Title;
}

std::optional<Comic> read(const fs::path& path) {
    std::optional<Comic> comic;
    auto take = [&](const fs::path& from) {
        return guarded("a comic", [&] { comic = Serialization::ReadFileFromXML<Comic>(from.string()); });
    };
    if (!take(path) && fs::exists(lastCopy(path))) take(lastCopy(path));
    if (comic) complete(*comic, path);
    return comic;
}

// All but its pages, which are the middle of its file: a hundred whole books would take a tenth of a second.
std::optional<Comic> cover(const fs::path& path) {
    constexpr std::size_t start = 2048, end = 128, block = 8;
    std::string text;
    bool isRead = guarded("a comic's cover", [&] {
        text = readFile(path);
        if (text.size() > start + end) text.erase(start, (text.size() - start - end) / block * block);
        if (Serialization::UseEncryption()) text = decryptDes(text, ApplicationSpecific::Get().ENCRYPTION_SALT_FOR_XML);
    });
    auto pages = text.find("<Sequence>"), rest = text.rfind("<Opened>");
    if (!isRead || pages == text.npos || rest == text.npos || rest < pages) return read(path);             // it is damaged, or short
    auto comic = Serialization::FromString<Comic>(text.erase(pages, rest - pages));
    if (!comic) return read(path);
    if (!comic->Opened && !read(path)) return {};              // what is said to be new can be opened
    complete(*comic, path);
    return comic;
}

struct FollowedTitles {
    explicit FollowedTitles(World&) {}
    std::weak_ptr<const SeriesCollection> library;
};

// They are moved, which takes no room and leaves their dates.
void followTitle(const fs::path& folder) {
    std::error_code isInUse, none;
    for (auto& path : comics(folder)) {
        auto comic = read(path);
        if (!comic) continue;                  // it is damaged, and stays
        auto now = file(*comic);
        if (now.parent_path() == path.parent_path()) continue;
        makeFolder(now.parent_path());
        fs::rename(lastCopy(path), lastCopy(now), none);
        fs::rename(path, now);
    }
    fs::remove(folder, isInUse);
}

// Comics are filed by their story's title. When the makers have given it another one, they go along; once for each library that is read.
// A folder whose name a story has is looked into only when titles are others than last time: it may be another story's by now.
void followTitles() {
    auto& known = World::current().part<FollowedTitles>().library;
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
    for (auto& each : entries(host().dataFolder / "Comics", true))
        if (auto name = each.filename().string(); !areTheSame || !expected.contains(name))
            guarded("the comics in " + name, [&] { followTitle(each); });
    if (!areTheSame) preferences().set(lastTitles, md5(titles));
}

struct Known {                                 // of a file, as long as it stays the same
    std::uintmax_t size;
    fs::file_time_type time;
    bool isUnread;
};
struct KnownComics {
    explicit KnownComics(World&) {}
    std::map<fs::path, Known> files;
};

bool isUnread(const fs::path& path) {
    auto& files = World::current().part<KnownComics>().files;
    auto size = fs::file_size(path);
    auto time = fs::last_write_time(path);
    auto known = files.find(path);
    if (known == files.end() || known->second.size != size || known->second.time != time) {
        auto comic = cover(path);
        known = files.insert_or_assign(path, Known{size, time, comic && !comic->Opened}).first;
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
        makeFolder(path.parent_path());
        std::error_code isNew;
        auto played = fs::last_write_time(path, isNew);
        if (isNew) played = std::chrono::file_clock::from_sys(std::chrono::time_point_cast<std::chrono::nanoseconds>(host().clock.date()));
        Serialization::WriteFileToXML(comic, path.string(), "Comic");
        fs::last_write_time(path, played, isNew);
        World::current().part<KnownComics>().files.erase(path);
        return true;
    } catch (std::exception& e) {
        logError("The comic " + path.string() + " can't be saved: " + e.what());
        ReportSaveTrouble(SaveTrouble::NotSaved);
        return false;
    }
}

void SavedComics::DeleteComic(const Comic& comic) {
    auto path = file(comic);
    std::error_code none;
    for (auto& each : {lastCopy(path), path}) fs::remove(each, none);
}

void SavedComics::DeleteAllComics() {
    std::error_code none;
    for (bool folders : {false, true}) for (auto& path : entries(root(), folders)) fs::remove_all(path, none);
}

std::vector<Comic> SavedComics::GetSavedComics(const Guid& seriesId, int issueNumber) {
    auto name = GenerateComicFolderName(seriesId, issueNumber);
    return name.empty() ? std::vector<Comic>() : ComicsInFolder(name);
}

std::vector<Comic> SavedComics::ComicsInFolder(const std::string& name) {
    std::vector<Comic> all;
    auto in = folder(name);
    if (!in.empty()) for (auto& path : comics(in)) if (auto comic = read(path)) all.push_back(std::move(*comic));
    return all;
}

std::optional<Comic> SavedComics::CoverInFolder(const std::string& name) {
    auto in = folder(name);
    if (!in.empty()) for (auto& path : comics(in)) if (auto comic = cover(path)) return comic;
    return {};
}

std::vector<std::string> SavedComics::GetAllComicFolders() {
    std::vector<std::string> names;
    for (auto& path : entries(root(), true)) names.push_back(path.filename().string());
    return names;
}

int SavedComics::GetNumComicsOfTitle(const std::string& name) {
    auto in = folder(name);
    return in.empty() ? 0 : int(comics(in).size());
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
    return !in.empty() && std::ranges::any_of(comics(in), isUnread);
}

void SavedComics::SaveComicProgress(List<std::shared_ptr<Tarnwick::MissionSystem::ComicPanelSequence>> progress) {
    auto saves = UserSaveDataManager::Get();
    saves->ActiveUserActData()->ComicProgress = std::move(progress);
    saves->Save();
}

const List<std::shared_ptr<Tarnwick::MissionSystem::ComicPanelSequence>>& SavedComics::GetComicProgress() {
    return UserSaveDataManager::Get()->ActiveUserActData()->ComicProgress;
}
