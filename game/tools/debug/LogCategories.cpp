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

// The first one that fits holds.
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
    auto& front = DebugUtils::Get();
    if (front.Config.NamedFilters.empty()) front.Initialise();
    mListener = std::make_unique<LogListener>([this](const LogLine& line) {
        if (!mIsOn) return;
        std::lock_guard lock(mMutex);
        mHeard.push_back({reinterpret_cast<std::uintptr_t>(logCaller()), line.text});
    });
}

void LogCategories::LateStep(float) {
    auto& front = DebugUtils::Get();
    mIsOn = front.Config.GetFilter() != 0;
    if (mIsOn && !std::exchange(mIsReading, true))
        inBackground(ReadProgram, ActionOf<const Program&>(this, [this](const Program& program) { mProgram = program; }));
    if (!mProgram) return;
    std::vector<Line> lines;
    {
        std::lock_guard lock(mMutex);
        lines.swap(mHeard);
    }
    for (auto& line : lines)
        if (auto category = CategoryOf(FileOf(line.caller)); category != MessageFilter::None) front.Keep(category, line.text);
    front.Update();
}

std::string LogCategories::FileOf(std::uintptr_t address) const {
    auto after = std::ranges::upper_bound(*mProgram, address, {}, &Code::begin);
    return after != mProgram->begin() && address <= std::prev(after)->end ? std::prev(after)->file : "";
}

// The program's own debug information tells which code came from which file.
LogCategories::Program LogCategories::ReadProgram() {
    std::uintptr_t start = 0;                  // none for a program that lies at a fixed place
    auto takeFirst = [](dl_phdr_info* program, std::size_t, void* to) {
        *static_cast<std::uintptr_t*>(to) = program->dlpi_addr;
        return 1;
    };
    dl_iterate_phdr(takeFirst, &start);
    auto command = "readelf --debug-dump=info,aranges --dwarf-depth=1 /proc/" + std::to_string(getpid()) + "/exe 2>/dev/null";
    std::unique_ptr<FILE, int (*)(FILE*)> told(popen(command.c_str(), "r"), pclose);
    std::map<unsigned long, std::string> files;                // by the number of their unit
    std::vector<std::pair<unsigned long, Code>> code;
    unsigned long unit = 0;
    char line[4096];
    while (told && std::fgets(line, sizeof line, told.get())) {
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
