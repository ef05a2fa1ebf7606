#include "engine/resources/Resources.h"
#include "engine/core/Template.h"
#include "engine/core/World.h"
#include "engine/resources/Loaded.h"
#include "engine/resources/ToolFolder.h"
#include "engine/system/Files.h"
#include <algorithm>
#include <chrono>
#include <filesystem>
#include <fstream>
#include <malloc.h>
#include <map>
#include <set>
#include <stdexcept>
#include <strings.h>
#include <typeindex>

namespace engine {
namespace {

namespace fs = std::filesystem;

bool isInside(const fs::path& path) {
    if (path.empty() || path.is_absolute()) return false;
    for (auto& part : path) if (part == "..") return false;
    return path.string().find('\0') == std::string::npos;
}

struct IgnoringCase { bool operator()(const std::string& a, const std::string& b) const { return strcasecmp(a.c_str(), b.c_str()) < 0; } };
using Names = std::set<std::string, IgnoringCase>;             // if names differ only in upper and lower case, contains only one

// Returns the names in a folder. They are cached until the folder changes. Otherwise, each request for a missing file would read the folder
// again.
const Names& namesIn(const fs::path& folder) {
    struct CachedNames { fs::file_time_type changed; Names names; };
    static std::map<fs::path, CachedNames> folders;
    std::error_code ignored;
    auto changed = fs::last_write_time(folder, ignored);
    auto [at, isNew] = folders.try_emplace(folder);
    auto& cached = at->second;
    if (!isNew && cached.changed == changed) return cached.names;
    std::set<std::string> names;
    for (auto& entry : fs::directory_iterator(folder, ignored)) names.insert(entry.path().filename().string());
    // If the folder has changed within the last second, it is read again next time, because a further change might have the same time.
    bool isSettled = changed < fs::file_time_type::clock::now() - std::chrono::seconds(1);
    cached = {isSettled ? changed : fs::file_time_type::min(), Names(names.begin(), names.end())};
    return cached.names;
}

// Returns the path of a file below a folder, ignoring upper and lower case. Empty if there is none.
fs::path findIgnoringCase(fs::path folder, const fs::path& path) {
    for (auto& part : path) {
        auto& names = namesIn(folder);
        auto found = names.find(part.string());
        if (found == names.end()) return {};
        folder /= *found;
    }
    return folder;
}

struct Cache {
    explicit Cache(World&) {}
    std::map<std::pair<std::string, std::type_index>, std::shared_ptr<const void>, std::less<>> all;

    void releaseUnused() {                     // checks repeatedly, because a freed resource may have been the last user of another one
        while (std::erase_if(all, [](auto& entry) { return entry.second.use_count() == 1; })) {}
    }
};

void removeFromCache(std::string_view path) {  // removes everything that was loaded from this path
    if (auto* world = World::find()) std::erase_if(world->part<Cache>().all, [&](auto& entry) { return entry.first.first == path; });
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
    fs::path wanted = std::string(path) + std::string(extension);
    if (!isInside(wanted)) return {};
    std::error_code ignored;
    auto& folders = host().resourceFolders;
    for (auto& folder : folders) if (fs::is_regular_file(folder / wanted, ignored)) return folder / wanted;
    for (auto& folder : folders) if (auto found = findIgnoringCase(folder, wanted); fs::is_regular_file(found, ignored)) return found;
    return {};
}

bool readResource(std::string_view path, std::string_view extension, std::string& bytes, std::string* fileName) {
    std::string found = findResource(path, extension);
    std::ifstream file(found, std::ios::binary);
    if (found.empty() || !file) return false;
    bytes.resize(fs::file_size(found));
    file.read(bytes.data(), std::streamsize(bytes.size()));
    bytes.resize(std::size_t(file.gcount()));
    if (fileName) *fileName = found;
    return true;
}

template<class Iterator> static std::vector<std::string> resources(std::string_view folder, std::string_view extension) {
    std::set<std::string> names;
    if (!isInside(folder)) return {};
    std::error_code ignored;
    for (auto& root : host().resourceFolders) {
        for (auto& entry : Iterator(root / folder, ignored))
            if (entry.path().extension() == extension && entry.is_regular_file(ignored))
                names.insert((fs::path(folder) / entry.path().lexically_relative(root / folder)).replace_extension().string());
    }
    return {names.begin(), names.end()};
}
std::vector<std::string> resourcesIn(std::string_view folder, std::string_view extension) {
    return resources<fs::directory_iterator>(folder, extension);
}
std::vector<std::string> resourcesBelow(std::string_view folder, std::string_view extension) {
    return resources<fs::recursive_directory_iterator>(folder, extension);
}

// Returns the resource folder to which a tool writes this file. If the file exists in a folder that the game searches before the tools'
// own, returns that one: otherwise, the game would go on using the old file.
static const fs::path& folderForTools(const fs::path& file) {
    auto& folders = host().resourceFolders;
    auto own = World::find() ? std::ranges::find(folders, World::current().part<ToolFolder>().path) : folders.end();
    if (own == folders.end()) return folders.at(0);
    return *std::find_if(folders.begin(), own, [&](auto& folder) { return fs::exists(folder / file); });
}

void writeResource(std::string_view path, std::string_view extension, std::string_view bytes, std::string_view sameRootAs) {
    std::string name(path);
    if (!isInside(name)) throw std::runtime_error("'" + name + "' isn't a path inside the resource folders");
    auto& folders = host().resourceFolders;
    auto other = std::string(sameRootAs) + std::string(extension);
    auto found = std::ranges::find_if(folders, [&](auto& folder) { return !sameRootAs.empty() && fs::exists(folder / other); });
    auto fileName = name + std::string(extension);
    auto file = (found == folders.end() ? folderForTools(fileName) : *found) / fileName;
    // Several people can work on these files, so a new one can be read by everybody, and a changed one keeps its rights.
    auto rights = fs::exists(file) ? fs::status(file).permissions() : fs::perms(0644);
    replaceFile(file, bytes);
    fs::permissions(file, rights);
    removeFromCache(name);
}

void removeResource(std::string_view path, std::string_view extension) {
    if (auto file = findResource(path, extension); !file.empty()) fs::remove(file);
    removeFromCache(path);
}

std::shared_ptr<const void> loadedOnce(
    const std::type_info& kind, std::string_view path, const std::function<std::shared_ptr<const void>()>& load) {
    if (path.empty()) return nullptr;
    auto& all = World::current().part<Cache>().all;
    std::pair key{std::string(path), std::type_index(kind)};
    auto [at, isNew] = all.try_emplace(key);   // null while the resource is being loaded, in case it refers to itself
    if (isNew) if (auto loaded = load()) return all[key] = loaded;
    return at->second;
}

void useResources(World& world) {
    world.scenes.setSource(std::make_shared<SceneFiles>());
    setTemplateSource(
        [](std::string_view path, std::string& text, std::string& fileName) { return readResource(path, ".xml", text, &fileName); });
    if (std::string colours; readResource("Palette", ".txt", colours)) setPalette(colours);
}

void releaseMemory() {
    if (auto* world = World::find()) world->part<Cache>().releaseUnused();
    malloc_trim(0);
}

}
