#include "game/tools/writers/StoryText.h"
#include "game/tools/text/Tags.h"
#include <algorithm>
#include <stdexcept>

namespace {

std::string valueIn(const StoryPanel::Settings& settings, const std::string& name) {
    auto found = std::ranges::find(settings, name, &std::pair<std::string, std::string>::first);
    return found == settings.end() ? "" : found->second;
}

// ---- panels

std::string tagOf(const std::string& kind, const StoryPanel::Settings& settings) {
    std::string tag = "<" + kind;
    for (auto& [name, value] : settings) if (!value.empty()) tag += " " + name + "=\"" + escaped(value) + "\"";
    return tag + "/>";
}

std::string whole(const std::string& tag, const StoryPanel& panel, const std::string& indent) {
    auto open = tag.substr(0, tag.find_last_not_of("/> ") + 1);
    if (panel.own.empty() && panel.tails.empty()) return open + "/>";
    open += ">";
    for (auto& own : panel.own) open += indent + "  " + tagOf("for", own);
    for (auto& tail : panel.tails) open += indent + "  " + tagOf("tail", tail);
    return open + indent + "</panel>";
}

std::string changed(const std::string& text, const StoryPanel& before, const StoryPanel& after, const std::string& indent) {
    auto end = endOfTag(text, 0);
    auto tag = text.substr(0, end);
    std::string last;
    for (auto& [name, value] : before.settings) if (valueIn(after.settings, name).empty()) setSetting(tag, name, "");
    for (auto& [name, value] : after.settings) {
        if (value != valueIn(before.settings, name)) setSetting(tag, name, value, last);
        if (!value.empty()) last = name;
    }
    return before.own == after.own && before.tails == after.tails ? tag + text.substr(end) : whole(tag, after, indent);
}

StoryPanel withoutPicture(StoryPanel panel) {
    std::erase_if(panel.settings, [](auto& setting) { return setting.first == "picture"; });
    return panel;
}

struct Comic {                                 // as it stands in a text, from its first panel on
    std::size_t tag = 0, begin = 0, end = 0, endOfAll = 0;
    std::vector<std::string> panels, leads;    // and what stands before each panel
};

std::optional<Comic> comicIn(const std::string& text, std::size_t act, const std::string& name) {
    auto actEnd = findTag(text, "/act", act);
    auto start = findTag(text, name, act, actEnd ? actEnd->begin : text.size());
    auto end = start ? findTag(text, "/" + name, start->end) : std::nullopt;
    if (!end) return std::nullopt;
    Comic comic{start->begin, start->end, start->end, end->end, {}, {}};
    auto& from = comic.end;
    for (auto tag = findTag(text, "panel", from, end->begin); tag; tag = findTag(text, "panel", from, end->begin)) {
        comic.leads.push_back(text.substr(from, tag->begin - from));
        from = text[tag->end - 2] == '/' ? tag->end : findTag(text, "/panel", tag->end)->end;
        comic.panels.push_back(text.substr(tag->begin, from - tag->begin));
    }
    return comic;
}

// Which of the old panels each new one was: the same ones first, then those that only look like another one now, the others in their order.
std::vector<int> origins(const std::vector<StoryPanel>& before, const std::vector<StoryPanel>& after) {
    std::vector<int> from(after.size(), -1);
    std::vector<bool> isTaken(before.size());
    auto look = [&](std::size_t i, auto fits) {
        for (std::size_t old = 0; old < before.size() && from[i] < 0; ++old) if (!isTaken[old] && fits(old)) from[i] = int(old), isTaken[old] = true;
    };
    for (std::size_t i = 0; i < after.size(); ++i) look(i, [&](std::size_t old) { return before[old] == after[i]; });
    for (std::size_t i = 0; i < after.size(); ++i) look(i, [&](std::size_t old) { return withoutPicture(before[old]) == withoutPicture(after[i]); });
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
    return settingIn(mText.substr(place, endOfTag(mText, place) - place), setting);
}

void StoryText::Set(int act, const std::string& setting, const std::string& value, const std::string& part) {
    auto place = Place(act);
    if (!part.empty()) {                       // what stands first in it
        auto end = endOfTag(mText, place);
        auto next = nextTag(mText, end);
        if (!next || next->name != part) {
            auto line = mText.rfind('\n', place);
            auto indent = line == std::string::npos ? "\n  " : mText.substr(line, mText.find_first_not_of(" \t\n", line) - line) + "  ";
            mText.insert(end, indent + "<" + part + "/>");
            next = nextTag(mText, end);
        }
        place = next->begin;
    }
    auto end = endOfTag(mText, place);
    auto tag = mText.substr(place, end - place);
    setSetting(tag, setting, value);
    mText.replace(place, end - place, tag);
}

// ---- rooms

static std::optional<XmlTag> lastRoom(const std::string& text, std::size_t act) {
    auto end = findTag(text, "/act", act);
    for (auto room = findTag(text, "room", act, end ? end->begin : text.size()); room; room = findTag(text, "room", room->end, end ? end->begin : text.size())) {
        auto tag = text.substr(room->begin, room->end - room->begin);
        if (settingIn(tag, "event").starts_with("S_") && settingIn(tag, "name").empty()) return room;
    }
    return std::nullopt;
}

std::string StoryText::LastRoom(int act) const {
    auto room = lastRoom(mText, Place(act));
    return room ? settingIn(mText.substr(room->begin, room->end - room->begin), "event") : "";
}

void StoryText::SetLastRoom(int act, const std::string& event) {
    auto room = lastRoom(mText, Place(act));
    if (!room) throw std::runtime_error("act " + std::to_string(act) + " has an end of its own");
    auto tag = mText.substr(room->begin, room->end - room->begin);
    setSetting(tag, "event", event);
    mText.replace(room->begin, room->end - room->begin, tag);
}

void StoryText::NameRooms() {
    for (auto* kind : {"room", "street", "tale"})
        for (auto room = findTag(mText, kind, 0); room; room = findTag(mText, kind, room->begin + 1)) {
            auto tag = mText.substr(room->begin, room->end - room->begin);
            std::string named = std::string("<") + kind + "/>";
            for (auto* setting : {"otherwise", "then", "after", "event"}) setSetting(named, setting, settingIn(tag, setting));
            mText.replace(room->begin, endOfElement(mText, *room) - room->begin, named);
        }
}

// An empty one, before the last event, as it is told there.
void StoryText::AddComic(int act, const std::string& comic) {
    auto actEnd = findTag(mText, "/act", Place(act));
    auto room = findTag(mText, "room", Place(act), actEnd ? actEnd->begin : mText.size());
    while (room && !settingIn(mText.substr(room->begin, room->end - room->begin), "event").starts_with("S_")) room = findTag(mText, "room", room->end, actEnd->begin);
    if (!room) throw std::runtime_error("act " + std::to_string(act) + " has no last event");
    auto indent = mText.substr(mText.rfind('\n', room->begin), room->begin - mText.rfind('\n', room->begin));
    mText.insert(room->begin, "<" + comic + ">" + indent + "</" + comic + ">" + indent);
}

bool StoryText::SetPanels(int act, const std::string& comic, const std::vector<StoryPanel>& before, const std::vector<StoryPanel>& after, const std::string& left) {
    if (before == after) return false;
    if (!comicIn(mText, Place(act), comic)) AddComic(act, comic);
    auto now = *comicIn(mText, Place(act), comic), known = now;
    bool isShared = now.panels.size() != before.size() && !left.empty();               // somebody else has added some, or taken some away
    if (isShared) known = comicIn(left, StoryText(left).Place(act), comic).value_or(Comic());
    if (known.panels.size() != before.size()) throw std::runtime_error("somebody else has changed the " + comic + " of act " + std::to_string(act));

    std::string usual = known.leads.empty() ? "\n      " : known.leads.front().substr(std::min(known.leads.front().rfind('\n'), known.leads.front().size()));
    auto origin = origins(before, after);
    std::vector<std::pair<int, std::string>> panels;           // each with the old one that it was, or -1
    for (std::size_t i = 0; i < after.size(); ++i) {
        auto old = std::size_t(origin[i]);
        if (origin[i] < 0) panels.emplace_back(-1, usual + whole(tagOf("panel", after[i].settings), after[i], usual));
        else panels.emplace_back(origin[i], known.leads[old] + (before[old] == after[i] ? known.panels[old] : changed(known.panels[old], before[old], after[i], usual)));
    }
    if (isShared) {                            // theirs stay, behind the one that they followed
        auto place = panels.begin();
        for (std::size_t i = 0; i < now.panels.size(); ++i) {
            auto same = std::ranges::find(known.panels, now.panels[i]);
            if (same == known.panels.end()) place = panels.emplace(place, -1, now.leads[i] + now.panels[i]) + 1;
            else if (auto here = std::ranges::find(panels, int(same - known.panels.begin()), &std::pair<int, std::string>::first); here != panels.end()) place = here + 1;
        }
    }
    std::string text;
    for (auto& [from, panel] : panels) text += panel;
    if (panels.empty()) mText.erase(now.tag, mText.find_first_not_of(" \t\n", now.endOfAll) - now.tag);
    else mText.replace(now.begin, now.end - now.begin, text);
    return isShared;
}
