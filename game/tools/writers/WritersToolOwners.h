// The heads beside something that heroes may have of their own: words in a bubble, a friend, a comic. The hero who plays comes first, then
// all who have; a ring tells who does.
#pragma once
#include "game/Game.h"

class WritersToolOwners : public Component {
public:
    void Show(const std::vector<std::string>& owners, const std::string& what);            // "words"
    Event<std::string> OnHero;                 // the id of the pressed one

private:
    Ref<Object> Heads_, Head_;                 // the row, and the template of a head
    DESCRIBED(WritersToolOwners);
};
