// The popup "Who can do that?": shows the heroes who are good enough for an action.
#pragma once
#include "game/ui/UIPopupBase.h"

namespace Tarnwick::NAS {

class CharactersThatCanPopUp : public UIPopupBase {
public:
    void SetUpCharactersList(const std::vector<std::string>& heroIds);
    void OnClickCloseButton() { Hide(); }

private:
    Ref<Object> CharacterSlot_, CharacterSlotParent_;          // template for a hero's picture and name, and parent of its copies
    std::vector<Ref<Object>> mCharacterSlots;
    DESCRIBED(CharactersThatCanPopUp);
};

}
