// Functions with which the generators read and write resources.
#pragma once
#include "engine/core/Parts.h"
#include "engine/core/Similar.h"
#include "engine/core/XmlFault.h"
#include <algorithm>
#include <array>
#include <cctype>
#include <filesystem>
#include <fstream>
#include <initializer_list>
#include <map>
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

struct LocatedError : std::runtime_error { using runtime_error::runtime_error; };      // its message contains the file and line

// Throws an error with the file and line of a mistake, in the format of compilers. `offset` is the mistake's position in `text`.
[[noreturn]] inline void failAt(const std::string& file, const std::string& text, std::ptrdiff_t offset, const std::string& what) {
    auto end = text.begin() + std::clamp<std::ptrdiff_t>(offset, 0, std::ptrdiff_t(text.size()));
    throw LocatedError(file + ":" + std::to_string(1 + std::count(text.begin(), end, '\n')) + ": " + what);
}

// Collects mistakes, without duplicates, so that one build reports all of them.
class Mistakes {
public:
    // Runs `work`. If it throws a LocatedError, keeps the mistake and returns false.
    template<class Work> bool gather(const Work& work) {
        try {
            work();
            return true;
        } catch (LocatedError& e) {
            if (std::ranges::find(mAll, e.what()) == mAll.end()) mAll.emplace_back(e.what());
            return false;
        }
    }
    void throwIfAny() const {                  // throws one error with all mistakes, if there are any
        std::string all;
        for (auto& each : mAll) all += (all.empty() ? "" : "\n") + each;
        if (!all.empty()) throw LocatedError(all);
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

inline std::set<std::string> filesWritten;     // files that this program has written in this run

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

// Removes the files that this program wrote in its previous run but not in this one. So when somebody deletes a room, the files that were
// generated from it go, too. `list` is a file with the names of the files from the previous run. A file that is newer than `list` stays,
// because something else has written it since.
inline void removeStaleFiles(const std::filesystem::path& list) {
    namespace fs = std::filesystem;
    std::ifstream last(list);
    for (std::string file; std::getline(last, file);)
        if (!filesWritten.contains(file) && fs::exists(file) && fs::last_write_time(file) <= fs::last_write_time(list)) fs::remove(file);
    last.close();
    std::ofstream now(list);
    for (auto& file : filesWritten) now << file << '\n';
}

// Returns a hint if there are names similar to the mistyped one, such as ". Is it Bell?". Otherwise, returns an empty string.
template<class Names> std::string suggestion(const std::string& mistyped, const Names& names) {
    std::string all;
    for (auto& name : names) if (engine::isSimilar(mistyped, name) || name.starts_with(mistyped + "_")) addTo(all, name);
    return all.empty() ? "" : ". Is it " + all + "?";
}
// Throws if `name` isn't among the known names. `what` is the kind of name, for the message: "there is no pattern 'sach'".
template<class Names> void needOneOf(const Names& known, const std::string& name, const std::string& what) {
    if (std::ranges::find(known, name) != std::ranges::end(known)) return;
    auto guess = suggestion(name, known);
    throw std::runtime_error("there is no " + what + " '" + name + "'" + (guess.empty() ? ". There are: " + listed(known) : guess));
}

// The attributes that the generators have read so far, by element. Any other attribute in a file is mistyped.
inline thread_local std::map<std::string, std::set<std::string, std::less<>>, std::less<>> knownSettings;
inline std::set<std::string, std::less<>>& knownSettingsOf(std::string_view kind) {
    auto found = knownSettings.find(kind);
    return found != knownSettings.end() ? found->second : knownSettings[std::string(kind)];
}

// Returns an attribute, or `otherwise` if the element doesn't have it. From then on, the attribute counts as known for all elements of this
// kind, so it isn't reported as mistyped.
inline std::string text(pugi::xml_node node, const char* name, const std::string& otherwise = "") {
    if (auto& known = knownSettingsOf(node.name()); !known.contains(name)) known.emplace(name);
    auto a = node.attribute(name);
    return a ? a.value() : otherwise;
}

// Throws if no generator reads this kind of element, or one of the element's attributes. Call this after everything was generated.
inline void needKnownSettings(pugi::xml_node element) {
    auto known = knownSettings.find(std::string_view(element.name()));
    if (known == knownSettings.end())
        throw std::runtime_error(
            "there is no element <" + std::string(element.name()) + ">" + suggestion(element.name(), std::views::keys(knownSettings)));
    for (auto a : element.attributes())
        if (!known->second.contains(a.name()))
            throw std::runtime_error("<" + std::string(element.name()) + "> has no setting '" + a.name()
                + "'. There are: " + listed(known->second));
}

// Checks the tail of a speech bubble: <tail of="left" ...>. Throws if its speech bubble has no line, because comics would ignore such a
// tail.
inline void checkTail(pugi::xml_node tail) {
    for (auto* setting : {"from", "to", "isFlipped"}) text(tail, setting);
    if (auto line = text(tail, "of"); !tail.parent().attribute(line.c_str()))
        throw std::runtime_error("it is the tail of '" + line + "', but its <panel> has no '" + line + "': of=\"left\", of=\"right\" ...");
}

// Checks the attributes of an element. Components are left out because they have their own check (RoomChecks). Attributes such as
// "isMirrored" must be true or false.
inline void checkSettings(pugi::xml_node element) {
    if (!std::islower(static_cast<unsigned char>(element.name()[0]))) return;
    if (element.name() == std::string_view("tail")) checkTail(element);
    needKnownSettings(element);
    for (auto a : element.attributes()) {
        std::string_view name = a.name(), value = a.value();
        bool isYesOrNo = name.size() > 2 && name.starts_with("is") && std::isupper(static_cast<unsigned char>(name[2]));
        if (isYesOrNo && value != "true" && value != "false")
            throw std::runtime_error("'" + std::string(name) + "' is '" + std::string(value) + "', and can be true or false");
    }
}
// XPath of an element and everything in it, except scene objects (<object>) and their parts, which aren't in the writers' own format
constexpr auto writtenElements = "descendant-or-self::*[not(ancestor-or-self::object)]";

// Throws if a text is too long for its speech bubble or caption (docs/stories.md). The attribute leftAs="Caption" turns the left speech
// bubble into a caption.
inline void checkLengths(pugi::xml_node element) {
    constexpr std::size_t bubble = 55, caption = 75;
    constexpr std::pair<const char*, std::size_t> limits[] = {{"left", bubble}, {"right", bubble}, {"asks", bubble}, {"answer", bubble},
        {"thanks", bubble}, {"comforts", bubble}, {"tells", caption}, {"under", caption}, {"trouble", caption}};
    for (auto& [line, usualLimit] : limits) {
        std::string_view words = element.attribute(line).value();
        auto letters = std::size_t(std::ranges::count_if(words, [](char c) { return (c & 0xC0) != 0x80; }));
        auto style = std::string(line) + "As";
        auto as = element.attribute(style.c_str());
        if (!as) as = element.parent().attribute(style.c_str());       // <for hero="..."> has the style of its panel
        auto limit = std::string_view(as.value()).starts_with("Caption") ? caption : usualLimit;
        if (letters > limit)
            throw std::runtime_error("'" + std::string(line) + "' has " + std::to_string(letters) + " letters, and there is room for "
                + std::to_string(limit));
    }
}

// Reads numbers with spaces between them, such as "0.5 2". Missing numbers are 0.
template<std::size_t N> std::array<double, N> numbers(const std::string& words) {
    std::array<double, N> all{};
    std::istringstream in(words);
    for (auto& n : all) in >> n;
    bool isFine = !in.fail() || in.eof();
    in.clear();
    // Text behind the number is a mistake: "0.8x".
    if (std::string rest; in >> rest && rest.find_first_not_of("0123456789.-") != rest.npos) isFine = false;
    if (!isFine) throw std::runtime_error("'" + words + "' should be a number, or several with spaces between them");
    return all;
}
inline double number(const std::string& word) { return numbers<1>(word)[0]; }

// Writes numbers with spaces between them.
template<class... N> std::string words(N... n) {
    std::ostringstream out;
    ((out << n << ' '), ...);
    return out.str().substr(0, out.str().size() - 1);
}

// Runs `work` with an element of a file. If it throws, the message gets the element's file and line.
template<class Work> void withLocation(const std::filesystem::path& file, pugi::xml_node element, const Work& work) {
    try {
        work(element);
    } catch (LocatedError&) {
        throw;
    } catch (std::exception& e) {
        failAt(file.string(), wholeText(file), element.offset_debug(),
            text(element, "name", text(element, "id", element.name())) + ": " + e.what());
    }
}

// Adds an element with attributes. Attributes with an empty value are left out.
inline pugi::xml_node add(pugi::xml_node to, const char* kind, std::initializer_list<std::pair<const char*, std::string>> settings = {}) {
    auto made = to.append_child(kind);
    for (auto& [name, value] : settings) if (!value.empty()) made.append_attribute(name).set_value(value.c_str());
    return made;
}
