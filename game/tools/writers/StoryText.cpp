#include "game/tools/writers/StoryText.h"
#include <algorithm>
#include <optional>
#include <stdexcept>

namespace {

constexpr auto npos = std::string::npos;
constexpr std::string_view blanks = " \t\r\n";

// ---- tags and their settings, by their places in a text

struct Tag { std::string name; std::size_t begin, end; };      // "/panel" ends one
struct Setting { std::string name; std::size_t begin, value, end; };           // from the blanks before it to its last quote

std::size_t endOfTag(const std::string& text, std::size_t at) {
    for (char quote = 0; at < text.size(); ++at) {
        char c = text[at];
        if (quote) quote = c == quote ? 0 : quote;
        else if (c == '"' || c == '\'') quote = c;
        else if (c == '>') return at + 1;
    }
    throw std::runtime_error("a tag has no end");
}

std::optional<Tag> nextTag(const std::string& text, std::size_t at) {
    while ((at = text.find('<', at)) != npos && text.compare(at, 4, "<!--") == 0) at = text.find("-->", at);
    if (at == npos) return std::nullopt;
    auto end = endOfTag(text, at);
    return Tag{text.substr(at + 1, text.find_first_of(" \t\r\n/>", at + 2) - at - 1), at, end};
}

std::optional<Tag> findTag(const std::string& text, const std::string& name, std::size_t from, std::size_t to = npos) {
    for (auto tag = nextTag(text, from); tag && tag->begin < to; tag = nextTag(text, tag->end)) if (tag->name == name) return tag;
    return std::nullopt;
}

std::vector<Setting> settingsOf(const std::string& tag) {
    std::vector<Setting> all;
    for (std::size_t at = tag.find_first_of(blanks); at != npos;) {
        auto name = tag.find_first_not_of(blanks, at), equals = tag.find('=', at);
        if (name == npos || equals == npos) break;
        auto quote = tag.find_first_of("\"'", equals), end = tag.find(tag[quote], quote + 1);
        all.push_back({tag.substr(name, tag.find_last_not_of(blanks, equals - 1) + 1 - name), at, quote + 1, end + 1});
        at = end + 1;
    }
    return all;
}

const std::pair<const char*, const char*> escapes[] = {{"&", "&amp;"}, {"<", "&lt;"}, {"\"", "&quot;"}};              // "&" first

std::string written(std::string value) {
    for (auto& [letter, as] : escapes)
        for (std::size_t at = 0; (at = value.find(letter, at)) != npos; at += std::string_view(as).size()) value.replace(at, 1, as);
    return value;
}

std::string readBack(std::string value) {
    for (auto each = std::rbegin(escapes); each != std::rend(escapes); ++each)
        for (std::size_t at = 0; (at = value.find(each->second, at)) != npos; ++at) value.replace(at, std::string_view(each->second).size(), each->first);
    return value;
}

std::string valueIn(const StoryPanel::Settings& settings, const std::string& name) {
    auto found = std::ranges::find(settings, name, &std::pair<std::string, std::string>::first);
    return found == settings.end() ? "" : found->second;
}

// In a single tag. A new setting stands behind the one called `after`; one without a value goes.
void set(std::string& tag, const std::string& name, const std::string& value, const std::string& after = {}) {
    auto all = settingsOf(tag);
    auto at = [&](const std::string& wanted) { return std::ranges::find(all, wanted, &Setting::name); };
    if (auto old = at(name); old != all.end()) {
        if (value.empty()) tag.erase(old->begin, old->end - old->begin);
        else tag.replace(old->value, old->end - 1 - old->value, written(value));
    } else if (!value.empty()) {
        auto before = at(after);
        auto place = before != all.end() ? before->end : tag.find_first_of(" \t\r\n/>", 2);
        tag.insert(place, " " + name + "=\"" + written(value) + "\"");
    }
}

// ---- panels

std::string tagOf(const std::string& kind, const StoryPanel::Settings& settings) {
    std::string tag = "<" + kind;
    for (auto& [name, value] : settings) if (!value.empty()) tag += " " + name + "=\"" + written(value) + "\"";
    return tag + "/>";
}

std::string withOwn(const std::string& tag, const StoryPanel& panel, const std::string& indent) {
    auto open = tag.substr(0, tag.find_last_not_of("/> ") + 1);
    if (panel.own.empty()) return open + "/>";
    open += ">";
    for (auto& own : panel.own) open += indent + "  " + tagOf("for", own);
    return open + indent + "</panel>";
}

std::string changed(const std::string& text, const StoryPanel& before, const StoryPanel& after, const std::string& indent) {
    auto end = endOfTag(text, 0);
    auto tag = text.substr(0, end);
    std::string last;
    for (auto& [name, value] : before.settings) if (valueIn(after.settings, name).empty()) set(tag, name, "");
    for (auto& [name, value] : after.settings) {
        if (value != valueIn(before.settings, name)) set(tag, name, value, last);
        if (!value.empty()) last = name;
    }
    return before.own == after.own ? tag + text.substr(end) : withOwn(tag, after, indent);
}

// Which of the old panels each new one was: the same ones first, the others in their order.
std::vector<int> origins(const std::vector<StoryPanel>& before, const std::vector<StoryPanel>& after) {
    std::vector<int> from(after.size(), -1);
    std::vector<bool> isTaken(before.size());
    auto look = [&](std::size_t i, auto fits) {
        for (std::size_t old = 0; old < before.size() && from[i] < 0; ++old) if (!isTaken[old] && fits(old)) from[i] = int(old), isTaken[old] = true;
    };
    for (std::size_t i = 0; i < after.size(); ++i) look(i, [&](std::size_t old) { return before[old] == after[i]; });
    for (std::size_t i = 0; i < after.size(); ++i) look(i, [](std::size_t) { return true; });
    return from;
}

}

