// A bench on which makers put comics together out of actions: who does what with which thing. It plays them, and writes down what
// happens. ./play development ComicBench
#pragma once
#include "game/Game.h"

namespace engine { class Dropdown; }

class ComicBench : public Component {
public:
    void Add();                                // the panel that was chosen
    void Play();                               // all of them, and begins anew

private:
    void Created() override;
    void Started() override;
    void OnFinish();
    Ref<Dropdown> Who, Verb, Thing;
    Ref<Object> Page;                          // hidden while a comic plays
    Ref<Object> Hint;                          // there as long as the sheet is empty
    DESCRIBED(ComicBench);
};
