// Finds the folder for the player's files.
#pragma once
#include <filesystem>
#include <functional>
#include <string>

namespace engine {

// Returns the folder for this program's own files: TARNWICK_DATA, or the system's usual folder. Creates it if it is missing. If that folder
// can't be written to, because it belongs to another user, copies all files that can be read to otherDataFolder(), and returns that one
// instead; but not if the disk has no room for the copies. The first start at which the usual folder can be written to again moves the
// files back. `isOurs` tells by name which entries of the folder belong to the game; others aren't copied.
std::filesystem::path privateDataFolder(const std::function<bool(const std::string& name)>& isOurs = [](auto&) { return true; });
std::filesystem::path otherDataFolder();       // ~/.tarnwick, or ~/.tarnwick-DIGEST for a TARNWICK_DATA folder

}
