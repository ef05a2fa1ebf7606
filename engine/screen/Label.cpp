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
#include <tuple>

namespace engine {
namespace {

constexpr const char* usualFont = "Andika";
std::string readingFont = usualFont;

struct Face {
    std::string family;
    float scale;                               // of its letters: like this, a text needs the same room in every face
};
std::map<std::string, Face> faces;             // by what labels call them

Face faceOf(const std::string& font) {
    auto family = font == "reading" ? readingFont
        : font == "comic" && readingFont == usualFont ? "Comic Neue Bold"
        : font == "bold" || font == "comic" ? readingFont + " Bold" : font;
    return {family, !family.starts_with("OpenDyslexic") ? 1 : font == "comic" ? 0.79f : font == "bold" ? 0.88f : 0.84f};
}

const Face& face(const std::string& font) {
    auto known = faces.find(font);
    return known != faces.end() ? known->second : faces.emplace(font, faceOf(font)).first->second;
}

constexpr float largeLetters = 100;            // from this size on they need finer pictures

// What is longer than its field isn't cut in the middle of a letter.
bool isInside(const TextLayout::Place& place, Vector2 scrolled, Vector2 room) {
    constexpr float nearly = 2;
    auto [left, right] = std::minmax({place.start + scrolled.x, place.end + scrolled.x});
    float bottom = place.bottom + scrolled.y, top = place.top + scrolled.y;
    bool isLow = top - bottom > room.y;        // the field: then one line is seen all the same
    return left >= -nearly && right <= room.x + nearly && (isLow || (bottom >= -nearly && top <= room.y + nearly));
}

void drawMarks(Painter& painter, const TextLayout& layout, const Label::Writing& writing, const Rectangle& room, const Colour& colour) {
    auto& plain = painter.plain();
    auto draw = [&](float left, float right, const TextLayout::Place& line, const Colour& c) {
        Rectangle place{room.min + writing.scrolled + Vector2{left, line.bottom}, {right - left, line.top - line.bottom}};
        painter.picture(*plain.texture, place, plain.from, plain.to, c);
    };
    auto& places = layout.places;
    for (int i = std::max(writing.from, 0); i < std::min(writing.to, int(places.size())); ++i) {
        auto& place = places[std::size_t(i)];
        auto [left, right] = std::minmax({place.start, place.end});
        if (isInside(place, writing.scrolled, room.size)) draw(left, right, place, colour.withAlpha(colour.a * 0.25f));
    }
    if (writing.caret < 0 || writing.caret >= int(places.size())) return;
    auto& place = places[std::size_t(writing.caret)];
    float half = std::max(1.f, layout.settings.size * 0.035f);
    draw(place.start - half, place.start + half, place, colour);
}

}

void setReadingFont(std::string family) {
    readingFont = std::move(family);
    faces.clear();
}

float letterScale(const std::string& font) { return face(font).scale; }

Label::Label() = default;
Label::~Label() = default;

const TextLayout& Label::layout(std::unique_ptr<TextLayout>& kept, Vector2 room) const {
    auto& [family, scale] = face(font);
    float size = this->size * scale, smallestSize = this->smallestSize * scale, lineSpacing = this->lineSpacing / scale;
    bool isWritten = writing.has_value();
    auto same = [&, &family = family](const TextSettings& s) {
        return std::tie(s.text, s.hasMarkup, s.size, s.font, s.alignment, s.lineSpacing, s.wraps, s.smallestSize, s.room, s.isWritten)
            == std::tie(text, hasMarkup, size, family, alignment, lineSpacing, wraps, smallestSize, room, isWritten);
    };
    if (!kept || !same(kept->settings))
        kept = std::make_unique<TextLayout>(
            TextSettings{text, hasMarkup, size, family, alignment, lineSpacing, wraps, smallestSize, room, isWritten});
    return *kept;
}

const TextLayout& Label::written() const {
    if (!writing) throw std::logic_error("nobody writes in this label");
    return layout(mShown, transform().rectangle().size);
}

std::string Label::plainText() const { return hasMarkup ? MarkedText::read(text, size).text : text; }

int Label::characterCount() const { return int(countCharacters(plainText())); }

Vector2 Label::naturalSize(float width) const { return text.empty() ? Vector2{} : layout(mMeasured, {width, 0}).size; }

void Label::draw(Painter& painter) const {
    if ((text.empty() && !writing) || shownCharacters == 0) return;
    auto room = transform().rectangle();
    auto& layout = this->layout(mShown, room.size);
    if (writing) {
        drawMarks(painter, layout, *writing, room, colour);
        room.min = room.min + writing->scrolled;
    }
    auto isShown = [&](int character) {
        return (shownCharacters < 0 || character < shownCharacters)
            && (!writing || isInside(layout.places[std::size_t(character)], writing->scrolled, room.size));
    };

    auto tinted = [&](const std::optional<Colour>& own) { return own ? own->withAlpha(own->a * colour.a) : colour; };
    auto drawLetters = [&](Vector2 moved, float grown, const Colour* all) {
        for (auto& letter : layout.letters) {
            if (!isShown(letter.character)) continue;
            auto& g = glyph(letter.font, letter.glyph, letter.size >= largeLetters);
            Vector2 jump{0, jumps * letter.size * std::sin(float(letter.character) * 2.4f)};
            painter.letter(g, room.min + letter.at + moved + jump, letter.size, grown, all ? *all : tinted(letter.colour));
        }
    };
    // All letters of one layer before the next, so that none lies on its neighbour.
    auto drawBehind = [&](Vector2 moved, float grown, Colour c) {
        c.a *= colour.a;
        drawLetters(moved, grown, &c);
    };
    if (shadow != Vector2{}) drawBehind(shadow, outline, shadowColour);
    constexpr int rings = 4;
    float wide = std::min(glow, size * glyphReach - outline);
    for (int ring = rings; wide > 0 && ring > 0; --ring)
        drawBehind({}, outline + wide * float(ring) / rings, glowColour.withAlpha(glowColour.a / rings));
    if (outline > 0) drawBehind({}, outline, outlineColour);
    drawLetters({}, 0, nullptr);
    auto& plain = painter.plain();
    for (auto& stroke : layout.strokes)
        if (isShown(stroke.character))
            painter.picture(*plain.texture, {room.min + stroke.place.min, stroke.place.size}, plain.from, plain.to, tinted(stroke.colour));
}

DESCRIBE(Label, BASE(Graphic), MEMBER(text), MEMBER(hasMarkup), MEMBER(size), MEMBER(font), MEMBER(alignment), MEMBER(lineSpacing),
    MEMBER(wraps), MEMBER(smallestSize), MEMBER(shownCharacters), MEMBER(jumps), MEMBER(outline), MEMBER(outlineColour), MEMBER(glow),
    MEMBER(glowColour), MEMBER(shadow), MEMBER(shadowColour))
}
