// Small operations on texts that many parts of the game need.
#pragma once
#include <string>

std::string ReplaceCharacterEscapeSequences(std::string text);       // a written \n becomes a line break, a written \t four blanks
