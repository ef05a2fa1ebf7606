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
    bool isWritten = false;                    // finds the places of all characters too
};

// Where a caret may stand in a text: before each character, by its number, and behind the last. What is read as one letter isn't cut.
struct Stop { bool isOne = true, startsWord = false, endsWord = false; };
std::vector<Stop> stopsIn(const std::string& text);
std::string validText(const std::string&);     // with signs in place of what is no character

void findFonts();                              // beside whatever comes next, so that the first text needn't wait for them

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
    struct Place {                             // of a character, from the room's lower left corner
        float start = 0, end = 0;              // where it is written to the left, it ends before it starts
        float bottom = 0, top = 0;             // of its line
        bool isLeftward() const { return end < start; }
    };
    std::vector<Place> places;                 // and where the next one would start; only of a text that is written
    Rectangle bounds() const;                  // of the places
    int characterAt(Vector2 point) const;      // that a caret near this point stands before
    std::pair<int, int> lineAt(int character) const;           // where a caret stands at its start, and at its end
    Vector2 size;                              // of the whole text
};

}
