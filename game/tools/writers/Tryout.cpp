#include "game/tools/writers/Tryout.h"
#include "engine/core/Describe.h"
#include "engine/core/World.h"
#include "game/kernel/GameContext.h"
#include "game/kernel/VelmoSceneManager.h"

DESCRIBE(Tryout, OPERATION(End))

namespace {

constexpr auto writingScene = "WritersTool", tryoutScene = "Tryout";

struct TriedOutStory {
    explicit TriedOutStory(World&) {}
    std::optional<Guid> series;
};

}

void Tryout::Begin(const Series& series, int act, const std::string& heroId) {
    auto& world = World::current();
    world.part<TriedOutStory>().series = series.UniqueID;
    auto& shortcut = world.part<Shortcut>();
    shortcut.mode = GameContextId::IntroPanels;
    shortcut.arguments = {series.UniqueID.str(), std::to_string(act + 1), heroId};
    for (auto* scene : scenes().loaded()) scenes().unload(scene->name);
    scenes().load(VelmoSceneManager::Main);
    scenes().load(tryoutScene);
}

std::optional<Guid> Tryout::TakeTriedOutStory() { return std::exchange(World::current().part<TriedOutStory>().series, std::nullopt); }

// After a press on the button, unloads all other scenes, also those that were still being loaded. Then opens the writers' tool.
void Tryout::Step(float) {
    if (!mIsEnding) return;
    auto all = scenes().loaded();
    for (auto* scene : all) if (scene->name != tryoutScene) scenes().unload(scene->name);
    if (all.size() > 1) return;
    scenes().load(writingScene);
    scenes().unload(tryoutScene);
    mIsEnding = false;
}
