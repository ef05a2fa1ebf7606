// Finds the mistake in a text that isn't valid XML, and the position at which it can be corrected. lineAt() returns the line of a position.
// Includes nothing else of the engine, because the programs in generators/ use this file, too.
#pragma once
#include <algorithm>
#include <pugixml.hpp>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace engine {

struct XmlFault { std::ptrdiff_t offset; std::string what; };

// Returns the number of the line at this position in a text, for error messages.
inline std::string lineAt(std::string_view text, std::ptrdiff_t offset) {
    auto end = text.begin() + std::clamp<std::ptrdiff_t>(offset, 0, std::ptrdiff_t(text.size()));
    return std::to_string(1 + std::count(text.begin(), end, '\n'));
}

// Finds the element that isn't closed. The parser itself only notices this later, often at the end of the file.
inline XmlFault unclosedIn(std::string_view text, XmlFault fallback) {
    std::vector<std::pair<std::string, std::size_t>> open;     // names of the open elements, and the offsets where they begin
    constexpr std::pair<std::string_view, std::string_view> skipped[] = {{"<!--", "-->"}, {"<![CDATA[", "]]>"}, {"<?", "?>"}};
    for (auto at = text.find('<'); at != text.npos; at = text.find('<', at + 1)) {
        auto skip = std::ranges::find_if(skipped, [&](auto& each) { return text.substr(at).starts_with(each.first); });
        if (skip != std::end(skipped)) {
            at = text.find(skip->second, at);
            if (at == text.npos) return fallback;
            continue;
        }
        bool isEnd = text.substr(at).starts_with("</");
        auto nameStart = at + (isEnd ? 2 : 1);
        std::string name(text.substr(nameStart, text.find_first_of(" \t\r\n/>", nameStart) - nameStart));
        if (isEnd && !open.empty() && open.back().first != name)
            return {std::ptrdiff_t(open.back().second), "<" + open.back().first + "> has no end tag before </" + name + ">"};
        if (isEnd && !open.empty()) open.pop_back();
        char quote = 0;
        auto end = at;
        for (; end < text.size() && (quote || text[end] != '>'); ++end)
            if (quote ? text[end] == quote : text[end] == '"' || text[end] == '\'') quote = quote ? 0 : text[end];
        if (!isEnd && text[end - 1] != '/') open.emplace_back(name, at);
        at = end;
    }
    if (open.empty()) return fallback;
    return {std::ptrdiff_t(open.back().second), "<" + open.back().first + "> has no end tag"};
}

inline XmlFault faultIn(std::string_view text, const pugi::xml_parse_result& result) {
    XmlFault fault{result.offset, result.description()};
    if (result.status == pugi::status_bad_attribute || result.status == pugi::status_bad_start_element)
        fault.what += ". Is a quotation mark missing, or is there one inside the text? Write that one as &quot;";
    return result.status == pugi::status_end_element_mismatch ? unclosedIn(text, fault) : fault;
}

}
