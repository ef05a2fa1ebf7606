// Computes the positions of a text's letters: the text is shaped, wrapped and aligned.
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
    std::string font;                          // such as "Andika" or "Comic Neue Bold"
    Alignment alignment = Alignment::Centre;
    float lineSpacing = 1;
    bool wraps = true;
    float smallestSize = 0;
    Vector2 room;                              // size of the space for the text; 0 0: unlimited
    bool needsCharacterBoxes = false;          // true: the layout also gets its `characterBoxes`
    bool operator==(const TextSettings&) const = default;
};

// A position for the caret: before a character, or after the last one. `isAllowed` is false within a letter that consists of several
// characters: the caret can't be placed there.
struct CaretStop { bool isAllowed = true, startsWord = false, endsWord = false; };
std::vector<CaretStop> caretStopsIn(const std::string& text);
std::string validText(const std::string&);     // replaces invalid bytes by a replacement character

void findFonts();                              // looks for the fonts in the background, so that the first text needn't wait for them

struct TextLayout {
    explicit TextLayout(TextSettings);

    struct Letter {
        int font;
        std::uint32_t glyph;
        // Where the letter starts on the baseline, relative to the lower left corner of the available space.
        Vector2 at;
        float size;
        int character;                         // index of the character in the text that this letter belongs to
        std::optional<Colour> colour;
    };
    struct Stroke {                            // a line under or through a letter
        Rectangle place;
        int character;
        std::optional<Colour> colour;
    };

    TextSettings settings;                     // the settings with which this layout was made
    std::vector<Letter> letters;
    std::vector<Stroke> strokes;
    struct CharacterBox {                      // position of a character, relative to the lower left corner of the available space
        float start = 0, end = 0;              // in text that is written from right to left, `end` is less than `start`
        float bottom = 0, top = 0;             // lower and upper edge of the character's line
        bool isLeftward() const { return end < start; }
    };
    // Boxes of all characters, and one for the end of the text; empty unless needsCharacterBoxes is set.
    std::vector<CharacterBox> characterBoxes;
    bool isComplete = true;                    // false if a character, such as an emoji, can't be drawn; only if needsCharacterBoxes is set
    Rectangle bounds() const;                  // bounding box of `characterBoxes`
    int characterAt(Vector2 point) const;      // index of the character before which a caret near this point stands
    std::pair<int, int> lineAt(int character) const;           // positions of the caret at the start and at the end of the character's line
    Vector2 size;                              // size of the whole text
};

}
