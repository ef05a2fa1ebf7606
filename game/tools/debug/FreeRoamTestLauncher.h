// For developers: starts any act directly in the city, without its intro comic. The dropdown Heroes_ offers the heroes of the act's series.
// If Heroes_ is null, the act is played with the hero who is chosen on the map.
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
    std::vector<Choice> mChoices;              // the acts that Acts_ offers, in the same order
    DESCRIBED(FreeRoamTestLauncher);
};
