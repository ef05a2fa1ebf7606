#include "engine/resources/Resources.h"
#include "engine/core/Template.h"
#include "engine/core/World.h"
#include <filesystem>
#include <fstream>
#include <iterator>
#include <malloc.h>
#include <set>

namespace engine {
namespace {

bool isInside(const std::filesystem::path& path) {
    if (path.empty() || path.is_absolute()) return false;
    for (auto& part : path) if (part == "..") return false;
    return path.string().find('\0') == std::string::npos;
}

struct SceneFiles : Scenes::Source {
    static std::string path(std::string_view name) { return "scenes/" + std::string(name); }
    bool knows(std::string_view name) const override { return hasResource(path(name), ".xml"); }
    void fill(Scene& scene) const override {
        std::string text, file;
        readResource(path(scene.name), ".xml", text, &file);
        readScene(scene, std::move(text), file);
    }
};

}

std::string findResource(std::string_view path, std::string_view extension) {
    std::filesystem::path wanted = std::string(path) + std::string(extension);
    if (!isInside(wanted)) return {};
    std::error_code none;
    for (auto& folder : host().resourceFolders) if (std::filesystem::is_regular_file(folder / wanted, none)) return (folder / wanted).string();
    return {};
}

bool readResource(std::string_view path, std::string_view extension, std::string& bytes, std::string* fileName) {
    std::string found = findResource(path, extension);
    std::ifstream file(found, std::ios::binary);
    if (found.empty() || !file) return false;
    bytes.assign(std::istreambuf_iterator<char>(file), {});
    if (fileName) *fileName = found;
    return true;
}

std::vector<std::string> resourcesIn(std::string_view folder, std::string_view extension) {
    std::set<std::string> names;
    if (!isInside(folder)) return {};
    std::error_code none;
    for (auto& root : host().resourceFolders) {
        for (auto& entry : std::filesystem::directory_iterator(root / folder, none))
            if (entry.is_regular_file(none) && entry.path().extension() == extension) names.insert((std::filesystem::path(folder) / entry.path().stem()).string());
    }
    return {names.begin(), names.end()};
}

void useResources(World& world) {
    world.scenes.setSource(std::make_shared<SceneFiles>());
    setTemplateSource([](std::string_view path, std::string& text, std::string& fileName) { return readResource(path, ".xml", text, &fileName); });
    if (std::string colours; readResource("Palette", ".txt", colours)) setPalette(colours);
}

void releaseMemory() { malloc_trim(0); }

}
