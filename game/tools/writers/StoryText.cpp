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

std::string panelElement(const std::string& tag, const StoryPanel& panel, const std::string& indent) {
    auto open = tag.substr(0, tag.find_last_not_of("/> ") + 1);
    if (panel.heroWords.empty() && panel.tails.empty()) return open + "/>";
    open += ">";
    for (auto& own : panel.heroWords) open += indent + "  " + tagOf("for", own);
    for (auto& tail : panel.tails) open += indent + "  " + tagOf("tail", tail);
    return open + indent + "</panel>";
}

std::string changedPanel(const std::string& text, const StoryPanel& before, const StoryPanel& after, const std::string& indent) {
    auto end = endOfTag(text, 0);
    auto tag = text.substr(0, end);
    std::string last;
    for (auto& [name, value] : before.settings) if (valueIn(after.settings, name).empty()) setSetting(tag, name, "");
    for (auto& [name, value] : after.settings) {
        if (value != valueIn(before.settings, name)) setSetting(tag, name, value, last);
        if (!value.empty()) last = name;
    }
    return before.heroWords == after.heroWords && before.tails == after.tails ? tag + text.substr(end) : panelElement(tag, after, indent);
}

StoryPanel withoutPicture(StoryPanel panel) {
    std::erase_if(panel.settings, [](auto& setting) { return setting.first == "picture"; });
    return panel;
}

// A comic in the text of a story. The members are the offset of its start tag, the range of its panels, and the offset behind its end tag.
struct WrittenComic {
    std::size_t tag = 0, begin = 0, end = 0, endOfAll = 0;
    std::vector<std::string> panels, textsBefore;              // texts of the panels, and of what stands before each one
};

std::string indentBefore(const std::string& text, std::size_t at) {            // returns the line break and the indentation before `at`
    auto line = text.rfind('\n', at);
    return line == std::string::npos ? "\n" : text.substr(line, text.find_first_not_of(" \t\n", line) - line);
}

std::optional<XmlTag> elementIn(const std::string& text, std::size_t parent, const std::string& name, const std::string& hero) {
    for (auto& child : childrenOf(text, *nextTag(text, parent)))
        if (child.name == name && settingIn(text.substr(child.begin, endOfTag(text, child.begin) - child.begin), "hero") == hero)
            return child;
    return std::nullopt;
}

std::optional<WrittenComic> comicIn(const std::string& text, std::size_t parent, const StoryText::Comic& which) {
    auto element = elementIn(text, parent, which.name, which.hero);
    auto start = element ? nextTag(text, element->begin) : std::nullopt;
    if (!start || text[start->end - 2] == '/') return std::nullopt;
    auto end = XmlTag{"", text.rfind("</", element->end), element->end};
    WrittenComic comic{start->begin, start->end, start->end, end.end, {}, {}};
    auto& from = comic.end;
    for (auto tag = findTag(text, "panel", from, end.begin); tag; tag = findTag(text, "panel", from, end.begin)) {
        comic.textsBefore.push_back(text.substr(from, tag->begin - from));
        from = text[tag->end - 2] == '/' ? tag->end : findTag(text, "/panel", tag->end)->end;
        comic.panels.push_back(text.substr(tag->begin, from - tag->begin));
    }
    return comic;
}

// Returns for each panel in `after` the index that it had in `before`, or -1 if it is new. Looks for identical panels first, then for
// panels that differ only in their picture. Then matches the remaining panels in their order.
std::vector<int> origins(const std::vector<StoryPanel>& before, const std::vector<StoryPanel>& after) {
    std::vector<int> from(after.size(), -1);
    std::vector<bool> isTaken(before.size());
    auto look = [&](std::size_t i, auto fits) {
        for (std::size_t old = 0; old < before.size() && from[i] < 0; ++old)
            if (!isTaken[old] && fits(old)) from[i] = int(old), isTaken[old] = true;
    };
    for (std::size_t i = 0; i < after.size(); ++i) look(i, [&](std::size_t old) { return before[old] == after[i]; });
    for (std::size_t i = 0; i < after.size(); ++i)
        look(i, [&](std::size_t old) { return withoutPicture(before[old]) == withoutPicture(after[i]); });
    for (std::size_t i = 0; i < after.size(); ++i) look(i, [](std::size_t) { return true; });
    return from;
}

}

