// What a place sounds like. Where nothing else is heard, its own ambience is; zones below it have others, which take over softly while
// the hero is there. Each stands beside its Sound.
#pragma once
#include "engine/space/Collider.h"
#include "game/kernel/VelmoSingleton.h"

namespace engine { class Sound; }

// A sound whose volume goes to a target, and which stops when it can't be heard.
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
    float AmbientFadeTime_ = 1;                // the part of the way to the target that is done in a second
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
