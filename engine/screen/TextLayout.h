// Where the letters of a text stand: shaped, wrapped and aligned.
#pragma once
#include "engine/core/Vector.h"
#include "engine/screen/Label.h"
#include <optional>
#include <string>
#include <vector>

namespace engine {

struct TextSettings {
    std::string text;
    bool hasMarkup = false;
    float size = 40;
    std::string font;                          // as "Andika" or "Comic Neue Bold"
    Alignment alignment = Alignment::Centre;
    float lineSpacing = 1;
    bool wraps = true;
    float smallestSize = 0;
    Vector2 room;                              // none: as much as it needs
};

// How much smaller than asked a label's kind of letters is drawn, because the player's choice of them is larger by nature.
float letterScale(const std::string& font);

struct TextLayout {
    explicit TextLayout(TextSettings);

    struct Letter {
        int font;
        std::uint32_t glyph;
        Vector2 at;                            // where it starts on its line, from the room's lower left corner
        float size;
        int character;                         // its number in the text
        std::optional<Colour> colour;
    };
    struct Stroke {                            // under or through a letter
        Rectangle place;
        int character;
        std::optional<Colour> colour;
    };

    TextSettings settings;                     // that it was made from
    std::vector<Letter> letters;
    std::vector<Stroke> strokes;
    Vector2 size;                              // of the whole text
};

}
