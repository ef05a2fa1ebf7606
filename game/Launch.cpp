#include "game/Launch.h"
#include "engine/core/World.h"
#include "engine/resources/Resources.h"
#include "engine/resources/ToolFolder.h"
#include "game/kernel/GameContextManager.h"
#include "game/kernel/VelmoSceneManager.h"
#include "game/persistence/AllData.h"
#include <cstdlib>
#include <malloc.h>
#include <stdexcept>

bool isForMakers() { return *MAKERS_FOLDER != 0; }

// If the game is installed, its resources are beside the program. If it was just built, they are in the source folder and in the build
// folder.
static std::vector<std::filesystem::path> resourceFolders() {
    auto beside = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "resources";
    if (std::filesystem::exists(beside / "Palette.txt")) return {beside};
    return {SOURCE_FOLDER "/resources", BUILD_FOLDER "/resources"};
}

engine::Host gameHost(engine::Build build, const std::filesystem::path& dataFolder) {
    AllData::DeleteIfRequested(dataFolder);
    engine::Host host;
    host.build = build;
    host.dataFolder = dataFolder;
    host.resourceFolders = resourceFolders();
    if (build == engine::Build::Development && isForMakers()) host.resourceFolders.emplace_back(MAKERS_FOLDER);
    if (auto* firstFolder = std::getenv("TARNWICK_RESOURCES")) host.resourceFolders.insert(host.resourceFolders.begin(), firstFolder);
    return host;
}

void saveInProject(engine::World& world) { world.part<engine::ToolFolder>().path = resourceFolders().front(); }

void launch(engine::World& world, const std::vector<std::string>& where) {
    // When a large block of memory, such as a picture, is no longer needed, gives it back to the system immediately.
    mallopt(M_MMAP_THRESHOLD, 128 * 1024);
    // Many threads draw. By default, each of them would reserve its own memory; this limits it to two areas for all threads.
    mallopt(M_ARENA_MAX, 2);
    useResources(world);
    if (!where.empty() && world.scenes.canLoad(where[0])) {
        for (auto& scene : where) world.scenes.load(scene);
        return;
    }
    auto& shortcut = world.part<Shortcut>();
    if (!where.empty()) shortcut.mode = EnumName(where[0]);
    if (where.size() > 1) shortcut.arguments.assign(where.begin() + 1, where.end());
    if (!world.scenes.canLoad(VelmoSceneManager::Main))
        throw std::runtime_error(std::string("there is no scene ") + VelmoSceneManager::Main);
    world.scenes.load(VelmoSceneManager::Main);
}

std::string currentMode() {
    auto manager = GameContextManager::Get();
    return manager && manager->CurrentContext() ? manager->CurrentContextId().str() : std::string();
}
