// A word in use: a sentence, and the comic panel that acts it out, with something from one of the city's rooms.
#pragma once
#include "game/VelmoTheater/ComicPanelSequence.h"
#include "game/minigames/CoreWords.h"

struct WordDemo {
    std::string Sentence;                      // with markup: "I'll <b>seize</b> the kettle."
    Tarnwick::MissionSystem::ComicPanel Panel;
};
WordDemo MakeWordDemo(const std::string& word, const CoreWord&);
