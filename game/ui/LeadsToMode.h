// On a button: a press leads to another mode of the game, or does what the button's own OnClick says. While the game has no such
// mode, its object is hidden, so that no button leads nowhere.
//
//   <template from="Prefabs/Controls/Button" name="ToGarden"><LeadsToMode Mode="Garden"/></template>
#pragma once
#include "game/kernel/EnumName.h"
#include <string>

class LeadsToMode : public Component {
    void Created() override;
    void Lead();
    EnumName Mode;
    std::string Page;                          // what the mode takes for a choice, as the front end a page; none: where it begins
    DESCRIBED(LeadsToMode);
};
