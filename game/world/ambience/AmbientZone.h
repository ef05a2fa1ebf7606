// The background sounds of a place. AmbientZoneManager plays the place's main sound. Its child objects can have an AmbientZone with another
// sound, which gradually replaces the main sound while the hero is in the zone. Both components need a Sound on the same object, and an
// AmbientZone also needs a Collider of the kind Zone.
#pragma once
#include "engine/space/Collider.h"
#include "game/kernel/VelmoSingleton.h"

namespace engine { class Sound; }

// Fades a sound in and out, and stops it when it is silent.
class FadingAmbience : public Component {
protected:
    void SetUp(bool isHeard);
    void FadeIn();
    void FadeOut() { mTargetVolume = 0; }
    float mFadeRate = 1;

private:
    void Step(float seconds) override;
    float mTargetVolume = 0, mBaseVolume = 1;
    DESCRIBED(FadingAmbience);
};

class AmbientZoneManager : public FadingAmbience {
public:
    float AmbientFadeTime_ = 1;                // speed of the fade, not its duration: a higher value fades faster
    void EnterAmbientZone() { FadeOut(); }
    void ExitAmbientZone() { FadeIn(); }

private:
    void Started() override;
    DESCRIBED(AmbientZoneManager);
};

class AmbientZone : public FadingAmbience, public ZoneHandler {
public:
    void SetUp(Ref<AmbientZoneManager> manager, float fadeRate) { mManager = manager, mFadeRate = fadeRate; }

private:
    void Started() override { FadingAmbience::SetUp(false); }
    void ZoneEntered(Collider&) override;
    void ZoneLeft(Collider&) override;
    Ref<AmbientZoneManager> mManager;
    DESCRIBED(AmbientZone);
};
