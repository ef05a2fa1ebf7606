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

// Flushes a file, which takes a frame or two. The background thread does it, or the file's next write if that comes first. Until then, the
// new file survives if the game is killed, but not a power cut. So the previous file, which is now the last copy, has to be flushed
// already.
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

struct Flushes {                               // `last`: the newest flush of each file; several KeptFiles may write the same file
    explicit Flushes(World&) { background(); } // creates Background first, so that it is destroyed after everything that writes files
    std::map<std::filesystem::path, std::shared_ptr<Flush>> last;
};

void replaceAndFlush(const std::filesystem::path& path, std::string_view bytes) {
    auto* world = World::find();
    if (!world) return replaceFile(path, bytes, Backup::Keep);
    auto& last = world->part<Flushes>().last[path];
    if (auto before = std::exchange(last, {})) (*before)();
    last = std::make_shared<Flush>(replaceUnflushed(path, bytes));
    background().add([flush = last] { (*flush)(); }, [flush = last, path] {
        bool isNewest = World::current().part<Flushes>().last[path] == flush;
        // If flushing has failed, writes the file again. The disk reports a failure only once, and then drops the data.
        if (!flush->isOnDisk() && isNewest) guarded("saving again", [&] { replaceFile(path, readFile(path)); });
    });
}

}

static std::size_t digest(std::string_view bytes) { return std::hash<std::string_view>()(bytes); }

KeptFile::FileStamp KeptFile::stampOf(const std::filesystem::path& path) {
    struct stat status{};
    if (stat(path.c_str(), &status)) return {};
    return {status.st_dev, status.st_ino, status.st_size, status.st_mtim.tv_sec, status.st_mtim.tv_nsec};
}

void KeptFile::remember(std::size_t contentDigest, FileStamp stamp) {
    mState = State::Known;
    mStamp = stamp;
    mKnownDigests.insert(contentDigest);
    mHasNewestData = true;
}

bool KeptFile::read(const Parser& parse) {
    if (auto* world = World::find()) world->part<Flushes>();
    mPlayedFile.clear();
    return readNewest(parse) || (replaceMissingFile() && readNewest(parse)) || readCopies(parse);
}

// If the file is missing and there is a NAME.meanwhile, puts another file in its place: NAME.last if the file was damaged and set aside,
// otherwise NAME.meanwhile. NAME.meanwhile is also used if it has a last copy of its own: then the player has continued from NAME.last
// there. When NAME.meanwhile is used, NAME.last is kept as NAME.played, because it may be all that is left of the old file. Only done
// before anything was read or written, because later the data in memory is newer.
bool KeptFile::replaceMissingFile() {
    std::error_code ignored;
    auto meanwhile = meanwhileFile(mPath), last = lastCopy(mPath);
    if (mState != State::Missing || mHasNewestData || !std::filesystem::exists(meanwhile, ignored)) return false;
    bool isDamaged = !mReadError.empty(), wasContinued = std::filesystem::exists(lastCopy(meanwhile), ignored);
    if (isDamaged && !wasContinued && !std::rename(last.c_str(), mPath.c_str())) return true;
    if (std::rename(meanwhile.c_str(), mPath.c_str())) return false;
    std::rename(last.c_str(), freeName(mPath, ".played").c_str());
    return true;
}

// Many .played files can pile up, for example if two copies of the game use the same folder in turn. Once there are 20, the last one is
// overwritten.
void KeptFile::writePlayedFile(std::string_view bytes) {
    std::filesystem::path last = mPath.string() + ".played20";
    if (mPlayedFile.empty()) mPlayedFile = std::filesystem::exists(last) ? last : freeName(mPath, ".played");
    replaceFile(mPlayedFile, bytes);
    logWarning(mPath.string() + " has changed or can be read again, and is used. What was played without it is saved as "
        + mPlayedFile.filename().string());
}

bool KeptFile::readNewest(const Parser& parse) {
    std::string text;
    auto stamp = stampOf(mPath);
    try {
        text = readFile(mPath);
    } catch (const std::system_error& e) {
        bool isMissing = e.code() == std::errc::no_such_file_or_directory;
        mState = isMissing ? State::Missing : State::Unread;
        if (!isMissing && mReadError != e.what())
            logError(std::string(e.what()) + ". Until it can be read, the game saves to " + meanwhileFile(mPath).filename().string());
        mReadError = isMissing ? "" : e.what();
        return false;
    }
    try {
        auto read = digest(text);
        parse(text);
        remember(read, stamp);
        auto meanwhile = meanwhileFile(mPath), played = freeName(mPath, ".played");
        if (!std::rename(meanwhile.c_str(), played.c_str())) mPlayedFile = played;
        std::remove(lastCopy(meanwhile).c_str());
        return true;
    } catch (std::exception& e) {
        mReadError = e.what();
        mState = setAside(mPath, mReadError) ? State::Missing : State::Unread;
        return false;
    }
}

// Returns the files that were set aside as damaged, newest first. They may be readable after all: a game with another encryption key sets
// all files aside.
static std::vector<std::filesystem::path> damagedFiles(const std::filesystem::path& path) {
    std::vector<std::filesystem::path> all;
    auto next = path.string() + ".damaged";
    for (std::error_code ignored; std::filesystem::exists(next, ignored);
         next = path.string() + ".damaged" + std::to_string(all.size() + 1))
        all.insert(all.begin(), next);
    return all;
}

// Reads the newest copy that isn't damaged. Only done before anything was read or written, because later the data in memory is newer.
bool KeptFile::readCopies(const Parser& parse) {
    if (mHasNewestData) return false;
    auto meanwhile = meanwhileFile(mPath);
    std::vector copies{meanwhile, lastCopy(meanwhile), lastCopy(mPath)};
    std::ranges::copy(damagedFiles(mPath), std::back_inserter(copies));
    for (auto& copy : copies) {
        try {
            auto text = readFile(copy);
            parse(text);
        } catch (std::exception&) {
            continue;
        }
        mHasNewestData = true;
        if (mState == State::Missing) mState = State::Known;
        logWarning(copy.string() + " is used in place of " + mPath.filename().string());
        return true;
    }
    return false;
}

// If the file seems to have changed, compares the contents: a folder that was gone and is back may still contain what this game wrote.
bool KeptFile::isUpToDate() {
    if (mState != State::Known) return false;
    auto stamp = stampOf(mPath);
    if (stamp == FileStamp() || stamp == mStamp) return true;
    bool isKnown = false;
    try { isKnown = mKnownDigests.contains(digest(readFile(mPath))); } catch (std::exception&) {}  // the next read() logs the error
    if (isKnown) mStamp = stamp;
    else mState = State::Unread;
    return isKnown;
}

void KeptFile::write(std::string_view bytes) {
    bool isReadable = mState != State::Unread;
    // NAME.last may be all that is left of the missing file. The next write would replace it, so it is renamed.
    if (mState == State::Missing) std::rename(lastCopy(mPath).c_str(), freeName(mPath, ".played").c_str());
    replaceAndFlush(isReadable ? mPath : meanwhileFile(mPath), bytes);
    // NAME.meanwhile is no longer needed: the new file contains its data, and the file that couldn't be read is gone.
    if (isReadable && mState == State::Missing) std::remove(meanwhileFile(mPath).c_str());
    if (isReadable) remember(digest(bytes), stampOf(mPath));
    mHasNewestData = true;
}

}
