#include "game/tools/debug/LogCategories.h"
#include "engine/core/Describe.h"
#include "engine/core/LogCaller.h"
#include "engine/system/Background.h"
#include <algorithm>
#include <cstdio>
#include <link.h>
#include <map>
#include <unistd.h>

DESCRIBE(LogCategories)

// Returns the category of the first entry in `places` that matches the source file.
MessageFilter LogCategories::CategoryOf(const std::string& sourceFile) {
    using enum MessageFilter;
    static constexpr std::pair<const char*, MessageFilter> places[] = {{"game/tools/debug/DebugUtils", None},
        {"game/tools/writers/", WritersTool}, {"game/tools/", Tools}, {"game/VelmoTheater/", Theater}, {"game/minigames/", MiniGame},
        {"game/world/player/", Player}, {"game/world/pedestrians/", AI}, {"game/ui/", UI}, {"game/frontend/", Gui},
        {"game/services/news/", Network}, {"game/services/net/", Network}, {"game/services/", Analytics}, {"game/content/", ResourceLoader},
        {"game/kernel/VelmoSceneManager", Scene}, {"game/", Game}, {"engine/system/Network", Network}, {"engine/system/", System},
        {"engine/resources/", ResourceLoader}, {"engine/screen/Input", Input}, {"engine/screen/", Gui}, {"engine/core/Scenes", Scene},
        {"engine/core/Template", Scene}, {"engine/", System}};
    for (auto& [place, category] : places) if (sourceFile.find(std::string("/") + place) != std::string::npos) return category;
    return Unfiltered;
}

void LogCategories::Created() {
    auto& debugUtils = DebugUtils::Get();
    if (debugUtils.Config.NamedFilters.empty()) debugUtils.Initialise();
    mListener = std::make_unique<LogListener>([this](const LogLine& line) {
        if (!mIsOn) return;
        std::lock_guard lock(mMutex);
        mNewLines.push_back({reinterpret_cast<std::uintptr_t>(logCaller()), line.text});
    });
}

void LogCategories::LateStep(float) {
    auto& debugUtils = DebugUtils::Get();
    mIsOn = debugUtils.Config.GetFilter() != 0;
    if (mIsOn && !std::exchange(mIsReading, true))
        inBackground(ReadProgram, ActionOf<const Program&>(this, [this](const Program& program) { mProgram = program; }));
    if (!mProgram) return;
    std::vector<Line> lines;
    {
        std::lock_guard lock(mMutex);
        lines.swap(mNewLines);
    }
    for (auto& line : lines)
        if (auto category = CategoryOf(FileOf(line.caller)); category != MessageFilter::None) debugUtils.AddToLogFile(category, line.text);
    debugUtils.Update();
}

std::string LogCategories::FileOf(std::uintptr_t address) const {
    auto after = std::ranges::upper_bound(*mProgram, address, {}, &Code::begin);
    return after != mProgram->begin() && address <= std::prev(after)->end ? std::prev(after)->file : "";
}

// Reads from the program's debug information which source file each piece of machine code was compiled from.
LogCategories::Program LogCategories::ReadProgram() {
    std::uintptr_t start = 0;                  // the program's load address; 0 if its addresses are fixed
    auto takeFirst = [](dl_phdr_info* program, std::size_t, void* to) {
        *static_cast<std::uintptr_t*>(to) = program->dlpi_addr;
        return 1;
    };
    dl_iterate_phdr(takeFirst, &start);
    auto command = "readelf --debug-dump=info,aranges --dwarf-depth=1 /proc/" + std::to_string(getpid()) + "/exe 2>/dev/null";
    std::unique_ptr<FILE, int (*)(FILE*)> output(popen(command.c_str(), "r"), pclose);
    std::map<unsigned long, std::string> files;                // source files; keys: offsets of their compilation units
    std::vector<std::pair<unsigned long, Code>> code;
    unsigned long unit = 0;
    char line[4096];
    while (output && std::fgets(line, sizeof line, output.get())) {
        std::string_view words = line;
        unsigned long begin = 0, size = 0;
        bool isNext = std::sscanf(line, " Compilation Unit @ offset %lx", &unit) == 1
            || std::sscanf(line, " Offset into .debug_info: %lx", &unit) == 1;
        if (isNext) continue;
        if (words.find("DW_AT_name") != words.npos) files[unit] = words.substr(words.rfind(": ") + 2);
        else if (words.starts_with("    0") && std::sscanf(line, " %lx %lx", &begin, &size) == 2 && size > 0)
            code.push_back({unit, {start + begin, start + begin + size, ""}});
    }
    Program program;
    for (auto& [of, piece] : code) program.push_back({piece.begin, piece.end, files[of]});
    std::ranges::sort(program, {}, &Code::begin);
    return program;
}