std::size_t StoryText::ActOffset(int act) const {
    auto tag = findTag(mText, "story", 0);
    for (int i = 0; i < act && tag; ++i) tag = findTag(mText, "act", tag->end);
    if (!tag) throw std::runtime_error("the story has no act " + std::to_string(act));
    return tag->begin;
}

std::string StoryText::Get(int act, const std::string& setting) const {
    auto offset = ActOffset(act);
    return settingIn(mText.substr(offset, endOfTag(mText, offset) - offset), setting);
}

void StoryText::Set(int act, const std::string& setting, const std::string& value, const std::string& part, const std::string& after) {
    auto offset = ActOffset(act);
    if (!part.empty()) {                       // the setting belongs to the element `part`, which is the first one in the act
        auto end = endOfTag(mText, offset);
        auto next = nextTag(mText, end);
        if (!next || next->name != part) {
            mText.insert(end, indentBefore(mText, offset) + "  <" + part + "/>");
            next = nextTag(mText, end);
        }
        offset = next->begin;
    }
    auto end = endOfTag(mText, offset);
    auto tag = mText.substr(offset, end - offset);
    setSetting(tag, setting, value, after);
    mText.replace(offset, end - offset, tag);
}

void StoryText::SetCast(const std::string& hero, const std::string& role, const std::string& who) {
    auto story = ActOffset(0);
    auto cast = elementIn(mText, story, "cast", hero);
    if (!cast) {                               // a new <cast> is inserted before the first act
        auto parts = childrenOf(mText, *nextTag(mText, story));
        auto act = std::ranges::find(parts, "act", &XmlTag::name);
        if (who.empty() || act == parts.end()) return;
        mText.insert(act == parts.begin() ? endOfTag(mText, story) : std::prev(act)->end,
            indentBefore(mText, act->begin) + tagOf("cast", {{"hero", hero}}));
        cast = elementIn(mText, story, "cast", hero);
    }
    auto tag = mText.substr(cast->begin, cast->end - cast->begin);
    setSetting(tag, role, who, "hero");
    bool isEmpty = tag == tagOf("cast", {{"hero", hero}});
    auto begin = isEmpty ? mText.rfind('\n', cast->begin) : cast->begin;
    mText.replace(begin, cast->end - begin, isEmpty ? "" : tag);
}

// ---- acts

int StoryText::ActCount() const {
    int count = 0;
    for (auto& part : childrenOf(mText, *nextTag(mText, ActOffset(0)))) count += part.name == "act";
    return count;
}

std::string StoryText::Act(int act) const {
    auto offset = ActOffset(act);
    return mText.substr(offset, endOfElement(mText, *nextTag(mText, offset)) - offset);
}

void StoryText::SetAct(int act, const std::string& text) {
    if (act > ActCount()) {
        auto last = ActOffset(act - 1);
        return void(mText.insert(last + Act(act - 1).size(), "\n" + indentBefore(mText, last) + text));
    }
    auto offset = ActOffset(act), size = Act(act).size();
    if (!text.empty()) return void(mText.replace(offset, size, text));
    auto before = mText.find_last_not_of(" \t\n", offset - 1) + 1;
    mText.erase(before, offset + size - before);
}

// ---- rooms

static std::string lastRoomError(int act) {
    return "the last room of act " + std::to_string(act) + " is written in the story's own file, so it can't be replaced";
}

static std::optional<XmlTag> lastRoom(const std::string& text, std::size_t act) {
    auto end = findTag(text, "/act", act);
    for (auto room = findTag(text, "room", act, end ? end->begin : text.size()); room;
         room = findTag(text, "room", room->end, end ? end->begin : text.size())) {
        auto tag = text.substr(room->begin, room->end - room->begin);
        if (settingIn(tag, "event").starts_with("S_") && settingIn(tag, "name").empty()) return room;
    }
    return std::nullopt;
}

