// Finds the folder for the player's files.
#pragma once
#include <filesystem>

namespace engine {

// Returns the folder for this program's own files: the one that the environment variable TARNWICK_DATA names, or the system's usual folder.
// Creates it if it is missing. If that fails, the game can be played, but not saved.
std::filesystem::path privateDataFolder();

}
