// Texts are UTF-8. These find the borders between its characters.
#pragma once
#include <cstddef>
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

}
