// A new, empty folder, which is deleted together with this object. The folder is in memory if there is enough space. On a disk, tests would
// be slower: many saves wait until the disk has written the file.
#pragma once
#include <cstdlib>
#include <filesystem>
#include <stdexcept>
#include <string>

struct TestFolder {
    const std::filesystem::path folder = made();
    ~TestFolder() { std::filesystem::remove_all(folder); }
private:
    static std::filesystem::path made() {
        std::error_code none;
        bool isRoom = std::filesystem::space("/dev/shm", none).available > 1'000'000'000 && !none;
        std::string name = (isRoom ? "/dev/shm" : std::filesystem::temp_directory_path()) / "tarnwick-test-XXXXXX";
        if (!mkdtemp(name.data())) throw std::runtime_error("no folder for a test");
        return name;
    }
};
