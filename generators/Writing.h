// Reading and writing resources, for the tools that make some from others.
#pragma once
#include "engine/core/Parts.h"
#include "engine/core/XmlFault.h"
#include "generators/PictureNumber.h"
#include <algorithm>
#include <array>
#include <cctype>
#include <filesystem>
#include <fstream>
#include <initializer_list>
#include <map>
#include <numeric>
#include <pugixml.hpp>
#include <ranges>
#include <set>
#include <sstream>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

using engine::addTo, engine::listed, engine::split;

struct Misplaced : std::runtime_error { using runtime_error::runtime_error; };             // it says where

// A mistake in what people write is told with its line, as a compiler does.
[[noreturn]] inline void failAt(const std::string& file, const std::string& text, std::ptrdiff_t offset, const std::string& what) {
    auto end = text.begin() + std::clamp<std::ptrdiff_t>(offset, 0, std::ptrdiff_t(text.size()));
    throw Misplaced(file + ":" + std::to_string(1 + std::count(text.begin(), end, '\n')) + ": " + what);
}

// All that is wrong, each once: who mends three mistakes builds once.
class Mistakes {
public:
    // False: it found one, and what it should have made isn't there
    template<class Work> bool gather(const Work& work) {
        try {
            work();
            return true;
        } catch (Misplaced& e) {
            if (std::ranges::find(mAll, e.what()) == mAll.end()) mAll.emplace_back(e.what());
            return false;
        }
    }
    void tell() const {                        // throws when there are any
        std::string all;
        for (auto& each : mAll) all += (all.empty() ? "" : "\n") + each;
        if (!all.empty()) throw Misplaced(all);
    }
private:
    std::vector<std::string> mAll;
};

