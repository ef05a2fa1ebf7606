#include "engine/system/Files.h"
#include "engine/core/Host.h"
#include "engine/core/Log.h"
#include "engine/system/Background.h"
#include <algorithm>
#include <cerrno>
#include <fcntl.h>
#include <stdexcept>
#include <sys/stat.h>
#include <system_error>
#include <unistd.h>
#include <utility>

namespace engine {
namespace {

namespace fs = std::filesystem;

[[noreturn]] void fail(const fs::path& file, const char* problem) {
    throw std::system_error(errno, std::generic_category(), file.string() + " " + problem);
}

struct OpenFile {
    int handle;
    OpenFile(const fs::path& path, int flags, const char* problem) : handle(open(path.c_str(), flags | O_CLOEXEC, 0600)) {
        if (handle < 0) fail(path, problem);
    }
    ~OpenFile() { if (handle >= 0) close(handle); }
    OpenFile(const OpenFile&) = delete;
};

// If the game was started with sudo, new files and folders belong to root. Gives them to the owner of the folder that contains them, so that
// the player can use them the next time.
void giveToOwnerOfFolder(const fs::path& path) {
    struct stat folder{};
    if (geteuid() || stat(path.has_parent_path() ? path.parent_path().c_str() : ".", &folder)) return;
    if (lchown(path.c_str(), folder.st_uid, folder.st_gid)) logWarning(path.string() + " belongs to root, and nobody else can change it");
}

void write(const fs::path& path, std::string_view bytes) {
    OpenFile file(path, O_WRONLY | O_CREAT | O_TRUNC | O_NOFOLLOW, "can't be created");
    giveToOwnerOfFolder(path);
    while (!bytes.empty()) {
        auto count = ::write(file.handle, bytes.data(), bytes.size());
        if (count < 0 && errno == EINTR) continue;
        if (count < 0) fail(path, "can't be written");
        bytes.remove_prefix(std::size_t(count));
    }
    // Some network drives report only here that they are full.
    if (close(std::exchange(file.handle, -1))) fail(path, "can't be written");
}

void flush(const fs::path& path) { if (fsync(OpenFile(path, O_RDONLY, "can't be flushed").handle)) fail(path, "can't be flushed"); }

enum class Flush { Now, Later };
void replace(const fs::path& path, std::string_view bytes, Flush when) {
    makeFolder(path.parent_path());
    fs::path newFile = path.string() + ".new";
    try {
        write(newFile, bytes);
        if (when == Flush::Now) flush(newFile);
        fs::rename(newFile, path);
    } catch (...) {
        std::error_code ignored;
        fs::remove(newFile, ignored);          // half a file would take up the rest of a full disk
        throw;
    }
}

}

void makeFolder(const fs::path& folder) {
    if (folder.empty() || fs::exists(folder)) return;
    if (folder / "" == host().dataFolder / "")
        throw std::runtime_error("the data folder " + folder.string() + " is missing");
    makeFolder(folder.parent_path());
    if (fs::create_directory(folder)) giveToOwnerOfFolder(folder);
}

void replaceFile(const fs::path& path, std::string_view bytes) {
    replace(path, bytes, Flush::Now);
    // Flushes the new name, too. Not all disks can do this.
    try { flush(path.has_parent_path() ? path.parent_path() : "."); } catch (std::system_error&) {}
}

void replaceKeptFile(const fs::path& path, std::string_view bytes) {
    replace(path, bytes, Flush::Later);
    background().add([path] {
        try {
            flush(path);
            replaceFile(lastCopy(path), readFile(path));
            if (!fs::exists(path)) fs::remove(lastCopy(path));                 // otherwise, a file that was just deleted would come back
        } catch (std::system_error&) {
            if (fs::exists(path)) throw;       // otherwise, the file was deleted in the meantime
        }
    }, [] {});
}

std::string readFile(const fs::path& path) {
    OpenFile file(path, O_RDONLY, "can't be read");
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

bool isPlainFileName(std::string_view name) {
    if (name.empty() || name.size() > 255 || name == "." || name == "..") return false;
    for (unsigned char c : name) if (c == '/' || c == '\\' || c < ' ' || c == 0x7f) return false;
    return true;
}

}
