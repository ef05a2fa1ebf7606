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
    void flush() {                             // the last step: hundreds may wait for their places
        if (fsync(mHandle)) fail(mPath, "can't be flushed");
        close(std::exchange(mHandle, -1));
    }
    bool isOnDisk() const { return mHandle < 0; }
    void become(const fs::path& target) {
        if (std::rename(mPath.c_str(), target.c_str())) fail(target, "can't be replaced");
        mIsKept = true;
    }
private:
    fs::path mPath;
    int mHandle;
    bool mIsKept = false;
};

// A second name for the old file takes no space. Sticks know none: there it is copied, or just renamed as long as the new one isn't on the
// disk. Nor would a copy be, and who pulls out the stick would have neither.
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
    if (old == Old::IsKept && fs::exists(path)) keepLastCopy(path, file.isOnDisk());
    file.become(path);
}

static void flushFolderOf(const fs::path& path) { flushFolder(path.has_parent_path() ? path.parent_path() : "."); }

void replaceFile(const fs::path& path, std::string_view bytes, Old old) {
    auto file = written(path, bytes);
    file->flush();
    putInPlace(*file, path, old);
    flushFolderOf(path);
}

std::function<void(const fs::path&)> prepareFile(const fs::path& path, std::string_view bytes) {
    auto file = written(path, bytes);
    file->flush();
    return [file](const fs::path& name) {
        putInPlace(*file, name, Old::Goes);
        flushFolderOf(name);
    };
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
bool isUnfinished(const fs::path& path) {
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

}
