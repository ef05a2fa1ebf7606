// The roof where the heroes meet at night: look at everybody, and choose who goes out next. The map's hero bar is the quick way to the
// same choice.
#pragma once
#include "game/frontend/hub/HubScreen.h"

enum class QuenorHeroID : int;
namespace engine { class Button; class Label; class Puppet; }

class FrontEndCharacterSelectScreen_PAC : public HubScreen {
public:
    EnumName GetScreenId() const override { return FrontEndUIViewScreens::PACCharacterSelectionScreen; }
    void Show() override;                      // with the hero who plays now
    void OnSelectCharacter(QuenorHeroID hero); // comes forward; also one who hasn't joined yet
    void OnClickStart();                       // to the map. Only now the choice counts

protected:
    Ref<Object> WayOn() const override;        // "Let's go!", as the way back forgets the choice

private:
    Ref<Label> HeroText_, About_;
    Ref<Puppet> HeroIcon_;
    Ref<Button> StartButton_;
    Ref<Object> PadLock_;
    QuenorHeroID mSelectedHero{};
    DESCRIBED(FrontEndCharacterSelectScreen_PAC);
};
