#include "game/persistence/AllData.h"
#include "engine/core/Log.h"
#include "engine/core/World.h"
#include "engine/system/Digest.h"
#include "engine/system/Files.h"
#include <algorithm>
#include <vector>

namespace fs = std::filesystem;

constexpr auto wish = "DeleteAll";
static fs::path Wish(const fs::path& folder) { return folder / wish; }

struct IsAskedFor {
    explicit IsAskedFor(engine::World&) {}
    bool value = false;
};

// An empty file needs no room: people delete when the disk is full.
void AllData::Delete() {
    engine::World::current().part<IsAskedFor>().value = true;
    engine::World::current().quit();
    engine::replaceFile(Wish(engine::host().dataFolder), "");
}

bool AllData::WasAskedFor() { return engine::World::current().part<IsAskedFor>().value; }

static std::vector<fs::path> In(const fs::path& folder) {
    std::error_code none;
    std::vector<fs::path> all;
    for (auto& entry : fs::directory_iterator(folder, none)) all.push_back(entry.path());
    return all;
}

static void Remove(const fs::path& path) {
    std::error_code failure;
    if (fs::is_directory(fs::symlink_status(path, failure))) for (auto& each : In(path)) Remove(each);
    fs::remove(path, failure);
    if (failure && failure != std::errc::directory_not_empty) engine::logError(path.string() + " can't be deleted: " + failure.message());
}

// By both kinds of build, and what lies beside a file: NAME.last, NAME.damaged ... The wish moves with what it is about.
bool AllData::IsStored(const std::string& name) {
    static const std::vector<std::string> whole = {"Comics", "Persistent", engine::md5("Persistent"), wish},
                                          begins = {"Preferences.xml", "Analytics.jsonl", "VelmoLogFile.xml", "UserDataVersion",
                                              engine::md5("UserDataVersion"), "DeleteAll."};
    return std::ranges::count(whole, name) || std::ranges::any_of(begins, [&](auto& begin) { return name.starts_with(begin); });
}

// TITLE_ISSUE, with a number from 0
static bool IsOurs(const fs::path& comics) {
    std::error_code none;                      // a link that leads nowhere keeps nobody from playing
    auto name = comics.filename().string(), number = name.substr(name.rfind('_') + 1);
    bool isNumber = !number.empty() && number.find_first_not_of("0123456789") == number.npos;
    return fs::is_directory(comics, none) && number.size() < name.size() && isNumber;
}

void AllData::DeleteIn(const fs::path& folder) {
    auto comics = folder / "Comics";           // somebody else's may lie beside ours, which are called TITLE_ISSUE
    for (auto& each : In(comics)) if (IsOurs(each)) Remove(each);
    for (auto& each : In(folder)) if (each != comics && each != Wish(folder) && IsStored(each.filename())) Remove(each);
    std::error_code isInUse;
    fs::remove(comics, isInUse);
}

// The wish goes last: until then, the next start goes on with it. Then it does go: what is played from now on stays.
void AllData::DeleteIfAsked(const fs::path& folder) {
    if (folder.empty() || !fs::exists(Wish(folder))) return;
    DeleteIn(folder);
    std::error_code none;
    fs::remove(Wish(folder), none);
}
