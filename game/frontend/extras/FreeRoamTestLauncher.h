// For developers: straight into the city of any act, as one of the heroes who can play it. Without a list of them it is the hero who is
// chosen on the map. The act's comic is skipped.
#pragma once
#include "engine/core/Guid.h"
#include "game/Game.h"
#include <vector>

namespace engine { class Dropdown; }

class FreeRoamTestLauncher : public Component {
public:
    void OnClickBegin();

private:
    struct Choice { Guid seriesId; int issueNumber; };
    void Enabled() override;
    void OfferHeroes(int choice);

    Ref<Dropdown> Acts_, Heroes_;
    std::vector<Choice> mChoices;              // in the list's order
    DESCRIBED(FreeRoamTestLauncher);
};
