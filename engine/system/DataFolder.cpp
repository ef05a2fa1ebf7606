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

static std::string setting(const char* name) {
    auto* value = std::getenv(name);
    return value ? value : "";
}

static fs::path home() {
    if (auto home = setting("HOME"); !home.empty()) return home;
    auto* user = getpwuid(geteuid());
    return user && user->pw_dir ? user->pw_dir : "";
}

static bool canBeWritten(const fs::path& folder) {
    try { makeFolder(folder); } catch (fs::filesystem_error&) { return false; }
    return !access(folder.c_str(), W_OK | X_OK);
}

using IsOurs = std::function<bool(const std::string& name)>;

// As seen from there, and only what can be found. A link may have been laid for root, who would give away what it leads to. NAME.last and
// all that lies beside NAME come before it, so that whatever is set aside for it finds a name that stays free.
static std::vector<fs::path> filesIn(const fs::path& folder, const IsOurs& isOurs) {
    std::vector<fs::path> files;
    std::error_code none, stop;
    for (fs::recursive_directory_iterator each(folder, fs::directory_options::skip_permission_denied, stop), end; !stop && each != end;
         each.increment(stop)) {
        bool isFile = fs::is_regular_file(each->symlink_status(none));
        if (each.depth() == 0 && !isOurs(each->path().filename())) each.disable_recursion_pending();
        else if (isFile && !isUnfinished(each->path())) files.push_back(each->path().lexically_relative(folder));
    }
    std::ranges::sort(files, std::greater());
    return files;
}

// A game moves as a whole, or not at all: all copies are written before the first one takes its place, and a disk may be full. Each keeps
// its date, which tells when a comic was played; where the disk lets it.
using PutCopy = std::function<void(const fs::path& name)>;
static PutCopy prepareCopy(const fs::path& from, std::string_view bytes, const fs::path& to) {
    std::error_code none;
    return [date = fs::last_write_time(from, none), put = prepareFile(to, bytes)](const fs::path& name) {
        std::error_code none;
        put(name);
        fs::last_write_time(name, date, none);
    };
}
static bool holds(const fs::path& file, std::string_view bytes) {
    try { return readFile(file) == bytes; } catch (std::exception&) { return false; }
}
static bool isNewer(const fs::path& file, const fs::path& other) {
    std::error_code none;
    return !fs::exists(other, none) || fs::last_write_time(file, none) > fs::last_write_time(other, none);
}

// ---- the other folder stands in for one that can't be written
//
// One list tells for which, and what was copied from there: what is played on from that counts at home, and all else that differs is kept
// beside it. The list's name tells how far a start came, and changes in one step; so whoever is cut off leaves one that holds:
//
//   IsBeingCopied    beside the list that held so far: of what it names, that counts as copied which is there already
//   StandsInFor      all of it is there, and is played on. What comes home is added to it first, as play may go on here all the same
//   IsHome           all of it is home. It is only to be removed

constexpr auto standsIn = "StandsInFor", isBeingCopied = "IsBeingCopied", isHome = "IsHome";

struct StandIn {
    std::string folder;
    std::map<std::string, std::set<long>> copied;              // with digests of what it held. What is missing since was deleted
};

// Dates don't tell whether a file is the same: clocks are set back, and sticks know no time zones, nor every second.
static long digestOf(std::string_view bytes) { return std::stol(md5(bytes).substr(0, 15), nullptr, 16); }
static long digestIn(const fs::path& file) {
    try { return digestOf(readFile(file)); } catch (std::exception&) { return 0; }
}

static StandIn read(const fs::path& list) {
    StandIn told;
    if (!fs::exists(list)) return told;
    std::istringstream lines(readFile(list));
    std::getline(lines, told.folder);
    for (std::string line; std::getline(lines, line);) {
        char* name = nullptr;
        long digest = std::strtol(line.c_str(), &name, 10);
        if (name != line.c_str() && *name == ' ') told.copied[name + 1].insert(digest);
        else told.copied[line].insert(0);      // older games wrote none
    }
    return told;
}

// Throws when it can't be read: what lies there may be the newest.
static StandIn standInOf(const fs::path& other) {
    auto told = read(other / standsIn);
    for (auto& [file, digests] : read(other / isBeingCopied).copied)           // by a start that was cut off
        if (digests.contains(digestIn(other / file))) told.copied[file] = digests;
    return told;
}

static std::string textOf(const StandIn& told) {
    auto text = told.folder + "\n";
    for (auto& [file, digests] : told.copied) for (long digest : digests) text += std::to_string(digest) + " " + file + "\n";
    return text;
}

