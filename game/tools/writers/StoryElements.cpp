#include "game/tools/writers/StoryElements.h"
#include <algorithm>
#include <set>
#include <stdexcept>
#include <vector>

pugi::xml_node actIn(pugi::xml_node story, int act) {
    auto found = story.child("act");
    for (int i = 0; i < act; ++i) found = found.next_sibling("act");
    if (!found) throw std::runtime_error("the story has no act " + std::to_string(act + 1));
    return found;
}

pugi::xml_node coverOf(pugi::xml_node storyOrAct) {
    auto cover = storyOrAct.child("cover");
    return cover ? cover : addElement(storyOrAct, "cover", {});
}

void setCast(pugi::xml_node story, const std::string& hero, const std::string& role, const std::string& who) {
    auto cast = story.find_child_by_attribute("cast", "hero", hero.c_str());
    if (!cast && who.empty()) return;
    if (!cast) {
        cast = addElement(story, "cast", previousElement(actIn(story, 0)));
        setSetting(cast, "hero", hero);
    }
    setSetting(cast, role, who);
    if (cast.first_attribute() == cast.last_attribute()) removeElement(cast);
}

// ---- events

static bool isEnd(pugi::xml_node event) {
    return event.name() == std::string("room") && settingIn(event, "event").starts_with("S_");
}

pugi::xml_node endOf(pugi::xml_node act) {
    if (auto end = act.find_child(isEnd)) return end;
    throw std::runtime_error("the act has no last event");
}

pugi::xml_node sharedEndOf(pugi::xml_node act) {
    return act.find_child([](pugi::xml_node event) { return isEnd(event) && !event.attribute("name"); });
}

void addEvent(pugi::xml_node act, pugi::xml_node event) {
    auto end = endOf(act), shared = sharedEndOf(act);
    if (isEnd(event) && !shared)
        throw std::runtime_error("the act's last event is written in the story's own file, so it can't be replaced");
    addElement(act, event, previousElement(isEnd(event) ? shared : end));
    if (isEnd(event)) removeElement(shared);
}

void toggleEvent(pugi::xml_node act, const std::string& event) {
    auto element = act.find_child_by_attribute("event", event.c_str());
    if (!element) {
        pugi::xml_document file;
        auto reference = file.append_child("room");
        setSetting(reference, "event", event);
        addEvent(act, reference);
    } else if (element.attribute("isOff")) setSetting(element, "isOff", "");
    else if (element.attribute("name")) setSetting(element, "isOff", "true", "event");
    else removeElement(element);
}

void replaceRoomsWithReferences(pugi::xml_node story) {
    static const std::set<std::string> kept{"event", "after", "then", "otherwise", "heroes", "isOff"};
    for (auto& found : story.select_nodes("act/*[self::room or self::street or self::tale]")) {
        auto event = found.node();
        while (auto child = event.first_child()) event.remove_child(child);
        std::vector<pugi::xml_attribute> settings(event.attributes_begin(), event.attributes_end());
        for (auto& setting : settings) if (!kept.contains(setting.name())) event.remove_attribute(setting);
    }
}
