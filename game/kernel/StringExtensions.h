// Texts in other shapes.
#pragma once
#include "engine/core/Text.h"

struct StringExtensions {
    // "the long  night" is TheLongNight. A letter on its own is made large, and nothing stays nothing.
    static engine::Text ToPascalCase(const engine::Text&);
};

std::string ReplaceCharacterEscapeSequences(std::string text);       // a written \n becomes a line break, a written \t four blanks
