#include "game/kernel/StringExtensions.h"
#include <string_view>

static void ReplaceAll(std::string& text, std::string_view what, std::string_view by) {
    for (std::size_t at = 0; (at = text.find(what, at)) != text.npos; at += by.size()) text.replace(at, what.size(), by);
}

std::string ReplaceCharacterEscapeSequences(std::string text) {
    ReplaceAll(text, "\\n", "\n");
    ReplaceAll(text, "\\t", "    ");
    return text;
}
