// Put this on a button: a press switches to another mode of the game. If the button has its own OnClick, only that is called. If the game
// doesn't have the mode, the button is hidden.
//
//   <template from="Prefabs/Controls/Button" name="ToGarden"><LeadsToMode Mode="Garden"/></template>
#pragma once
#include "game/kernel/EnumName.h"
#include <string>

class LeadsToMode : public Component {
    void Created() override;
    void OpenMode();
    EnumName Mode;
    // Argument for the mode, such as a page of the front end. If it is empty, the mode starts with its first page.
    std::string Page;
    DESCRIBED(LeadsToMode);
};
