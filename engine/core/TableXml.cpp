#include "engine/core/TableXml.h"
#include "engine/core/RecordXml.h"
#include <pugixml.hpp>
#include <sstream>

namespace engine {

// Name spaces are only declared where something in them stands.
static bool tidy(pugi::xml_node node) {
    bool isUsed = false;
    for (auto child : node.children()) isUsed |= tidy(child);
    for (auto a : node.attributes()) isUsed |= std::string_view(a.name()).starts_with("xsi:");
    node.remove_attribute("xmlns:xsd");
    if (!isUsed) node.remove_attribute("xmlns:xsi");
    return isUsed;
}

// Comments, and a declaration above them.
static std::string_view comment(std::string_view text) {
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

std::string tableXml(const Type& map, const void* rows, std::string_view old) {
    pugi::xml_document document;
    document.load_string(toXml(map, rows, "").c_str(), pugi::parse_default | pugi::parse_ws_pcdata_single);
    auto table = document.document_element();
    std::ostringstream text;
    if (auto above = comment(old); !above.empty()) text << above << '\n';
    text << '<' << table.name() << (table.first_child() ? ">\n" : "/>\n");
    for (auto row : table.children()) {
        tidy(row);
        text << "  ";
        row.print(text, "", pugi::format_raw);
        text << '\n';
    }
    if (table.first_child()) text << "</" << table.name() << ">\n";
    return text.str();
}

}
