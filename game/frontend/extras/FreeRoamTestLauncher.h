// For developers, on the map's panel: straight into the city of any act, as the hero who is chosen on the map. Its comic is skipped.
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

    Ref<Dropdown> Acts_;
    std::vector<Choice> mChoices;              // in the list's order
    DESCRIBED(FreeRoamTestLauncher);
};
