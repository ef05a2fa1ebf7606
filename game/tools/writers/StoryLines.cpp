#include "game/tools/writers/StoryLines.h"
#include "engine/core/Parts.h"
#include "engine/resources/Resources.h"
#include "game/kernel/StringExtensions.h"
#include "game/tools/writers/StoryFiles.h"
#include "game/tools/writers/StoryText.h"
#include <cctype>

namespace {

struct Place { int act; StoryText::Comic comic; };

// "_1_Intro_kestro", behind the story's name
Place placeOf(const std::string& name) {
    Place place{0, {}};
    for (auto& word : split(name, '_')) {
        if (std::isdigit(static_cast<unsigned char>(word[0]))) place.act = std::atoi(word.c_str());
        else if (place.comic.name.empty()) place.comic.name = lowerCase(word[0]) + word.substr(1);
        else place.comic.hero = word;
    }
    return place;
}

}

std::size_t takeLines(const std::vector<ComicLine>& lines) {
    AloneWithStories alone;
    Texts changed;
    for (auto& path : resourcesIn("Stories", ".xml")) {
        StoryText story(contentOf(path));
        auto before = story.str(), name = StringExtensions::ToResourceName(story.Get(0, "title")) + "_";
        for (auto& line : lines) {
            if (!line.comic.starts_with(name)) continue;
            auto place = placeOf(line.comic.substr(name.size()));
            story.SetLine(place.act, place.comic, line.panel, line.line, "", line.words);
            for (auto& [hero, words] : line.own) story.SetLine(place.act, place.comic, line.panel, line.line, hero, words);
        }
        if (story.str() != before) changed[path] = story.str();
    }
    if (!changed.empty()) publish(changed);
    return changed.size();
}
