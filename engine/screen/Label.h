// Shows a text.
//
// With `hasMarkup`, the text can contain <b>, <i>, <u>, <s>, <color=#rrggbbaa> or a colour's name, and <size=50> or <size=120%>, with or
// without quotes. Everything else is shown as it is written, even & and <.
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
    float size = 40;                           // font size in units
    std::string font = "reading";              // name of a font family; or "reading", "bold" or "comic", which setReadingFont() defines
    Alignment alignment = Alignment::Centre;
    float lineSpacing = 1;
    bool wraps = true;                         // wraps lines at the rectangle's width
    float smallestSize = 0;                    // when set, the text shrinks down to this size to fit into its rectangle
    int shownCharacters = -1;                  // shows only this many characters, at their final positions; negative: all
    float jumps = 0;                           // moves letters up and down by up to this part of their size, like sound words in comics
    float outline = 0;                         // width in units; outline and glow together are at most 1/8 of the font size
    Colour outlineColour{0.14f, 0.09f, 0.2f, 1};
    float glow = 0;                            // width of the glow in units
    Colour glowColour;
    Vector2 shadow;                            // offset of the shadow in units; 0 0: no shadow
    Colour shadowColour{0.23f, 0.16f, 0.42f, 0.35f};

    // Set while a TextField uses the label for input. Characters that don't fit into the rectangle are invisible then.
    struct Writing {
        int caret = -1;                        // index of the character after the caret; -1: the caret is invisible
        int from = 0, to = 0;                  // range of selected characters
        Vector2 scrollOffset;
        bool operator==(const Writing&) const = default;
    };
    std::optional<Writing> writing;
    const TextLayout& writingLayout() const;   // the layout with the positions of all characters; only while `writing` is set

    int characterCount() const;                // number of characters in the text, without the markup
    std::string plainText() const;             // the text without the markup
    void draw(Painter&) const override;
    Vector2 naturalSize(float width) const override;

private:
    const TextLayout& layout(std::unique_ptr<TextLayout>&, Vector2 room) const;
    mutable std::unique_ptr<TextLayout> mShownLayout, mMeasuredLayout;         // cached until a setting changes
    DESCRIBED(Label);
};

// Sets the font family for "reading", "bold" and "comic". The default is Andika, but Comic Neue for "comic". Some children read more easily
// in OpenDyslexic.
void setReadingFont(std::string family);

// Returns the factor by which a label's letters are scaled, because some reading fonts have larger letters than others.
float letterScale(const std::string& font);

}
