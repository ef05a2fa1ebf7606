// A page for building a comic from actions. Each action consists of a hero, a verb and a thing. The page lists the chosen actions as text,
// and plays them as a comic.
// ./play development ComicBench
#pragma once
#include "game/Game.h"

namespace engine { class Dropdown; }

class ComicBench : public Component {
public:
    void Add();                                // adds a panel with the chosen hero, verb and thing
    void Play();                               // starts a comic with all panels, and empties the list

private:
    void Created() override;
    void Started() override;
    void OnFinish();
    Ref<Dropdown> Hero, Verb, Thing;
    Ref<Object> Page;                          // hidden while a comic plays
    Ref<Object> Hint;                          // visible while there are no panels
    DESCRIBED(ComicBench);
};
