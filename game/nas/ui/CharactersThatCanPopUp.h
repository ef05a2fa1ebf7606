// "Who can do that?": the heroes who are good enough at something.
#pragma once
#include "game/ui/UIPopupBase.h"

namespace Tarnwick::NAS {

class CharactersThatCanPopUp : public UIPopupBase {
public:
    EnumName GetPopupId() const override { return EnumName("AvailableForCharacters"); }
    void SetUpCharactersList(const std::vector<std::string>& heroIds);
    void OnClickCloseButton() { Hide(); }

private:
    Ref<Object> CharacterSlot_, CharacterSlotParent_;          // what is copied for each; where to
    std::vector<Ref<Object>> mCharacterSlots;
    DESCRIBED(CharactersThatCanPopUp);
};

}
