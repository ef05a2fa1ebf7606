// Stories that somebody gives to a person with another copy of the game. One file contains the story and what belongs to it: people whom
// its author has added to the cast, and rooms that are written in the files of other stories.
//
// Nothing in the other copy is overwritten. Where it already uses a number, an id or a name for something else, the given story gets a new
// one.
#pragma once
#include "game/tools/text/XmlText.h"
#include <filesystem>
#include <string>

constexpr auto givenStory = ".story";          // the extension of these files

// Writes the story in `file`, such as "Stories/TheVeryBigLeftShoe", and returns the name of the new file.
std::filesystem::path giveStory(const std::string& file);
// Adds the story as a draft, and its people to the cast. Returns its title. If that fails, throws, and changes nothing.
std::string takeGivenStory(const std::string& text);
