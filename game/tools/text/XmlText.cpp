#include "game/tools/text/XmlText.h"
#include "engine/core/Parts.h"
#include "engine/core/XmlFault.h"
#include <algorithm>
#include <cctype>
#include <sstream>
#include <stdexcept>
#include <string_view>

namespace {

// pugixml forgets the blanks between the settings of an element. So while a document is open, line breaks and other unusual blanks are
// settings, too. They have this name.
constexpr std::string_view blanksName = "_";

std::string withMarkedBlanks(const std::string& text) {
    std::string marked;
    char quote = 0;
    bool isInTag = false;                      // true in start tags
    for (std::size_t i = 0; i < text.size(); ++i) {
        if (!isInTag && text.compare(i, 4, "<!--") == 0) {
            auto end = std::min(text.find("-->", i), text.size() - 1);
            marked.append(text, i, end - i);
            i = end;
        }
        char c = text[i];
        auto end = isInTag && !quote ? std::min(text.find_first_not_of(" \t\r\n", i), text.size()) : i;
        if (end > i) {
            auto blanks = text.substr(i, end - i);
            bool isUsual = blanks == " " && text[end] != '/' && text[end] != '>';
            marked += isUsual ? blanks : " _=\"" + blanks + "\" ";
            i = end - 1;
            continue;
        }
        if (quote) quote = c == quote ? 0 : quote;
        else if (isInTag && (c == '"' || c == '\'')) quote = c;
        else if (c == '<' || c == '>') isInTag = c == '<' && std::isalpha(static_cast<unsigned char>(text[i + 1]));
        marked += c;
    }
    return marked;
}

void write(pugi::xml_node node, std::string& text) {
    if (node.type() == pugi::node_pcdata) {
        text += node.value();
        return;
    }
    if (node.type() != pugi::node_element && node.type() != pugi::node_document) {
        std::ostringstream out;
        node.print(out, "", pugi::format_raw | pugi::format_no_escapes);
        text += out.str();
        return;
    }
    bool isElement = node.type() == pugi::node_element, isEmpty = !node.first_child();
    std::string name = node.name(), blanks;
    if (isElement) text += "<" + name;
    for (auto a : node.attributes()) {
        if (a.name() == blanksName) {
            blanks = a.value();
            continue;
        }
        char quote = std::string_view(a.value()).find('"') == std::string_view::npos ? '"' : '\'';
        text += (blanks.empty() ? " " : std::exchange(blanks, "")) + a.name() + "=" + quote + a.value() + quote;
    }
    text += blanks;
    if (isElement) text += isEmpty ? "/>" : ">";
    for (auto child : node.children()) write(child, text);
    if (isElement && !isEmpty) text += "</" + name + ">";
}

// Characters, and how XML writes them. When a text is written, "&" must be replaced first, because the others contain an "&". The last two
// are only understood when reading.
constexpr std::pair<std::string_view, std::string_view> escapes[] = {
    {"&", "&amp;"}, {"<", "&lt;"}, {"\"", "&quot;"}, {">", "&gt;"}, {"'", "&apos;"}};
constexpr std::size_t neededEscapes = 3;

void replaceAll(std::string& text, std::string_view what, std::string_view by) {
    for (std::size_t at = 0; (at = text.find(what, at)) != text.npos; at += by.size()) text.replace(at, what.size(), by);
}

pugi::xml_node firstElement(pugi::xml_node parent) {
    return parent.find_child([](pugi::xml_node child) { return child.type() == pugi::node_element; });
}

std::string blanksBefore(pugi::xml_node element) {
    auto before = element.previous_sibling();
    std::string_view text = before.type() == pugi::node_pcdata ? before.value() : "\n";
    return std::string(text.substr(text.find_last_not_of(" \t\r\n") + 1));
}

std::string indentOf(pugi::xml_node element) {                 // a line break, and the blanks before the element
    auto blanks = blanksBefore(element);
    return blanks.substr(std::min(blanks.rfind('\n'), blanks.size()));
}

}

pugi::xml_document readXml(const std::string& text) {
    pugi::xml_document document;
    auto marked = withMarkedBlanks(text);
    constexpr auto asWritten = (pugi::parse_full | pugi::parse_fragment | pugi::parse_ws_pcdata)
        & ~(pugi::parse_escapes | pugi::parse_eol | pugi::parse_wconv_attribute);
    auto result = document.load_buffer(marked.data(), marked.size(), asWritten);
    if (!result) throw std::runtime_error(engine::faultIn(marked, result).what);
    return document;
}

std::string toText(pugi::xml_node node) {
    std::string text;
    write(node, text);
    return text;
}

std::string settingIn(pugi::xml_node element, const std::string& name) {
    std::string value = element.attribute(name.c_str()).value();
    for (auto escape = std::rbegin(escapes); escape != std::rend(escapes); ++escape) replaceAll(value, escape->second, escape->first);
    return value;
}

void setSetting(pugi::xml_node element, const std::string& name, const std::string& value, const std::string& after) {
    auto setting = element.attribute(name.c_str());
    if (setting && settingIn(element, name) == value && !value.empty()) return;
    if (value.empty()) {
        if (auto blanks = setting.previous_attribute(); blanks.name() == blanksName && !setting.next_attribute())
            element.remove_attribute(blanks);
        return void(element.remove_attribute(setting));
    }
    auto escaped = value;
    for (std::size_t i = 0; i < neededEscapes; ++i) replaceAll(escaped, escapes[i].first, escapes[i].second);
    auto previous = element.attribute(after.c_str());
    if (!setting) setting = previous ? element.insert_attribute_after(name.c_str(), previous) : element.append_attribute(name.c_str());
    setting.set_value(escaped.c_str());
}

void toggleInList(pugi::xml_node element, const std::string& setting, const std::string& id) {
    auto all = engine::split(settingIn(element, setting), ',');
    if (!std::erase(all, id)) all.push_back(id);
    setSetting(element, setting, engine::listed(all));
}

pugi::xml_node addElement(pugi::xml_node parent, pugi::xml_node what, pugi::xml_node previous) {
    auto sibling = previous ? previous : firstElement(parent);
    auto blanks = sibling ? blanksBefore(sibling) : indentOf(parent) + "  ";
    if (!parent.first_child()) parent.append_child(pugi::node_pcdata).set_value(indentOf(parent).c_str());
    auto added = previous ? parent.insert_copy_after(what, previous) : parent.prepend_copy(what);
    parent.insert_child_before(pugi::node_pcdata, added).set_value(blanks.c_str());
    return added;
}

pugi::xml_node addElement(pugi::xml_node parent, const std::string& kind, pugi::xml_node previous) {
    pugi::xml_document file;
    return addElement(parent, file.append_child(kind.c_str()), previous);
}

void removeElement(pugi::xml_node element) {
    auto parent = element.parent();
    auto before = element.previous_sibling();
    if (before.type() == pugi::node_pcdata) {
        std::string text = before.value();
        before.set_value(text.substr(0, text.size() - blanksBefore(element).size()).c_str());
    }
    parent.remove_child(element);
    auto isContent = [](pugi::xml_node child) { return child.type() != pugi::node_pcdata; };
    if (!parent.find_child(isContent)) parent.remove_children();  // "<panel></panel>" becomes "<panel/>", but comments stay
}

pugi::xml_node previousElement(pugi::xml_node element) {
    do element = element.previous_sibling();
    while (element && element.type() != pugi::node_element);
    return element;
}

pugi::xml_node lastElement(pugi::xml_node parent) {
    auto last = parent.last_child();
    return !last || last.type() == pugi::node_element ? last : previousElement(last);
}
