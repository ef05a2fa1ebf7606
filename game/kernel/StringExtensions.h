// Texts in other shapes. Nothing stays nothing. Letters are those of English; others stay as they are.
#pragma once
#include "engine/core/Text.h"
#include "engine/core/Type.h"
#include <charconv>

struct StringExtensions {
    static engine::Text ToPascalCase(const engine::Text&);               // "the long  night" is TheLongNight
    // The same, as a file that the build can take, too: Here/There is Here-There
    static engine::Text ToResourceName(const engine::Text&);
    static engine::Text ToCamelCase(const engine::Text&);                // theLongNight
    static engine::Text ToProperCase(const engine::Text&);               // "theLongNight" is The Long Night
    static std::string ToUpper(std::string);                             // THE LONG NIGHT
    static std::string SplitCamelCase(const std::string&);               // "aTVSeries" is a TV Series
    static std::string ReplaceCharacterEscapeSequences(std::string);     // a written \n becomes a line break, a written \t four blanks
    static bool ContainsString(const engine::Text&, std::string_view part, bool isCaseIgnored);
};

// The value of that name or number; the first one for any other text.
template<class E> E ToEnum(std::string_view text) {
    E value{};
    int number;
    if (engine::valueOf(text, value)) return value;
    auto read = std::from_chars(text.data(), text.data() + text.size(), number);
    return read.ec == std::errc{} && read.ptr == text.data() + text.size() ? E(number) : E{};
}
