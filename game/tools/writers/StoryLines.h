// Replaces lines in the comics of stories with corrected ones, for example with those from the online spreadsheet (SheetImporters.h).
#pragma once
#include <string>
#include <utility>
#include <vector>

struct ComicLine {
    std::string comic;                         // name of the generated comic: "TheVeryBigLeftShoe_1_Intro"
    int panel = 0, line = 0;                   // zero-based, in the order in which the comic shows them
    std::string words;
    std::vector<std::pair<std::string, std::string>> heroWords;                // the ids of heroes with their own words, and these words
};

// Returns the number of changed stories. Ignores lines that no longer exist.
std::size_t importLines(const std::vector<ComicLine>& lines);