std::size_t StoryText::Place(int act) const {
    auto tag = findTag(mText, "story", 0);
    for (int i = 0; i < act && tag; ++i) tag = findTag(mText, "act", tag->end);
    if (!tag) throw std::runtime_error("the story has no act " + std::to_string(act));
    return tag->begin;
}

std::string StoryText::Get(int act, const std::string& setting) const {
    auto place = Place(act);
    auto tag = mText.substr(place, endOfTag(mText, place) - place);
    for (auto& each : settingsOf(tag)) if (each.name == setting) return readBack(tag.substr(each.value, each.end - 1 - each.value));
    return "";
}

void StoryText::Set(int act, const std::string& setting, const std::string& value) {
    auto place = Place(act), end = endOfTag(mText, place);
    auto tag = mText.substr(place, end - place);
    set(tag, setting, value);
    mText.replace(place, end - place, tag);
}

void StoryText::SetPanels(int act, const std::string& comic, const std::vector<StoryPanel>& before, const std::vector<StoryPanel>& after) {
    if (before == after) return;
    auto start = findTag(mText, comic, Place(act));
    auto end = start ? findTag(mText, "/" + comic, start->end) : std::nullopt;
    if (!end) throw std::runtime_error("act " + std::to_string(act) + " has no " + comic);

    std::vector<std::string> panels, leads;    // and what stands before each
    auto from = start->end;
    for (auto tag = findTag(mText, "panel", from, end->begin); tag; tag = findTag(mText, "panel", from, end->begin)) {
        leads.push_back(mText.substr(from, tag->begin - from));
        from = mText[tag->end - 2] == '/' ? tag->end : findTag(mText, "/panel", tag->end)->end;
        panels.push_back(mText.substr(tag->begin, from - tag->begin));
    }
    if (panels.size() != before.size()) throw std::runtime_error("somebody else has changed the " + comic + " of act " + std::to_string(act));

    std::string usual = leads.empty() ? "\n      " : leads.front().substr(std::min(leads.front().rfind('\n'), leads.front().size())), now;
    auto origin = origins(before, after);
    for (std::size_t i = 0; i < after.size(); ++i) {
        auto old = std::size_t(origin[i]);
        if (origin[i] < 0) now += usual + withOwn(tagOf("panel", after[i].settings), after[i], usual);
        else now += leads[old] + (before[old] == after[i] ? panels[old] : changed(panels[old], before[old], after[i], usual));
    }
    mText.replace(start->end, from - start->end, now);
}