std::string StoryText::LastRoom(int act) const {
    auto room = lastRoom(mText, ActOffset(act));
    return room ? settingIn(mText.substr(room->begin, room->end - room->begin), "event") : "";
}

void StoryText::SetLastRoom(int act, const std::string& event) {
    auto room = lastRoom(mText, ActOffset(act));
    if (!room) throw std::runtime_error(lastRoomError(act));
    auto tag = mText.substr(room->begin, room->end - room->begin);
    setSetting(tag, "event", event);
    mText.replace(room->begin, room->end - room->begin, tag);
}

// Returns the act's first room whose event has an id that begins with "S_". This event ends the act, or leads to the one that does.
static XmlTag endingOf(const std::string& text, std::size_t act) {
    for (auto& part : childrenOf(text, *nextTag(text, act))) {
        auto tag = text.substr(part.begin, endOfTag(text, part.begin) - part.begin);
        if (part.name == "room" && settingIn(tag, "event").starts_with("S_")) return part;
    }
    throw std::runtime_error("the act has no last event");
}

void StoryText::AddRoom(int act, const std::string& room) {
    auto offset = endingOf(mText, ActOffset(act)).begin;
    auto indent = indentBefore(mText, offset);
    std::string roomText;
    for (char letter : room.substr(0, room.find_last_not_of(" \t\n") + 1)) roomText += letter == '\n' ? indent : std::string(1, letter);
    auto oldEnding = lastRoom(mText, ActOffset(act));
    if (!settingIn(room.substr(0, endOfTag(room, 0)), "event").starts_with("S_")) mText.insert(offset, roomText + indent);
    else if (oldEnding) mText.replace(oldEnding->begin, oldEnding->end - oldEnding->begin, roomText);
    else throw std::runtime_error(lastRoomError(act));
}

void StoryText::SetEvent(int act, const std::string& event, bool isOn) {
    auto tagAt = [&](const XmlTag& part) { return mText.substr(part.begin, endOfTag(mText, part.begin) - part.begin); };
    auto parts = childrenOf(mText, *nextTag(mText, ActOffset(act)));
    auto element = std::ranges::find_if(parts, [&](auto& part) { return settingIn(tagAt(part), "event") == event; });
    if (element == parts.end()) {
        if (isOn) AddRoom(act, tagOf("room", {{"event", event}}));
        return;
    }
    auto tag = tagAt(*element);
    if (!isOn && settingIn(tag, "name").empty()) {
        auto begin = mText.find_last_not_of(" \t\n", element->begin - 1) + 1;
        return void(mText.erase(begin, element->end - begin));
    }
    auto size = tag.size();
    setSetting(tag, "isOff", isOn ? "" : "true", "event");
    mText.replace(element->begin, size, tag);
}

void StoryText::ReplaceRoomsWithReferences() {
    for (auto* kind : {"room", "street", "tale"})
        for (auto room = findTag(mText, kind, 0); room; room = findTag(mText, kind, room->begin + 1)) {
            auto tag = mText.substr(room->begin, room->end - room->begin);
            std::string reference = std::string("<") + kind + "/>";
            for (auto* setting : {"otherwise", "then", "after", "event"}) setSetting(reference, setting, settingIn(tag, setting));
            mText.replace(room->begin, endOfElement(mText, *room) - room->begin, reference);
        }
}

// Adds an empty comic. The comic of a single hero comes behind the comic for all heroes, a comic of an act comes before the act's last
// event, and a comic of the whole story comes at the end of the file.
void StoryText::AddComic(int act, const Comic& comic) {
    auto offset = ActOffset(act);
    auto tag = tagOf(comic.name, {{"hero", comic.hero}});
    tag.replace(tag.size() - 2, 2, ">");
    if (auto all = elementIn(mText, offset, comic.name, ""); all && !comic.hero.empty()) {
        auto indent = indentBefore(mText, all->begin);
        mText.insert(all->end, indent + tag + indent + "</" + comic.name + ">");
        return;
    }
    auto parts = childrenOf(mText, *nextTag(mText, offset));
    if (act == 0) {
        auto indent = indentBefore(mText, parts.back().begin);
        mText.insert(parts.back().end, "\n" + indent + tag + indent + "</" + comic.name + ">");
        return;
    }
    auto end = endingOf(mText, offset).begin;
    auto indent = indentBefore(mText, end);
    mText.insert(end, tag + indent + "</" + comic.name + ">" + indent);
}