// A name beside it, where KeptFile finds what was played without the file. What was kept beside one before gets a number: with ending upon
// ending, names would grow until no disk takes them.
static fs::path besideOf(const fs::path& file) {
    std::error_code none;
    for (auto* kept : {".last", ".meanwhile", ".played", ".damaged"})
        if (file.extension().string().starts_with(kept)) return freeName(fs::path(file).replace_extension(), ".played");
    auto beside = KeptFile::meanwhile(file);
    return fs::exists(beside, none) ? freeName(file, ".played") : beside;
}

// Of a file that was damaged, and set aside, or whose game was killed as it took its place.
static bool isAllThatIsLeft(const fs::path& last) {
    std::error_code none;
    return last.extension() == ".last" && !fs::exists(fs::path(last).replace_extension(), none);
}

// What can be read for the first time counts, and not what was begun without it; and so does what somebody went on with at another computer
// since. Only where nobody wrote down what was copied, the newer one does.
static void copyWhatCanBeRead(const fs::path& folder, const fs::path& other, const IsOurs& isOurs) {
    std::error_code none;
    auto told = standInOf(other);
    bool isTold = !told.folder.empty();
    told.folder = folder.string();
    struct Copy { fs::path to; bool isBegun; PutCopy put; };
    std::vector<Copy> copies;
    for (auto& file : filesIn(folder, isOurs)) {
        auto name = file, from = folder / file;
        if (isAllThatIsLeft(from)) name.replace_extension();
        auto to = other / name;
        auto known = told.copied.find(name.string());
        bool isKnown = known != told.copied.end();
        bool isAsOld = fs::last_write_time(from, none) == fs::last_write_time(to, none);
        if (isKnown && (name.extension() == ".last" || isAsOld)) continue;
        std::string bytes, begun;
        try {
            bytes = begun = readFile(from);
            if (isTold && fs::exists(to)) begun = readFile(to);
        } catch (std::exception&) { continue; }
        auto isAsCopied = [&](const std::string& held) { return isKnown && known->second.contains(digestOf(held)); };
        if (isAsCopied(bytes) || (isKnown && !isAsCopied(begun) && !isNewer(from, to))) continue;
        bool isBegun = begun != bytes;         // else a start was cut off after copying it
        if (isBegun || isNewer(from, to)) copies.push_back({to, isBegun, prepareCopy(from, bytes, to)});
        told.copied[name.string()] = {digestOf(bytes)};
    }
    auto putList = prepareFile(other / isBeingCopied, textOf(told)), putEmptyList = prepareFile(other / standsIn, told.folder + "\n");
    if (!isTold) putEmptyList(other / standsIn);               // or nobody would tidy up what a start left there that was cut off
    putList(other / isBeingCopied);
    for (auto& [to, isBegun, put] : copies) {
        if (isBegun) fs::rename(to, besideOf(to));
        put(to);
    }
    fs::rename(other / isBeingCopied, other / standsIn);
}

// What was played there counts when it went on from the file here. One that is newer, or couldn't even be read, counts more.
static bool countsMore(const fs::path& file, const fs::path& other, const fs::path& folder, const StandIn& told) {
    auto here = folder / file, there = other / file;
    auto copied = told.copied.find(file.string());
    return !fs::exists(here) || (copied != told.copied.end() && (copied->second.contains(digestIn(here)) || !isNewer(here, there)));
}

// A damaged one was set aside, and leaves its last copy. A name that leads out of the folder was never copied.
static bool wasDeleted(const fs::path& file, const fs::path& other) {
    std::error_code none;
    return !std::ranges::count(file, "..") && !fs::exists(other / file, none) && !fs::exists(lastCopy(other / file), none);
}

// A start that is cut off in the middle leaves an older game, and nobody may go on with that one while the folder is away.
static void removeWhatIsHome(const fs::path& other, const IsOurs& isOurs) {
    std::error_code none;
    if (!fs::exists(other / isHome, none)) return;
    auto files = filesIn(other, [&](auto& name) { return name != isHome && isOurs(name); });
    files.emplace_back("Open");                // which told that nobody plays there
    files.emplace_back(isBeingCopied);
    files.emplace_back(isHome);                // last
    // And folders, once they are empty
    for (auto& file : files) for (auto gone = file; !gone.empty(); gone = gone.parent_path()) fs::remove(other / gone, none);
    fs::remove(other, none);
}

