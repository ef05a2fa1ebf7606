#include "game/persistence/AllData.h"
#include "engine/core/Log.h"
#include "engine/core/World.h"
#include "engine/system/Files.h"

namespace fs = std::filesystem;

static fs::path Wish(const fs::path& folder) { return folder / "DeleteAll"; }

struct IsAskedFor {
    explicit IsAskedFor(engine::World&) {}
    bool value = false;
};

void AllData::Delete() {
    engine::replaceFile(Wish(engine::host().dataFolder), "asked for by a grown-up\n");
    engine::World::current().part<IsAskedFor>().value = true;
    engine::World::current().quit();
}

bool AllData::WasAskedFor() { return engine::World::current().part<IsAskedFor>().value; }

// The wish goes last: until then, the next start goes on with it.
void AllData::DeleteIfAsked(const fs::path& folder) {
    if (folder.empty() || !fs::exists(Wish(folder))) return;
    engine::guarded("deleting all data", [&] {
        constexpr auto lockOfTheRunningGame = "Open";
        for (auto& entry : fs::directory_iterator(folder))
            if (entry.path() != Wish(folder) && entry.path().filename() != lockOfTheRunningGame) fs::remove_all(entry.path());
        fs::remove(Wish(folder));
    });
}
