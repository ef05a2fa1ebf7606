#include "engine/system/Files.h"
#include "engine/core/Log.h"
#include "engine/system/KeptFile.h"
#include "engine/system/OneGame.h"
#include <algorithm>
#include <cerrno>
#include <chrono>
#include <cstdlib>
#include <fcntl.h>
#include <fstream>
#include <pwd.h>
#include <map>
#include <sys/file.h>
#include <stdexcept>
#include <sys/stat.h>
#include <system_error>
#include <unistd.h>
#include <utility>
#include <vector>

namespace engine {
namespace {

namespace fs = std::filesystem;

constexpr auto unfinished = ".new";

[[noreturn]] void fail(const fs::path& file, const char* what, int trouble = errno) {
    throw std::system_error(trouble, std::generic_category(), file.string() + " " + what);
}

void leaveToOwnerOfFolder(const fs::path& fresh) {
    struct stat above{};
    auto folder = fresh.parent_path();
    if (geteuid() || stat(folder.empty() ? "." : folder.c_str(), &above) || !above.st_uid) return;
    if (lchown(fresh.c_str(), above.st_uid, above.st_gid)) logWarning(fresh.string() + " belongs to root, and nobody else can change it");
}

// A file that is gone again unless it was kept. A link in its place may have been laid for root, and isn't followed.
class NewFile {
public:
    explicit NewFile(const fs::path& path)
        : mPath(path), mHandle(open(path.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_NOFOLLOW | O_CLOEXEC, 0600)) {
        if (mHandle < 0) fail(mPath, "can't be made");
        leaveToOwnerOfFolder(mPath);
    }
    ~NewFile() {
        if (mHandle >= 0) close(mHandle);
        if (!mIsKept) unlink(mPath.c_str());
    }
    void write(std::string_view bytes) {
        while (!bytes.empty()) {
            auto written = ::write(mHandle, bytes.data(), bytes.size());
            if (written < 0 && errno == EINTR) continue;
            if (written < 0) fail(mPath, "can't be written");
            bytes.remove_prefix(std::size_t(written));
        }
    }
    void flush() const { if (fsync(mHandle)) fail(mPath, "can't be flushed"); }
    void become(const fs::path& target) {
        if (std::rename(mPath.c_str(), target.c_str())) fail(target, "can't be replaced");
        mIsKept = true;
    }
private:
    fs::path mPath;
    int mHandle;
    bool mIsKept = false;
};

// A second name for the old file takes no space; where the disk knows none, it is copied.
void keepLastCopy(const fs::path& path) {
    auto last = KeptFile::lastCopy(path);
    if (unlink(last.c_str()) && errno != ENOENT) return;
    std::error_code failure;
    if (link(path.c_str(), last.c_str()) && errno != ENOENT) fs::copy_file(path, last, failure);
}

void flushFolder(const fs::path& folder) {
    int handle = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (handle < 0) return;
    fsync(handle);
    close(handle);
}

}

void makeFolder(const fs::path& folder) {
    std::error_code none;
    std::vector<fs::path> fresh;
    for (auto each = folder; !each.empty() && !fs::exists(each, none) && (fresh.empty() || each != fresh.back()); each = each.parent_path())
        fresh.push_back(each);
    fs::create_directories(folder);
    for (; !fresh.empty(); fresh.pop_back()) leaveToOwnerOfFolder(fresh.back());
}

static std::shared_ptr<NewFile> written(const fs::path& path, std::string_view bytes) {
    if (path.has_parent_path()) makeFolder(path.parent_path());
    // Two games may share a folder that can't be locked
    auto file = std::make_shared<NewFile>(path.string() + '.' + std::to_string(getpid()) + unfinished);
    file->write(bytes);
    return file;
}

static void putInPlace(NewFile& file, const fs::path& path, Old old) {
    if (old == Old::IsKept && fs::exists(path)) keepLastCopy(path);
    file.become(path);
}

static void flushFolderOf(const fs::path& path) { flushFolder(path.has_parent_path() ? path.parent_path() : "."); }

void replaceFile(const fs::path& path, std::string_view bytes, Old old) {
    auto file = written(path, bytes);
    file->flush();
    putInPlace(*file, path, old);
    flushFolderOf(path);
}

std::function<void()> replaceUnflushed(const fs::path& path, std::string_view bytes) {
    auto file = written(path, bytes);
    putInPlace(*file, path, Old::IsKept);
    return [file, path] {
        file->flush();
        flushFolderOf(path);
    };
}

// NAME.PROCESS.new: a file of somebody else's that is new, too, is none of ours.
static bool isUnfinished(const fs::path& path) {
    auto process = path.stem().extension().string();
    return path.extension() == unfinished && process.size() > 1 && process.find_first_not_of("0123456789", 1) == process.npos;
}

void removeUnfinished(const fs::path& folder, const std::function<bool(const std::string& name)>& isOurs) {
    std::error_code failure;
    std::vector<fs::path> left;
    auto longAgo = fs::file_time_type::clock::now() - std::chrono::hours(1);
    for (fs::recursive_directory_iterator each(folder, fs::directory_options::skip_permission_denied, failure), end;
         !failure && each != end; each.increment(failure)) {
        if (each.depth() == 0 && !isOurs(each->path().filename())) each.disable_recursion_pending();
        else if (isUnfinished(each->path()) && each->is_regular_file(failure) && each->last_write_time(failure) < longAgo)
            left.push_back(each->path());
    }
    for (auto& file : left) fs::remove(file, failure);
}

std::string readFile(const fs::path& path) {
    int handle = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    if (handle < 0) fail(path, "can't be read");
    std::string bytes;
    struct stat told{};
    fstat(handle, &told);                      // some files tell no size, and any may grow meanwhile
    auto whole = std::size_t(std::max<off_t>(told.st_size, 0));
    for (std::size_t size = 0;;) {
        bytes.resize(size < whole ? whole : size + std::max<std::size_t>(size / 2, 16 * 1024));
        auto count = read(handle, bytes.data() + size, bytes.size() - size);
        if (count < 0 && errno == EINTR) continue;
        int trouble = errno;
        if (count <= 0) close(handle);
        if (count < 0) fail(path, "can't be read", trouble);
        bytes.resize(size += std::size_t(count));
        if (count == 0) return bytes;
    }
}

fs::path freeName(const fs::path& path, const std::string& ending) {
    std::error_code none;
    fs::path name = path.string() + ending;
    for (int number = 2; fs::exists(name, none); ++number) name = path.string() + ending + std::to_string(number);
    return name;
}

bool setAside(const fs::path& path, std::string_view reason) {
    std::error_code failure;
    auto target = freeName(path, ".damaged");
    fs::rename(path, target, failure);
    logError(path.string() + " can't be used: " + std::string(reason)
        + (failure ? ". It stays where it is" : ". It is now " + target.filename().string()));
    return !failure;
}

bool isPlainFileName(std::string_view name) {
    if (name.empty() || name.size() > 255 || name == "." || name == "..") return false;
    for (unsigned char c : name) if (c == '/' || c == '\\' || c < ' ' || c == 0x7f) return false;
    return true;
}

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

// As seen from there, and only what can be found.
static std::vector<fs::path> filesIn(const fs::path& folder, const IsOurs& isOurs) {
    std::vector<fs::path> files;
    std::error_code none, stop;
    for (fs::recursive_directory_iterator each(folder, fs::directory_options::skip_permission_denied, stop), end; !stop && each != end;
         each.increment(stop)) {
        if (each.depth() == 0 && !isOurs(each->path().filename())) each.disable_recursion_pending();
        else if (each->is_regular_file(none) && !isUnfinished(each->path())) files.push_back(each->path().lexically_relative(folder));
    }
    return files;
}

// With its date, which tells when a comic was played.
static void copyFile(const fs::path& from, const fs::path& to) {
    replaceFile(to, readFile(from));
    fs::last_write_time(to, fs::last_write_time(from));
}
static bool isNewer(const fs::path& file, const fs::path& other) {
    std::error_code none;
    return !fs::exists(other, none) || fs::last_write_time(file, none) > fs::last_write_time(other, none);
}

// ---- the other folder stands in for one that can't be written, and tells so in a file: for which, and what was copied from there

constexpr auto standsIn = "StandsInFor";

struct StandIn {
    std::string folder;
    std::map<std::string, long> copied;        // with its date there. What is missing since was deleted by the player
};

static long dateOf(const fs::path& file) {
    std::error_code none;
    return fs::last_write_time(file, none).time_since_epoch().count();
}

static StandIn standInOf(const fs::path& other) {
    StandIn told;
    std::ifstream lines(other / standsIn);
    std::getline(lines, told.folder);
    long date = 0;
    for (std::string file; lines >> date && lines.get() && std::getline(lines, file);) told.copied[file] = date;
    return told;
}

static void write(const StandIn& told, const fs::path& other) {
    auto text = told.folder + "\n";
    for (auto& [file, date] : told.copied) text += std::to_string(date) + " " + file + "\n";
    replaceFile(other / standsIn, text);
}

// A name beside it, where KeptFile finds what was played without the file.
static fs::path besideOf(const fs::path& file) {
    std::error_code none;
    auto beside = KeptFile::meanwhile(file);
    return fs::exists(beside, none) ? freeName(file, ".played") : beside;
}

// What can be read for the first time counts, and not what was begun without it. Only where nobody wrote down what was copied, the newer
// one does.
static void copyWhatCanBeRead(const fs::path& folder, const fs::path& other, const IsOurs& isOurs) {
    auto told = standInOf(other);
    bool isTold = !told.folder.empty();
    if (!isTold) told.folder = folder.string();
    for (auto& file : filesIn(folder, isOurs)) {
        if (told.copied.contains(file.string())) continue;
        auto from = folder / file, to = other / file;
        try {
            if (isTold && fs::exists(to)) {
                readFile(from);                // or there is nothing to make room for
                fs::rename(to, besideOf(to));
            }
            if (isNewer(from, to)) copyFile(from, to);
        } catch (std::exception&) { continue; }
        told.copied[file.string()] = dateOf(from);
    }
    write(told, other);
}

// What was played there counts when it went on from the file here, which is as old as it was then: clocks may have been set back since. One
// that is newer, or couldn't even be read, counts more.
static bool countsMore(const fs::path& file, const fs::path& other, const fs::path& folder, const StandIn& told) {
    auto here = folder / file, there = other / file;
    bool isTaken = fs::exists(here) && fs::last_write_time(here) == fs::last_write_time(there);       // by a start that was cut off
    auto copied = told.copied.find(file.string());
    return !fs::exists(here) || isTaken || (copied != told.copied.end() && (copied->second == dateOf(here) || !isNewer(here, there)));
}

// And what was deleted there is gone.
static void takeHome(const fs::path& other, const fs::path& folder, const IsOurs& isOurs) {
    std::error_code none;
    auto told = standInOf(other);
    if (told.folder != folder.string()) return;
    auto files = filesIn(other, [&](auto& name) { return name != standsIn && isOurs(name); });
    std::ranges::sort(files, std::greater());  // NAME.last before NAME
    for (auto& file : files) if (!fs::exists(folder / file)) told.copied[file.string()] = dateOf(other / file);
    write(told, other);                        // first: a full disk may let only some of it home, and play goes on there
    for (auto& file : files) {
        bool isLast = file.extension() == ".last";
        if (countsMore(isLast ? fs::path(file).replace_extension() : file, other, folder, told)) copyFile(other / file, folder / file);
        else if (!isLast) copyFile(other / file, besideOf(folder / file));
    }
    for (auto& [file, date] : told.copied)
        if (!fs::exists(other / file) && !isNewer(folder / file, other / standsIn)) fs::remove(folder / file, none);
    fs::remove(other / standsIn);              // first: without it, what is missing there tells nothing
    files.emplace_back("Open");                // which told that nobody plays there
    // And folders, once they are empty
    for (auto& file : files) for (auto gone = file; !gone.empty(); gone = gone.parent_path()) fs::remove(other / gone, none);
    fs::remove(other, none);
    logInfo("What was played in " + other.string() + " is now in " + folder.string());
}

fs::path otherDataFolder() { return home() / ".tarnwick"; }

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
    fs::path folder;
    if (auto own = setting("TARNWICK_DATA"); !own.empty()) folder = own;
    else if (auto data = setting("XDG_DATA_HOME"); !data.empty()) folder = fs::path(data) / "tarnwick";
    else if (!home().empty()) folder = home() / ".local/share/tarnwick";
    else throw std::runtime_error("there is no place for saved games: set HOME or TARNWICK_DATA");
    folder = fs::absolute(folder);
    auto other = otherDataFolder();
    if (canBeWritten(folder)) {
        std::error_code none;
        Turn turn(other);
        if (!fs::exists(other / standsIn, none)) return folder;
        bool isInPlay = !OneGame(other).isFirst();             // it is called, and goes on there
        return !isInPlay && guarded("taking home what was played in " + other.string(), [&] { takeHome(other, folder, isOurs); }) ? folder
                                                                                                                                  : other;
    }
    bool isKept = !home().empty() && canBeWritten(other);
    logError("Nothing can be written to " + folder.string()
        + (isKept ? ". Until it can be, games are kept in " + other.string() : ", so nothing is kept"));
    if (!isKept) return folder;
    Turn turn(other);
    guarded("copying " + folder.string(), [&] { copyWhatCanBeRead(folder, other, isOurs); });
    return other;
}

}
