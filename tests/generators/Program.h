// Runs programs of the build, for tests of the generators.
#pragma once
#include "tests/TestFolder.h"
#include <cstdio>
#include <string>
#include <vector>

// Runs a command, and returns everything that it prints, also its errors.
inline std::string outputOf(const std::string& command) {
    auto* program = popen((command + " 2>&1").c_str(), "r");
    std::string output;
    for (int letter; (letter = std::fgetc(program)) != EOF;) output += char(letter);
    pclose(program);
    return output;
}

// Runs generators with the game's resources, except for some folders that are empty at first. The test writes its own files there.
struct GeneratorFolder {
    explicit GeneratorFolder(const std::vector<std::string>& emptyFolders) {
        namespace fs = std::filesystem;
        for (auto& empty : emptyFolders) fs::create_directories(resources / empty);
        for (auto& entry : fs::directory_iterator(SOURCE_FOLDER "/resources"))
            if (!fs::exists(resources / entry.path().filename()))
                fs::create_directory_symlink(fs::absolute(entry), resources / entry.path().filename());
        for (std::string table : {"SerialisedData/Actions/Verbs.xml", "Data/Adjective/Adjectives.xml"}) {
            fs::create_directories((generated / table).parent_path());
            fs::copy(BUILD_FOLDER "/resources/" + table, generated / table);
        }
    }
    // Returns the generator's messages.
    std::string runGenerator(const std::string& name) const {
        return outputOf("\"" BUILD_FOLDER "/" + name + "\" \"" + resources.string() + "\" \"" + generated.string() + "\"");
    }

    TestFolder folder;
    std::filesystem::path resources = folder.folder / "resources", generated = folder.folder / "made";
};
