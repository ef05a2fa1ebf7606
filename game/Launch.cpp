#include "game/Launch.h"
#include "engine/core/World.h"
#include "engine/resources/Resources.h"
#include "game/kernel/GameContextManager.h"
#include <cstdlib>

engine::Host gameHost(engine::Build build, const std::filesystem::path& dataFolder) {
    engine::Host host;
    host.build = build;
    host.dataFolder = dataFolder;
    host.resourceFolders = {SOURCE_FOLDER "/resources", BUILD_FOLDER "/resources"};
    if (auto* publishers = std::getenv("TARNWICK_RESOURCES")) host.resourceFolders.insert(host.resourceFolders.begin(), publishers);
    return host;
}

void launch(engine::World& world, std::vector<std::string> scenes) {
    useResources(world);
    if (scenes.empty()) scenes = {"01_Main"};
    for (auto& scene : scenes) world.scenes.load(scene);
}

std::string currentMode() {
    auto manager = GameContextManager::Get();
    return manager && manager->CurrentContext() ? manager->CurrentContextId().str() : std::string();
}
