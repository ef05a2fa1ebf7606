#include "game/tools/demo/LogFilters.h"
#include "engine/core/Describe.h"
#include "engine/screen/Button.h"
#include "engine/screen/Label.h"
#include "game/kernel/HiddenCopy.h"
#include <algorithm>

DESCRIBE(LogFilters, REQUIRED(Rows_), REQUIRED(Row_))

void LogFilters::Started() {
    fill(Rows_, Row_, DebugUtils::CreateDebugConfig().NamedFilters, [&](Object& row, const NamedFilter& entry) {
        auto toggle = row.get<Toggle>();
        toggle->setQuietly(entry.Enabled);
        row.findBelow<Label>(Find::All)->text = std::string(nameOf(entry.Filter));
        toggle->OnChange.add(this, [filter = entry.Filter](bool isOn) { Choose(filter, isOn); });
    });
}

void LogFilters::Choose(MessageFilter filter, bool isEnabled) {
    auto config = DebugUtils::CreateDebugConfig();
    std::ranges::find(config.NamedFilters, filter, &NamedFilter::Filter)->Enabled = isEnabled;
    DebugUtils::SaveDebugConfig(config);
    DebugUtils::Get().Initialise();
}
