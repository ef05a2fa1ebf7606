// How many bumps somebody still takes: an icon for each, over their head. A lost one drains, and then the next one is at risk.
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
    Ref<Slider> HPSlider_;                     // the icon that is copied
    Vector3 BarOffset_;                        // from the middle of its head, on the screen
    std::vector<Ref<Slider>> mHPSliders;
    Ref<Object> mTarget;
    bool mLowerHPBar = false;
    int mCurrentHP = 0;
    DESCRIBED(NASHPBar);
};

}
