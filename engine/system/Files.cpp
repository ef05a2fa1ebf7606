#include "engine/system/Files.h"
#include "engine/core/Log.h"
#include <algorithm>
#include <cerrno>
#include <chrono>
#include <fcntl.h>
#include <stdexcept>
#include <sys/stat.h>
#include <system_error>
#include <unistd.h>
#include <utility>
#include <vector>

namespace engine {
namespace {

namespace fs = std::filesystem;

constexpr auto temporaryEnding = ".new";

[[noreturn]] void fail(const fs::path& file, const char* problem, int error = errno) {
    throw std::system_error(error, std::generic_category(), file.string() + " " + problem);
}

void leaveToOwnerOfFolder(const fs::path& path) {
    struct stat parent{};
    auto folder = path.parent_path();
    if (geteuid() || stat(folder.empty() ? "." : folder.c_str(), &parent) || !parent.st_uid) return;
    if (lchown(path.c_str(), parent.st_uid, parent.st_gid)) logWarning(path.string() + " belongs to root, and nobody else can change it");
}

// A file that is open for reading.
struct OpenFile {
    int handle;
    explicit OpenFile(const fs::path& path) : handle(open(path.c_str(), O_RDONLY | O_CLOEXEC)) {
        if (handle < 0) fail(path, "can't be read");
    }
    ~OpenFile() { close(handle); }
    OpenFile(const OpenFile&) = delete;
};

// A file that is deleted again unless renameTo() was called. Symbolic links aren't followed, because somebody may have created one to make
// root overwrite another file.
class NewFile {
public:
    explicit NewFile(const fs::path& path)
        : mPath(path), mHandle(open(path.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_NOFOLLOW | O_CLOEXEC, 0600)) {
        if (mHandle < 0) fail(mPath, "can't be created");
        leaveToOwnerOfFolder(mPath);
    }
    ~NewFile() {
        if (mHandle >= 0) close(mHandle);
        if (!mIsKept) unlink(mPath.c_str());
    }
    void write(std::string_view bytes) {
        while (!bytes.empty()) {
            auto count = ::write(mHandle, bytes.data(), bytes.size());
            if (count < 0 && errno == EINTR) continue;
            if (count < 0) fail(mPath, "can't be written");
            bytes.remove_prefix(std::size_t(count));
        }
    }
    void flush() {                             // also closes the file: hundreds of files may wait to be renamed, too many to keep open
        if (fsync(mHandle)) fail(mPath, "can't be flushed");
        close(std::exchange(mHandle, -1));
    }
    bool isOnDisk() const { return mHandle < 0; }
    void renameTo(const fs::path& target) {
        if (std::rename(mPath.c_str(), target.c_str())) fail(target, "can't be replaced");
        mIsKept = true;
    }
private:
    fs::path mPath;
    int mHandle;
    bool mIsKept = false;
};

// Keeps the old file as NAME.last. If possible, NAME.last is a hard link, which takes no space. USB sticks don't support hard links. There,
// the old file is copied if the new one is already flushed to the disk. Otherwise, the old file is renamed, because a copy that isn't
// flushed could be lost together with the new file if the stick is pulled out.
void keepLastCopy(const fs::path& path, bool isNewOnDisk) {
    auto last = lastCopy(path);
    if (unlink(last.c_str()) && errno != ENOENT) return;
    if (!link(path.c_str(), last.c_str()) || errno == ENOENT) return;
    std::error_code failure;
    if (isNewOnDisk) fs::copy_file(path, last, failure);
    else fs::rename(path, last, failure);
}

void flushFolder(const fs::path& folder) {
    int handle = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (handle < 0) return;
    fsync(handle);
    close(handle);
}

}

void makeFolder(const fs::path& folder) {
    std::error_code ignored;
    std::vector<fs::path> newFolders;
    for (auto each = folder; !each.empty() && !fs::exists(each, ignored) && (newFolders.empty() || each != newFolders.back());
         each = each.parent_path())
        newFolders.push_back(each);
    fs::create_directories(folder);
    for (; !newFolders.empty(); newFolders.pop_back()) leaveToOwnerOfFolder(newFolders.back());
}

static std::shared_ptr<NewFile> writeNewFile(const fs::path& path, std::string_view bytes) {
    if (path.has_parent_path()) makeFolder(path.parent_path());
    // The process ID avoids conflicts if the game runs twice, in a folder that can't be locked.
    auto file = std::make_shared<NewFile>(path.string() + '.' + std::to_string(getpid()) + temporaryEnding);
    file->write(bytes);
    return file;
}

static void renameToFinal(NewFile& file, const fs::path& path, Backup backup) {
    if (backup == Backup::Keep && fs::exists(path)) keepLastCopy(path, file.isOnDisk());
    file.renameTo(path);
}

static void flushFolderOf(const fs::path& path) { flushFolder(path.has_parent_path() ? path.parent_path() : "."); }

void replaceFile(const fs::path& path, std::string_view bytes, Backup backup) {
    auto file = writeNewFile(path, bytes);
    file->flush();
    renameToFinal(*file, path, backup);
    flushFolderOf(path);
}

std::function<void(const fs::path&)> prepareFile(const fs::path& path, std::string_view bytes) {
    auto file = writeNewFile(path, bytes);
    file->flush();
    return [file](const fs::path& name) {
        renameToFinal(*file, name, Backup::None);
        flushFolderOf(name);
    };
}

std::function<void()> replaceUnflushed(const fs::path& path, std::string_view bytes) {
    auto file = writeNewFile(path, bytes);
    renameToFinal(*file, path, Backup::Keep);
    return [file, path] {
        file->flush();
        flushFolderOf(path);
    };
}

// Our temporary files are called NAME.PROCESS.new. Other programs may also have files that end in .new.
bool isTemporaryFile(const fs::path& path) {
    auto process = path.stem().extension().string();
    return path.extension() == temporaryEnding && process.size() > 1 && process.find_first_not_of("0123456789", 1) == process.npos;
}

void removeTemporaryFiles(const fs::path& folder, const std::function<bool(const std::string& name)>& isOurs) {
    std::error_code failure;
    std::vector<fs::path> temporaryFiles;
    auto longAgo = fs::file_time_type::clock::now() - std::chrono::hours(1);
    for (fs::recursive_directory_iterator entry(folder, fs::directory_options::skip_permission_denied, failure), end;
         !failure && entry != end; entry.increment(failure)) {
        if (entry.depth() == 0 && !isOurs(entry->path().filename())) entry.disable_recursion_pending();
        else if (isTemporaryFile(entry->path()) && entry->is_regular_file(failure) && entry->last_write_time(failure) < longAgo)
            temporaryFiles.push_back(entry->path());
    }
    for (auto& file : temporaryFiles) fs::remove(file, failure);
}

std::string readFile(const fs::path& path) {
    OpenFile file(path);
    struct stat status{};
    fstat(file.handle, &status);
    // The size is only an estimate: some files report none, and any file may grow while it is read. The extra byte is for the last read(),
    // which finds the end of the file.
    std::string bytes(std::size_t(std::max<off_t>(status.st_size, 0)) + 1, '\0');
    std::size_t size = 0;                      // number of bytes that were read
    for (;;) {
        if (size == bytes.size()) bytes.resize(size + std::max<std::size_t>(size / 2, 16 * 1024));
        auto count = ::read(file.handle, bytes.data() + size, bytes.size() - size);
        if (count < 0 && errno == EINTR) continue;
        if (count < 0) fail(path, "can't be read");
        if (count == 0) break;
        size += std::size_t(count);
    }
    bytes.resize(size);
    return bytes;
}

fs::path freeName(const fs::path& path, const std::string& ending) {
    std::error_code ignored;
    fs::path name = path.string() + ending;
    for (int number = 2; fs::exists(name, ignored); ++number) name = path.string() + ending + std::to_string(number);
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

}
