#include "game/world/ambience/AmbientZone.h"
#include "engine/core/Describe.h"
#include "engine/sound/Sound.h"
#include <algorithm>
#include <cmath>

DESCRIBE(FadingAmbience)
DESCRIBE(AmbientZoneManager, BASE(FadingAmbience), MEMBER(AmbientFadeTime_))
DESCRIBE(AmbientZone, BASE(FadingAmbience))

void FadingAmbience::SetUp(bool isHeard) {
    auto sound = object().get<Sound>();
    if (!sound) return;
    mBaseVolume = sound->volume;
    if (isHeard) return FadeIn();
    sound->stop();
    sound->volume = 0;
}

void FadingAmbience::FadeIn() {
    mTargetVolume = mBaseVolume;
    auto sound = object().get<Sound>();
    if (sound && !sound->isPlaying()) sound->play();
}

// The volume approaches its target more and more slowly. When the difference can't be heard any more, the volume jumps to the target.
void FadingAmbience::Step(float seconds) {
    auto sound = object().get<Sound>();
    if (!sound || sound->volume == mTargetVolume) return;
    constexpr float unheard = 0.005f;
    sound->volume += (mTargetVolume - sound->volume) * std::min(1.f, seconds * mFadeRate);
    if (std::abs(sound->volume - mTargetVolume) < unheard) sound->volume = mTargetVolume;
    if (sound->volume == 0) sound->stop();
}

void AmbientZoneManager::Started() {
    mFadeRate = AmbientFadeTime_;
    FadingAmbience::SetUp(true);
    for (auto& zone : object().findAllBelow<AmbientZone>(Find::All)) zone->SetUp(this, AmbientFadeTime_);
}

void AmbientZone::ZoneEntered(Collider& other) {
    if (other.object().tag != "Player") return;
    if (mManager) mManager->EnterAmbientZone();
    FadeIn();
}

void AmbientZone::ZoneLeft(Collider& other) {
    if (other.object().tag != "Player") return;
    if (mManager) mManager->ExitAmbientZone();
    FadeOut();
}
