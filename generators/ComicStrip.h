// A comic as its writers tell it, a line a panel, made into what the theatre plays. docs/stories.md tells how one is written.
#pragma once
#include "game/VelmoTheater/BlendShapeSetting.h"
#include "game/VelmoTheater/PanelCamera.h"
#include "game/VelmoTheater/QuenorSpeechBubbleType.h"
#include "generators/Writing.h"
#include <algorithm>
#include <cmath>

namespace comics {

// One of an enumeration's names; a mistake is told when the game is built.
template<class E> std::string named(const std::string& name) {
    std::string all = enumText(E()), known;
    all.erase(0, all.find(':') + 1);
    for (auto& each : split(all, ',')) {
        auto one = each.substr(0, each.find(' '));             // "Street = 10"
        if (one == name) return name;
        addTo(known, one);
    }
    throw std::runtime_error("'" + name + "' is none of " + known);
}

// <tail of="left" from="-40 -90" to="120 -230"/>: from the middle of the bubble's place, to the right and up. isFlipped="true" bends it
// the other way.
inline void addTail(pugi::xml_node line, pugi::xml_node told, const std::string& which) {
    for (auto tail : told.children("tail")) {
        if (text(tail, "of") != which) continue;
        auto from = numbers<2>(text(tail, "from")), to = numbers<2>(text(tail, "to"));
        double x = to[0] - from[0], y = to[1] - from[1], turn = std::atan2(x, -y) * 180 / M_PI;
        bool isFlipped = text(tail, "isFlipped") == "true";
        add(line, "Tail",
            {{"Position", words(from[0], from[1])}, {"Rotation", isFlipped ? words(0, 180, -turn) : words(0, 0, turn)},
                {"Length", words(std::hypot(x, y))}, {"HasMoved", "true"}});
    }
}

// Heroes may have words of their own: <for hero="nimbrel" left="Why?"/>
inline void addLine(
    pugi::xml_node to, pugi::xml_node told, const char* which, const char* column, const char* row, const std::string& kind) {
    if (!told.attribute(which)) return;
    auto line = add(to, "Line",
        {{"Column", column}, {"Row", row}, {"Text", text(told, which)},
            {"Type", named<QuenorSpeechBubbleType>(text(told, (std::string(which) + "As").c_str(), kind))}});
    addTail(line, told, which);
    pugi::xml_node own;
    for (auto hero : told.children("for")) {
        if (!hero.attribute(which)) continue;
        if (!own) own = line.append_child("overriderTexts");
        add(own, "Own", {{"heroID", text(hero, "hero")}, {"overriderText", text(hero, which)}});
    }
}

// faces="Happy, Sad 0.5", by place; an empty one is left to the panel, and the number tells how much of it is seen.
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

inline pugi::xml_node addPanel(pugi::xml_node to, pugi::xml_node told, const std::string& backdrop) {
    auto who = split(text(told, "who"), ',');
    std::string as = text(told, "as", who.empty() ? "StarMiddle" : "Talk"), thing = text(told, "thing"), camera = text(told, "camera");
    auto panel = add(to, "TheaterPanelOverride",
        {{"PanelID", "ComicPanel_" + as + (camera.empty() ? "" : "~" + named<PanelCamera>(camera))}, {"Characters", text(told, "who")},
            {"Background", text(told, "place", backdrop)}});
    if (auto decal = text(told, "decal"); !decal.empty()) panel.append_attribute("Decal").set_value(decal.c_str());
    auto things = panel.append_child("Props");
    if (!thing.empty() && who.size() > 1 && as != "Give") things.append_child("Thing");        // its place is taken by the second of them
    if (!thing.empty()) things.append_child("Thing").text().set(thing.c_str());
    addFaces(panel, text(told, "faces"));
    auto lines = panel.append_child("Dialogue");
    bool isLeftFree = !told.attribute("left");
    addLine(lines, told, "left", "0", "0", "Default");
    addLine(lines, told, "right", "1", "0", "Default");
    addLine(lines, told, "tells", "0", isLeftFree ? "0" : "1", "Caption");
    addLine(lines, told, "under", "0", "1", "Caption");
    return panel;
}

}

// Pictures go by their place in the comic called `look`. One may say picture="2", as the second of them; those behind it count on from
// there.
inline pugi::xml_document comicStrip(const std::string& name, pugi::xml_node told, const std::string& backdrop, const std::string& look) {
    if (!told.child("panel")) throw std::runtime_error(name + " has no panels");
    pugi::xml_document file;
    auto panels = add(file, "TheaterPanelSequence", {{"SequenceID", name}}).append_child("Panels");
    int picture = 0;
    for (auto panel : told.children("panel")) {
        picture = int(number(text(panel, "picture", std::to_string(picture + 1))));
        comics::addPanel(panels, panel, backdrop).append_attribute("Picture").set_value(pictureNumber(look, picture));
    }
    return file;
}
