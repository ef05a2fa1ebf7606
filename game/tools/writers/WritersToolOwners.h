// The heads of heroes, next to something that can be different for a single hero: the words in a bubble, the person in a role, a comic. The
// current hero comes first, then all heroes who have their own version. A ring marks the heroes who have one.
#pragma once
#include "game/Game.h"

class WritersToolOwners : public Component {
public:
    // `what` is what they own, such as "words"; tooltips name it.
    void Show(const std::vector<std::string>& owners, const std::string& what);
    Event<std::string> OnHero;                 // raised with the id of the hero whose head was pressed

private:
    Ref<Object> Heads_, Head_;                 // the row of heads, and the template for each head
    DESCRIBED(WritersToolOwners);
};
