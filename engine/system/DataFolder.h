// Finds the folder for the player's files.
#pragma once
#include <filesystem>
#include <functional>
#include <string>

namespace engine {

// Returns the folder for this program's own files: the one that the environment variable TARNWICK_DATA names, or the system's usual folder.
// Creates it if it is missing. If that folder can't be written to, for example because it belongs to another user, copies all files that
// can be read to fallbackDataFolder(), and returns the fallback folder. If the fallback folder can't be used either, for example because
// the disk has no space for the copies, returns the first folder after all. When the first folder can be written to again, the next start
// moves the files back. `isOurs` tells by name which entries of the folder belong to the game; other entries aren't copied.
std::filesystem::path privateDataFolder(const std::function<bool(const std::string& name)>& isOurs = [](auto&) { return true; });

// Returns the folder that is used if the usual one can't be written to: ~/.tarnwick, or ~/.tarnwick-DIGEST if ~/.tarnwick could be needed
// for another data folder.
std::filesystem::path fallbackDataFolder();

}
