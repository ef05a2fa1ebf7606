#include "engine/screen/Markup.h"
#include "engine/core/Vector.h"
#include <algorithm>
#include <charconv>

namespace engine {
namespace {

struct Markup { std::string_view name, value; bool isEnd = false; };

std::string_view unquoted(std::string_view s) {
    if (s.size() >= 2 && (s.front() == '"' || s.front() == '\'') && s.back() == s.front()) return s.substr(1, s.size() - 2);
    return s;
}

// Splits the text of a tag into its parts. Examples: "color=#ff0000", "size='50'", "/b".
Markup tagOf(std::string_view inside) {
    Markup tag;
    if (inside.starts_with('/')) {
        tag.isEnd = true;
        inside.remove_prefix(1);
    }
    auto equals = std::min(inside.find('='), inside.size());
    tag.name = inside.substr(0, equals);
    if (equals < inside.size()) tag.value = unquoted(inside.substr(equals + 1));
    return tag;
}

bool readSize(std::string_view text, float parentSize, float& size) {
    auto read = std::from_chars(text.data(), text.data() + text.size(), size);
    if (read.ec != std::errc{} || size <= 0) return false;
    std::string_view rest(read.ptr, std::size_t(text.data() + text.size() - read.ptr));
    if (rest == "%") size *= parentSize / 100;
    else if (!rest.empty()) return false;
    size = std::min(size, 1000.f);
    return true;
}

bool applyTag(const Markup& tag, float size, MarkedText::Span& span) {
    if (tag.name == "color") {
        Colour colour;
        if (!type_of<Colour>().parse(&colour, tag.value)) return false;
        span.colour = colour;
        return true;
    }
    if (tag.name == "size") return readSize(tag.value, size, span.size);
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
    struct Open { std::string_view name; std::size_t span; };
    std::vector<Open> openTags;
    while (!text.empty()) {
        auto tagStart = std::min(text.find('<'), text.size());
        marked.text += text.substr(0, tagStart);
        text.remove_prefix(tagStart);
        if (text.empty()) break;

        auto end = text.find('>');
        auto tag = end == text.npos ? Markup{} : tagOf(text.substr(1, end - 1));
        Span span{.from = marked.text.size()};
        bool isTag = false;
        if (tag.isEnd) {
            auto last = std::find_if(openTags.rbegin(), openTags.rend(), [&](auto& o) { return o.name == tag.name; });
            if ((isTag = last != openTags.rend())) {
                marked.spans[last->span].to = marked.text.size();
                openTags.erase(std::next(last).base());
            }
        } else if ((isTag = applyTag(tag, size, span))) {
            openTags.push_back({tag.name, marked.spans.size()});
            marked.spans.push_back(span);
        }
        if (!isTag) marked.text += text.front();
        text.remove_prefix(isTag ? end + 1 : 1);
    }
    for (auto& o : openTags) marked.spans[o.span].to = marked.text.size();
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
