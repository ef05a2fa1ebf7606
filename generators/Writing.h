// Reading and writing resources, for the tools that make some from others.
#pragma once
#include "generators/PictureNumber.h"
#include <algorithm>
#include <array>
#include <cctype>
#include <filesystem>
#include <fstream>
#include <initializer_list>
#include <map>
#include <pugixml.hpp>
#include <set>
#include <sstream>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

struct Misplaced : std::runtime_error { using runtime_error::runtime_error; };             // it says where

// A mistake in what people write is told with its line, as a compiler does.
[[noreturn]] inline void failAt(const std::string& file, const std::string& text, std::ptrdiff_t offset, const std::string& what) {
    auto end = text.begin() + std::clamp<std::ptrdiff_t>(offset, 0, std::ptrdiff_t(text.size()));
    throw Misplaced(file + ":" + std::to_string(1 + std::count(text.begin(), end, '\n')) + ": " + what);
}

// The first element that isn't closed where it should be. The parser only notices at a later line, often the file's last.
inline void tellUnclosed(const std::string& file, const std::string& text) {
    std::vector<std::pair<std::string, std::size_t>> open;     // names, and where they begin
    constexpr std::pair<std::string_view, std::string_view> skipped[] = {{"<!--", "-->"}, {"<![CDATA[", "]]>"}, {"<?", "?>"}};
    for (auto at = text.find('<'); at != text.npos; at = text.find('<', at + 1)) {
        auto skip = std::ranges::find_if(skipped, [&](auto& each) { return text.compare(at, each.first.size(), each.first) == 0; });
        if (skip != std::end(skipped)) {
            at = text.find(skip->second, at);
            if (at == text.npos) return;
            continue;
        }
        bool isEnd = text.compare(at, 2, "</") == 0;
        auto name = text.substr(at + 1 + isEnd, text.find_first_of(" \t\r\n/>", at + 1 + isEnd) - at - 1 - isEnd);
        if (isEnd && !open.empty() && open.back().first != name)
            failAt(file, text, std::ptrdiff_t(open.back().second), "<" + open.back().first + "> has no end, and </" + name + "> comes");
        if (isEnd && !open.empty()) open.pop_back();
        char quote = 0;
        auto end = at;
        for (; end < text.size() && (quote || text[end] != '>'); ++end)
            if (quote ? text[end] == quote : text[end] == '"' || text[end] == '\'') quote = quote ? 0 : text[end];
        if (!isEnd && text[end - 1] != '/') open.emplace_back(name, at);
        at = end;
    }
    if (!open.empty()) failAt(file, text, std::ptrdiff_t(open.back().second), "<" + open.back().first + "> has no end");
}

inline pugi::xml_document parsed(const std::string& file, const std::string& text) {
    pugi::xml_document document;
    auto result = document.load_buffer(text.data(), text.size());
    if (result.status == pugi::status_end_element_mismatch) tellUnclosed(file, text);
    if (!result) failAt(file, text, result.offset, result.description());
    return document;
}

inline std::string wholeText(const std::filesystem::path& file) {
    std::ifstream in(file, std::ios::binary);
    if (!in) throw std::runtime_error("can't read " + file.string());
    return {std::istreambuf_iterator<char>(in), {}};
}

inline pugi::xml_document read(const std::filesystem::path& file) { return parsed(file.string(), wholeText(file)); }

inline std::set<std::string> filesWritten;     // by this program

inline void write(const std::filesystem::path& file, const pugi::xml_document& what) {
    std::filesystem::create_directories(file.parent_path());
    filesWritten.insert(file.string());
    if (!what.save_file(file.c_str(), " ", pugi::format_indent | pugi::format_no_declaration))
        throw std::runtime_error("can't write " + file.string());
}

// A room that is deleted leaves the game, too: what this program wrote the last time and doesn't any more is removed. `list` tells what
// that was; what is newer than it was written by somebody else since.
inline void removeWhatIsGone(const std::filesystem::path& list) {
    namespace fs = std::filesystem;
    std::ifstream last(list);
    for (std::string file; std::getline(last, file);)
        if (!filesWritten.contains(file) && fs::exists(file) && fs::last_write_time(file) <= fs::last_write_time(list)) fs::remove(file);
    last.close();
    std::ofstream now(list);
    for (auto& file : filesWritten) now << file << '\n';
}

// What the tools ask of each kind of element. Whoever writes anything else has mistyped it.
inline std::set<std::string, std::less<>>& askedOf(std::string_view kind) {
    static std::map<std::string, std::set<std::string, std::less<>>, std::less<>> all;
    auto found = all.find(kind);
    return found != all.end() ? found->second : all[std::string(kind)];
}

inline std::string text(pugi::xml_node node, const char* name, const std::string& otherwise = "") {
    if (auto& asked = askedOf(node.name()); !asked.contains(name)) asked.emplace(name);
    auto a = node.attribute(name);
    return a ? a.value() : otherwise;
}

// Once everything was asked.
inline void needKnownSettings(pugi::xml_node element) {
    for (auto a : element.attributes())
        if (!askedOf(element.name()).contains(a.name()))
            throw std::runtime_error("nobody knows what '" + std::string(a.name()) + "' of a <" + std::string(element.name()) + "> means");
}

// The same, but parts of scenes have their own check.
inline void needKnownWords(pugi::xml_node element) {
    if (std::islower(static_cast<unsigned char>(element.name()[0]))) needKnownSettings(element);
}
constexpr auto allThatIsWritten = "descendant-or-self::*[not(ancestor-or-self::object)]";

template<std::size_t N> std::array<double, N> numbers(const std::string& words) {
    std::array<double, N> all{};
    std::istringstream in(words);
    for (auto& n : all) in >> n;
    if (in.fail() && !in.eof()) throw std::runtime_error("'" + words + "' should be a number, or several with spaces between them");
    return all;
}
inline double number(const std::string& word) { return numbers<1>(word)[0]; }

template<class... N> std::string words(N... n) {
    std::ostringstream out;
    ((out << n << ' '), ...);
    return out.str().substr(0, out.str().size() - 1);
}

inline void numberPictures(pugi::xml_node panels, const std::string& comic) {              // those that have no number yet
    int place = 0;
    for (auto panel : panels.children())
        if (++place; !panel.attribute("Picture")) panel.append_attribute("Picture").set_value(pictureNumber(comic, place));
}

// Does something with an element of a file that people write; what goes wrong there is told with its place.
template<class Work> void withPlace(const std::filesystem::path& file, pugi::xml_node element, const Work& work) {
    try {
        work(element);
    } catch (Misplaced&) {
        throw;
    } catch (std::exception& e) {
        failAt(file.string(), wholeText(file), element.offset_debug(),
            text(element, "name", text(element, "id", element.name())) + ": " + e.what());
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
