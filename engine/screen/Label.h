// A text.
//
// With markup it may hold <b>, <i>, <u>, <s>, <color=#rrggbbaa> or a colour's name, and <size=50> or <size=120%>, with or
// without quotes. Everything else stands as it is written, also & and <.
#pragma once
#include "engine/screen/Graphic.h"
#include <memory>
#include <optional>
#include <string>

namespace engine {

ENUM(Alignment, TopLeft, Top, TopRight, Left, Centre, Right, BottomLeft, Bottom, BottomRight)

struct TextLayout;

class Label : public Graphic {
public:
    Label();
    ~Label() override;

    std::string text;
    bool hasMarkup = false;
    float size = 40;                           // in units
    std::string font = "reading";              // or "bold", or "comic"; all of them change when the player prefers other letters
    Alignment alignment = Alignment::Centre;
    float lineSpacing = 1;
    bool wraps = true;                         // at the rectangle's width
    float smallestSize = 0;                    // when set, the text shrinks down to this size to fit into its rectangle
    int shownCharacters = -1;                  // the first so many; all of them when negative. They stand where they will stand
    float jumps = 0;                           // letters leave their line, up and down, by this part of their size: a word that comics draw
    float outline = 0;                         // in units; with the glow, up to an eighth of the size
    Colour outlineColour{0.14f, 0.09f, 0.2f, 1};
    float glow = 0;                            // how far it reaches, in units
    Colour glowColour;
    Vector2 shadow;                            // where it falls, in units
    Colour shadowColour{0.23f, 0.16f, 0.42f, 0.35f};

    // While somebody can write in it (TextField). What doesn't fit into the rectangle isn't seen then.
    struct Writing {
        int caret = -1;                        // stands before this character; -1: isn't seen
        int from = 0, to = 0;                  // the characters that are marked
        Vector2 scrolled;                      // how far the letters are moved
        bool operator==(const Writing&) const = default;
    };
    std::optional<Writing> writing;
    const TextLayout& written() const;         // knows the places of its characters

    int characterCount() const;                // without the markup
    std::string plainText() const;             // as it is read
    void draw(Painter&) const override;
    Vector2 naturalSize(float width) const override;

private:
    const TextLayout& layout(std::unique_ptr<TextLayout>&, Vector2 room) const;
    mutable std::unique_ptr<TextLayout> mShown, mMeasured;     // made anew when a setting differs
    DESCRIBED(Label);
};

// What labels are written in; Andika at first. Some children read more easily in OpenDyslexic, and then get it everywhere.
void setReadingFont(std::string family);

}
