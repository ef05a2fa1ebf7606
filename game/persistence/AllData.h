// Everything that the game has stored on this device, gone for good, as if it had never been played. What runs still saves when it ends;
// so the game ends first, and starts anew without it. What else lies in the folder stays: it may be a stick, or somebody's home.
#pragma once
#include <filesystem>
#include <string>

namespace AllData {

bool IsStored(const std::string& name);        // by the game, under this name in the data folder
void Delete();                                 // asks for it, and ends the game
bool WasAskedFor();                            // in this run: the game starts anew
// What can't be deleted is reported, and the rest goes all the same
void DeleteIn(const std::filesystem::path& dataFolder);
// Before each start, so that it happens even when the game was cut off
void DeleteIfAsked(const std::filesystem::path& dataFolder);

}
