// Lines of stories' comics that somebody has corrected elsewhere, as in the makers' spreadsheet: they go back to where they came from.
#pragma once
#include <string>
#include <utility>
#include <vector>

struct ComicLine {
    std::string comic;                         // as the game calls it: "TheVeryBigLeftShoe_1_Intro"
    int panel = 0, line = 0;                   // from 0, in the order in which they are told
    std::string words;
    std::vector<std::pair<std::string, std::string>> own;      // what some heroes say instead, by their ids
};

// How many stories say something else now. What isn't there any more is left alone
std::size_t takeLines(const std::vector<ComicLine>& lines);
