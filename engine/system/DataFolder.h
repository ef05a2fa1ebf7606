// Where a player's files lie.
#pragma once
#include <filesystem>
#include <functional>
#include <string>

namespace engine {

// The folder that belongs to this program alone: TARNWICK_DATA, or the usual place of the system. It is made when missing. As long as
// nothing can be written there, because it is somebody else's, it is the other one, with all of the first that could be read; unless that
// has no room for it. What is played there comes home as soon as it can. Where other things lie, too, only what is ours is copied; told by
// its name in that folder.
std::filesystem::path privateDataFolder(const std::function<bool(const std::string& name)>& isOurs = [](auto&) { return true; });
std::filesystem::path otherDataFolder();       // ~/.tarnwick; with TARNWICK_DATA, one beside it for each such folder

}
