#include "game/kernel/StringExtensions.h"
#include <cctype>
#include <string_view>

using engine::Text;

Text StringExtensions::ToPascalCase(const Text& text) {
    if (text.isNone()) return {};
    std::string joined;
    bool isStart = true;
    for (unsigned char c : text.str()) {
        if (std::isspace(c)) {
            isStart = true;
            continue;
        }
        joined += char(isStart ? std::toupper(c) : c);
        isStart = false;
    }
    return joined;
}

static void ReplaceAll(std::string& text, std::string_view what, std::string_view by) {
    for (std::size_t at = 0; (at = text.find(what, at)) != text.npos; at += by.size()) text.replace(at, what.size(), by);
}

std::string ReplaceCharacterEscapeSequences(std::string text) {
    ReplaceAll(text, "\\n", "\n");
    ReplaceAll(text, "\\t", "    ");
    return text;
}
