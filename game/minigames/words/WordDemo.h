// An example of a word in use: a sentence, and a comic panel that shows what the sentence says. The objects in the panel come from the
// rooms of the city.
#pragma once
#include "game/VelmoTheater/ComicPanelSequence.h"
#include "game/minigames/CoreWords.h"

struct WordDemo {
    std::string Sentence;                      // with markup: "I'll <size=50><b><color=rust>seize</color></b></size> the kettle."
    Tarnwick::MissionSystem::ComicPanel Panel;
};
WordDemo MakeWordDemo(const std::string& word, const CoreWord&);
