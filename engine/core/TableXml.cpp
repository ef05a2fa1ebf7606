#include "engine/core/TableXml.h"
#include "engine/core/RecordXml.h"
#include <algorithm>
#include <pugixml.hpp>
#include <sstream>
#include <unordered_map>

namespace engine {

// Removes declarations of namespaces that aren't used.
static bool tidy(pugi::xml_node node) {
    bool isUsed = false;
    for (auto child : node.children()) isUsed |= tidy(child);
    for (auto a : node.attributes()) isUsed |= std::string_view(a.name()).starts_with("xsi:");
    node.remove_attribute("xmlns:xsd");
    if (!isUsed) node.remove_attribute("xmlns:xsi");
    return isUsed;
}

// Returns the comments at the start of a text, with the XML declaration above them.
static std::string_view headerOf(std::string_view text) {
    std::size_t end = 0;
    for (auto at = text.find_first_not_of(" \t\n"); at != text.npos; at = text.find_first_not_of(" \t\n", end)) {
        bool isDeclaration = text.substr(at).starts_with("<?");
        if (!isDeclaration && !text.substr(at).starts_with("<!--")) break;
        auto last = text.find(isDeclaration ? "?>" : "-->", at);
        if (last == text.npos) return {};
        end = last + (isDeclaration ? 2 : 3);
    }
    return text.substr(0, end);
}

// Returns the start of a row, up to the end of its key.
static std::string keyOf(std::string_view row) { return std::string(row.substr(0, std::min(row.find("</key>"), row.size()))); }

// Returns the comments between the rows of a table. The map's key is the start of the row that follows the comment, or "" after the last
// row.
static std::unordered_map<std::string, std::string> commentsByRow(std::string_view old) {
    std::unordered_map<std::string, std::string> all;
    std::string between;
    auto text = old.substr(headerOf(old).size());
    for (std::size_t at = text.find('\n', text.find_first_not_of('\n')); at < text.size();) {
        auto end = std::min(text.find('\n', at + 1), text.size());
        auto line = text.substr(at + 1, end - at - 1);
        auto first = line.find_first_not_of(" \t");
        auto row = first == line.npos ? std::string_view() : line.substr(first);
        if (row.starts_with("<item") || row.starts_with("</")) {
            auto comment = headerOf(between);
            bool isOnlyComment = between.find_first_not_of(" \t\n", comment.size()) == between.npos;  // false: some lines belong to a row
            if (!between.empty() && isOnlyComment) all[row.starts_with("</") ? "" : keyOf(row)] = between;
            between.clear();
        } else {
            between += std::string(line) + '\n';
        }
        at = end;
    }
    return all;
}

std::string tableXml(const Type& map, const void* rows, std::string_view old) {
    pugi::xml_document document;
    document.load_string(toXml(map, rows, "").c_str(), pugi::parse_default | pugi::parse_ws_pcdata_single);
    auto table = document.document_element();
    auto between = commentsByRow(old);
    std::ostringstream text;
    if (auto above = headerOf(old); !above.empty()) text << above << '\n';
    text << '<' << table.name() << (table.first_child() ? ">\n" : "/>\n");
    for (auto row : table.children()) {
        tidy(row);
        std::ostringstream line;
        row.print(line, "", pugi::format_raw);
        text << between[keyOf(line.str())] << "  " << line.str() << '\n';
    }
    if (table.first_child()) text << between[""] << "</" << table.name() << ">\n";
    return text.str();
}

}
