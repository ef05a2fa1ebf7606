// Shows the hit points of a character or thing as icons above it. When a hit point is lost, its icon empties slowly.
//
//   <NASHPBar HPObject="Bar" HPIconParent="Bar" HPSlider="Bar/Star" BarOffset="0 30 0"/>
#pragma once
#include "game/nas/controller/EventStage.h"

namespace engine { class Slider; }

namespace Tarnwick::NAS {

class NASHPBar : public Component, public IHitPoints {
public:
    void SetUp(int startingHP, Ref<Object> target) override;
    void UpdateHP(int currentHP) override;
    void Show() { HPObject_->setActive(true); }
    void Hide() { HPObject_->setActive(false); }

private:
    void LateStep(float seconds) override;
    void LowerHPBar(float seconds);

    Ref<Object> HPObject_, HPIconParent_;
    Ref<Slider> HPSlider_;                     // template of the icons
    Vector3 BarOffset_;                        // distance of the bar from the top of the object's picture, in screen units
    std::vector<Ref<Slider>> mHPSliders;
    Ref<Object> mTarget;
    bool mLowerHPBar = false;
    int mCurrentHP = 0;
    DESCRIBED(NASHPBar);
};

}
