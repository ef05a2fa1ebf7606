// Replaces lines in the comics of stories with corrected ones, for example with those from the online spreadsheet (SheetImporters.h).
#pragma once
#include <string>
#include <utility>
#include <vector>

struct ComicLine {
    std::string comic;                         // name of the generated comic: "TheVeryBigLeftShoe_1_Intro"
    int panel = 0, line = 0;                   // indices of the panel in the comic, and of the line in the panel; both start at 0
    std::string words;
    std::vector<std::pair<std::string, std::string>> heroWords;                // the ids of heroes with their own words, and these words
};

// Writes the lines into the stories, and returns the number of changed stories. Ignores lines that the stories no longer have.
std::size_t importLines(const std::vector<ComicLine>& lines);
