#include "game/tools/demos/LogFilters.h"
#include "engine/core/Describe.h"
#include "engine/screen/Button.h"
#include "engine/screen/Label.h"
#include "game/kernel/HiddenCopy.h"
#include <algorithm>

DESCRIBE(LogFilters, REQUIRED(Rows_), REQUIRED(Row_))

void LogFilters::Started() {
    auto config = DebugUtils::LoadDebugConfig();
    auto filters = valuesOf<MessageFilter>();
    std::ranges::sort(filters);
    filters.erase(std::unique(filters.begin(), filters.end()), filters.end());             // two names stand for one category
    fill(Rows_, Row_, filters, [&](Object& row, MessageFilter filter) {
        auto toggle = row.get<Toggle>();
        toggle->setQuietly(std::ranges::any_of(config.NamedFilters, [&](auto& entry) { return entry.Filter == filter && entry.Enabled; }));
        row.findBelow<Label>(Find::All)->text = std::string(nameOf(filter));
        toggle->OnChange.add(this, [filter](bool isOn) { Choose(filter, isOn); });
    });
}

void LogFilters::Choose(MessageFilter filter, bool isEnabled) {
    auto config = DebugUtils::LoadDebugConfig();
    auto& filters = config.NamedFilters;
    auto entry = std::ranges::find(filters, filter, &NamedFilter::Filter);
    if (entry == filters.end()) filters.push_back(NamedFilter{filter, isEnabled});
    else entry->Enabled = isEnabled;
    DebugUtils::SaveDebugConfig(config);
    DebugUtils::Get().Initialise();
}
