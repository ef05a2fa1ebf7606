#include "game/tools/writers/StoryLines.h"
#include "engine/core/Parts.h"
#include "engine/resources/Records.h"
#include "engine/resources/Resources.h"
#include "game/VelmoTheater/TheaterPanelSequence.h"
#include "game/kernel/StringExtensions.h"
#include "game/tools/text/XmlText.h"
#include "game/tools/writers/StoryFiles.h"
#include "generators/Writing.h"
#include <algorithm>
#include <set>

namespace {

// A line of a comic in a story's file.
struct WrittenLine {
    std::string comic;                         // the part of the comic's name that follows the story's name: "_1_Intro_kestro"
    pugi::xml_node panel;
    std::string setting;                       // the panel's setting that contains the line: left, right, tells or under
    std::string speaker;                       // as in ComicLine
    int panelNumber, number;                   // as in ComicLine
    std::string words;                         // from allWords()
    const ComicLine* sent = nullptr;           // the same line in the import
};

void addLines(std::vector<WrittenLine>& to, const std::string& name, pugi::xml_node comic) {
    int panelNumber = 0;
    for (auto panel : comic.children("panel")) {
        auto people = engine::split(settingIn(panel, "who"), ',');
        people.resize(2);
        int number = 0;
        // In this order, comics show the texts of a panel.
        for (auto& [setting, speaker] : {std::pair{"left", people[0]}, {"right", people[1]}, {"tells", ""}, {"under", ""}}) {
            if (!panel.attribute(setting)) continue;
            HeroWords own;
            for (auto hero : panel.children("for")) own.emplace_back(settingIn(hero, "hero"), settingIn(hero, setting));
            to.push_back({name, panel, setting, speaker, panelNumber, number++, allWords(settingIn(panel, setting), own)});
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

bool isCorrected(const ComicLine& line) {
    auto original = "\n" + line.original + "\n";
    auto isNew = [&](auto& own) {
        return !own.second.empty() && original.find("\n" + own.first + ": " + own.second + "\n") == original.npos;
    };
    return (!line.words.empty() && !original.starts_with("\n" + line.words + "\n")) || std::ranges::any_of(line.heroWords, isNew);
}

bool isSpeakerOf(const ComicLine& line, const WrittenLine& written) {
    return line.speaker.empty() || line.speaker == written.speaker;
}

bool hasOldText(const ComicLine& line, const WrittenLine& written) {
    return isSpeakerOf(line, written) && written.words == line.original;
}

// True if the story already contains the correction, for example because the same sheet is imported again.
bool isFinished(const ComicLine& line, const WrittenLine& written) {
    auto has = [&](pugi::xml_node in, const std::string& words) { return words.empty() || settingIn(in, written.setting) == words; };
    auto hasOwn = [&](auto& own) { return has(written.panel.find_child_by_attribute("for", "hero", own.first.c_str()), own.second); };
    return isCorrected(line) && isSpeakerOf(line, written) && has(written.panel, line.words)
        && std::ranges::all_of(line.heroWords, hasOwn);
}

// True if nothing but their places tells these lines apart.
bool looksLike(const ComicLine& a, const ComicLine& b) {
    return a.original == b.original && (a.speaker == b.speaker || a.speaker.empty() || b.speaker.empty());
}

std::string comicOf(const ComicLine* line) { return storyOfComic(line->comic).second; }

// Finds the lines that were sent. In a comic that still has the same texts as when it was sent, they are found by their places. In other
// comics, panels may have been moved, and acts, too. There, a line is found by its speaker and its old text, if nobody can mistake it for
// another one: neither the sheet nor the story may have this text by this speaker twice. A correction must never reach another line.
class LineFinder {
public:
    LineFinder(WrittenStory& story, const SentLines& lines) : mStory(story), mLines(lines) {}
    void findAll() {
        findInUnchangedComics();
        findByText();
        findFinishedLines();
    }

private:
    void findInUnchangedComics() {
        std::map<WrittenLine*, const ComicLine*> unmoved;
        for (auto* line : mLines) {
            auto place = std::ranges::find_if(mStory.lines, [&](auto& written) {
                return written.comic == comicOf(line) && written.panelNumber == line->panel && written.number == line->line
                    && (hasOldText(*line, written) || isFinished(*line, written));
            });
            if (place == mStory.lines.end()) mChangedComics.insert(comicOf(line));
            else unmoved.emplace(&*place, line);               // if the sheet has this row twice, the first one counts
        }
        for (auto& written : mStory.lines) if (!unmoved.contains(&written)) mChangedComics.insert(written.comic);
        for (auto& [written, line] : unmoved) if (!mChangedComics.contains(written->comic)) written->sent = line;
    }

    void findByText() {
        for (auto* line : mLines) {
            auto isMeant = [&](auto& written) { return hasOldText(*line, written); };
            bool isOnly = std::ranges::count_if(mStory.lines, isMeant) == 1
                && std::ranges::count_if(mLines, [&](auto* other) { return looksLike(*line, *other); }) == 1;
            if (!isOnly || isFound(line)) continue;
            auto place = std::ranges::find_if(mStory.lines, isMeant);
            constexpr std::size_t shortText = 20;              // a shorter one, such as "Yes.", may have been written again elsewhere
            if (!place->sent && (line->original.size() >= shortText || hasOldNeighbour(*line, *place))) place->sent = line;
        }
    }

    // True if another line of the same panel, or of the panel before or after it, is still there.
    bool hasOldNeighbour(const ComicLine& line, const WrittenLine& place) const {
        return std::ranges::any_of(mLines, [&](auto* other) {
            return other != &line && comicOf(other) == comicOf(&line) && std::abs(other->panel - line.panel) <= 1
                && std::ranges::any_of(mStory.lines, [&](auto& written) {
                    return &written != &place && written.comic == place.comic && std::abs(written.panelNumber - place.panelNumber) <= 1
                        && hasOldText(*other, written);
                });
        });
    }

    // Finds lines that already have their new text. If the story has both the old and the new text, the line with the old one may have been
    // written later, so it isn't the one that was sent.
    void findFinishedLines() {
        auto findFinished = [&](const ComicLine& line) {
            return std::ranges::find_if(mStory.lines, [&](auto& written) { return !written.sent && isFinished(line, written); });
        };
        for (auto* line : mLines)
            if (auto place = findFinished(*line); !isFound(line) && place != mStory.lines.end()) place->sent = line;
        for (auto& written : mStory.lines)
            if (written.sent && mChangedComics.contains(written.comic) && !isFinished(*written.sent, written)
                && findFinished(*written.sent) != mStory.lines.end())
                written.sent = nullptr;
    }

    bool isFound(const ComicLine* line) const { return std::ranges::find(mStory.lines, line, &WrittenLine::sent) != mStory.lines.end(); }

    WrittenStory& mStory;
    const SentLines& mLines;
    std::set<std::string> mChangedComics;      // in all other comics, each line is still at its place
};

// Finds a story that was renamed: the one that still has most of the lines.
WrittenStory* findRenamed(std::vector<WrittenStory>& stories, const std::map<std::string, SentLines>& sent, const SentLines& lines) {
    for (auto& story : stories) {
        if (sent.contains(story.name)) continue;
        auto isThere = [&](auto* line) { return std::ranges::find(story.lines, line->original, &WrittenLine::words) != story.lines.end(); };
        if (std::ranges::count_if(lines, isThere) * 2 > std::ssize(lines)) return &story;
    }
    return nullptr;
}

// Returns a comic of a room or of the card game. Their lines aren't written in stories. Null if there is no such comic.
std::shared_ptr<const TheaterPanelSequence> comicFromElsewhere(const std::string& name) {
    for (auto* folder : {"VelmoTheater/Sequences/", "VelmoTheater/HeroOverrides/"})
        if (hasResource(folder + name, ".xml")) return sharedRecord<TheaterPanelSequence>(folder + name);
    return nullptr;
}

// True if the comic already contains the corrected words, because somebody has changed them where they are written.
bool isFinished(const ComicLine& line, const TheaterPanelSequence& comic) {
    std::set<std::string> said{""};
    for (auto& panel : comic.Panels)
        for (auto& each : panel.Dialogue) {
            said.insert(each.Text.str());
            for (auto& own : each.overriderTexts) said.insert(own.overriderText.str());
        }
    return said.contains(line.words) && std::ranges::all_of(line.heroWords, [&](auto& own) { return said.contains(own.second); });
}

// True if somebody has emptied the line's text in the sheet.
bool isEmptied(const ComicLine& line) {
    return line.words.empty() && !line.original.empty() && !line.original.starts_with('\n'); // "\n": only single heroes had words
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
    SentLines emptied;
    std::map<std::string, SentLines> sent;     // by the name of the story
    for (auto& line : lines) sent[storyOfComic(line.comic).first].push_back(&line);
    for (auto& [name, itsLines] : sent) {
        auto found = std::ranges::find(stories, name, &WrittenStory::name);
        auto* story = found != stories.end() ? &*found : findRenamed(stories, sent, itsLines);
        if (story) LineFinder(*story, itsLines).findAll();
        for (auto* line : itsLines) {
            bool isThere = story && std::ranges::any_of(story->lines, [&](auto& written) { return hasOldText(*line, written); });
            if (isThere && isEmptied(*line)) emptied.push_back(line);
            if (!isCorrected(*line)) continue;
            if (auto comic = story ? nullptr : comicFromElsewhere(line->comic)) {
                if (!isFinished(*line, *comic)) problems[line] = "rooms and the card game can't import lines";
            } else {
                problems[line] = isThere ? "it isn't clear which line is meant" : "the story has no line with this speaker and old text";
            }
        }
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
    for (auto* line : emptied)
        problems[line] = "the text \"" + line->original.substr(0, line->original.find('\n')) + "\" was deleted in the sheet";
    ImportedLines result{.changedStories = changed.size(), .problems = {}};
    for (auto& line : lines) {
        auto problem = problems.find(&line);
        if (problem == problems.end()) continue;
        auto place = line.comic + ", panel " + std::to_string(line.panel + 1);
        result.problems.push_back(place + ": \"" + line.words + "\" (" + problem->second + ")");
    }
    return result;
}
