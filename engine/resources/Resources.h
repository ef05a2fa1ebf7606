// Finds the game's own files by path, without extension. All resource folders of the host are merged into one tree.
#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class World;

// Returns the file's full name, from the first folder that has the file. If there is no exact match, upper and lower case are ignored.
// Empty if there is no such file, or if the path leads out of the folders.
std::string findResource(std::string_view path, std::string_view extension);
inline bool hasResource(std::string_view path, std::string_view extension) { return !findResource(path, extension).empty(); }
bool readResource(std::string_view path, std::string_view extension, std::string& bytes, std::string* fileName = nullptr);

// Returns the paths of all files with this extension that are directly in a folder. The paths have no extension, and are sorted.
std::vector<std::string> resourcesIn(std::string_view folder, std::string_view extension);
std::vector<std::string> resourcesBelow(std::string_view folder, std::string_view extension);            // also in subfolders

// For tools: writes a resource to the first resource folder. There it takes precedence over files with the same path in the other folders.
// If `sameRootAs` is the path of another resource, writes to the resource folder that contains this other resource instead: for example, to
// the folder with the files that the build creates. Whatever is loaded later has the new content, except templates, and drawings that are
// still in use.
void writeResource(std::string_view path, std::string_view extension, std::string_view bytes, std::string_view sameRootAs = {});
// For tools: deletes a resource from the folder in which it is found.
void removeResource(std::string_view path, std::string_view extension);

// Makes the world load scenes from scenes/NAME.xml, templates from their path, and the named colours from Palette.txt.
void useResources(World&);

// Frees resources that aren't used, and returns the memory to the system. This takes a moment.
void releaseMemory();

}
