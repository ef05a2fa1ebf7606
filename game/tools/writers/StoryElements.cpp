#include "game/tools/writers/StoryElements.h"
#include "engine/core/Parts.h"
#include <algorithm>
#include <stdexcept>
#include <string_view>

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

std::vector<std::string> ownEndsOf(pugi::xml_node act) {
    std::vector<std::string> ids, later;
    for (auto event : act.children())
        for (auto* way : {"then", "otherwise"}) for (auto& id : engine::split(settingIn(event, way), ',')) later.push_back(id);
    for (auto event : act.children())
        if (isEnd(event) && event.attribute("name") && !std::ranges::count(later, settingIn(event, "event")))
            ids.push_back(settingIn(event, "event"));
    return ids;
}

void chooseEnd(pugi::xml_node act, const std::string& event) {
    auto own = ownEndsOf(act);
    for (auto& id : own) setSetting(act.find_child_by_attribute("event", id.c_str()), "isOff", id == event ? "" : "true", "event");
    auto shared = sharedEndOf(act);
    bool isOwn = std::ranges::count(own, event) > 0;
    if (isOwn && shared) removeElement(shared);
    if (isOwn) return;
    if (!shared) shared = addElement(act, "room", endOf(act));
    setSetting(shared, "event", event);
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

// Settings that belong to the act in which an event happens. All others belong to the event itself.
constexpr const char* settingsInAct[] = {"event", "after", "then", "otherwise", "heroes", "isOff"};

void replaceWithReference(pugi::xml_node event) {
    while (auto child = event.first_child()) event.remove_child(child);
    std::vector<pugi::xml_attribute> settings(event.attributes_begin(), event.attributes_end());
    for (auto& setting : settings)
        if (!std::ranges::count(settingsInAct, std::string_view(setting.name()))) event.remove_attribute(setting);
}

void replaceRoomsWithReferences(pugi::xml_node story) {
    for (auto& event : story.select_nodes("act/*[self::room or self::street or self::tale]")) replaceWithReference(event.node());
}

void replaceReference(pugi::xml_node reference, pugi::xml_node event) {
    auto copy = reference.parent().insert_copy_after(event, reference);
    for (auto* setting : settingsInAct) setSetting(copy, setting, settingIn(reference, setting), "event");
    reference.parent().remove_child(reference);
}