inline pugi::xml_document parsed(const std::string& file, const std::string& text) {
    pugi::xml_document document;
    auto result = document.load_buffer(text.data(), text.size());
    if (result) return document;
    auto fault = engine::faultIn(text, result);
    failAt(file, text, fault.offset, fault.what);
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

inline void write(const std::filesystem::path& file, const std::string& text) {
    std::filesystem::create_directories(file.parent_path());
    filesWritten.insert(file.string());
    std::ofstream out(file, std::ios::binary);
    if (!(out << text).flush()) throw std::runtime_error("can't write " + file.string());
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

// How many letters have to change to make one word of the other.
inline std::size_t lettersBetween(std::string_view one, std::string_view other) {
    std::vector<std::size_t> row(other.size() + 1);
    std::iota(row.begin(), row.end(), 0);
    for (char letter : one) {
        auto before = row[0]++;
        for (std::size_t i = 1; i < row.size(); ++i)
            before = std::exchange(row[i], std::min({row[i] + 1, row[i - 1] + 1, before + (letter != other[i - 1])}));
    }
    return row.back();
}

// Who mistypes a name is told which one was meant, where one is much like it: ". Is it Bell?"
template<class Names> std::string guessed(const std::string& mistyped, const Names& names) {
    auto letters = [](std::string name) {      // "High Street" is HighStreet
        std::erase_if(name, [](unsigned char c) { return !std::isalnum(c); });
        return engine::lowerCase(name);
    };
    std::string all, wrong = letters(mistyped);
    for (auto& name : names)
        if (lettersBetween(wrong, letters(name)) <= 1 + wrong.size() / 6 || name.starts_with(mistyped + "_")) addTo(all, name);
    return all.empty() ? "" : ". Is it " + all + "?";
}
template<class Names> void needOneOf(const Names& known, const std::string& name, const std::string& what) {
    if (std::ranges::find(known, name) != std::ranges::end(known)) return;
    auto guess = guessed(name, known);
    throw std::runtime_error("there is no " + what + " '" + name + "'" + (guess.empty() ? ". There are: " + listed(known) : guess));
}

// What the tools ask of each kind of element. Whoever writes anything else has mistyped it.
inline thread_local std::map<std::string, std::set<std::string, std::less<>>, std::less<>> asked;
inline std::set<std::string, std::less<>>& askedOf(std::string_view kind) {
    auto found = asked.find(kind);
    return found != asked.end() ? found->second : asked[std::string(kind)];
}

inline std::string text(pugi::xml_node node, const char* name, const std::string& otherwise = "") {
    if (auto& asked = askedOf(node.name()); !asked.contains(name)) asked.emplace(name);
    auto a = node.attribute(name);
    return a ? a.value() : otherwise;
}

// Once everything was asked.
inline void needKnownSettings(pugi::xml_node element) {
    auto known = asked.find(std::string_view(element.name()));
    if (known == asked.end())
        throw std::runtime_error(
            "nobody knows what a <" + std::string(element.name()) + "> is" + guessed(element.name(), std::views::keys(asked)));
    for (auto a : element.attributes())
        if (!known->second.contains(a.name()))
            throw std::runtime_error("nobody knows what '" + std::string(a.name()) + "' of a <" + std::string(element.name())
                + "> means. Others have: " + listed(known->second));
}

// <tail of="left" ...>: comics ask only for those of what is said.
inline void needItsLine(pugi::xml_node tail) {
    for (auto* setting : {"from", "to", "isFlipped"}) text(tail, setting);
    if (auto line = text(tail, "of"); !tail.parent().attribute(line.c_str()))
        throw std::runtime_error("it is the tail of '" + line + "', and its <panel> has no such words: of=\"left\", of=\"right\" ...");
}

// The same, but parts of scenes have their own check. What is called "isMirrored" is so, or not.
inline void needKnownWords(pugi::xml_node element) {
    if (!std::islower(static_cast<unsigned char>(element.name()[0]))) return;
    if (element.name() == std::string_view("tail")) needItsLine(element);
    needKnownSettings(element);
    for (auto a : element.attributes()) {
        std::string_view name = a.name(), value = a.value();
        bool isYesOrNo = name.size() > 2 && name.starts_with("is") && std::isupper(static_cast<unsigned char>(name[2]));
        if (isYesOrNo && value != "true" && value != "false")
            throw std::runtime_error("'" + std::string(name) + "' is '" + std::string(value) + "', and can be true or false");
    }
}
constexpr auto allThatIsWritten = "descendant-or-self::*[not(ancestor-or-self::object)]";

// So many letters have room in a bubble, and in a caption (docs/stories.md). leftAs="Caption": it is one.
inline void needRoom(pugi::xml_node told) {
    constexpr std::size_t bubble = 55, caption = 75;
    constexpr std::pair<const char*, std::size_t> rooms[] = {{"left", bubble}, {"right", bubble}, {"asks", bubble}, {"answer", bubble},
        {"thanks", bubble}, {"comforts", bubble}, {"tells", caption}, {"under", caption}, {"trouble", caption}};
    for (auto& [line, room] : rooms) {
        std::string_view words = told.attribute(line).value();
        auto letters = std::size_t(std::ranges::count_if(words, [](char c) { return (c & 0xC0) != 0x80; }));
        auto style = std::string(line) + "As";
        auto as = told.attribute(style.c_str());
        if (!as) as = told.parent().attribute(style.c_str());  // a hero's own words
        auto most = std::string_view(as.value()).starts_with("Caption") ? caption : room;
        if (letters > most)
            throw std::runtime_error("'" + std::string(line) + "' has " + std::to_string(letters) + " letters, and there is room for "
                + std::to_string(most));
    }
}

template<std::size_t N> std::array<double, N> numbers(const std::string& words) {
    std::array<double, N> all{};
    std::istringstream in(words);
    for (auto& n : all) in >> n;
    bool isFine = !in.fail() || in.eof();
    in.clear();
    if (std::string rest; in >> rest && rest.find_first_not_of("0123456789.-") != rest.npos) isFine = false;       // "0.8x"
    if (!isFine) throw std::runtime_error("'" + words + "' should be a number, or several with spaces between them");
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

// An element with its settings; those without a value are left out.
inline pugi::xml_node add(pugi::xml_node to, const char* kind, std::initializer_list<std::pair<const char*, std::string>> settings = {}) {
    auto made = to.append_child(kind);
    for (auto& [name, value] : settings) if (!value.empty()) made.append_attribute(name).set_value(value.c_str());
    return made;
}
