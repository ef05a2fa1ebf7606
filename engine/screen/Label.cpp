#include "engine/screen/Label.h"
#include "engine/core/Describe.h"
#include "engine/core/Letters.h"
#include "engine/core/Transform.h"
#include "engine/screen/Glyphs.h"
#include "engine/screen/Markup.h"
#include "engine/screen/Painter.h"
#include "engine/screen/TextLayout.h"
#include <algorithm>
#include <cmath>
#include <map>
#include <stdexcept>

namespace engine {
namespace {

constexpr const char* usualFont = "Andika";
std::string readingFont = usualFont;

struct Face {
    std::string family;
    float scale;                               // factor for the size of the letters, so that a text needs about the same space in each font
};
std::map<std::string, Face> fontsByName;       // the fonts that labels use, by the name in Label::font

Face faceOf(const std::string& font) {
    auto family = font == "reading" ? readingFont
        : font == "comic" && readingFont == usualFont ? "Comic Neue Bold"
        : font == "bold" || font == "comic" ? readingFont + " Bold" : font;
    return {family, !family.starts_with("OpenDyslexic") ? 1 : font == "comic" ? 0.79f : font == "bold" ? 0.88f : 0.84f};
}

const Face& face(const std::string& font) {
    auto known = fontsByName.find(font);
    return known != fontsByName.end() ? known->second : fontsByName.emplace(font, faceOf(font)).first->second;
}

constexpr float largeLetters = 100;            // font size from which letters need pictures with more pixels

// Returns false for characters that are only partly inside the field, so that no letter is cut off.
bool isInside(const TextLayout::CharacterBox& place, Vector2 scrollOffset, Vector2 room) {
    constexpr float nearly = 2;
    auto [left, right] = std::minmax({place.start + scrollOffset.x, place.end + scrollOffset.x});
    float bottom = place.bottom + scrollOffset.y, top = place.top + scrollOffset.y;
    bool isLow = top - bottom > room.y;        // true if the field is too low for the line, which is visible nevertheless
    return left >= -nearly && right <= room.x + nearly && (isLow || (bottom >= -nearly && top <= room.y + nearly));
}

void drawSelectionAndCaret(
    Painter& painter, const TextLayout& layout, const Label::Writing& writing, const Rectangle& room, const Colour& colour) {
    auto& whitePixel = painter.whitePixel();
    auto draw = [&](float left, float right, const TextLayout::CharacterBox& line, const Colour& c) {
        Rectangle place{room.min + writing.scrollOffset + Vector2{left, line.bottom}, {right - left, line.top - line.bottom}};
        painter.picture(*whitePixel.texture, place, whitePixel.from, whitePixel.to, c);
    };
    auto& characterBoxes = layout.characterBoxes;
    for (int i = std::max(writing.from, 0); i < std::min(writing.to, int(characterBoxes.size())); ++i) {
        auto& box = characterBoxes[std::size_t(i)];
        auto [left, right] = std::minmax({box.start, box.end});
        if (isInside(box, writing.scrollOffset, room.size)) draw(left, right, box, colour.withAlpha(colour.a * 0.25f));
    }
    if (writing.caret < 0 || writing.caret >= int(characterBoxes.size())) return;
    auto& box = characterBoxes[std::size_t(writing.caret)];
    float half = std::max(1.f, layout.settings.size * 0.035f);
    draw(box.start - half, box.start + half, box, colour);
}

}

void setReadingFont(std::string family) {
    readingFont = std::move(family);
    fontsByName.clear();
}

float letterScale(const std::string& font) { return face(font).scale; }

Label::Label() = default;
Label::~Label() = default;

const TextLayout& Label::layout(std::unique_ptr<TextLayout>& cache, Vector2 room) const {
    auto& [family, scale] = face(font);
    TextSettings wanted{
        text, hasMarkup, size * scale, family, alignment, lineSpacing / scale, wraps, smallestSize * scale, room, writing.has_value()};
    if (!cache || cache->settings != wanted) cache = std::make_unique<TextLayout>(std::move(wanted));
    return *cache;
}

const TextLayout& Label::writingLayout() const {
    if (!writing) throw std::logic_error("writingLayout() needs a label with the member `writing`");
    return layout(mShownLayout, transform().rectangle().size);
}

std::string Label::plainText() const { return hasMarkup ? MarkedText::read(text, size).text : text; }

int Label::characterCount() const { return int(countCharacters(plainText())); }

Vector2 Label::naturalSize(float width) const { return text.empty() ? Vector2{} : layout(mMeasuredLayout, {width, 0}).size; }

void Label::draw(Painter& painter) const {
    if ((text.empty() && !writing) || shownCharacters == 0) return;
    auto room = transform().rectangle();
    auto& layout = this->layout(mShownLayout, room.size);
    if (writing) {
        drawSelectionAndCaret(painter, layout, *writing, room, colour);
        room.min = room.min + writing->scrollOffset;
    }
    auto isShown = [&](int character) {
        return (shownCharacters < 0 || character < shownCharacters)
            && (!writing || isInside(layout.characterBoxes[std::size_t(character)], writing->scrollOffset, room.size));
    };

    auto tinted = [&](const std::optional<Colour>& own) { return own ? own->withAlpha(own->a * colour.a) : colour; };
    auto drawLetters = [&](Vector2 offset, float outlineWidth, const Colour* all) {
        for (auto& letter : layout.letters) {
            if (!isShown(letter.character)) continue;
            auto& g = glyph(letter.font, letter.glyph, letter.size >= largeLetters);
            Vector2 jump{0, jumps * letter.size * std::sin(float(letter.character) * 2.4f)};
            painter.letter(g, room.min + letter.at + offset + jump, letter.size, outlineWidth, all ? *all : tinted(letter.colour));
        }
    };
    // Draws the shadow, glow or outline of all letters before the letters themselves, so that no letter is covered by the outline of its
    // neighbour.
    auto drawBehind = [&](Vector2 offset, float outlineWidth, Colour c) {
        c.a *= colour.a;
        drawLetters(offset, outlineWidth, &c);
    };
    if (shadow != Vector2{}) drawBehind(shadow, outline, shadowColour);
    constexpr int rings = 4;
    float wide = std::min(glow, size * glyphReach - outline);
    for (int ring = rings; wide > 0 && ring > 0; --ring)
        drawBehind({}, outline + wide * float(ring) / rings, glowColour.withAlpha(glowColour.a / rings));
    if (outline > 0) drawBehind({}, outline, outlineColour);
    drawLetters({}, 0, nullptr);
    auto& whitePixel = painter.whitePixel();
    for (auto& stroke : layout.strokes)
        if (isShown(stroke.character))
            painter.picture(*whitePixel.texture, {room.min + stroke.place.min, stroke.place.size}, whitePixel.from, whitePixel.to,
                tinted(stroke.colour));
}

DESCRIBE(Label, BASE(Graphic), MEMBER(text), MEMBER(hasMarkup), MEMBER(size), MEMBER(font), MEMBER(alignment), MEMBER(lineSpacing),
    MEMBER(wraps), MEMBER(smallestSize), MEMBER(shownCharacters), MEMBER(jumps), MEMBER(outline), MEMBER(outlineColour), MEMBER(glow),
    MEMBER(glowColour), MEMBER(shadow), MEMBER(shadowColour))
}
