#include "game/tools/writers/StoryLines.h"
#include "engine/core/Parts.h"
#include "engine/resources/Resources.h"
#include "game/kernel/StringExtensions.h"
#include "game/tools/writers/StoryFiles.h"
#include "game/tools/writers/StoryText.h"
#include <cctype>

namespace {

struct ComicName { int act; StoryText::Comic comic; };

// Reads the part of a comic's name that follows the story's name. "1_Intro_kestro" is the comic before the first act, for the hero kestro.
ComicName parseComicName(const std::string& name) {
    ComicName comicName{0, {}};
    for (auto& word : split(name, '_')) {
        if (std::isdigit(static_cast<unsigned char>(word[0]))) comicName.act = std::atoi(word.c_str());
        else if (comicName.comic.name.empty()) comicName.comic.name = lowerCase(word[0]) + word.substr(1);
        else comicName.comic.hero = word;
    }
    return comicName;
}

}

std::size_t importLines(const std::vector<ComicLine>& lines) {
    StoryFilesLock lock;
    Texts changed;
    for (auto& path : resourcesIn("Stories", ".xml")) {
        StoryText story(contentOf(path));
        auto before = story.str(), name = StringExtensions::ToResourceName(story.Get(0, "title")) + "_";
        for (auto& line : lines) {
            if (!line.comic.starts_with(name)) continue;
            auto comicName = parseComicName(line.comic.substr(name.size()));
            story.SetLine(comicName.act, comicName.comic, line.panel, line.line, "", line.words);
            for (auto& [hero, words] : line.heroWords) story.SetLine(comicName.act, comicName.comic, line.panel, line.line, hero, words);
        }
        if (story.str() != before) changed[path] = story.str();
    }
    if (!changed.empty()) publish(changed);
    return changed.size();
}
