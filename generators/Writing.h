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
#include <functional>
#include <initializer_list>
#include <iostream>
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
    throw LocatedError(file + ":" + engine::lineAt(text, offset) + ": " + what);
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

// Throws if a text isn't UTF-8, which is what all files of the game use. Players would see question marks in place of accented letters.
inline void needUtf8(const std::string& file, std::string_view text) {
    auto isAscii = [](char c) { return (c & 0x80) == 0; };
    auto continues = [](char c) { return (c & 0xC0) == 0x80; };
    for (std::size_t at = 0; at < text.size();) {
        auto first = static_cast<unsigned char>(text[at]); // tells how many bytes the character has
        std::size_t length = first < 0x80 ? 1 : first < 0xC2 ? 0 : first < 0xE0 ? 2 : first < 0xF0 ? 3 : first < 0xF5 ? 4 : 0;
        if (!length || at + length > text.size() || !std::ranges::all_of(text.substr(at + 1, length - 1), continues)) {
            constexpr auto ends = " \t\r\n\"'<>";
            auto begin = text.find_last_of(ends, at) + 1;
            std::string word(text.substr(begin, text.find_first_of(ends, at) - begin));
            std::ranges::replace_if(word, std::not_fn(isAscii), '?');
            failAt(file, std::string(text), std::ptrdiff_t(at), "players can't read '" + word
                + "', because this file isn't saved as UTF-8. Save it again, and choose the encoding UTF-8 in your editor");
        }
        at += length;
    }
}

inline pugi::xml_document parsed(const std::string& file, const std::string& text) {
    pugi::xml_document document;
    auto result = document.load_buffer(text.data(), text.size());
    if (result.encoding != pugi::encoding_latin1) needUtf8(file, text);        // old drawing programs write encoding="ISO-8859-1"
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

// Adds the texts of all elements and attributes that the XPath `path` finds in a file.
template<class Texts> void learn(Texts& texts, const std::filesystem::path& file, const char* path) {
    auto document = read(file);
    for (auto& found : document.select_nodes(path))
        texts.insert(texts.end(), found.node() ? found.node().text().get() : found.attribute().value());
}

// Returns the names of the files in a folder that have this extension.
inline std::set<std::string> filesIn(const std::filesystem::path& folder, const char* extension = ".xml") {
    std::set<std::string> names;
    for (auto& file : std::filesystem::directory_iterator(folder))
        if (file.path().extension() == extension) names.insert(file.path().stem());
    return names;
}

inline std::string textOf(const pugi::xml_document& document) {
    std::ostringstream text;
    document.save(text, " ", pugi::format_indent | pugi::format_no_declaration);
    return text.str();
}

inline std::set<std::string> filesWritten;     // files that this program has written in this run

inline void write(const std::filesystem::path& file, const std::string& text) {
    std::filesystem::create_directories(file.parent_path());
    filesWritten.insert(file.string());
    std::ofstream out(file, std::ios::binary);
    if (!(out << text).flush()) throw std::runtime_error("can't write " + file.string());
}
inline void write(const std::filesystem::path& file, const pugi::xml_document& document) { write(file, textOf(document)); }

// Removes the files that this program wrote in its previous run but not in this one. So when somebody deletes a room, the files that were
// generated from it go, too. `list` is a file with the names of the files from the previous run. A file that is newer than `list` stays,
// because something else has written it since. So does a file in another folder: if the build folder was copied, `list` still names the
// files of the original.
inline void removeStaleFiles(const std::filesystem::path& list) {
    namespace fs = std::filesystem;
    std::ifstream last(list);
    auto folder = (list.parent_path() / "").string();
    for (std::string file; std::getline(last, file);) {
        bool isOurs = file.starts_with(folder) && !filesWritten.contains(file) && fs::exists(file);
        if (isOurs && fs::last_write_time(file) <= fs::last_write_time(list)) fs::remove(file);
    }
    last.close();
    std::ofstream now(list);
    for (auto& file : filesWritten) now << file << '\n';
}

// The main function of a tool. Calls `work` if the command line has as many words as `usage`, and reports mistakes.
template<class Work> int run(const std::string& usage, int count, const Work& work) {
    if (count != std::ranges::count(usage, ' ') + 1) return std::cerr << "usage: " << usage << '\n', 2;
    try {
        work();
        return 0;
    } catch (std::exception& e) {
        return std::cerr << e.what() << '\n', 1;
    }
}

// The main function of a generator. Calls `work` with the two folders of the command line.
template<class Work> int generate(const std::string& name, int count, char** arguments, const Work& work) {
    return run(name + " RESOURCES TO", count, [&] {
        std::filesystem::path resources = arguments[1], to = arguments[2];
        work(resources, to);
        removeStaleFiles(to.parent_path() / (name + ".files"));
    });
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
    auto hint = suggestion(name, known);
    if (constexpr int mostListed = 60; hint.empty() && std::ranges::distance(known) <= mostListed) hint = ". There are: " + listed(known);
    throw std::runtime_error("there is no " + what + " '" + name + "'" + hint);
}

// The attributes that the generators have read so far, by element. Any other attribute in a file is mistyped, or does nothing there.
inline thread_local std::map<std::string, std::set<std::string, std::less<>>, std::less<>> knownSettings;
inline std::set<std::string, std::less<>>& knownSettingsOf(std::string_view kind) {
    auto found = knownSettings.find(kind);
    return found != knownSettings.end() ? found->second : knownSettings[std::string(kind)];
}
// Returns the key of an element in `knownSettings`: its name. Things and states in the street have other settings than those in rooms, so
// their key is, for example, "street/state".
inline std::string kindOfElement(pugi::xml_node element) {
    for (auto above = element.parent(); above; above = above.parent())
        if (above.name() == std::string_view("street")) return "street/" + std::string(element.name());
    return element.name();
}

// Returns an attribute, or `otherwise` if the element doesn't have it. From then on, the attribute counts as known for all elements of this
// kind, so it isn't reported as mistyped.
inline std::string text(pugi::xml_node node, const char* name, const std::string& otherwise = "") {
    if (auto& known = knownSettingsOf(kindOfElement(node)); !known.contains(name)) known.emplace(name);
    auto a = node.attribute(name);
    return a ? a.value() : otherwise;
}

// Throws if no generator reads this kind of element, or one of the element's attributes. Call this after everything was generated.
inline void needKnownSettings(pugi::xml_node element) {
    auto kind = kindOfElement(element);
    auto known = knownSettings.find(kind);
    if (known == knownSettings.end())
        throw std::runtime_error(
            "there is no element <" + std::string(element.name()) + ">" + suggestion(kind, std::views::keys(knownSettings)));
    for (auto a : element.attributes()) {
        if (known->second.contains(a.name())) continue;
        auto hint = suggestion(a.name(), known->second);
        if (hint.empty()) hint = ". There are: " + listed(known->second);
        throw std::runtime_error("<" + std::string(element.name()) + "> has no setting '" + a.name() + "'" + hint);
    }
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
        bool isYesOrNo = (name.size() > 2 && name.starts_with("is") && std::isupper(static_cast<unsigned char>(name[2])))
            || (name == "wins" && element.name() == std::string_view("state"));
        if (isYesOrNo && value != "true" && value != "false")
            throw std::runtime_error("'" + std::string(name) + "' is '" + std::string(value) + "', and can be true or false");
    }
}
// XPath of an element and everything in it, except scene objects (<object>) and their parts, which aren't in the writers' own format
constexpr auto writtenElements = "descendant-or-self::*[not(ancestor-or-self::object)]";

