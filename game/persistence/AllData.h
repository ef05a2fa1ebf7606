// Everything that the game has stored on this device, gone for good, as if it had never been played. What runs still saves when it ends;
// so the game ends first, and starts anew on an empty folder.
#pragma once
#include <filesystem>

namespace AllData {

void Delete();                                 // asks for it, and ends the game
bool WasAskedFor();                            // in this run: the game starts anew
void DeleteIfAsked(const std::filesystem::path& dataFolder);               // before each start, so that it happens even when the game was cut off

}
