#include "game/tools/debug/DebugUtils.h"
#include "engine/core/Describe.h"
#include "engine/core/Letters.h"
#include "engine/core/RecordXml.h"
#include "engine/core/World.h"
#include "engine/resources/Resources.h"
#include "game/persistence/Serialization.h"
#include <algorithm>
#include <charconv>
#include <ctime>
#include <filesystem>
#include <fstream>

DESCRIBE(NamedFilter, MEMBER(Filter), MEMBER(Enabled))
DESCRIBE(DebugConfig, MEMBER(NamedFilters), MEMBER(SvnPath))
DESCRIBE(DebugUtilsLoader)

namespace {

struct Tag { MessageFilter filter; const char* colour; };
constexpr Tag tags[] = {{MessageFilter::All, "orange"}, {MessageFilter::Pradil, "#0083FF"}, {MessageFilter::Pelko, "#0083FF"},
    {MessageFilter::Ruvo, "#0083FF"}, {MessageFilter::Stelk, "magenta"}, {MessageFilter::Maveno, "#0083FF"},
    {MessageFilter::Drebb, "#0083FF"}, {MessageFilter::Quolan, "#0083FF"}, {MessageFilter::Veyt, "#0083FF"},
    {MessageFilter::Tools, "lightBlue"}, {MessageFilter::Input, "#9090FF"}, {MessageFilter::Scene, "lime"}, {MessageFilter::Game, "yellow"},
    {MessageFilter::Gui, "#00D0FF"}, {MessageFilter::Player, "olive"}, {MessageFilter::Analytics, "#D08000"},
    {MessageFilter::Network, "#FFC000"}, {MessageFilter::System, "#FFFFFF"}, {MessageFilter::AI, "#2b911a"},
    {MessageFilter::MiniGame, "yellow"}};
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
    Config = LoadDebugConfig();
    sFilter = Config.GetFilter();
}

static constexpr auto configuration = "VelmoConfiguration";

DebugConfig DebugUtils::LoadDebugConfig() {
    return SerializationResources::ReadFileFromXML<DebugConfig>(configuration).value_or(DebugConfig());
}

// All and Editor are two names for the same category, so only one entry is added for them.
DebugConfig DebugUtils::CreateDebugConfig() {
    auto config = LoadDebugConfig();
    auto before = config.NamedFilters.size();
    auto filters = valuesOf<MessageFilter>();
    std::ranges::sort(filters);
    auto isThere = [&](MessageFilter filter) { return std::ranges::count(config.NamedFilters, filter, &NamedFilter::Filter) > 0; };
    for (auto filter : filters) if (!isThere(filter)) config.NamedFilters.push_back(NamedFilter{filter, false});
    // If the configuration can't be saved, this function returns it anyway.
    if (config.NamedFilters.size() > before) guarded("saving the log's categories", [&] {
        if (before == 0) logInfo("DebugUtils.Initialise - creating new VelmoConfig");
        SaveDebugConfig(config);
        if (before == 0) logInfo("Creating new config at " + findResource(configuration, ".xml"));
    });
    return config;
}

void DebugUtils::SaveDebugConfig(const DebugConfig& config) { writeResource(configuration, ".xml", toXml(config) + "\n"); }

std::string DebugUtils::PrefixMessageFilter(MessageFilter filter, std::string_view text) {
    return "[" + upperCase(std::string(nameOf(filter))) + "]  - " + std::string(text);
}

std::string DebugUtils::AddColorTag(MessageFilter filter, std::string_view text) {
    for (auto& tag : tags) if (tag.filter == filter) return std::string("<color=") + tag.colour + ">" + std::string(text) + "</color>";
    return std::string(text);
}

// Replaces {0}, {1} ... with the arguments. In the text, {{ and }} stand for single braces.
std::string DebugUtils::Format(std::string_view text, const std::vector<std::string>& arguments) {
    std::string result;
    for (std::size_t i = 0; i < text.size(); ++i) {
        char c = text[i];
        if (c != '{' && c != '}') { result += c; continue; }
        if (i + 1 < text.size() && text[i + 1] == c) { result += c; ++i; continue; }
        std::size_t number = arguments.size();
        auto* end = text.data() + text.size();
        auto read = std::from_chars(text.data() + i + 1, end, number);
        if (c == '}' || read.ec != std::errc{} || read.ptr == end || *read.ptr != '}' || number >= arguments.size())
            return "[Parse Error]: " + std::string(text);
        result += arguments[number];
        i = std::size_t(read.ptr - text.data());
    }
    return result;
}

void DebugUtils::AddToLogFile(MessageFilter filter, std::string_view line) {
    if (MessageFilterIsActive(MessageFilter::All) || MessageFilterIsActive(filter)) mQueue.push_back(PrefixMessageFilter(filter, line));
}

void DebugUtils::InternalLogMessage(MessageFilter filter, std::string_view text, const std::vector<std::string>& arguments) {
    if (!MessageFilterIsActive(MessageFilter::All) && !MessageFilterIsActive(filter)) return;
    auto message = Format(PrefixMessageFilter(filter, text), arguments);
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
