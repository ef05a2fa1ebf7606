// Hit points over somebody's head, an icon for each. A lost one drains, and then the next one is at risk.
//
//   <NASHPBar HPObject="Bar" HPIconParent="Bar/Row" HPSlider="Bar/Row/Heart" BarOffset="0 2 0"/>
#pragma once
#include "game/Game.h"

namespace engine { class Slider; }

namespace Tarnwick::NAS {

class NASHPBar : public Component {
public:
    void SetUp(int startingHP, Ref<Object> target);            // goes where the target goes, in the world
    void UpdateHP(int currentHP);
    void Show() { HPObject_->setActive(true); }
    void Hide() { HPObject_->setActive(false); }

private:
    void LateStep(float seconds) override;
    void LowerHPBar(float seconds);

    Ref<Object> HPObject_, HPIconParent_;
    Ref<Slider> HPSlider_;                     // the icon that is copied
    Vector3 BarOffset_;
    std::vector<Ref<Slider>> mHPSliders;
    Ref<Slider> mActiveSlider;
    Ref<Object> mTarget;
    bool mLowerHPBar = false;
    int mCurrentHP = 0;
    DESCRIBED(NASHPBar);
};

}
