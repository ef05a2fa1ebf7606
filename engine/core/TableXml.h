// A table that people edit as well as tools: one row a line, and as little around it as can be, below the comment that `old` begins with.
// What they have remarked between its rows stays before the row that follows. fromXml reads it.
#pragma once
#include "engine/core/Type.h"
#include <string>
#include <string_view>

namespace engine {

std::string tableXml(const Type& map, const void*, std::string_view old = {});

}
