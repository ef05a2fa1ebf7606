#include "engine/screen/Markup.h"
#include "engine/core/Vector.h"
#include <algorithm>
#include <charconv>

namespace engine {
namespace {

struct MarkupTag { std::string_view name, value; bool isClosing = false; };

std::string_view unquoted(std::string_view s) {
    if (s.size() >= 2 && (s.front() == '"' || s.front() == '\'') && s.back() == s.front()) return s.substr(1, s.size() - 2);
    return s;
}

// Splits the text between < and > into its parts. Examples: "color=#ff0000", "size='50'", "/b".
MarkupTag tagOf(std::string_view inside) {
    MarkupTag tag;
    if (inside.starts_with('/')) {
        tag.isClosing = true;
        inside.remove_prefix(1);
    }
    auto equals = std::min(inside.find('='), inside.size());
    tag.name = inside.substr(0, equals);
    if (equals < inside.size()) tag.value = unquoted(inside.substr(equals + 1));
    return tag;
}

// Reads a size such as "50" or "120%". Returns false if it is invalid.
bool readSize(std::string_view text, float labelSize, float& size) {
    auto read = std::from_chars(text.data(), text.data() + text.size(), size);
    if (read.ec != std::errc{} || size <= 0) return false;
    std::string_view rest(read.ptr, std::size_t(text.data() + text.size() - read.ptr));
    if (rest == "%") size *= labelSize / 100;
    else if (!rest.empty()) return false;
    size = std::min(size, 1000.f);
    return true;
}

// Sets the style that an opening tag asks for. Returns false if the tag is unknown or its value is invalid.
bool applyTag(const MarkupTag& tag, float labelSize, MarkedText::Span& span) {
    if (tag.name == "color") {
        Colour colour;
        if (!type_of<Colour>().parse(&colour, tag.value)) return false;
        span.colour = colour;
        return true;
    }
    if (tag.name == "size") return readSize(tag.value, labelSize, span.size);
    if (!tag.value.empty()) return false;
    if (tag.name == "b") return span.isBold = true;
    if (tag.name == "i") return span.isItalic = true;
    if (tag.name == "u") return span.isUnderlined = true;
    if (tag.name == "s") return span.isStruck = true;
    return false;
}

}

MarkedText MarkedText::read(std::string_view text, float size) {
    MarkedText marked;
    struct OpenTag { std::string_view name; std::size_t span; };               // span: index in marked.spans
    std::vector<OpenTag> openTags;
    auto open = [&](const MarkupTag& tag) {    // begins a span; returns false if the tag is unknown or invalid
        Span span{.from = marked.text.size()};
        if (!applyTag(tag, size, span)) return false;
        openTags.push_back({tag.name, marked.spans.size()});
        marked.spans.push_back(span);
        return true;
    };
    auto close = [&](const MarkupTag& tag) {   // ends the last open span with this name; returns false if there is none
        auto last = std::find_if(openTags.rbegin(), openTags.rend(), [&](auto& o) { return o.name == tag.name; });
        if (last == openTags.rend()) return false;
        marked.spans[last->span].to = marked.text.size();
        openTags.erase(std::next(last).base());
        return true;
    };
    while (!text.empty()) {
        auto tagStart = std::min(text.find('<'), text.size());
        marked.text += text.substr(0, tagStart);
        text.remove_prefix(tagStart);
        if (text.empty()) break;

        auto tagEnd = text.find('>');
        auto tag = tagEnd == text.npos ? MarkupTag{} : tagOf(text.substr(1, tagEnd - 1));
        if (tag.isClosing ? close(tag) : open(tag)) {
            text.remove_prefix(tagEnd + 1);
        } else {                               // not a tag: the < is a part of the text
            marked.text += '<';
            text.remove_prefix(1);
        }
    }
    for (auto& o : openTags) marked.spans[o.span].to = marked.text.size();     // tags that are never closed apply up to the end of the text
    return marked;
}

MarkedText::Span MarkedText::styleAt(std::size_t byte) const {
    Span style;
    for (auto& s : spans) {
        if (byte < s.from || byte >= s.to) continue;
        style.isBold |= s.isBold;
        style.isItalic |= s.isItalic;
        style.isUnderlined |= s.isUnderlined;
        style.isStruck |= s.isStruck;
        if (s.colour) style.colour = s.colour;
        if (s.size > 0) style.size = s.size;
    }
    return style;
}

}
