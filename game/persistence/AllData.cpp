#include "game/persistence/AllData.h"
#include "engine/core/Log.h"
#include "engine/core/World.h"
#include "engine/system/Digest.h"
#include "engine/system/Files.h"
#include <algorithm>
#include <vector>

namespace fs = std::filesystem;

constexpr auto requestFileName = "DeleteAll";
static fs::path RequestFile(const fs::path& folder) { return folder / requestFileName; }

struct DeletionRequest {
    explicit DeletionRequest(engine::World&) {}
    bool value = false;
};

// Creates an empty file, so that the next start deletes the data even if the game is interrupted now. An empty file takes no space: this
// matters, because people delete data when the disk is full.
void AllData::Delete() {
    engine::World::current().part<DeletionRequest>().value = true;
    engine::World::current().quit();
    engine::replaceFile(RequestFile(engine::host().dataFolder), "");
}

bool AllData::WasDeletionRequested() { return engine::World::current().part<DeletionRequest>().value; }

static std::vector<fs::path> EntriesIn(const fs::path& folder) {
    std::error_code ignored;
    std::vector<fs::path> all;
    for (auto& entry : fs::directory_iterator(folder, ignored)) all.push_back(entry.path());
    return all;
}

static void Remove(const fs::path& path) {
    std::error_code failure;
    if (fs::is_directory(fs::symlink_status(path, failure))) for (auto& each : EntriesIn(path)) Remove(each);
    fs::remove(path, failure);
    if (failure && failure != std::errc::directory_not_empty) engine::logError(path.string() + " can't be deleted: " + failure.message());
}

// Returns true for the names of all files and folders that release builds and development builds store, and for copies of these files, such
// as NAME.last and NAME.damaged.
static bool IsStored(const std::string& name) {
    static const std::vector<std::string> names = {"Comics", "Persistent", engine::md5("Persistent"), requestFileName},
                                          prefixes = {"Preferences.xml", "Analytics.jsonl", "VelmoLogFile.xml", "UserDataVersion",
                                              engine::md5("UserDataVersion"), "DeleteAll."};
    return std::ranges::count(names, name) || std::ranges::any_of(prefixes, [&](auto& begin) { return name.starts_with(begin); });
}

// True for folders that are called TITLE_ISSUE, where ISSUE is a number.
static bool IsComicFolder(const fs::path& comics) {
    // Errors, for example from broken links, are ignored: an exception would keep the game from starting.
    std::error_code ignored;
    auto name = comics.filename().string(), number = name.substr(name.rfind('_') + 1);
    bool isNumber = !number.empty() && number.find_first_not_of("0123456789") == number.npos;
    return fs::is_directory(comics, ignored) && number.size() < name.size() && isNumber;
}

void AllData::DeleteIn(const fs::path& folder) {
    // The folder Comics may also contain files of other programs. So only folders that are called TITLE_ISSUE are deleted.
    auto comics = folder / "Comics";
    for (auto& each : EntriesIn(comics)) if (IsComicFolder(each)) Remove(each);
    for (auto& each : EntriesIn(folder)) if (each != comics && each != RequestFile(folder) && IsStored(each.filename())) Remove(each);
    std::error_code isInUse;
    fs::remove(comics, isInUse);
}

// The file that requests the deletion is deleted last: if the deletion is interrupted, the next start continues it. This file is deleted
// even if some other files couldn't be deleted. Otherwise, the next start would also delete what the player has played in the meantime.
void AllData::DeleteIfRequested(const fs::path& folder) {
    if (folder.empty() || !fs::exists(RequestFile(folder))) return;
    DeleteIn(folder);
    std::error_code ignored;
    fs::remove(RequestFile(folder), ignored);
}
