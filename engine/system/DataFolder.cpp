#include "engine/system/DataFolder.h"
#include "engine/core/Log.h"
#include "engine/system/Digest.h"
#include "engine/system/Files.h"
#include "engine/system/KeptFile.h"
#include "engine/system/OneGame.h"
#include <algorithm>
#include <cstdlib>
#include <fcntl.h>
#include <fstream>
#include <map>
#include <pwd.h>
#include <set>
#include <sstream>
#include <stdexcept>
#include <string>
#include <sys/file.h>
#include <system_error>
#include <unistd.h>
#include <utility>
#include <vector>

namespace engine {

namespace fs = std::filesystem;

static std::string environment(const char* name) {
    auto* value = std::getenv(name);
    return value ? value : "";
}

static fs::path home() {
    if (auto home = environment("HOME"); !home.empty()) return home;
    auto* user = getpwuid(geteuid());
    return user && user->pw_dir ? user->pw_dir : "";
}

static bool canBeWritten(const fs::path& folder) {
    try { makeFolder(folder); } catch (fs::filesystem_error&) { return false; }
    return !access(folder.c_str(), W_OK | X_OK);
}

using IsOurs = std::function<bool(const std::string& name)>;

// Returns the paths of the game's files, relative to the folder. Symbolic links are skipped: if root runs the game, a link could make it
// copy a secret file. Files such as NAME.played come before NAME. So if NAME has to be renamed, it doesn't get a name that one of these
// files needs.
static std::vector<fs::path> filesIn(const fs::path& folder, const IsOurs& isOurs) {
    std::vector<fs::path> files;
    std::error_code ignored, stop;
    for (fs::recursive_directory_iterator each(folder, fs::directory_options::skip_permission_denied, stop), end; !stop && each != end;
         each.increment(stop)) {
        bool isFile = fs::is_regular_file(each->symlink_status(ignored));
        if (each.depth() == 0 && !isOurs(each->path().filename())) each.disable_recursion_pending();
        else if (isFile && !isTemporaryFile(each->path())) files.push_back(each->path().lexically_relative(folder));
    }
    std::ranges::sort(files, std::greater());
    return files;
}

// Writes a copy of a file, and returns a function that gives the copy its final name. Callers write all copies before they name the first
// one. So if the disk becomes full, nothing has been moved yet. Copies keep the date of the original if the disk supports it, because the
// date of a comic tells when it was played.
using PutCopy = std::function<void(const fs::path& name)>;
static PutCopy prepareCopy(const fs::path& from, std::string_view bytes, const fs::path& to) {
    std::error_code ignored;
    return [date = fs::last_write_time(from, ignored), putCopy = prepareFile(to, bytes)](const fs::path& name) {
        std::error_code ignored;
        putCopy(name);
        fs::last_write_time(name, date, ignored);
    };
}
static bool hasContent(const fs::path& file, std::string_view bytes) {
    try { return readFile(file) == bytes; } catch (std::exception&) { return false; }
}
static bool isNewer(const fs::path& file, const fs::path& than) {
    std::error_code ignored;
    return !fs::exists(than, ignored) || fs::last_write_time(file, ignored) > fs::last_write_time(than, ignored);
}

// ---- the fallback folder, which replaces one that can't be written to
//
// A list in the fallback folder names the usual folder, and the files that were copied from there. When the files are moved back, each of
// them replaces its original if that hasn't changed since it was copied. Otherwise, both versions are kept. The list's file name tells
// which step was reached. It changes with a single rename, so that an interrupted start always leaves a valid list:
//
//   IsBeingCopied    files are being copied; those that are already there count as copied. The previous list still exists, too
//   StandsInFor      all files were copied, and the game uses the fallback folder. Before files are moved back, their new versions are
//                    added to the list. If moving is interrupted, the next start then recognises the files that were already moved
//   IsHome           all files were moved back, and only have to be deleted in the fallback folder

constexpr auto standsInList = "StandsInFor", copyingList = "IsBeingCopied", movedBackList = "IsHome";

struct CopyList {
    std::string folder;
    // Digests of the copied contents by file. A listed file that is missing in the fallback folder was deleted, see wasDeleted().
    std::map<std::string, std::set<long>> copied;
};

// Digests tell whether a file was changed, because dates are unreliable: clocks are set back, and USB sticks store neither time zones nor
// exact seconds. Dates decide which of two changed files is newer. But a copy with the same date as its original counts as unchanged.
static long digestOf(std::string_view bytes) { return std::stol(md5(bytes).substr(0, 15), nullptr, 16); }
static long digestIn(const fs::path& file) {
    try { return digestOf(readFile(file)); } catch (std::exception&) { return 0; }
}

static CopyList read(const fs::path& list) {
    CopyList result;
    if (!fs::exists(list)) return result;
    std::istringstream lines(readFile(list));
    std::getline(lines, result.folder);
    for (std::string line; std::getline(lines, line);) {
        char* name = nullptr;
        long digest = std::strtol(line.c_str(), &name, 10);
        if (name != line.c_str() && *name == ' ') result.copied[name + 1].insert(digest);
        else result.copied[line].insert(0);    // 0: unknown, because older versions of the game wrote no digests
    }
    return result;
}

// Returns the list of the copied files. Throws if there is a list that can't be read: without it, the player would continue an older game.
static CopyList copyListOf(const fs::path& fallback) {
    auto list = read(fallback / standsInList);
    // Adds files that were copied by a start of the game that was interrupted.
    for (auto& [file, digests] : read(fallback / copyingList).copied)
        if (digests.contains(digestIn(fallback / file))) list.copied[file] = digests;
    return list;
}

static std::string textOf(const CopyList& list) {
    auto text = list.folder + "\n";
    for (auto& [file, digests] : list.copied) for (long digest : digests) text += std::to_string(digest) + " " + file + "\n";
    return text;
}

// Returns a free name for another version of a file: NAME.meanwhile, where KeptFile finds it, or NAME.played. If the file is such a version
// itself, its ending is replaced, because the name would otherwise grow until it is too long for the disk.
static fs::path otherVersionName(const fs::path& file) {
    std::error_code ignored;
    for (auto* ending : {".last", ".meanwhile", ".played", ".damaged"})
        if (file.extension().string().starts_with(ending)) return freeName(fs::path(file).replace_extension(), ".played");
    auto meanwhile = KeptFile::meanwhileFile(file);
    return fs::exists(meanwhile, ignored) ? freeName(file, ".played") : meanwhile;
}

// True if `last` is called NAME.last, and there is no NAME, for example because it was damaged and set aside.
static bool isOnlyCopy(const fs::path& last) {
    std::error_code ignored;
    return last.extension() == ".last" && !fs::exists(fs::path(last).replace_extension(), ignored);
}

// Copies all readable files to the fallback folder. Replaces a file in the fallback folder if the game created it there while the original
// couldn't be read. Also replaces it if the original was changed since it was copied, for example at another computer, unless the copy was
// changed later. Replaced files are kept under another name. If there is no list of copied files, only the newer of the two files is kept.
static void copyWhatCanBeRead(const fs::path& folder, const fs::path& fallback, const IsOurs& isOurs) {
    std::error_code ignored;
    auto list = copyListOf(fallback);
    bool hasList = !list.folder.empty();
    list.folder = folder.string();
    struct Copy { fs::path to; bool replacesOtherVersion; PutCopy putCopy; };
    std::vector<Copy> copies;
    for (auto& file : filesIn(folder, isOurs)) {
        auto name = file, from = folder / file;
        if (isOnlyCopy(from)) name.replace_extension();
        auto to = fallback / name;
        auto known = list.copied.find(name.string());
        bool isKnown = known != list.copied.end();
        bool hasSameDate = fs::last_write_time(from, ignored) == fs::last_write_time(to, ignored);
        if (isKnown && (name.extension() == ".last" || hasSameDate)) continue;
        std::string bytes, bytesThere;
        try {
            bytes = bytesThere = readFile(from);
            if (hasList && fs::exists(to)) bytesThere = readFile(to);
        } catch (std::exception&) { continue; }
        auto isAsCopied = [&](const std::string& content) { return isKnown && known->second.contains(digestOf(content)); };
        bool wasCopyChangedLater = isKnown && !isAsCopied(bytesThere) && !isNewer(from, to);
        if (isAsCopied(bytes) || wasCopyChangedLater) continue;
        bool replacesOtherVersion = bytesThere != bytes;       // false if there is no list of copied files: then only the dates count
        if (replacesOtherVersion || isNewer(from, to)) copies.push_back({to, replacesOtherVersion, prepareCopy(from, bytes, to)});
        list.copied[name.string()] = {digestOf(bytes)};
    }
    auto putList = prepareFile(fallback / copyingList, textOf(list));
    auto putEmptyList = prepareFile(fallback / standsInList, list.folder + "\n");
    // If this start of the game is interrupted, a later one needs the list to delete the copies.
    if (!hasList) putEmptyList(fallback / standsInList);
    putList(fallback / copyingList);
    for (auto& [to, replacesOtherVersion, putCopy] : copies) {
        if (replacesOtherVersion) fs::rename(to, otherVersionName(to));
        putCopy(to);
    }
    fs::rename(fallback / copyingList, fallback / standsInList);
}

// True if the file in the fallback folder has to replace the one with the same name in `folder`. This is the case if `folder` has no such
// file. It is also the case if the file in `folder` was copied to the fallback folder before, and hasn't changed since, or is older than
// the copy.
static bool mustReplace(const fs::path& file, const fs::path& fallback, const fs::path& folder, const CopyList& list) {
    auto target = folder / file, source = fallback / file;
    auto copied = list.copied.find(file.string());
    return !fs::exists(target) || (copied != list.copied.end() && (copied->second.contains(digestIn(target)) || !isNewer(target, source)));
}

// True if the player has deleted a copied file. If its last copy still exists, the file wasn't deleted, but set aside because it was
// damaged. Names that lead out of the folder are ignored, because such files are never copied.
static bool wasDeleted(const fs::path& file, const fs::path& fallback) {
    std::error_code ignored;
    return !std::ranges::count(file, "..") && !fs::exists(fallback / file, ignored) && !fs::exists(lastCopy(fallback / file), ignored);
}

// Deletes the fallback folder's files after they were moved back. If this is interrupted, the next start completes it. If old files stayed,
// the player might continue an old game when the usual folder is missing again.
static void removeMovedFiles(const fs::path& fallback, const IsOurs& isOurs) {
    std::error_code ignored;
    if (!fs::exists(fallback / movedBackList, ignored)) return;
    auto files = filesIn(fallback, [&](auto& name) { return name != movedBackList && isOurs(name); });
    files.emplace_back("Open");                // the lock file of OneGame
    files.emplace_back(copyingList);
    files.emplace_back(movedBackList);         // deleted last, because it marks the others for deletion
    // Also deletes folders that become empty.
    for (auto& file : files) for (auto path = file; !path.empty(); path = path.parent_path()) fs::remove(fallback / path, ignored);
    fs::remove(fallback, ignored);
}

// Moves the files from the fallback folder back to `folder`. A file that the player has deleted in the fallback folder is deleted in
// `folder`, too, unless it was changed there: `folder` may be on a USB stick that was used at another computer.
static void moveFilesBack(const fs::path& fallback, const fs::path& folder, const IsOurs& isOurs) {
    std::error_code ignored;
    auto list = copyListOf(fallback);
    if (list.folder != folder.string()) return;
    auto files = filesIn(fallback, [&](auto& name) { return name != standsInList && name != copyingList && isOurs(name); });
    std::vector<fs::path> deleted;
    for (auto& [file, digests] : list.copied) {
        auto target = folder / file;
        if (!fs::exists(target) || !wasDeleted(file, fallback)) continue;
        bool isUnchanged = digests.contains(0) ? !isNewer(target, fallback / standsInList) : digests.contains(digestIn(target));
        if (isUnchanged) deleted.push_back(target);
    }
    std::vector<std::pair<fs::path, PutCopy>> copies;
    for (auto& file : files) {
        auto bytes = readFile(fallback / file);
        if (isOnlyCopy(lastCopy(folder / file))) fs::rename(lastCopy(folder / file), folder / file, ignored);
        // Skips files that are equal in both folders, because a USB stick may be too small to hold all comics twice.
        if (hasContent(folder / file, bytes)) continue;
        copies.emplace_back(file, prepareCopy(fallback / file, bytes, folder / file));
        if (!fs::exists(folder / file) || list.copied.contains(file.string())) list.copied[file.string()].insert(digestOf(bytes));
    }
    // Saves the list of copied files before any file is moved. If the USB stick is pulled out during the move, the next start needs the
    // list to recognise the files that were already moved. The files are moved even if the list can't be written: a disk without space for
    // the list has no space for saved games either.
    guarded("writing the list of files in " + fallback.string(), [&] { replaceFile(fallback / standsInList, textOf(list)); });
    for (auto& [file, putCopy] : copies) {
        bool isLast = file.extension() == ".last";
        auto target = folder / file;
        auto mainFile = isLast ? fs::path(file).replace_extension() : file;    // NAME.last is moved only together with NAME
        if (mustReplace(mainFile, fallback, folder, list)) {
            bool wasChangedElsewhere = !isLast && fs::exists(target) && !list.copied[file.string()].contains(digestIn(target));
            if (wasChangedElsewhere) fs::rename(target, otherVersionName(target));
            putCopy(target);
        } else if (!isLast) putCopy(otherVersionName(target));
    }
    for (auto& file : deleted) fs::remove(file, ignored);
    fs::rename(fallback / standsInList, fallback / movedBackList);
    removeMovedFiles(fallback, isOurs);
    logInfo("Moved the player's files from " + fallback.string() + " back to " + folder.string());
}

static fs::path wantedFolder() {
    if (auto own = environment("TARNWICK_DATA"); !own.empty()) return fs::absolute(own);
    if (auto data = environment("XDG_DATA_HOME"); !data.empty()) return fs::absolute(data) / "tarnwick";
    if (!home().empty()) return fs::absolute(home() / ".local/share/tarnwick");
    throw std::runtime_error("there is no place for saved games: set HOME or TARNWICK_DATA");
}

// Children who share an account have a data folder each, and each of these needs a fallback folder of its own. Older versions of the game
// used ~/.tarnwick for all of them. ~/.tarnwick keeps replacing the same data folder until its files have been moved back.
fs::path fallbackDataFolder() {
    auto usual = home() / ".tarnwick";
    auto folder = wantedFolder().string();
    fs::path ownFolder = usual.string() + "-" + md5(folder);
    std::string usualFor;
    std::getline(std::ifstream(usual / standsInList), usualFor);
    std::error_code ignored;
    bool isFree = usualFor.empty() && environment("TARNWICK_DATA").empty() && !fs::exists(ownFolder, ignored);
    return isFree || usualFor == folder ? usual : ownFolder;
}

// Only one process at a time may move files between the two folders: a child may start the game twice.
class FolderLock {
public:
    explicit FolderLock(const fs::path& folder) : mHandle(open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC)) {
        if (mHandle >= 0) flock(mHandle, LOCK_EX);
    }
    ~FolderLock() { if (mHandle >= 0) close(mHandle); }
    FolderLock(const FolderLock&) = delete;
private:
    int mHandle;
};

