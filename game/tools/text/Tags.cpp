#include "game/tools/text/Tags.h"
#include <algorithm>
#include <span>
#include <stdexcept>
#include <string_view>

namespace {

constexpr auto npos = std::string::npos;
constexpr std::string_view blanks = " \t\r\n";

// `begin` is the offset of the blanks before the name, `value` the offset behind the opening quote, `end` the offset behind the closing
// quote.
struct Setting { std::string name; std::size_t begin, value, end; };

std::vector<Setting> settingsOf(const std::string& tag) {
    std::vector<Setting> all;
    for (std::size_t at = tag.find_first_of(blanks); at != npos;) {
        auto name = tag.find_first_not_of(blanks, at), equals = tag.find('=', at);
        if (name == npos || equals == npos) break;
        auto quote = tag.find_first_of("\"'", equals);
        if (quote == npos) break;              // ends here, because the setting's value has no quotes
        auto end = tag.find(tag[quote], quote + 1);
        all.push_back({tag.substr(name, tag.find_last_not_of(blanks, equals - 1) + 1 - name), at, quote + 1, end + 1});
        at = end + 1;
    }
    return all;
}

// Characters, and how XML writes them. When a text is written, "&" must be replaced first, because the other replacements contain an "&".
const std::pair<const char*, const char*> escapes[] = {{"&", "&amp;"}, {"<", "&lt;"}, {"\"", "&quot;"}, {">", "&gt;"}, {"'", "&apos;"}};
// Only so many of these characters are replaced in written texts; the last two replacements are only understood when reading.
constexpr std::size_t neededEscapes = 3;

std::string unescaped(std::string value) {
    for (auto each = std::rbegin(escapes); each != std::rend(escapes); ++each)
        for (std::size_t at = 0; (at = value.find(each->second, at)) != npos; ++at)
            value.replace(at, std::string_view(each->second).size(), each->first);
    return value;
}

}

std::size_t endOfTag(const std::string& text, std::size_t at) {
    for (char quote = 0; at < text.size(); ++at) {
        char c = text[at];
        if (quote) quote = c == quote ? 0 : quote;
        else if (c == '"' || c == '\'') quote = c;
        else if (c == '>') return at + 1;
    }
    throw std::runtime_error("a tag has no end");
}

std::optional<XmlTag> nextTag(const std::string& text, std::size_t from) {
    while ((from = text.find('<', from)) != npos && text.compare(from, 4, "<!--") == 0) from = text.find("-->", from);
    if (from == npos) return std::nullopt;
    auto end = endOfTag(text, from);
    return XmlTag{text.substr(from + 1, text.find_first_of(" \t\r\n/>", from + 2) - from - 1), from, end};
}

std::optional<XmlTag> findTag(const std::string& text, const std::string& name, std::size_t from, std::size_t to) {
    for (auto tag = nextTag(text, from); tag && tag->begin < to; tag = nextTag(text, tag->end)) if (tag->name == name) return tag;
    return std::nullopt;
}

std::size_t endOfElement(const std::string& text, const XmlTag& startTag) {
    int depth = 0;
    for (std::optional<XmlTag> tag = startTag; tag; tag = nextTag(text, tag->end)) {
        if (tag->name.starts_with('/')) --depth;
        else if (text[tag->end - 2] != '/') ++depth;
        if (depth == 0) return tag->end;
    }
    throw std::runtime_error("<" + startTag.name + "> has no end");
}

std::vector<XmlTag> childrenOf(const std::string& text, const XmlTag& startTag) {
    std::vector<XmlTag> children;
    if (text[startTag.end - 2] == '/') return children;
    for (auto tag = nextTag(text, startTag.end); tag && !tag->name.starts_with('/'); tag = nextTag(text, children.back().end))
        children.push_back({tag->name, tag->begin, endOfElement(text, *tag)});
    return children;
}

std::string escaped(std::string value) {
    for (auto& [letter, as] : std::span(escapes).first(neededEscapes))
        for (std::size_t at = 0; (at = value.find(letter, at)) != npos; at += std::string_view(as).size()) value.replace(at, 1, as);
    return value;
}

std::string settingIn(const std::string& tag, const std::string& name) {
    for (auto& each : settingsOf(tag)) if (each.name == name) return unescaped(tag.substr(each.value, each.end - 1 - each.value));
    return "";
}

void setSetting(std::string& tag, const std::string& name, const std::string& value, const std::string& after) {
    auto all = settingsOf(tag);
    auto findSetting = [&](const std::string& wanted) { return std::ranges::find(all, wanted, &Setting::name); };
    if (auto old = findSetting(name); old != all.end()) {
        if (value.empty()) tag.erase(old->begin, old->end - old->begin);
        else tag.replace(old->value, old->end - 1 - old->value, escaped(value));
    } else if (!value.empty()) {
        auto before = findSetting(after);
        auto offset = before != all.end() ? before->end : tag.find_first_of(" \t\r\n/>", 2);
        tag.insert(offset, " " + name + "=\"" + escaped(value) + "\"");
    }
}
