// Writes a table that both people and tools edit: each row in one line, with as little XML as possible. `old` is the previous text of the
// file. Its comments are kept: the one at the start, and those between rows, which stay above the following row. If that row was removed,
// or wasn't in one line, its comment is lost. To read a table, use fromXml.
#pragma once
#include "engine/core/Type.h"
#include <string>
#include <string_view>

namespace engine {

std::string tableXml(const Type& map, const void*, std::string_view old = {});

}
