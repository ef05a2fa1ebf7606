// Finds out which sounds a folder of resources/ has.
#pragma once
#include "generators/Writing.h"

// Returns the names of the sounds in a folder: those that are written as notes (docs/sounds.md), and recordings.
inline std::set<std::string> soundsIn(const std::filesystem::path& folder) {
    std::set<std::string> names;
    for (auto& file : std::filesystem::directory_iterator(folder)) {
        if (file.path().extension() != ".txt") {
            if (file.path().extension() != ".xml") names.insert(file.path().stem());
            continue;
        }
        std::istringstream notes(wholeText(file));
        for (std::string line; std::getline(notes, line);)
            if (line.find_first_of("# \t\r") != 0) names.insert(line.substr(0, line.find_first_of(" \t\r")));
    }
    return names;
}
