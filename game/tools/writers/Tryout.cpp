#include "game/tools/writers/Tryout.h"
#include "engine/core/Describe.h"
#include "engine/core/World.h"
#include "game/kernel/GameContext.h"
#include "game/kernel/VelmoSceneManager.h"

DESCRIBE(Tryout, OPERATION(End))

namespace {

constexpr auto writing = "WritersTool", trying = "Tryout";

struct TriedOut {
    explicit TriedOut(World&) {}
    std::optional<Guid> series;
};

}

void Tryout::Begin(const Series& series, int act, const std::string& heroId) {
    auto& world = World::current();
    world.part<TriedOut>().series = series.UniqueID;
    auto& shortcut = world.part<Shortcut>();
    shortcut.mode = GameContextId::IntroPanels;
    shortcut.choice = {series.UniqueID.str(), std::to_string(act + 1), heroId};
    for (auto* scene : scenes().loaded()) scenes().unload(scene->name);
    scenes().load(VelmoSceneManager::Main);
    scenes().load(trying);
}

std::optional<Guid> Tryout::ComesBackTo() { return std::exchange(World::current().part<TriedOut>().series, std::nullopt); }

// Modes may still be loading: all goes that comes.
void Tryout::Step(float) {
    if (!mIsEnding) return;
    auto all = scenes().loaded();
    for (auto* scene : all) if (scene->name != trying) scenes().unload(scene->name);
    if (all.size() > 1) return;
    scenes().load(writing);
    scenes().unload(trying);
    mIsEnding = false;
}
