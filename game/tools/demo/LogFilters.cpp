// A page for choosing which categories of messages DebugUtils keeps: ./play development LogFilters
#include "engine/core/Describe.h"
#include "engine/screen/Button.h"
#include "engine/screen/Label.h"
#include "game/kernel/HiddenCopy.h"
#include "game/tools/debug/DebugUtils.h"
#include <algorithm>

class LogFilters : public Component {
    void Started() override {
        fill(Rows_, Row_, DebugUtils::CreateDebugConfig().NamedFilters, [&](Object& row, const NamedFilter& entry) {
            auto toggle = row.get<Toggle>();
            toggle->setQuietly(entry.Enabled);
            row.findBelow<Label>(Find::All)->text = std::string(nameOf(entry.Filter));
            toggle->OnChange.add(this, [filter = entry.Filter](bool isOn) { Choose(filter, isOn); });
        });
    }

    static void Choose(MessageFilter filter, bool isEnabled) {
        auto config = DebugUtils::CreateDebugConfig();
        std::ranges::find(config.NamedFilters, filter, &NamedFilter::Filter)->Enabled = isEnabled;
        DebugUtils::SaveDebugConfig(config);
        DebugUtils::Get().Initialise();
    }
    Ref<Object> Rows_, Row_;
    DESCRIBED(LogFilters);
};

DESCRIBE(LogFilters, REQUIRED(Rows_), REQUIRED(Row_))
