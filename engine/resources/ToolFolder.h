// Where tools save resources (writeResource). By default, this is the first resource folder. If a developer adds a folder of their own in front
// of the project's resources, for example with other settings, the tools still have to save in the project.
#pragma once
#include <filesystem>

namespace engine {

class World;

struct ToolFolder {
    explicit ToolFolder(World&) {}
    std::filesystem::path path;                // one of the resource folders; empty: the first one
};

}
