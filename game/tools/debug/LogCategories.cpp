#include "game/tools/debug/LogCategories.h"
#include "engine/core/Describe.h"

DESCRIBE(LogCategories)

// Returns the category of the first entry in `places` that matches the source file. `game/` is the last entry, because the project itself
// can be in a folder with this name.
MessageFilter LogCategories::CategoryOf(const std::string& sourceFile) {
    using enum MessageFilter;
    static constexpr std::pair<const char*, MessageFilter> places[] = {{"game/tools/debug/DebugUtils.cpp", None},
        {"game/tools/writers/", WritersTool}, {"game/tools/", Tools}, {"game/VelmoTheater/", Theater}, {"game/minigames/", MiniGame},
        {"game/world/player/", Player}, {"game/world/pedestrians/", AI}, {"game/ui/", UI}, {"game/frontend/", Gui},
        {"game/services/news/", Network}, {"game/services/net/", Network}, {"game/services/", Analytics}, {"game/content/", ResourceLoader},
        {"game/kernel/VelmoSceneManager", Scene}, {"engine/system/Network", Network}, {"engine/system/", System},
        {"engine/resources/", ResourceLoader}, {"engine/screen/Input", Input}, {"engine/screen/", Gui}, {"engine/core/Scenes", Scene},
        {"engine/core/Template", Scene}, {"engine/", System}, {"game/", Game}};
    for (auto& [place, category] : places) if (sourceFile.find(std::string("/") + place) != std::string::npos) return category;
    return Unfiltered;
}

void LogCategories::Created() {
    auto& debugUtils = DebugUtils::Get();
    if (debugUtils.Config.NamedFilters.empty()) debugUtils.Initialise();
    mListener = std::make_unique<LogListener>([this](const LogLine& line) {
        if (!mIsOn) return;
        std::lock_guard lock(mMutex);
        mNewLines.push_back(line);
    });
}

void LogCategories::LateStep(float) {
    auto& debugUtils = DebugUtils::Get();
    mIsOn = debugUtils.Config.GetFilter() != 0;
    std::vector<LogLine> lines;
    {
        std::lock_guard lock(mMutex);
        lines.swap(mNewLines);
    }
    for (auto& line : lines)
        if (auto category = CategoryOf(line.file); category != MessageFilter::None) debugUtils.AddToLogFile(category, line.text);
    debugUtils.Update();
}
