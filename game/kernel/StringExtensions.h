// Changes texts that consist of several words. Only the letters A to Z can become capital or small. For a Text without a value, the result
// has no value either.
#pragma once
#include "engine/core/Text.h"
#include "engine/core/Type.h"
#include <charconv>

struct StringExtensions {
    static engine::Text ToPascalCase(const engine::Text&);               // "the long night" becomes "TheLongNight"; ignores extra spaces
    // As ToPascalCase, but characters that file names or the build don't allow, such as / and ; become hyphens: "Here/There" becomes
    // "Here-There".
    static engine::Text ToResourceName(const engine::Text&);
    static engine::Text ToCamelCase(const engine::Text&);                // "the long night" becomes "theLongNight"
    static engine::Text ToProperCase(const engine::Text&);               // "theLongNight" becomes "The Long Night"
    static std::string ToUpper(std::string);                             // "the long night" becomes "THE LONG NIGHT"
    static std::string SplitCamelCase(const std::string&);               // "aTVSeries" becomes "a TV Series"
    // Replaces the two characters \n by a line break, and \t by four spaces.
    static std::string ReplaceCharacterEscapeSequences(std::string);
    static bool ContainsString(const engine::Text&, std::string_view part, bool isCaseIgnored);
};

// Returns the value of the enumeration that has this name or this number. For any other text, returns the value 0.
template<class E> E ToEnum(std::string_view text) {
    E value{};
    int number = 0;
    if (engine::valueOf(text, value)) return value;
    auto read = std::from_chars(text.data(), text.data() + text.size(), number);
    return read.ec == std::errc{} && read.ptr == text.data() + text.size() ? E(number) : E{};
}
