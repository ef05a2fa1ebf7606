// The parts of a hero's model that the game uses: hands that hold things, trails behind a running hero, and the dust of a landing.
#pragma once
#include "engine/space/Trail.h"
#include "game/Game.h"

class IndividualCharacterController : public Component {
public:
    List<Ref<Trail>> TrailRenderers_;
    Ref<Object> LeftHand_, RightHand_;
    Ref<Object> LeftHand() const { return LeftHand_; }
    Ref<Object> RightHand() const { return RightHand_; }
    void DisableTrailRenderersOnIdle() { SetTrails(0); }
    void EnableTrailRenderersOnActive() { SetTrails(mTrailTime); }

private:
    void Created() override { if (!TrailRenderers_.empty() && TrailRenderers_[0]) mTrailTime = TrailRenderers_[0]->seconds; }
    void SetTrails(float seconds) { for (auto& trail : TrailRenderers_) if (trail) trail->seconds = seconds; }
    float mTrailTime = 0;
    DESCRIBED(IndividualCharacterController);
};

class HeroLandingEffectsController : public Component {
public:
    Ref<Object> Root_;
    List<Ref<Object>> AdditionalEffects_;                      // effects of a landing that aren't child objects of Root_
    void EnableLandingSFX();
    void Touchdown();                          // called by the animation when the hero lands hard
    static inline Event<> OnTouchdown;

private:
    DESCRIBED(HeroLandingEffectsController);
};
