// Reading and writing resources, for the tools that make some from others.
#pragma once
#include "tools/PictureNumber.h"
#include <algorithm>
#include <array>
#include <cctype>
#include <filesystem>
#include <fstream>
#include <initializer_list>
#include <pugixml.hpp>
#include <sstream>
#include <stdexcept>
#include <string>
#include <vector>

inline pugi::xml_document read(const std::filesystem::path& file) {
    pugi::xml_document document;
    if (auto result = document.load_file(file.c_str()); !result) throw std::runtime_error(file.string() + ": " + result.description());
    return document;
}

inline void write(const std::filesystem::path& file, const pugi::xml_document& what) {
    std::filesystem::create_directories(file.parent_path());
    if (!what.save_file(file.c_str(), " ", pugi::format_indent | pugi::format_no_declaration)) throw std::runtime_error("can't write " + file.string());
}

inline std::string text(pugi::xml_node node, const char* name, const std::string& otherwise = "") {
    auto a = node.attribute(name);
    return a ? a.value() : otherwise;
}

template<std::size_t N> std::array<double, N> numbers(const std::string& words) {
    std::array<double, N> all{};
    std::istringstream in(words);
    for (auto& n : all) in >> n;
    return all;
}

template<class... N> std::string words(N... n) {
    std::ostringstream out;
    ((out << n << ' '), ...);
    return out.str().substr(0, out.str().size() - 1);
}

inline void numberPictures(pugi::xml_node panels, const std::string& comic) {              // those that have no number yet
    int place = 0;
    for (auto panel : panels.children()) if (++place; !panel.attribute("Picture")) panel.append_attribute("Picture").set_value(pictureNumber(comic, place));
}

// Does something with an element of a file that people write; what goes wrong there is told with its line, as a compiler does.
template<class Work> void withPlace(const std::filesystem::path& file, pugi::xml_node element, const Work& work) {
    try {
        work(element);
    } catch (std::exception& e) {
        std::ifstream in(file, std::ios::binary);
        std::string before(std::size_t(std::max<std::ptrdiff_t>(element.offset_debug(), 0)), ' ');
        in.read(before.data(), std::streamsize(before.size()));
        throw std::runtime_error(file.string() + ":" + std::to_string(1 + std::count(before.begin(), before.end(), '\n')) + ": " + text(element, "name", text(element, "id", element.name())) + ": " + e.what());
    }
}

// "Grab; Ask" by ';': Grab, Ask
inline std::vector<std::string> split(const std::string& text, char by) {
    std::vector<std::string> parts;
    std::istringstream in(text);
    for (std::string part; std::getline(in, part, by);) {
        auto first = part.find_first_not_of(' ');
        if (first != part.npos) parts.push_back(part.substr(first, part.find_last_not_of(' ') - first + 1));
    }
    return parts;
}

// An element with its settings; those without a value are left out.
inline pugi::xml_node add(pugi::xml_node to, const char* kind, std::initializer_list<std::pair<const char*, std::string>> settings = {}) {
    auto made = to.append_child(kind);
    for (auto& [name, value] : settings) if (!value.empty()) made.append_attribute(name).set_value(value.c_str());
    return made;
}
