// The game's own files, found by path without extension in all of the host's resource folders, which are seen as one tree.
#pragma once
#include <string>
#include <string_view>

namespace engine {

class World;

// The first folder that has it holds. False when there is none, or when the path leads out of the folders.
bool readResource(std::string_view path, std::string_view extension, std::string& bytes, std::string* fileName = nullptr);

bool hasResource(std::string_view path, std::string_view extension);

// From now on the world's scenes come from scenes/NAME.xml, templates from their path, and colours from Palette.txt.
void useResources(World&);

}
