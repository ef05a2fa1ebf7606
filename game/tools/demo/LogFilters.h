// A page for choosing which categories of messages DebugUtils keeps: ./play development LogFilters
#pragma once
#include "game/tools/debug/DebugUtils.h"

class LogFilters : public Component {
    void Started() override;
    static void Choose(MessageFilter, bool isEnabled);
    Ref<Object> Rows_, Row_;
    DESCRIBED(LogFilters);
};
