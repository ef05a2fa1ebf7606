// Shows on a figure that it was hit: its outline flashes, it looks surprised, and a word pops up over it.
#pragma once
#include "engine/screen/Puppet.h"
#include "game/Game.h"
#include <optional>

class MaterialSelector : public Component {                    // beside a figure: colours its outline
public:
    void SetMaterialColour(const Colour&);
    void SetDefault();

private:
    std::optional<Colour> mDefaultColor;       // none: it has its own
    std::string mDefaultFace;
    DESCRIBED(MaterialSelector);
};

class CharacterDamageEffectController : public Component {
public:
    List<Ref<MaterialSelector>> MaterialSelectors_ = EMPTY;
    Ref<Object> DamageText_;
    Colour ColourAnim;                         // of the outline now; the animator moves it
    void Show(bool);                           // or ends it
    void Animate();
    void DisableDamage();

private:
    void LateStep(float) override;
    void Disabled() override { DisableDamage(); }
    bool mCanAnimate = false;
    DESCRIBED(CharacterDamageEffectController);
};
