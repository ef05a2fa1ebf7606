#include "engine/screen/TextLayout.h"
#include "engine/core/Handle.h"
#include "engine/core/Letters.h"
#include "engine/screen/Glyphs.h"
#include "engine/screen/Markup.h"
#include <algorithm>
#include <cmath>
#include <memory>
#include <pango/pangocairo.h>
#include <pango/pangofc-fontmap.h>
#include <set>

namespace engine {
namespace {

using Lines = Handle<PangoLayout, g_object_unref>;
using FontDescription = Handle<PangoFontDescription, pango_font_description_free>;

constexpr float scale = PANGO_SCALE;
// Distance between lines as a factor of the font size; the same for all fonts, so that a text is equally high in each.
constexpr float lineHeight = 1.3f;
constexpr float capitalHeight = 0.7f;          // height of a capital as a factor of the font size; used to centre texts

// Letters aren't moved to whole pixels, so that the distances between them are even at any size.
PangoContext* context() {
    static PangoContext* instance = [] {
        auto* map = pango_cairo_font_map_new();
        pango_cairo_font_map_set_resolution(PANGO_CAIRO_FONT_MAP(map), 72);
        auto* context = pango_font_map_create_context(map);
        auto* options = cairo_font_options_create();
        cairo_font_options_set_hint_style(options, CAIRO_HINT_STYLE_NONE);
        cairo_font_options_set_hint_metrics(options, CAIRO_HINT_METRICS_OFF);
        pango_cairo_context_set_font_options(context, options);
        cairo_font_options_destroy(options);
        pango_context_set_round_glyph_positions(context, FALSE);
        return context;
    }();
    return instance;
}

// Pango keeps about 13 KB for each size of a font, and never frees this memory by itself. Texts that shrink to fit have thousands of sizes.
class FontSizes {
public:
    void add(int size) { mUsed.insert(size); }
    void freeIfMany() {                        // only call it while no Lines exist, because they need their fonts
        constexpr std::size_t maxSizes = 200;
        if (mUsed.size() < maxSizes) return;
        mUsed.clear();
        pango_fc_font_map_cache_clear(PANGO_FC_FONT_MAP(pango_context_get_font_map(context())));
    }
private:
    std::set<int> mUsed;                       // since the last time that the fonts were freed; in Pango's units
} fontSizes;

int column(Alignment a) { return int(a) % 3; }                 // 0: left, 1: middle, 2: right
int row(Alignment a) { return int(a) / 3; }                    // 0: top, 1: middle, 2: bottom

// Converts a font size to Pango's units. Impossible sizes are limited to 1 to 2000.
double units(float size) { return double(size >= 1 ? std::min(size, 2000.f) : 1.f) * PANGO_SCALE; }

// Forbids line breaks after hyphens, so that "ice-cream" stays on one line.
void keepWordsWhole(const std::string& text, PangoAttrList* attributes) {
    for (auto hyphen = text.find('-'); hyphen != text.npos; hyphen = text.find('-', hyphen + 1)) {
        auto* whole = pango_attr_allow_breaks_new(FALSE);
        whole->start_index = guint(hyphen);
        whole->end_index = guint(hyphen + 2);
        pango_attr_list_insert(attributes, whole);
    }
}

Lines linesOf(const MarkedText& marked, const TextSettings& s, float shrink) {
    Lines lines(pango_layout_new(context()));
    pango_layout_set_text(lines.get(), marked.text.c_str(), int(marked.text.size()));

    FontDescription font(pango_font_description_from_string(s.font.c_str()));
    pango_font_description_set_absolute_size(font.get(), units(s.size * shrink));
    fontSizes.add(pango_font_description_get_size(font.get()));
    pango_layout_set_font_description(lines.get(), font.get());

    Handle<PangoAttrList, pango_attr_list_unref> attributes(pango_attr_list_new());
    for (auto& span : marked.spans) {
        auto add = [&](PangoAttribute* a) {
            a->start_index = guint(span.from);
            a->end_index = guint(span.to);
            pango_attr_list_insert(attributes.get(), a);
        };
        if (span.isBold) add(pango_attr_weight_new(PANGO_WEIGHT_BOLD));
        if (span.isItalic) add(pango_attr_style_new(PANGO_STYLE_ITALIC));
        if (span.size > 0) add(pango_attr_size_new_absolute(int(units(span.size * shrink))));
    }
    keepWordsWhole(marked.text, attributes.get());
    pango_layout_set_attributes(lines.get(), attributes.get());

    constexpr PangoAlignment alignments[] = {PANGO_ALIGN_LEFT, PANGO_ALIGN_CENTER, PANGO_ALIGN_RIGHT};
    pango_layout_set_alignment(lines.get(), alignments[column(s.alignment)]);
    pango_layout_set_wrap(lines.get(), PANGO_WRAP_WORD);
    if (s.wraps && s.room.x > 0) pango_layout_set_width(lines.get(), int(std::ceil(s.room.x * scale)));
    return lines;
}

float sizeOf(PangoFont* font) {
    FontDescription description(pango_font_describe_with_absolute_size(font));
    return float(pango_font_description_get_size(description.get())) / scale;
}

float largestLetters(PangoLayoutLine* line, const TextSettings& s, float shrink) {
    float largest = line->runs ? 0 : s.size * shrink;
    for (auto* run = line->runs; run; run = run->next)
        largest = std::max(largest, sizeOf(static_cast<PangoLayoutRun*>(run->data)->item->analysis.font));
    return largest;
}

Vector2 sizeOf(const Lines& lines, const TextSettings& s, float shrink) {
    PangoRectangle whole;
    pango_layout_get_extents(lines.get(), nullptr, &whole);
    float height = 0;
    for (int i = 0; i < pango_layout_get_line_count(lines.get()); ++i)
        height += largestLetters(pango_layout_get_line_readonly(lines.get(), i), s, shrink);
    return {float(whole.width) / scale, height * lineHeight * s.lineSpacing};
}

// Returns the factor for the size of the letters, at most 1, with which the text fits into the available space. If it doesn't even fit at
// its smallest size, returns the factor for that size. If it may not shrink, returns 1.
float shrinkToFit(const MarkedText& marked, const TextSettings& s) {
    auto fits = [&](float shrink) {
        auto size = sizeOf(linesOf(marked, s, shrink), s, shrink);
        return size.x <= s.room.x + 0.5f && size.y <= s.room.y + 0.5f;
    };
    if (s.smallestSize <= 0 || s.smallestSize >= s.size || s.room.x <= 0 || s.room.y <= 0 || fits(1)) return 1;
    float low = s.smallestSize / s.size, high = 1;
    for (int i = 0; i < 7; ++i) {
        float middle = (low + high) / 2;
        (fits(middle) ? low : high) = middle;
    }
    return low;
}

// Makes the lines of short centred texts about equally long, as in printed comics, so that the last line isn't a single word.
void balance(const Lines& lines, const TextSettings& s) {
    int width = pango_layout_get_width(lines.get()), count = pango_layout_get_line_count(lines.get());
    if (column(s.alignment) != 1 || width < 0 || count < 2 || count > 6) return;
    int low = width / 2, high = width;
    while (high - low > width / 50) {
        int middle = (low + high) / 2;
        pango_layout_set_width(lines.get(), middle);
        PangoRectangle whole;
        pango_layout_get_extents(lines.get(), nullptr, &whole);
        (pango_layout_get_line_count(lines.get()) > count || whole.width > middle ? low : high) = middle;
    }
    pango_layout_set_width(lines.get(), high);
}

// Returns for each byte the index of the character that it belongs to.
std::vector<int> charactersByByte(const std::string& text) {
    std::vector<int> numbers(text.size() + 1);
    int count = -1;
    for (std::size_t i = 0; i < text.size(); ++i) {
        if (!isInsideCharacter(text[i])) ++count;
        numbers[i] = count;
    }
    numbers.back() = count + 1;
    return numbers;
}

// Adds letters that have the same font. `start` is the position of the first one on its line.
void addLetters(TextLayout& to, const PangoLayoutRun& run, Vector2 start, const MarkedText& marked, const std::vector<int>& characters) {
    int font = fontNumber(run.item->analysis.font);
    float size = sizeOf(run.item->analysis.font);
    for (int i = 0; i < run.glyphs->num_glyphs; ++i) {
        auto& g = run.glyphs->glyphs[i];
        auto byte = std::min(std::size_t(run.item->offset + run.glyphs->log_clusters[i]), marked.text.size());
        auto style = marked.styleAt(byte);
        bool isSeen = g.glyph != PANGO_GLYPH_EMPTY && !(g.glyph & PANGO_GLYPH_UNKNOWN_FLAG);
        Vector2 shift{float(g.geometry.x_offset) / scale, -float(g.geometry.y_offset) / scale};
        if (isSeen) to.letters.push_back({font, g.glyph, start + shift, size, characters[byte], style.colour});
        bool isBlank = g.glyph == PANGO_GLYPH_EMPTY || g_unichar_isspace(g_utf8_get_char(marked.text.c_str() + byte));
        if (to.settings.needsCharacterBoxes && !isBlank && !(isSeen && hasOutline(font, g.glyph))) to.isComplete = false;
        float width = float(g.geometry.width) / scale;
        auto stroke = [&](float height) {
            to.strokes.push_back({{start + Vector2{0, height * size}, {width, 0.06f * size}}, characters[byte], style.colour});
        };
        if (style.isUnderlined) stroke(-0.16f);
        if (style.isStruck) stroke(0.22f);
        start.x += width;
    }
}

}

void findFonts() { context(); }

TextLayout::TextLayout(TextSettings given) : settings(std::move(given)) {
    fontSizes.freeIfMany();
    auto& s = settings;
    MarkedText marked;
    if (s.hasMarkup) marked = MarkedText::read(s.text, s.size); else marked.text = s.text;
    float shrink = shrinkToFit(marked, s);
    auto lines = linesOf(marked, s, shrink);
    balance(lines, s);
    size = sizeOf(lines, s, shrink);

    // Pango aligns the lines with each other: within the width that was set, or otherwise within the longest line. The result still has to
    // be aligned within the available space.
    int width = pango_layout_get_width(lines.get());
    float left = (s.room.x - (width < 0 ? size.x : float(width) / scale)) / 2 * float(column(s.alignment));
    float top = s.room.y - (s.room.y - size.y) / 2 * float(row(s.alignment)), baseline = 0;
    auto characters = charactersByByte(marked.text);
    std::vector<TextLayout::CharacterBox> bands;               // lower and upper edge of each line
    PangoLayoutLine* line = nullptr;
    Handle<PangoLayoutIter, pango_layout_iter_free> at(pango_layout_get_iter(lines.get()));
    do {
        if (auto* next = pango_layout_iter_get_line_readonly(at.get()); next != line) {
            line = next;
            float letters = largestLetters(line, s, shrink), height = letters * lineHeight * s.lineSpacing;
            baseline = top - (height + letters * capitalHeight) / 2;
            top -= height;
            bands.push_back({.bottom = top, .top = top + height});
        }
        PangoRectangle run;
        pango_layout_iter_get_run_extents(at.get(), nullptr, &run);
        if (auto* letters = pango_layout_iter_get_run_readonly(at.get()))
            addLetters(*this, *letters, {left + float(run.x) / scale, baseline}, marked, characters);
    } while (pango_layout_iter_next_run(at.get()));

    for (std::size_t byte = 0; s.needsCharacterBoxes && byte <= marked.text.size(); ++byte) {
        if (byte < marked.text.size() && isInsideCharacter(marked.text[byte])) continue;
        PangoRectangle place;
        pango_layout_index_to_pos(lines.get(), int(byte), &place);
        int number = 0;
        pango_layout_index_to_line_x(lines.get(), int(byte), FALSE, &number, nullptr);
        auto& band = bands[std::min(std::size_t(number), bands.size() - 1)];
        characterBoxes.push_back({left + float(place.x) / scale, left + float(place.x + place.width) / scale, band.bottom, band.top});
    }
}

Rectangle TextLayout::bounds() const {
    Vector2 low{characterBoxes.front().start, characterBoxes.front().bottom}, high = low;
    for (auto& p : characterBoxes) {
        low = {std::min({low.x, p.start, p.end}), std::min(low.y, p.bottom)};
        high = {std::max({high.x, p.start, p.end}), std::max(high.y, p.top)};
    }
    return {low, high - low};
}

int TextLayout::characterAt(Vector2 point) const {
    auto distance = [&](const CharacterBox& p) {
        float above = std::max({p.bottom - point.y, point.y - p.top, 0.f});
        // Compares the distance to the line first, and then the distance to the place on the line.
        return std::pair(above, std::abs(p.start - point.x));
    };
    return int(std::ranges::min_element(characterBoxes, {}, distance) - characterBoxes.begin());
}

std::pair<int, int> TextLayout::lineAt(int character) const {
    int first = character, last = character;
    auto isSame = [&](int other) { return characterBoxes[std::size_t(other)].top == characterBoxes[std::size_t(character)].top; };
    while (first > 0 && isSame(first - 1)) --first;
    while (last + 1 < int(characterBoxes.size()) && isSame(last + 1)) ++last;
    return {first, last};
}

std::string validText(const std::string& text) {
    Handle<char, g_free> valid(g_utf8_make_valid(text.c_str(), gssize(text.size())));
    return valid.get();
}

std::vector<CaretStop> caretStopsIn(const std::string& text) {
    std::vector<PangoLogAttr> found(countCharacters(text) + 1);
    pango_get_log_attrs(text.c_str(), int(text.size()), -1, pango_language_get_default(), found.data(), int(found.size()));
    std::vector<CaretStop> stops;
    for (auto& each : found) stops.push_back({bool(each.is_cursor_position), bool(each.is_word_start), bool(each.is_word_end)});
    return stops;
}

}