// And what was deleted there is gone, unless somebody went on with it here: a stick may be at another computer meanwhile.
static void takeHome(const fs::path& other, const fs::path& folder, const IsOurs& isOurs) {
    std::error_code none;
    auto told = standInOf(other);
    if (told.folder != folder.string()) return;
    auto files = filesIn(other, [&](auto& name) { return name != standsIn && name != isBeingCopied && isOurs(name); });
    std::vector<fs::path> deleted;
    for (auto& [file, digests] : told.copied) {
        auto here = folder / file;
        if (!fs::exists(here) || !wasDeleted(file, other)) continue;
        if (digests.contains(0) ? !isNewer(here, other / standsIn) : digests.contains(digestIn(here))) deleted.push_back(here);
    }
    std::vector<std::pair<fs::path, PutCopy>> copies;
    for (auto& file : files) {
        auto bytes = readFile(other / file);
        if (isAllThatIsLeft(lastCopy(folder / file))) fs::rename(lastCopy(folder / file), folder / file, none);
        if (holds(folder / file, bytes)) continue;             // a stick may have no room for a second copy of all comics
        copies.emplace_back(file, prepareCopy(other / file, bytes, folder / file));
        if (!fs::exists(folder / file) || told.copied.contains(file.string())) told.copied[file.string()].insert(digestOf(bytes));
    }
    // First: a stick may be pulled out in the middle, and play goes on there. Where there is no room for it, nothing can be played
    guarded("the list of " + other.string(), [&] { replaceFile(other / standsIn, textOf(told)); });
    for (auto& [file, put] : copies) {
        bool isLast = file.extension() == ".last";
        auto here = folder / file;
        if (countsMore(isLast ? fs::path(file).replace_extension() : file, other, folder, told)) {
            bool isAnother = !isLast && fs::exists(here) && !told.copied[file.string()].contains(digestIn(here));
            if (isAnother) fs::rename(here, besideOf(here));   // somebody went on with it at another computer
            put(here);
        } else if (!isLast) put(besideOf(here));
    }
    for (auto& file : deleted) fs::remove(file, none);
    fs::rename(other / standsIn, other / isHome);
    removeWhatIsHome(other, isOurs);
    logInfo("What was played in " + other.string() + " is now in " + folder.string());
}

static fs::path wantedFolder() {
    if (auto own = setting("TARNWICK_DATA"); !own.empty()) return fs::absolute(own);
    if (auto data = setting("XDG_DATA_HOME"); !data.empty()) return fs::absolute(data) / "tarnwick";
    if (!home().empty()) return fs::absolute(home() / ".local/share/tarnwick");
    throw std::runtime_error("there is no place for saved games: set HOME or TARNWICK_DATA");
}

// Children who share an account have a folder each, and none may go on with another's game. Games from before kept all in the same place:
// whose it was then has it until they are home.
fs::path otherDataFolder() {
    auto usual = home() / ".tarnwick";
    auto folder = wantedFolder().string();
    fs::path apart = usual.string() + "-" + md5(folder);
    std::string whose;
    std::getline(std::ifstream(usual / standsIn), whose);
    std::error_code none;
    bool isFree = whose.empty() && setting("TARNWICK_DATA").empty() && !fs::exists(apart, none);
    return isFree || whose == folder ? usual : apart;
}

// Between the two folders one game moves files at a time: a child touches the icon twice.
class Turn {
public:
    explicit Turn(const fs::path& folder) : mHandle(open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC)) {
        if (mHandle >= 0) flock(mHandle, LOCK_EX);
    }
    ~Turn() { if (mHandle >= 0) close(mHandle); }
    Turn(const Turn&) = delete;
private:
    int mHandle;
};

fs::path privateDataFolder(const IsOurs& isOurs) {
    auto folder = wantedFolder(), other = otherDataFolder();
    removeUnfinished(folder, isOurs);          // a start that was killed may have left a whole game, and no room for this one
    removeUnfinished(other, [](auto&) { return true; });
    if (canBeWritten(folder)) {
        std::error_code none;
        Turn turn(other);
        removeWhatIsHome(other, isOurs);
        if (!fs::exists(other / standsIn, none)) return folder;
        bool isInPlay = !OneGame(other).isFirst();             // it is called, and goes on there
        return !isInPlay && guarded("taking home what was played in " + other.string(), [&] { takeHome(other, folder, isOurs); }) ? folder
                                                                                                                                  : other;
    }
    bool isKept = !home().empty() && canBeWritten(other);
    if (isKept) {
        Turn turn(other);
        removeWhatIsHome(other, isOurs);
        guarded("copying " + folder.string(), [&] { copyWhatCanBeRead(folder, other, isOurs); });
        // Without its list, what is begun there would later take the place of all that was played before
        std::error_code none;
        isKept = fs::exists(other / standsIn, none);
    }
    logError("Nothing can be written to " + folder.string()
        + (isKept ? ". Until it can be, games are kept in " + other.string() : ", so nothing is kept"));
    return isKept ? other : folder;
}

}
