#include "game/tools/DebugUtils.h"
#include "engine/core/Describe.h"
#include "engine/core/World.h"
#include "game/persistence/Serialization.h"
#include <ctime>
#include <filesystem>
#include <fstream>

DESCRIBE(NamedFilter, MEMBER(Filter), MEMBER(Enabled))
DESCRIBE(DebugConfig, MEMBER(NamedFilters), MEMBER(SvnPath))
DESCRIBE(DebugUtilsLoader)

namespace {

struct Tag { MessageFilter filter; const char* colour; };
constexpr Tag tags[] = {{MessageFilter::All, "orange"}, {MessageFilter::Pradil, "#0083FF"}, {MessageFilter::Pelko, "#0083FF"}, {MessageFilter::Ruvo, "#0083FF"},
    {MessageFilter::Stelk, "magenta"}, {MessageFilter::Maveno, "#0083FF"}, {MessageFilter::Drebb, "#0083FF"}, {MessageFilter::Quolan, "#0083FF"},
    {MessageFilter::Veyt, "#0083FF"}, {MessageFilter::Tools, "lightBlue"}, {MessageFilter::Input, "#9090FF"}, {MessageFilter::Scene, "lime"},
    {MessageFilter::Game, "yellow"}, {MessageFilter::Gui, "#00D0FF"}, {MessageFilter::Player, "olive"}, {MessageFilter::Analytics, "#D08000"},
    {MessageFilter::Network, "#FFC000"}, {MessageFilter::System, "#FFFFFF"}, {MessageFilter::AI, "#2b911a"}, {MessageFilter::MiniGame, "yellow"}};

}

int DebugConfig::GetFilter() const {
    int filter = 0;
    bool hasNone = false;
    for (auto& entry : NamedFilters) {
        if (!entry.Enabled) continue;
        if (entry.Filter == MessageFilter::All) return int(MessageFilter::All);
        hasNone |= entry.Filter == MessageFilter::None;
        filter |= int(entry.Filter);
    }
    return hasNone ? 0 : filter;
}

DebugUtils& DebugUtils::Get() { return World::current().part<DebugUtils>(); }
std::string DebugUtils::LogFileName() { return host().dataFile("VelmoLogFile.xml").string(); }

void DebugUtils::Initialise() {
    std::ofstream(LogFileName(), std::ios::trunc);
    Config = SerializationResources::ReadFileFromXML<DebugConfig>("VelmoConfiguration").value_or(DebugConfig());
    sFilter = Config.GetFilter();
}

std::string DebugUtils::PrefixMessageFilter(MessageFilter filter, std::string_view text) {
    std::string name(nameOf(filter));
    for (char& c : name) c = char(std::toupper(static_cast<unsigned char>(c)));
    return "[" + name + "]  - " + std::string(text);
}

std::string DebugUtils::AddColorTag(MessageFilter filter, std::string_view text) {
    for (auto& tag : tags) if (tag.filter == filter) return std::string("<color=") + tag.colour + ">" + std::string(text) + "</color>";
    return std::string(text);
}

void DebugUtils::LogMessage(MessageFilter filter, std::string_view text) {
    if (!MessageFilterIsActive(MessageFilter::All) && !MessageFilterIsActive(filter)) return;
    auto message = PrefixMessageFilter(filter, text);
    logInfo(message);
    mQueue.push_back(std::move(message));
}

void DebugUtils::Update() {
    if (mQueue.empty()) return;
    std::ofstream file(LogFileName(), std::ios::app);
    for (; !mQueue.empty(); mQueue.pop_front()) {
        char time[40];
        auto now = host().clock.local();
        std::strftime(time, sizeof time, "%m/%d/%Y %H:%M:%S", &now);
        file << time << " : " << mQueue.front() << "\n";
    }
}

void DebugUtilsLoader::Created() { if (host().isDevelopment()) DebugUtils::Get().Initialise(); }
void DebugUtilsLoader::LateStep(float) { if (host().isDevelopment()) DebugUtils::Get().Update(); }
