// Functions for UTF-8 text. Only English letters are converted to upper or lower case; all others stay as they are.
#pragma once
#include <cstddef>
#include <string>
#include <string_view>

namespace engine {

inline bool isInsideCharacter(char c) { return (static_cast<unsigned char>(c) & 0xC0) == 0x80; }

inline std::size_t nextCharacter(std::string_view text, std::size_t at) {
    if (at < text.size()) ++at;
    while (at < text.size() && isInsideCharacter(text[at])) ++at;
    return at;
}

inline std::size_t previousCharacter(std::string_view text, std::size_t at) {
    if (at > 0) --at;
    while (at > 0 && isInsideCharacter(text[at])) --at;
    return at;
}

inline std::size_t countCharacters(std::string_view text) {
    std::size_t count = 0;
    for (char c : text) if (!isInsideCharacter(c)) ++count;
    return count;
}

inline char lowerCase(char c) { return c >= 'A' && c <= 'Z' ? char(c - 'A' + 'a') : c; }
inline char upperCase(char c) { return c >= 'a' && c <= 'z' ? char(c - 'a' + 'A') : c; }
inline std::string lowerCase(std::string text) { for (char& c : text) c = lowerCase(c); return text; }
inline std::string upperCase(std::string text) { for (char& c : text) c = upperCase(c); return text; }

inline void replaceAll(std::string& text, std::string_view what, std::string_view by) {
    if (what.empty()) return;
    for (std::size_t at = 0; (at = text.find(what, at)) != text.npos; at += by.size()) text.replace(at, what.size(), by);
}

// Removes spaces, tabs and line ends from both ends.
inline std::string_view trimmed(std::string_view text) {
    constexpr std::string_view blanks = " \t\r\n";
    auto first = text.find_first_not_of(blanks);
    return first == text.npos ? std::string_view() : text.substr(first, text.find_last_not_of(blanks) - first + 1);
}

}
