#include "game/Launch.h"
#include "engine/core/World.h"
#include "engine/resources/Resources.h"
#include "game/kernel/GameContextManager.h"
#include "game/kernel/VelmoSceneManager.h"
#include "game/persistence/AllData.h"
#include <cstdlib>
#include <malloc.h>
#include <stdexcept>

bool isForMakers() { return *MAKERS_FOLDER != 0; }

// An installed game has them beside it. One that was just built has them where they are made.
static std::vector<std::filesystem::path> resourceFolders() {
    auto beside = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "resources";
    if (std::filesystem::exists(beside / "Palette.txt")) return {beside};
    return {SOURCE_FOLDER "/resources", BUILD_FOLDER "/resources"};
}

engine::Host gameHost(engine::Build build, const std::filesystem::path& dataFolder) {
    AllData::DeleteIfAsked(dataFolder);
    engine::Host host;
    host.build = build;
    host.dataFolder = dataFolder;
    host.resourceFolders = resourceFolders();
    if (build == engine::Build::Development && isForMakers()) host.resourceFolders.emplace_back(MAKERS_FOLDER);
    if (auto* publishers = std::getenv("TARNWICK_RESOURCES")) host.resourceFolders.insert(host.resourceFolders.begin(), publishers);
    return host;
}

void launch(engine::World& world, const std::vector<std::string>& where) {
    mallopt(M_MMAP_THRESHOLD, 128 * 1024);     // what is large, as pictures are, goes back to the system as soon as it is done with
    mallopt(M_ARENA_MAX, 2);                   // or each of the many threads that draw would keep memory of its own
    useResources(world);
    if (!where.empty() && world.scenes.canLoad(where[0])) {
        for (auto& scene : where) world.scenes.load(scene);
        return;
    }
    auto& shortcut = world.part<Shortcut>();
    if (!where.empty()) shortcut.mode = EnumName(where[0]);
    if (where.size() > 1) shortcut.choice.assign(where.begin() + 1, where.end());
    if (!world.scenes.canLoad(VelmoSceneManager::Main))
        throw std::runtime_error(std::string("there is no scene ") + VelmoSceneManager::Main);
    world.scenes.load(VelmoSceneManager::Main);
}

std::string currentMode() {
    auto manager = GameContextManager::Get();
    return manager && manager->CurrentContext() ? manager->CurrentContextId().str() : std::string();
}
