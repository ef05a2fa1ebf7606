#include "game/tools/writers/StoryLines.h"
#include "engine/core/Parts.h"
#include "engine/resources/Resources.h"
#include "game/kernel/StringExtensions.h"
#include "game/tools/text/XmlText.h"
#include "game/tools/writers/StoryFiles.h"
#include <cctype>

namespace {

// Returns the comic's element. `name` is the part of its name that follows the story's name: "1_Intro_kestro" is the comic before the first
// act, for the hero kestro.
pugi::xml_node comicIn(pugi::xml_node story, const std::string& name) {
    std::string kind, hero;
    int act = 0;
    for (auto& word : split(name, '_')) {
        if (std::isdigit(static_cast<unsigned char>(word[0]))) act = std::atoi(word.c_str());
        else (kind.empty() ? kind : hero) = word;
    }
    auto comics = act ? story.select_node(("act[" + std::to_string(act) + "]").c_str()).node() : story;
    return comics.find_child([&](pugi::xml_node child) { return child.name() == lowerCase(kind) && settingIn(child, "hero") == hero; });
}

void replaceWords(pugi::xml_node element, const std::string& setting, const std::string& words) {
    if (!settingIn(element, setting).empty() && !words.empty()) setSetting(element, setting, words);
}

void write(pugi::xml_node comic, const ComicLine& line) {
    auto panels = comic.children("panel");
    if (line.panel < 0 || line.panel >= std::distance(panels.begin(), panels.end())) return;
    auto panel = *std::next(panels.begin(), line.panel);
    std::vector<std::string> settings;         // the panel's settings that contain a text, in the order in which comics show these texts
    for (auto* setting : {"left", "right", "tells", "under"}) if (panel.attribute(setting)) settings.emplace_back(setting);
    if (line.line < 0 || line.line >= int(settings.size())) return;
    auto& setting = settings[std::size_t(line.line)];
    replaceWords(panel, setting, line.words);
    for (auto& [hero, words] : line.heroWords) replaceWords(panel.find_child_by_attribute("for", "hero", hero.c_str()), setting, words);
}

}

std::size_t importLines(const std::vector<ComicLine>& lines) {
    Texts changed;
    for (auto& path : resourcesIn("Stories", ".xml")) {
        auto before = contentOf(path), name = StringExtensions::ToResourceName(storySetting(before, "title")).str() + "_";
        auto story = readXml(before);
        for (auto& line : lines)
            if (line.comic.starts_with(name)) write(comicIn(story.child("story"), line.comic.substr(name.size())), line);
        if (auto text = toText(story); text != before) changed[path] = text;
    }
    if (!changed.empty()) publish(changed);
    return changed.size();
}
