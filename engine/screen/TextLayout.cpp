#include "engine/screen/TextLayout.h"
#include "engine/screen/Glyphs.h"
#include "engine/screen/Markup.h"
#include <algorithm>
#include <cmath>
#include <memory>
#include <pango/pangocairo.h>

namespace engine {
namespace {

template<class T, auto End> using Handle = std::unique_ptr<T, decltype([](T* t) { End(t); })>;
using Lines = Handle<PangoLayout, g_object_unref>;
using FontDescription = Handle<PangoFontDescription, pango_font_description_free>;

constexpr float scale = PANGO_SCALE;

// Letters are not moved to whole pixels: their distances stay even at any size.
PangoContext* context() {
    static PangoContext* made = [] {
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
    return made;
}

int column(Alignment a) { return int(a) % 3; }                 // left, middle, right
int row(Alignment a) { return int(a) / 3; }                    // top, middle, bottom

Lines linesOf(const MarkedText& marked, const TextSettings& s, float shrink) {
    Lines lines(pango_layout_new(context()));
    pango_layout_set_text(lines.get(), marked.text.c_str(), int(marked.text.size()));

    FontDescription font(pango_font_description_new());
    pango_font_description_set_family(font.get(), s.font.c_str());
    pango_font_description_set_absolute_size(font.get(), double(std::max(s.size * shrink, 1.f) * scale));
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
        if (span.size > 0) add(pango_attr_size_new_absolute(int(std::max(span.size * shrink, 1.f) * scale)));
    }
    pango_layout_set_attributes(lines.get(), attributes.get());

    constexpr PangoAlignment alignments[] = {PANGO_ALIGN_LEFT, PANGO_ALIGN_CENTER, PANGO_ALIGN_RIGHT};
    pango_layout_set_alignment(lines.get(), alignments[column(s.alignment)]);
    if (s.lineSpacing != 1) pango_layout_set_line_spacing(lines.get(), s.lineSpacing);
    pango_layout_set_wrap(lines.get(), PANGO_WRAP_WORD);
    if (s.wraps && s.room.x > 0) pango_layout_set_width(lines.get(), int(std::ceil(s.room.x * scale)));
    return lines;
}

Vector2 sizeOf(const Lines& lines) {
    PangoRectangle whole;
    pango_layout_get_extents(lines.get(), nullptr, &whole);
    return {float(whole.width) / scale, float(whole.height) / scale};
}

// The largest size, not over the wanted one, at which all of the text has room.
Lines fitted(const MarkedText& marked, const TextSettings& s) {
    auto lines = linesOf(marked, s, 1);
    auto fits = [&] {
        auto size = sizeOf(lines);
        return size.x <= s.room.x + 0.5f && size.y <= s.room.y + 0.5f;
    };
    if (s.smallestSize <= 0 || s.smallestSize >= s.size || s.room.x <= 0 || s.room.y <= 0 || fits()) return lines;
    float low = s.smallestSize / s.size, high = 1;
    for (int i = 0; i < 7; ++i) {
        float middle = (low + high) / 2;
        lines = linesOf(marked, s, middle);
        (fits() ? low : high) = middle;
    }
    return linesOf(marked, s, low);
}

float sizeOf(PangoFont* font) {
    FontDescription description(pango_font_describe_with_absolute_size(font));
    return float(pango_font_description_get_size(description.get())) / scale;
}

}

TextLayout::TextLayout(TextSettings given) : settings(std::move(given)) {
    auto& s = settings;
    MarkedText marked;
    if (s.hasMarkup) marked = MarkedText::read(s.text, s.size); else marked.text = s.text;
    auto lines = fitted(marked, s);
    size = sizeOf(lines);

    // Without a width, Pango puts the first line's start at 0 and aligns the others with the longest.
    float left = pango_layout_get_width(lines.get()) < 0 ? (s.room.x - size.x) / 2 * float(column(s.alignment)) : 0;
    float top = s.room.y - (s.room.y - size.y) / 2 * float(row(s.alignment));

    std::vector<int> characters(marked.text.size() + 1);       // by byte
    for (std::size_t i = 0, count = 0; i < marked.text.size(); ++i) {
        if (i && (marked.text[i] & 0xc0) != 0x80) ++count;
        characters[i] = int(count);
    }

    Handle<PangoLayoutIter, pango_layout_iter_free> at(pango_layout_get_iter(lines.get()));
    do {
        auto* run = pango_layout_iter_get_run_readonly(at.get());
        if (!run) continue;
        PangoRectangle place;
        pango_layout_iter_get_run_extents(at.get(), nullptr, &place);
        float x = left + float(place.x) / scale, line = top - float(pango_layout_iter_get_baseline(at.get())) / scale;
        int font = fontNumber(run->item->analysis.font);
        float size = sizeOf(run->item->analysis.font);
        for (int i = 0; i < run->glyphs->num_glyphs; ++i) {
            auto& g = run->glyphs->glyphs[i];
            float width = float(g.geometry.width) / scale;
            std::size_t byte = std::size_t(run->item->offset + run->glyphs->log_clusters[i]);
            int character = characters[std::min(byte, marked.text.size())];
            std::optional<Colour> colour;
            bool isUnderlined = false, isStruck = false;
            for (auto& span : marked.spans) {
                if (byte < span.from || byte >= span.to) continue;
                if (span.colour) colour = span.colour;
                isUnderlined |= span.isUnderlined;
                isStruck |= span.isStruck;
            }
            Vector2 start{x + float(g.geometry.x_offset) / scale, line - float(g.geometry.y_offset) / scale};
            if (g.glyph != PANGO_GLYPH_EMPTY && !(g.glyph & PANGO_GLYPH_UNKNOWN_FLAG)) letters.push_back({font, g.glyph, start, size, character, colour});
            if (isUnderlined) strokes.push_back({{{x, line - size * 0.16f}, {width, size * 0.06f}}, character, colour});
            if (isStruck) strokes.push_back({{{x, line + size * 0.22f}, {width, size * 0.06f}}, character, colour});
            x += width;
        }
    } while (pango_layout_iter_next_run(at.get()));
}

}