bool StoryText::SetPanels(int act, const Comic& comic, const std::vector<StoryPanel>& before, const std::vector<StoryPanel>& after,
    const std::string& lastKnownText) {
    if (before == after) return false;
    if (!comicIn(mText, ActOffset(act), comic)) AddComic(act, comic);
    auto now = *comicIn(mText, ActOffset(act), comic), known = now;
    bool isChangedByOthers = now.panels.size() != before.size() && !lastKnownText.empty();     // somebody else has added or removed panels
    if (isChangedByOthers) known = comicIn(lastKnownText, StoryText(lastKnownText).ActOffset(act), comic).value_or(WrittenComic());
    if (known.panels.size() != before.size())
        throw std::runtime_error("somebody else has changed the " + comic.name + " of act " + std::to_string(act));

    std::string usualIndent = known.textsBefore.empty()
        ? indentBefore(mText, now.tag) + "  "
        : known.textsBefore.front().substr(std::min(known.textsBefore.front().rfind('\n'), known.textsBefore.front().size()));
    auto origin = origins(before, after);
    std::vector<std::pair<int, std::string>> panels;           // texts of the new panels, each with the index of its old panel, or -1
    for (std::size_t i = 0; i < after.size(); ++i) {
        auto old = std::size_t(origin[i]);
        if (origin[i] < 0) panels.emplace_back(-1, usualIndent + panelElement(tagOf("panel", after[i].settings), after[i], usualIndent));
        else
            panels.emplace_back(origin[i],
                known.textsBefore[old]
                    + (before[old] == after[i] ? known.panels[old] : changedPanel(known.panels[old], before[old], after[i], usualIndent)));
    }
    if (isChangedByOthers) {                   // a panel that somebody else has added stays behind the same panel as before
        auto position = panels.begin();
        for (std::size_t i = 0; i < now.panels.size(); ++i) {
            auto same = std::ranges::find(known.panels, now.panels[i]);
            if (same == known.panels.end()) position = panels.emplace(position, -1, now.textsBefore[i] + now.panels[i]) + 1;
            else if (auto match = std::ranges::find(panels, int(same - known.panels.begin()), &std::pair<int, std::string>::first);
                     match != panels.end())
                position = match + 1;
        }
    }
    std::string text;
    for (auto& [from, panel] : panels) text += panel;
    if (panels.empty()) mText.erase(now.tag, mText.find_first_not_of(" \t\n", now.endOfAll) - now.tag);
    else mText.replace(now.begin, now.end - now.begin, text);
    return isChangedByOthers;
}

void StoryText::SetLine(int act, const Comic& comic, int number, int line, const std::string& hero, const std::string& words) {
    auto element = act <= ActCount() ? elementIn(mText, ActOffset(act), comic.name, comic.hero) : std::nullopt;
    if (!element || words.empty()) return;
    auto panels = childrenOf(mText, *nextTag(mText, element->begin));
    std::erase_if(panels, [](auto& part) { return part.name != "panel"; });
    if (number < 0 || number >= int(panels.size())) return;
    auto begin = panels[std::size_t(number)].begin;
    auto tag = mText.substr(begin, endOfTag(mText, begin) - begin);
    std::vector<const char*> lineSettings;     // the panel's settings that contain a text, in the order in which comics show these texts
    for (auto* setting : {"left", "right", "tells", "under"}) if (!settingIn(tag, setting).empty()) lineSettings.push_back(setting);
    if (line < 0 || line >= int(lineSettings.size())) return;
    auto* setting = lineSettings[std::size_t(line)];
    if (!hero.empty()) {
        auto own = elementIn(mText, begin, "for", hero);
        if (!own) return;
        begin = own->begin;
        tag = mText.substr(begin, own->end - begin);
    }
    auto before = settingIn(tag, setting);
    if (before.empty() || before == words) return;
    auto size = tag.size();
    setSetting(tag, setting, words);
    mText.replace(begin, size, tag);
}