// Throws if a text has more letters than there is room for. `name` is the setting that contains the text.
inline void checkLength(const std::string& name, std::string_view words, std::size_t limit) {
    auto letters = std::size_t(std::ranges::count_if(words, [](char c) { return (c & 0xC0) != 0x80; }));
    if (letters > limit)
        throw std::runtime_error("'" + name + "' has " + std::to_string(letters) + " letters, and there is room for "
            + std::to_string(limit) + ": " + std::string(words));
}

constexpr std::size_t longestGoal = 32;        // in letters. Longer texts don't fit into the ribbon above the cards, or on an event's card

// Throws if a text is too long for its speech bubble or caption (docs/stories.md). The attribute leftAs="Caption" turns the left speech
// bubble into a caption. Some settings contain several texts: "Mind my wool. | Hug: Not so tight!"
inline void checkLengths(pugi::xml_node element) {
    constexpr std::size_t bubble = 55, caption = 75, call = 25;
    constexpr std::pair<const char*, std::size_t> limits[] = {{"left", bubble}, {"right", bubble}, {"asks", bubble}, {"answer", bubble},
        {"thanks", bubble}, {"comforts", bubble}, {"says", bubble}, {"mumbles", bubble}, {"declines", bubble}, {"remark", bubble},
        {"loses", bubble}, {"sorry", bubble}, {"tells", caption}, {"under", caption}, {"trouble", caption}, {"goal", longestGoal},
        {"wish", longestGoal}, {"calls", call}};
    for (auto& [line, usualLimit] : limits) {
        auto style = std::string(line) + "As";
        auto as = element.attribute(style.c_str());
        if (!as) as = element.parent().attribute(style.c_str());       // <for hero="..."> has the style of its panel
        auto limit = std::string_view(as.value()).starts_with("Caption") ? caption : usualLimit;
        for (auto& words : split(element.attribute(line).value(), '|')) {
            auto colon = words.find(": ");     // in front of the text can be a verb or a speaker
            bool isNamed = colon < words.find(' ');
            checkLength(line, isNamed ? std::string_view(words).substr(colon + 2) : words, limit);
        }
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

// Returns the name of an element for messages: its name or id, or what kind of element it is.
inline std::string nameOf(pugi::xml_node element) {
    for (auto* setting : {"name", "id"}) if (auto found = element.attribute(setting)) return found.value();
    return element.name();
}

// Runs `work` with an element of a file. If it throws, the message gets the element's file and line.
template<class Work> void withLocation(const std::filesystem::path& file, pugi::xml_node element, const Work& work) {
    try {
        work(element);
    } catch (LocatedError&) {
        throw;
    } catch (std::exception& e) {
        failAt(file.string(), wholeText(file), element.offset_debug(), nameOf(element) + ": " + e.what());
    }
}

// Adds an element with attributes. Attributes with an empty value are left out.
inline pugi::xml_node add(pugi::xml_node to, const char* kind, std::initializer_list<std::pair<const char*, std::string>> settings = {}) {
    auto made = to.append_child(kind);
    for (auto& [name, value] : settings) if (!value.empty()) made.append_attribute(name).set_value(value.c_str());
    return made;
}
