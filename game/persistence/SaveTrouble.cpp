#include "game/persistence/SaveTrouble.h"
#include "engine/core/World.h"
#include <algorithm>
#include <vector>

namespace {

struct SaveTroubles {
    explicit SaveTroubles(engine::World&) {}
    std::vector<SaveTrouble> all;
    std::size_t reportedCount = 0;
};

}

void ReportSaveTrouble(SaveTrouble trouble) {
    auto& all = engine::World::current().part<SaveTroubles>().all;
    if (!std::ranges::count(all, trouble)) all.push_back(trouble);
}

std::optional<SaveTrouble> NextSaveTrouble() {
    auto& troubles = engine::World::current().part<SaveTroubles>();
    if (troubles.reportedCount == troubles.all.size()) return {};
    return troubles.all[troubles.reportedCount++];
}
