#include "game/tools/writers/StoryLines.h"
#include "engine/core/Parts.h"
#include "engine/resources/Resources.h"
#include "game/kernel/StringExtensions.h"
#include "game/tools/text/XmlText.h"
#include "game/tools/writers/StoryFiles.h"
#include "generators/Writing.h"
#include <algorithm>
#include <array>
#include <set>
#include <tuple>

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

// What is said before and after a line, and in the rest of its panel. This tells lines with the same text apart.
struct Surroundings {
    std::string before, after, panel;
};

template <class Line, class Comic, class Panel, class Text>
Surroundings surroundingsOf(const std::vector<Line>& lines, std::size_t at, Comic comic, Panel panel, Text text) {
    Surroundings found;
    if (at > 0 && comic(lines[at - 1]) == comic(lines[at])) found.before = text(lines[at - 1]);
    if (at + 1 < lines.size() && comic(lines[at + 1]) == comic(lines[at])) found.after = text(lines[at + 1]);
    for (std::size_t i = 0; i < lines.size(); ++i)
        if (i != at && comic(lines[i]) == comic(lines[at]) && panel(lines[i]) == panel(lines[at])) found.panel += text(lines[i]) + "\n";
    return found;
}

int likeness(const Surroundings& a, const Surroundings& b) {
    return (a.before == b.before) + (a.after == b.after) + (!a.panel.empty() && a.panel == b.panel ? 3 : 0);
}

std::string comicOf(const ComicLine* line) { return storyOfComic(line->comic).second; }

// Finds each line by its speaker and the text that it had when it was sent: first in its comic, because its panel may have been moved, and
// then in the whole story, because its act may have been moved. If several lines have this text, the lines around them decide. If these
// don't decide either, the line isn't found: a correction must never reach another line.
class LineFinder {
public:
    LineFinder(WrittenStory& story, SentLines lines) : mStory(story), mLines(std::move(lines)) {
        std::ranges::stable_sort(mLines, {}, [](auto* line) { return std::tuple(comicOf(line), line->panel, line->line); });
    }
    void findAll() {
        findInUnchangedComics();
        rememberSurroundings();
        for (bool isInComic : {true, false}) findByText(isInComic);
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
        for (auto& [written, line] : unmoved) if (!mChangedComics.contains(written->comic)) found(line, *written);
    }

    void rememberSurroundings() {
        for (std::size_t i = 0; i < mLines.size(); ++i)
            mSentAround[mLines[i]] = surroundingsOf(
                mLines, i, comicOf, [](auto* l) { return l->panel; }, [](auto* l) { return l->original; });
        for (std::size_t i = 0; i < mStory.lines.size(); ++i)
            mWrittenAround[&mStory.lines[i]] = surroundingsOf(
                mStory.lines, i, [](auto& l) { return l.comic; }, [](auto& l) { return l.panelNumber; }, [](auto& l) { return l.words; });
    }

    void findByText(bool isInComic) {
        std::map<std::array<std::string, 3>, SentLines> sameText;
        for (auto* line : mLines) sameText[{isInComic ? comicOf(line) : "", line->speaker, line->original}].push_back(line);
        for (auto& [key, sent] : sameText) {
            std::vector<WrittenLine*> written;
            for (auto& each : mStory.lines)
                if (!each.sent && hasOldText(*sent[0], each) && (!isInComic || each.comic == comicOf(sent[0]))) written.push_back(&each);
            // Otherwise, a line or a row was added or deleted, and nobody knows which one.
            if (written.size() == sent.size()) assign(sent, written);
        }
    }

    // Assigns lines with the same text to their places: those with the most similar surroundings first, until it isn't clear any more.
    void assign(SentLines sent, std::vector<WrittenLine*> written) {
        while (!sent.empty()) {
            const ComicLine* line = sent[0];
            WrittenLine* place = written[0];
            int best = 0;
            bool isClear = sent.size() == 1;
            if (!isClear)
                for (auto* s : sent) for (auto* w : written) {
                    int like = likeness(mSentAround[s], mWrittenAround[w]);
                    if (like == best && (s == line || w == place)) isClear = false;
                    if (like > best) best = like, line = s, place = w, isClear = true;
                }
            if (!isClear) return;
            found(line, *place);
            std::erase(sent, line);
            std::erase(written, place);
        }
    }

    // Finds lines that already have their new text. If the story has both the old and the new text, the line with the old one may have been
    // written later, so it isn't the one that was sent.
    void findFinishedLines() {
        auto findFinished = [&](const ComicLine& line) {
            return std::ranges::find_if(mStory.lines, [&](auto& written) { return !written.sent && isFinished(line, written); });
        };
        for (auto* line : mLines) if (auto place = findFinished(*line); place != mStory.lines.end()) place->sent = line;
        for (auto& written : mStory.lines)
            if (written.sent && mChangedComics.contains(written.comic) && !isFinished(*written.sent, written)
                && findFinished(*written.sent) != mStory.lines.end())
                written.sent = nullptr;
    }

    void found(const ComicLine* line, WrittenLine& place) {
        place.sent = line;
        std::erase(mLines, line);
    }

    WrittenStory& mStory;
    SentLines mLines;                          // those that aren't found yet
    std::set<std::string> mChangedComics;      // in the others, each line is still at its place
    std::map<const ComicLine*, Surroundings> mSentAround;
    std::map<const WrittenLine*, Surroundings> mWrittenAround;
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

// True for comics of rooms and of the card game. Their lines aren't written in stories.
bool isFromElsewhere(const std::string& comic) {
    return hasResource("VelmoTheater/Sequences/" + comic, ".xml") || hasResource("VelmoTheater/HeroOverrides/" + comic, ".xml");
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
        if (story) LineFinder(*story, itsLines).findAll();
        for (auto* line : itsLines) {
            if (!isCorrected(*line) || (!story && isFromElsewhere(line->comic))) continue;
            bool isThere = story && std::ranges::any_of(story->lines, [&](auto& written) { return hasOldText(*line, written); });
            problems[line] = isThere ? "it isn't clear which line is meant" : "the story has another text now";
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
    ImportedLines result{.changedStories = changed.size(), .problems = {}};
    for (auto& line : lines) {
        auto problem = problems.find(&line);
        if (problem == problems.end()) continue;
        auto place = line.comic + ", panel " + std::to_string(line.panel + 1);
        result.problems.push_back(place + ": \"" + line.words + "\" (" + problem->second + ")");
    }
    return result;
}
