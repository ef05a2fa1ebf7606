// Deletes everything that the game has stored on this device, as if it had never been played. While the game runs, it would save its data
// again. So the game quits first, then the data is deleted, and the game starts again. Other files in the data folder are kept, because
// this folder can be a USB stick or somebody's home folder.
#pragma once
#include <filesystem>
#include <string>

namespace AllData {

void Delete();                                 // quits the game; the data is deleted afterwards
// True if Delete() was called since the game started. Then main() deletes the data, and starts the game again.
bool WasDeletionRequested();
// Deletes the game's data in this folder. Files that can't be deleted are logged and skipped.
void DeleteIn(const std::filesystem::path& dataFolder);
// Called before each start of the game. If a deletion was requested, but then interrupted, completes it.
void DeleteIfRequested(const std::filesystem::path& dataFolder);

}
