#include "game/tools/writers/StoryLines.h"
#include "engine/resources/Resources.h"
#include "game/kernel/StringExtensions.h"
#include "game/tools/text/XmlText.h"
#include "game/tools/writers/StoryFiles.h"
#include "generators/Writing.h"
#include <algorithm>

namespace {

// A line of a comic in a story's file.
struct WrittenLine {
    std::string comic;                         // the part of the comic's name that follows the story's name: "_1_Intro_kestro"
    pugi::xml_node panel;
    std::string setting;                       // the panel's setting that contains the line: left, right, tells or under
    int panelNumber, number;                   // as in ComicLine
    std::string words;                         // from allWords()
    const ComicLine* sent = nullptr;           // the same line in the import
};

void addLines(std::vector<WrittenLine>& to, const std::string& name, pugi::xml_node comic) {
    int panelNumber = 0;
    for (auto panel : comic.children("panel")) {
        int number = 0;
        for (auto* setting : {"left", "right", "tells", "under"}) {            // the order in which comics show these texts
            if (!panel.attribute(setting)) continue;
            HeroWords own;
            for (auto hero : panel.children("for")) own.emplace_back(settingIn(hero, "hero"), settingIn(hero, setting));
            to.push_back({name, panel, setting, panelNumber, number++, allWords(settingIn(panel, setting), own)});
        }
        ++panelNumber;
    }
}

struct WrittenStory {
    std::string path, text, name;
    pugi::xml_document file;
    std::vector<WrittenLine> lines;

    explicit WrittenStory(const std::string& file) : path(file), text(contentOf(path)), file(readXml(text)) {
        auto story = this->file.child("story");
        name = StringExtensions::ToResourceName(settingIn(story, "title"));
        int act = 0;
        auto addComics = [&](pugi::xml_node in, const std::string& before) {
            for (auto& [element, kind] : {std::pair{"intro", "_Intro"}, {"finale", "_Finale"}, {"outro", "_Outro"}})
                for (auto comic : in.children(element)) {
                    auto hero = settingIn(comic, "hero");
                    addLines(lines, before + kind + (hero.empty() ? "" : "_" + hero), comic);
                }
        };
        for (auto element : story.children("act")) addComics(element, "_" + std::to_string(++act));
        addComics(story, "");
    }
};

using SentLines = std::vector<const ComicLine*>;

// Finds each line by the text that it had when it was sent: first at its old place, then in its comic, because its panel may have been
// moved, and then in the whole story, because its act may have been moved.
void findLines(WrittenStory& story, SentLines lines) {
    for (int scope : {0, 1, 2})
        std::erase_if(lines, [&](auto* line) {
            auto comic = storyOfComic(line->comic).second;
            auto found = std::ranges::find_if(story.lines, [&](auto& each) {
                return !each.sent && each.words == line->original && (scope > 1 || each.comic == comic)
                    && (scope > 0 || (each.panelNumber == line->panel && each.number == line->line));
            });
            if (found != story.lines.end()) found->sent = line;
            return found != story.lines.end();
        });
}

// Finds a story that was renamed: the one that still has most of the lines.
WrittenStory* findRenamed(std::vector<WrittenStory>& stories, const std::map<std::string, SentLines>& sent, const SentLines& lines) {
    for (auto& story : stories) {
        if (sent.contains(story.name)) continue;
        auto isThere = [&](auto* line) { return std::ranges::find(story.lines, line->original, &WrittenLine::words) != story.lines.end(); };
        if (std::ranges::count_if(lines, isThere) * 2 > std::ssize(lines)) return &story;
    }
    return nullptr;
}

// True for comics of rooms and of the card game. Their lines aren't written in stories.
bool isFromElsewhere(const std::string& comic) {
    return hasResource("VelmoTheater/Sequences/" + comic, ".xml") || hasResource("VelmoTheater/HeroOverrides/" + comic, ".xml");
}

bool isCorrected(const ComicLine& line) {
    auto original = "\n" + line.original + "\n";
    auto isNew = [&](auto& own) {
        return !own.second.empty() && original.find("\n" + own.first + ": " + own.second + "\n") == original.npos;
    };
    return (!line.words.empty() && !original.starts_with("\n" + line.words + "\n")) || std::ranges::any_of(line.heroWords, isNew);
}

void correct(pugi::xml_node panel, const std::string& setting, const ComicLine& line) {
    if (!line.words.empty()) setSetting(panel, setting, line.words);
    for (auto& [hero, words] : line.heroWords) {
        if (words.empty()) continue;
        auto own = panel.find_child_by_attribute("for", "hero", hero.c_str());
        if (!own) setSetting(own = addElement(panel, "for", lastElement(panel)), "hero", hero);
        setSetting(own, setting, words);
    }
}

// Throws if the new text is too long for its speech bubble or caption.
void tryToCorrect(const WrittenLine& written) {
    pugi::xml_document copy;
    correct(copy.append_copy(written.panel), written.setting, *written.sent);
    auto panel = parsed("", toText(copy));
    for (auto& found : panel.select_nodes("//panel | //for")) checkLengths(found.node());
}

}

std::string allWords(const std::string& words, HeroWords heroWords) {
    std::ranges::sort(heroWords);
    auto all = words;
    for (auto& [hero, own] : heroWords) if (!own.empty()) all += "\n" + hero + ": " + own;
    return all;
}

ImportedLines importLines(const std::vector<ComicLine>& lines) {
    std::vector<WrittenStory> stories;
    for (auto& path : resourcesIn("Stories", ".xml")) stories.emplace_back(path);
    std::map<const ComicLine*, std::string> problems;          // the corrected lines that aren't imported yet, and why
    std::map<std::string, SentLines> sent;     // by the name of the story
    for (auto& line : lines) sent[storyOfComic(line.comic).first].push_back(&line);
    for (auto& [name, itsLines] : sent) {
        auto found = std::ranges::find(stories, name, &WrittenStory::name);
        auto* story = found != stories.end() ? &*found : findRenamed(stories, sent, itsLines);
        if (story) findLines(*story, itsLines);
        for (auto* line : itsLines)
            if (isCorrected(*line) && (story || !isFromElsewhere(line->comic))) problems[line] = "the story has another text now";
    }

    Texts changed;
    for (auto& story : stories) {
        for (auto& line : story.lines) {
            if (!problems.contains(line.sent)) continue;
            try {
                tryToCorrect(line);
                correct(line.panel, line.setting, *line.sent);
                problems.erase(line.sent);
            } catch (std::exception& e) {
                problems[line.sent] = e.what();
            }
        }
        if (auto text = toText(story.file); text != story.text) changed[story.path] = text;
    }
    if (!changed.empty()) publish(changed);
    ImportedLines result{.changedStories = changed.size(), .problems = {}};
    for (auto& line : lines) {
        auto problem = problems.find(&line);
        if (problem == problems.end()) continue;
        auto place = line.comic + ", panel " + std::to_string(line.panel + 1);
        result.problems.push_back(place + ": \"" + line.words + "\" (" + problem->second + ")");
    }
    return result;
}
