// Simulates problems outside the game, such as a full disk. Each class causes one problem, which lasts as long as the object of this class.
#pragma once
#include <csignal>
#include <filesystem>
#include <sys/resource.h>

// The base class of problems that are caused by a limit of the operating system, see `man setrlimit`.
class ResourceLimit {
public:
    ResourceLimit(__rlimit_resource what, rlim_t amount) : mWhat(what) {
        getrlimit(mWhat, &mBefore);
        rlimit now{amount, mBefore.rlim_max};
        setrlimit(mWhat, &now);
    }
    ~ResourceLimit() { setrlimit(mWhat, &mBefore); }
    ResourceLimit(const ResourceLimit&) = delete;
private:
    __rlimit_resource mWhat;
    rlimit mBefore{};
};

// Makes all files in a folder inaccessible. The folder's path becomes a symbolic link to itself, and the files are kept elsewhere.
class UnreachableFolder {
public:
    explicit UnreachableFolder(std::filesystem::path folder) : mFolder(std::move(folder)), mAway(mFolder.string() + ".away") {
        std::filesystem::rename(mFolder, mAway);
        std::filesystem::create_directory_symlink(mFolder, mFolder);
    }
    ~UnreachableFolder() {
        std::filesystem::remove(mFolder);
        std::filesystem::rename(mAway, mFolder);
    }
    UnreachableFolder(const UnreachableFolder&) = delete;
private:
    std::filesystem::path mFolder, mAway;
};

// Makes a file unreadable: the game can open and replace the file, but each attempt to read it fails.
class UnreadableFile {
public:
    explicit UnreadableFile(std::filesystem::path file) : mFile(std::move(file)), mAway(mFile.string() + ".away") {
        std::filesystem::rename(mFile, mAway);
        std::filesystem::create_symlink("/proc/self/mem", mFile);
    }
    ~UnreadableFile() { std::filesystem::rename(mAway, mFile); }
    UnreadableFile(const UnreadableFile&) = delete;
private:
    std::filesystem::path mFile, mAway;
};

struct FullDisk : ResourceLimit {              // writing more than `bytes` to a file fails
    explicit FullDisk(rlim_t bytes = 1024) : ResourceLimit(RLIMIT_FSIZE, bytes) { std::signal(SIGXFSZ, SIG_IGN); }
};
