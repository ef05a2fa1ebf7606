#include "game/frontend/heroes/MirrorLook.h"
#include "engine/core/Describe.h"
#include "engine/screen/Puppet.h"
#include "engine/system/Preferences.h"

DESCRIBE(MirrorLook, MEMBER(IsMirror))

static constexpr auto Pose = "MirrorPose", Face = "MirrorFace";

void MirrorLook::Enabled() {
    auto puppet = object().get<Puppet>();
    puppet->pose = preferences().text(Pose, puppet->pose);
    puppet->face = preferences().text(Face, puppet->face);
}

void MirrorLook::Step(float) {
    if (!IsMirror) return;
    auto puppet = object().get<Puppet>();
    for (auto& [name, now] : {std::pair{Pose, puppet->pose}, std::pair{Face, puppet->face}})
        if (preferences().text(name) != now) preferences().set(name, now);
}