fs::path privateDataFolder(const IsOurs& isOurs) {
    auto folder = wantedFolder(), fallback = fallbackDataFolder();
    // If an earlier start of the game was killed, its copies of all files may still take up space.
    removeTemporaryFiles(folder, isOurs);
    removeTemporaryFiles(fallback, [](auto&) { return true; });
    if (canBeWritten(folder)) {
        std::error_code ignored;
        FolderLock lock(fallback);
        removeMovedFiles(fallback, isOurs);
        if (!fs::exists(fallback / standsInList, ignored)) return folder;
        bool isInUse = !OneGame(fallback).isFirst();           // true: another copy of the game is running, and saves to `fallback`
        bool isMovedBack = !isInUse
            && guarded("moving files back from " + fallback.string(), [&] { moveFilesBack(fallback, folder, isOurs); });
        return isMovedBack ? folder : fallback;
    }
    bool canFallBack = !home().empty() && canBeWritten(fallback);
    if (canFallBack) {
        FolderLock lock(fallback);
        removeMovedFiles(fallback, isOurs);
        guarded("copying " + folder.string(), [&] { copyWhatCanBeRead(folder, fallback, isOurs); });
        // Without its list, the fallback folder isn't used: its files would later replace everything that was saved before.
        std::error_code ignored;
        canFallBack = fs::exists(fallback / standsInList, ignored);
    }
    logError(folder.string() + " can't be written to. "
        + (canFallBack ? "Until it can, progress is saved in " + fallback.string() : "Progress can't be saved"));
    return canFallBack ? fallback : folder;
}

}
