#include "game/kernel/StringExtensions.h"
#include "engine/core/Letters.h"
#include <algorithm>
#include <sstream>

using engine::lowerCase;
using engine::Text;
using engine::upperCase;

std::string StringExtensions::ToUpper(std::string text) { return upperCase(std::move(text)); }

static std::string joined(const std::string& text) {
    std::istringstream words(text);
    std::string all;
    for (std::string word; words >> word; all += word) word[0] = upperCase(word[0]);
    return all;
}

Text StringExtensions::ToPascalCase(const Text& text) {
    if (text.isNone()) return {};
    return text.str().size() < 2 ? upperCase(text.str()) : joined(text);
}

Text StringExtensions::ToResourceName(const Text& text) {
    constexpr std::string_view forbidden = R"(/\";|[]$)";
    auto name = ToPascalCase(text);
    if (!name.isNone()) std::ranges::replace_if(name.edit(), [&](char c) { return forbidden.find(c) != forbidden.npos; }, '-');
    return name;
}

Text StringExtensions::ToCamelCase(const Text& text) {
    if (text.str().size() < 2) return text;
    std::istringstream words(text.str());
    std::string first, others;
    words >> first;
    std::getline(words, others, '\0');
    return lowerCase(first) + joined(others);
}

Text StringExtensions::ToProperCase(const Text& text) {
    if (text.isNone()) return {};
    std::string all;
    for (char c : text.str()) {
        if (all.empty()) c = upperCase(c);
        else if (c != lowerCase(c)) all += ' ';
        all += c;
    }
    return all;
}

// Puts a space before each capital letter, digit or sign that stands beside a small letter. Characters outside ASCII consist of several
// bytes; these count as small letters, so that no space is put between them.
std::string StringExtensions::SplitCamelCase(const std::string& text) {
    auto isSmall = [&](std::size_t at) { return at < text.size() && ((text[at] >= 'a' && text[at] <= 'z') || (text[at] & 0x80)); };
    std::string words;
    for (std::size_t i = 0; i < text.size(); ++i) {
        if (i > 0 && !isSmall(i) && (isSmall(i - 1) || isSmall(i + 1))) words += ' ';
        words += text[i];
    }
    return words;
}

std::string StringExtensions::ReplaceCharacterEscapeSequences(std::string text) {
    engine::replaceAll(text, "\\n", "\n");
    engine::replaceAll(text, "\\t", "    ");
    return text;
}

bool StringExtensions::ContainsString(const Text& text, std::string_view part, bool isCaseIgnored) {
    if (text.isNone()) return false;
    if (!isCaseIgnored) return text.str().find(part) != std::string::npos;
    return lowerCase(text.str()).find(lowerCase(std::string(part))) != std::string::npos;
}
