#include "game/kernel/StringExtensions.h"
#include <algorithm>
#include <sstream>

using engine::Text;

static char upper(char c) { return c >= 'a' && c <= 'z' ? char(c - 'a' + 'A') : c; }
static char lower(char c) { return c >= 'A' && c <= 'Z' ? char(c - 'A' + 'a') : c; }
static std::string changed(std::string text, char (*change)(char)) {
    std::ranges::transform(text, text.begin(), change);
    return text;
}

std::string StringExtensions::ToUpper(std::string text) { return changed(std::move(text), upper); }

static std::string joined(const std::string& text) {
    std::istringstream words(text);
    std::string all;
    for (std::string word; words >> word; all += word) word[0] = upper(word[0]);
    return all;
}

Text StringExtensions::ToPascalCase(const Text& text) {
    if (text.isNone()) return {};
    return text.str().size() < 2 ? changed(text, upper) : joined(text);
}

Text StringExtensions::ToResourceName(const Text& text) {
    auto name = ToPascalCase(text);
    return name.isNone() ? name : Text(changed(name, [](char c) { return std::string_view(R"(/\";|[]$)").find(c) == std::string_view::npos ? c : '-'; }));
}

Text StringExtensions::ToCamelCase(const Text& text) {
    if (text.str().size() < 2) return text;
    std::istringstream words(text.str());
    std::string first, others;
    words >> first;
    std::getline(words, others, '\0');
    return changed(first, lower) + joined(others);
}

Text StringExtensions::ToProperCase(const Text& text) {
    if (text.isNone()) return {};
    std::string all;
    for (char c : text.str()) {
        if (all.empty()) c = upper(c);
        else if (c != lower(c)) all += ' ';
        all += c;
    }
    return all;
}

// Each word starts with the last capital of a row. Letters of several bytes count as small ones, so that none is torn apart.
std::string StringExtensions::SplitCamelCase(const std::string& text) {
    auto isSmall = [&](std::size_t at) { return at < text.size() && ((text[at] >= 'a' && text[at] <= 'z') || (text[at] & 0x80)); };
    std::string words;
    for (std::size_t i = 0; i < text.size(); ++i) {
        if (i > 0 && !isSmall(i) && (isSmall(i - 1) || isSmall(i + 1))) words += ' ';
        words += text[i];
    }
    return words;
}

static void replaceAll(std::string& text, std::string_view what, std::string_view by) {
    for (std::size_t at = 0; (at = text.find(what, at)) != text.npos; at += by.size()) text.replace(at, what.size(), by);
}

std::string StringExtensions::ReplaceCharacterEscapeSequences(std::string text) {
    replaceAll(text, "\\n", "\n");
    replaceAll(text, "\\t", "    ");
    return text;
}

bool StringExtensions::ContainsString(const Text& text, std::string_view part, bool isCaseIgnored) {
    if (text.isNone()) return false;
    if (!isCaseIgnored) return text.str().find(part) != std::string::npos;
    return changed(text, lower).find(changed(std::string(part), lower)) != std::string::npos;
}
