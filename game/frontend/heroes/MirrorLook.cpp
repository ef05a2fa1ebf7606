#include "game/frontend/heroes/MirrorLook.h"
#include "engine/core/Describe.h"
#include "engine/screen/Puppet.h"
#include "engine/screen/Slider.h"
#include "engine/system/Preferences.h"

DESCRIBE(FacialBlendshapesSlider, OPERATION_WITH(OnValueChanged, float))
DESCRIBE(MirrorLook, MEMBER(IsMirror), MEMBER(Strength))

static constexpr auto Pose = "MirrorPose", Face = "MirrorFace", FaceStrength = "MirrorFaceStrength";

void MirrorLook::Enabled() {
    auto puppet = object().get<Puppet>();
    puppet->pose = preferences().text(Pose, puppet->pose);
    puppet->face = preferences().text(Face, puppet->face);
    puppet->setFaceStrength(preferences().real(FaceStrength, 1));
    if (!Strength) return;
    Strength->object().get<Slider>()->setQuietly(puppet->faceStrength());
    Strength->ValueChanged = {this, [puppet](float strength) { puppet->setFaceStrength(strength); }};
}

void MirrorLook::Step(float) {
    if (!IsMirror) return;
    auto puppet = object().get<Puppet>();
    for (auto& [name, now] : {std::pair{Pose, puppet->pose}, std::pair{Face, puppet->face}})
        if (preferences().text(name) != now) preferences().set(name, now);
    if (float now = puppet->faceStrength(); preferences().real(FaceStrength, 1) != now) preferences().set(FaceStrength, now);
}
