// Replaces lines in the comics of stories with corrected ones, for example with those from the online spreadsheet (SheetImporters.h).
// Writers can go on changing the story while somebody else corrects its lines: a line is found by its speaker and by the text that it had
// when it was sent.
#pragma once
#include <string>
#include <utility>
#include <vector>

using HeroWords = std::vector<std::pair<std::string, std::string>>;            // the ids of heroes with their own words, and these words

struct ComicLine {
    std::string comic;                         // name of the generated comic: "TheVeryBigLeftShoe_1_Intro"
    int panel = 0, line = 0;                   // indices of the panel in the comic, and of the line in the panel; both start at 0
    std::string words;
    HeroWords heroWords;
    std::string original;                      // what allWords() returned for this line when it was sent
    std::string speaker;                       // the character's id as in the panel; empty for captions
};

// Returns a line with the words that single heroes have instead, each on a line of its own: "Whose is it?\nnimbrel: Did you SEE?"
std::string allWords(const std::string& words, HeroWords heroWords);

struct ImportedLines {
    std::size_t changedStories = 0;
    std::vector<std::string> problems;         // describes each corrected line that couldn't be imported
};
// Writes the corrected lines into the stories. Lists as problems those whose text has changed in the story since they were sent, those of
// rooms and of the card game, and emptied texts.
ImportedLines importLines(const std::vector<ComicLine>& lines);
