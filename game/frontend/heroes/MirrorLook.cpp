#include "game/frontend/heroes/MirrorLook.h"
#include "engine/core/Describe.h"
#include "engine/screen/Puppet.h"
#include "engine/screen/Slider.h"
#include "engine/system/Preferences.h"

DESCRIBE(FacialBlendshapesSlider, OPERATION_WITH(OnValueChanged, float))
DESCRIBE(MirrorLook, MEMBER(IsMirror), MEMBER(Strength))

static constexpr auto PoseKey = "MirrorPose", FaceKey = "MirrorFace", FaceStrengthKey = "MirrorFaceStrength";

void MirrorLook::Enabled() {
    auto puppet = object().get<Puppet>();
    puppet->pose = preferences().text(PoseKey, puppet->pose);
    puppet->face = preferences().text(FaceKey, puppet->face);
    puppet->setFaceStrength(preferences().real(FaceStrengthKey, 1));
    if (!Strength) return;
    Strength->object().get<Slider>()->setQuietly(puppet->faceStrength());
    Strength->ValueChanged = {this, [puppet](float strength) { puppet->setFaceStrength(strength); }};
}

void MirrorLook::Step(float) {
    if (!IsMirror) return;
    auto puppet = object().get<Puppet>();
    for (auto& [name, now] : {std::pair{PoseKey, puppet->pose}, std::pair{FaceKey, puppet->face}})
        if (preferences().text(name) != now) preferences().set(name, now);
    if (float now = puppet->faceStrength(); preferences().real(FaceStrengthKey, 1) != now) preferences().set(FaceStrengthKey, now);
}
