// Converts comics from the short form in which they are written, with one <panel> element for each panel, into the sequences that the
// theatre plays. docs/stories.md describes the short form.
#pragma once
#include "game/VelmoTheater/BlendShapeSetting.h"
#include "game/VelmoTheater/PanelCamera.h"
#include "game/VelmoTheater/QuenorSpeechBubbleType.h"
#include "generators/PanelPlaces.h"
#include "generators/Writing.h"
#include <algorithm>
#include <cmath>

namespace comics {

// Returns `name` if the enumeration has a value with this name. Otherwise throws, so that the build fails and lists the valid names.
template<class E> std::string named(const std::string& name) {
    std::string all = enumText(E()), known;
    all.erase(0, all.find(':') + 1);
    for (auto& each : split(all, ',')) {
        // Takes only the name of the value, because a number may follow it, as in "Street = 10".
        auto one = each.substr(0, each.find(' '));
        if (one == name) return name;
        addTo(known, one);
    }
    throw std::runtime_error("'" + name + "' is none of " + known);
}

// Adds the tail of a speech bubble: <tail of="left" from="-40 -90" to="120 -230"/>. Both points are offsets from the middle of the bubble's
// place, to the right and up. isFlipped="true" bends the tail to the other side.
inline void addTail(pugi::xml_node line, pugi::xml_node element, const std::string& which) {
    for (auto tail : element.children("tail")) {
        if (text(tail, "of") != which) continue;
        auto from = numbers<2>(text(tail, "from")), to = numbers<2>(text(tail, "to"));
        double x = to[0] - from[0], y = to[1] - from[1], turn = std::atan2(x, -y) * 180 / M_PI;
        bool isFlipped = text(tail, "isFlipped") == "true";
        add(line, "Tail",
            {{"Position", words(from[0], from[1])}, {"Rotation", isFlipped ? words(0, 180, -turn) : words(0, 0, turn)},
                {"Length", words(std::hypot(x, y))}, {"HasMoved", "true"}});
    }
}

// Adds a line of dialogue. The line can have another version for a certain hero: <for hero="nimbrel" left="Why?"/>
inline void addLine(
    pugi::xml_node to, pugi::xml_node element, const char* which, const char* column, const char* row, const std::string& kind) {
    if (!element.attribute(which)) return;
    auto line = add(to, "Line",
        {{"Column", column}, {"Row", row}, {"Text", text(element, which)},
            {"Type", named<QuenorSpeechBubbleType>(text(element, (std::string(which) + "As").c_str(), kind))}});
    addTail(line, element, which);
    pugi::xml_node own;
    for (auto hero : element.children("for")) {
        if (!hero.attribute(which)) continue;
        if (!own) own = line.append_child("overriderTexts");
        add(own, "Own", {{"heroID", text(hero, "hero")}, {"overriderText", text(hero, which)}});
    }
}

// Adds the characters' faces to a panel. faces="Happy, Sad 0.5" has an entry for each character, in the panel's order. An empty entry keeps
// the panel's own face. The number is the strength of the expression.
inline void addFaces(pugi::xml_node to, const std::string& faces) {
    int slot = 0;
    std::istringstream in(faces);
    for (std::string face; std::getline(in, face, ','); ++slot) {
        auto words = split(face, ' ');
        if (words.empty()) continue;
        auto map = to.child("FacialExp") ? to.child("FacialExp") : to.append_child("FacialExp");
        auto item = map.append_child("item");
        item.append_child("key").append_child("int").text().set(slot);
        auto setting = item.append_child("value").append_child("ArrayOfBlendShapeSetting").append_child("BlendShapeSetting");
        setting.append_child("CharacterBlendShape").text().set(named<CharacterBlendShape>(words[0]).c_str());
        setting.append_child("Value").text().set(words.size() > 1 ? number(words[1]) : 1);
    }
}

// Throws if a panel names more characters or things than it can show.
inline void checkPlaces(pugi::xml_node panel) {
    auto people = split(text(panel, "who"), ',').size(), things = split(text(panel, "thing"), ',').size();
    auto check = [](const char* setting, std::size_t count, const char* what, std::size_t places) {
        if (count > places)
            throw std::runtime_error("'" + std::string(setting) + "' has " + std::to_string(count) + " " + what
                + ", and there is room for " + std::to_string(places));
    };
    check("who", people, "characters", placesForCharacters);
    check("thing", things, "things", placesForThings(people));
}

// Returns what a panel shows, such as "Push".
inline std::string actionIn(pugi::xml_node panel) { return text(panel, "as", text(panel, "who").empty() ? "Star" : "Talk"); }

inline void addPanel(pugi::xml_node to, pugi::xml_node element, const std::string& backdrop) {
    auto who = split(text(element, "who"), ',');
    std::string as = actionIn(element), camera = text(element, "camera");
    auto panel = add(to, "TheaterPanelOverride",
        {{"PanelID", "ComicPanel_" + as + (camera.empty() ? "" : "~" + named<PanelCamera>(camera))}, {"Characters", text(element, "who")},
            {"Background", text(element, "place", backdrop)}});
    if (auto decal = text(element, "decal"); !decal.empty()) panel.append_attribute("Decal").set_value(decal.c_str());
    auto props = panel.append_child("Props");
    auto things = split(text(element, "thing"), ',');
    if (!things.empty() && isThingsPlaceTaken(as, who.size())) props.append_child("Thing");
    for (auto& thing : things) props.append_child("Thing").text().set(thing.c_str());
    addFaces(panel, text(element, "faces"));
    auto lines = panel.append_child("Dialogue");
    bool isLeftFree = !element.attribute("left");
    addLine(lines, element, "left", "0", "0", "Default");
    addLine(lines, element, "right", "1", "0", "Default");
    addLine(lines, element, "tells", "0", isLeftFree ? "0" : "1", "Caption");
    addLine(lines, element, "under", "0", "1", "Caption");
}

}

// Creates the comic `name` from the <panel> elements in `element`. Panels without a `place` get the given backdrop.
inline pugi::xml_document comicStrip(const std::string& name, pugi::xml_node element, const std::string& backdrop) {
    if (!element.child("panel")) throw std::runtime_error(name + " has no panels");
    pugi::xml_document file;
    auto panels = add(file, "TheaterPanelSequence", {{"SequenceID", name}}).append_child("Panels");
    for (auto panel : element.children("panel")) comics::addPanel(panels, panel, backdrop);
    return file;
}
