// The game's own files, found by path without extension in all of the host's resource folders, which are seen as one tree.
#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class World;

// The file's name, from the first folder that has it; one that differs in upper and lower case counts when no other fits. Empty
// when there is none, or when the path leads out of the folders.
std::string findResource(std::string_view path, std::string_view extension);
inline bool hasResource(std::string_view path, std::string_view extension) { return !findResource(path, extension).empty(); }
bool readResource(std::string_view path, std::string_view extension, std::string& bytes, std::string* fileName = nullptr);

// Everything of a kind that lies directly in a folder: paths without extension, in byte order.
std::vector<std::string> resourcesIn(std::string_view folder, std::string_view extension);

// For tools: writes it into the first folder, which hides the others, or into the one that has another resource: there the build makes it
// as well. Who asks for it from now on gets what it holds now; only templates stay as they are until the game starts again.
void writeResource(std::string_view path, std::string_view extension, std::string_view bytes, std::string_view likeThis = {});
// And takes it away again, from the folder where it is found.
void removeResource(std::string_view path, std::string_view extension);

// From now on the world's scenes come from scenes/NAME.xml, templates from their path, and colours from Palette.txt.
void useResources(World&);

// Lets go of what was loaded and is no longer used, and gives its memory back to the system. Takes a moment.
void releaseMemory();

}
