// A comic as its writers tell it, a line a panel, made into what the theatre plays. docs/stories.md tells how one is written.
#pragma once
#include "tools/Writing.h"

namespace comics {

// Heroes may have words of their own: <for hero="nimbrel" left="Why?"/>
inline void addLine(pugi::xml_node to, pugi::xml_node told, const char* which, const char* column, const char* row, const std::string& kind) {
    if (!told.attribute(which)) return;
    auto line = add(to, "Line", {{"Column", column}, {"Row", row}, {"Text", text(told, which)}, {"Type", kind}});
    pugi::xml_node own;
    for (auto hero : told.children("for")) {
        if (!hero.attribute(which)) continue;
        if (!own) own = line.append_child("overriderTexts");
        add(own, "Own", {{"heroID", text(hero, "hero")}, {"overriderText", text(hero, which)}});
    }
}

inline void addPanel(pugi::xml_node to, pugi::xml_node told, const std::string& backdrop) {
    auto who = split(text(told, "who"), ',');
    std::string as = text(told, "as", who.empty() ? "StarMiddle" : "Talk"), thing = text(told, "thing");
    auto panel = add(to, "TheaterPanelOverride", {{"PanelID", "ComicPanel_" + as}, {"Characters", text(told, "who")}, {"Background", text(told, "place", backdrop)}});
    auto things = panel.append_child("Props");
    if (!thing.empty() && who.size() > 1 && as != "Give") things.append_child("Thing");        // its place is taken by the second of them
    if (!thing.empty()) things.append_child("Thing").text().set(thing.c_str());
    auto lines = panel.append_child("Dialogue");
    bool isLeftFree = !told.attribute("left");
    addLine(lines, told, "left", "0", "0", text(told, "leftAs", "Default"));
    addLine(lines, told, "right", "1", "0", text(told, "rightAs", "Default"));
    addLine(lines, told, "tells", "0", isLeftFree ? "0" : "1", "Caption");
}

}

inline pugi::xml_document comicStrip(const std::string& name, pugi::xml_node told, const std::string& backdrop) {
    if (!told.child("panel")) throw std::runtime_error(name + " has no panels");
    pugi::xml_document file;
    auto panels = add(file, "TheaterPanelSequence", {{"SequenceID", name}}).append_child("Panels");
    for (auto panel : told.children("panel")) comics::addPanel(panels, panel, backdrop);
    numberPictures(panels, name);
    return file;
}
