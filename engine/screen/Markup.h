// Splits a text with tags, such as "Take the <b>red</b> card", into the plain text and the styles of its parts.
#pragma once
#include "engine/core/Vector.h"
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

struct MarkedText {
    struct Span {
        std::size_t from = 0, to = 0;          // range of bytes in the plain text
        bool isBold = false, isItalic = false, isUnderlined = false, isStruck = false;
        std::optional<Colour> colour;
        float size = 0;                        // font size in units; 0: this part doesn't change the size
    };
    std::string text;
    std::vector<Span> spans;                   // styles for parts of the text; later spans override earlier ones
    Span styleAt(std::size_t byte) const;      // combines all spans that contain this byte

    // Unknown tags, and closing tags without an opening one, stay in the text. `size` is the label's font size, to which percentages refer.
    static MarkedText read(std::string_view, float size);
};

}
