// A new folder, which goes with its owner.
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
        std::string name = std::filesystem::temp_directory_path() / "tarnwick-test-XXXXXX";
        if (!mkdtemp(name.data())) throw std::runtime_error("no folder for a test");
        return name;
    }
};
