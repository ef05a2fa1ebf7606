// A page with a roof on which the heroes meet at night. The player can look at all heroes of the card game, and choose who plays next. This
// is also possible in the hero bar on the map, which is quicker.
#pragma once
#include "game/frontend/hub/HubScreen.h"

enum class QuenorHeroID : int;
namespace engine { class Button; class Label; class Puppet; }

class FrontEndCharacterSelectScreen_PAC : public HubScreen {
public:
    EnumName GetScreenId() const override { return FrontEndUIViewScreens::PACCharacterSelectionScreen; }
    void Show() override;                      // selects the hero who plays now
    void OnSelectCharacter(QuenorHeroID hero); // shows this hero in the foreground; the player needn't have the hero yet
    void OnClickStart();                       // applies the choice, and leads to the map

protected:
    Ref<Object> HintTarget() const override;   // the button "Let's go!" if the player has the shown hero, otherwise the back button

private:
    Ref<Label> HeroText_, About_;
    Ref<Puppet> HeroIcon_;
    Ref<Button> StartButton_;
    Ref<Object> PadLock_;
    QuenorHeroID mSelectedHero{};
    DESCRIBED(FrontEndCharacterSelectScreen_PAC);
};
