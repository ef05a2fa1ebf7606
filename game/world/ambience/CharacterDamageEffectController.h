// Shows that a figure was hit: its outline flashes, its face looks surprised, and a word appears above it.
#pragma once
#include "engine/screen/Puppet.h"
#include "game/Game.h"
#include <optional>

class MaterialSelector : public Component {                    // changes the outline and the face of the Puppet on the same object
public:
    void SetMaterialColour(const Colour&);     // gives the outline this colour, and the figure a shocked face
    void SetDefault();                         // restores the original colour and face

private:
    std::optional<Colour> mDefaultColor;       // the outline's original colour, stored only while the outline has another one
    std::string mDefaultFace;
    DESCRIBED(MaterialSelector);
};

class CharacterDamageEffectController : public Component {
public:
    List<Ref<MaterialSelector>> MaterialSelectors_;
    Ref<Object> DamageText_;
    Colour ColourAnim;                         // current colour of the outline; changed by the animator
    void Show(bool);                           // starts or ends the effect
    void Animate();
    void DisableDamage();

private:
    void LateStep(float) override;
    void Disabled() override { DisableDamage(); }
    bool mCanAnimate = false;
    DESCRIBED(CharacterDamageEffectController);
};
