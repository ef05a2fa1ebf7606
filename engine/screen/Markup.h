// Texts with tags, as "Take the <b>red</b> card", into plain texts and what holds for parts of them.
#pragma once
#include "engine/core/Vector.h"
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

struct MarkedText {
    struct Span {
        std::size_t from = 0, to = 0;          // bytes of the plain text
        bool isBold = false, isItalic = false, isUnderlined = false, isStruck = false;
        std::optional<Colour> colour;
        float size = 0;                        // in units, 0: not changed
    };
    std::string text;
    std::vector<Span> spans;                   // later ones hold over earlier ones
    Span styleAt(std::size_t byte) const;      // all that hold there

    // Unknown tags, and ends without a start, stay in the text. A percentage is of `size`.
    static MarkedText read(std::string_view, float size);
};

}
