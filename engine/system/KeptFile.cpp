#include "engine/system/KeptFile.h"
#include "engine/core/Log.h"
#include "engine/core/World.h"
#include "engine/system/Background.h"
#include "engine/system/Files.h"
#include <algorithm>
#include <atomic>
#include <cstdio>
#include <functional>
#include <iterator>
#include <map>
#include <memory>
#include <mutex>
#include <sys/stat.h>
#include <system_error>
#include <utility>
#include <vector>

namespace engine {

namespace {

// A flush takes a frame or two, so it is done beside the game. Whoever comes first does it: that thread, or the file's next writer.
// Without it, a new file outlives a killed game, but no power cut; then the one before it must be whole, which is its last copy.
class Flush {
public:
    explicit Flush(std::function<void()> work) : mWork(std::move(work)) {}
    void operator()() {
        std::call_once(mIsDone, [this] {
            mWork();
            mWork = {};
            mIsOnDisk = true;
        });
    }
    bool isOnDisk() const { return mIsOnDisk; }
private:
    std::function<void()> mWork;
    std::once_flag mIsDone;
    std::atomic<bool> mIsOnDisk = false;
};

struct Flushes {                               // by file: several may keep the same one, each for a moment
    explicit Flushes(World&) { background(); } // made before, so that it ends after all who keep files
    std::map<std::filesystem::path, std::shared_ptr<Flush>> last;
};

void replaceAndFlush(const std::filesystem::path& path, std::string_view bytes) {
    auto* world = World::find();
    if (!world) return replaceFile(path, bytes, Old::IsKept);
    auto& last = world->part<Flushes>().last[path];
    if (auto before = std::exchange(last, {})) (*before)();
    last = std::make_shared<Flush>(replaceUnflushed(path, bytes));
    background().add([flush = last] { (*flush)(); }, [flush = last, path] {
        bool isNewest = World::current().part<Flushes>().last[path] == flush;
        // A disk tells a failure once, and forgets the bytes
        if (!flush->isOnDisk() && isNewest) guarded("saving again", [&] { replaceFile(path, readFile(path)); });
    });
}

}

static std::size_t digest(std::string_view bytes) { return std::hash<std::string_view>()(bytes); }

KeptFile::Mark KeptFile::markOf(const std::filesystem::path& path) {
    struct stat told{};
    if (stat(path.c_str(), &told)) return {};
    return {told.st_dev, told.st_ino, told.st_size, told.st_mtim.tv_sec, told.st_mtim.tv_nsec};
}

void KeptFile::know(std::size_t text, Mark mark) {
    mState = State::Ours;
    mMark = mark;
    mKnown.insert(text);
    mIsInPlay = true;
}

bool KeptFile::read(const Understand& understand) {
    if (auto* world = World::find()) world->part<Flushes>();
    mPlayed.clear();
    return readNewest(understand) || (takeOldPlace() && readNewest(understand)) || readCopies(understand);
}

// Somebody removed the file that couldn't be read. Its last copy may be all that is left of it, and stays. Where the file is damaged, that
// copy counts, unless what was played meanwhile went on from it, and has a last copy of its own.
bool KeptFile::takeOldPlace() {
    std::error_code none;
    auto beside = meanwhile(mPath), last = lastCopy(mPath);
    if (mState != State::Nothing || mIsInPlay || !std::filesystem::exists(beside, none)) return false;
    bool isDamaged = !mTrouble.empty(), hasGoneOn = std::filesystem::exists(lastCopy(beside), none);
    if (isDamaged && !hasGoneOn && !std::rename(last.c_str(), mPath.c_str())) return true;
    if (std::rename(beside.c_str(), mPath.c_str())) return false;
    std::rename(last.c_str(), freeName(mPath, ".played").c_str());
    return true;
}

// Many only when two games take turns in one folder: then the last is the one that goes.
void KeptFile::keepPlayed(std::string_view bytes) {
    std::filesystem::path last = mPath.string() + ".played20";
    if (mPlayed.empty()) mPlayed = std::filesystem::exists(last) ? last : freeName(mPath, ".played");
    replaceFile(mPlayed, bytes);
    logWarning(
        mPath.string() + " is another one than before, and counts. What was played without it is now " + mPlayed.filename().string());
}

bool KeptFile::readNewest(const Understand& understand) {
    std::string text;
    auto mark = markOf(mPath);
    try {
        text = readFile(mPath);
    } catch (const std::system_error& e) {
        bool isNothing = e.code() == std::errc::no_such_file_or_directory;
        mState = isNothing ? State::Nothing : State::Unread;
        if (!isNothing && mTrouble != e.what())
            logError(std::string(e.what()) + ". It is left alone, and what is played is kept beside it, until it can be");
        mTrouble = isNothing ? "" : e.what();
        return false;
    }
    try {
        auto read = digest(text);
        understand(text);
        know(read, mark);
        auto beside = meanwhile(mPath), played = freeName(mPath, ".played");
        if (!std::rename(beside.c_str(), played.c_str())) mPlayed = played;
        std::remove(lastCopy(beside).c_str());
        return true;
    } catch (std::exception& e) {
        mTrouble = e.what();
        mState = setAside(mPath, mTrouble) ? State::Nothing : State::Unread;
        return false;
    }
}

// What couldn't be understood once may be now, the newest first: a game with another key can read nothing, for as long as it is played.
static std::vector<std::filesystem::path> damagedOnes(const std::filesystem::path& path) {
    std::vector<std::filesystem::path> all;
    auto next = path.string() + ".damaged";
    for (std::error_code none; std::filesystem::exists(next, none); next = path.string() + ".damaged" + std::to_string(all.size() + 1))
        all.insert(all.begin(), next);
    return all;
}

// Once: later, what was played since counts more.
bool KeptFile::readCopies(const Understand& understand) {
    if (mIsInPlay) return false;
    auto beside = meanwhile(mPath);
    std::vector copies{beside, lastCopy(beside), lastCopy(mPath)};
    std::ranges::copy(damagedOnes(mPath), std::back_inserter(copies));
    for (auto& copy : copies) {
        try {
            auto text = readFile(copy);
            understand(text);
        } catch (std::exception&) {
            continue;
        }
        mIsInPlay = true;
        if (mState == State::Nothing) mState = State::Ours;
        logWarning(copy.string() + " is used in place of " + mPath.filename().string());
        return true;
    }
    return false;
}

// A folder that went away, and is back with what we left there, is ours still: so it is the text that tells.
bool KeptFile::isOurs() {
    if (mState != State::Ours) return false;
    auto mark = markOf(mPath);
    if (mark == Mark() || mark == mMark) return true;
    bool isKnown = false;
    try { isKnown = mKnown.contains(digest(readFile(mPath))); } catch (std::exception&) {}         // told by whoever reads it next
    if (isKnown) mMark = mark;
    else mState = State::Unread;
    return isKnown;
}

void KeptFile::write(std::string_view bytes) {
    bool isReadable = mState != State::Unread;
    // Of a game that couldn't be read at all it may be all that is left, and the next write would take its place
    if (mState == State::Nothing) std::rename(lastCopy(mPath).c_str(), freeName(mPath, ".played").c_str());
    replaceAndFlush(isReadable ? mPath : meanwhile(mPath), bytes);
    // What couldn't be read is gone, and this goes on from it
    if (isReadable && mState == State::Nothing) std::remove(meanwhile(mPath).c_str());
    if (isReadable) know(digest(bytes), markOf(mPath));
    mIsInPlay = true;
}

}
