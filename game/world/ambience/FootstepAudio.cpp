#include "game/world/ambience/FootstepAudio.h"
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include "engine/core/Log.h"
#include "engine/space/Space.h"
#include <algorithm>

DESCRIBE(FootstepAudioGroup, MEMBER(ID), MEMBER(RepetitionDelay), MEMBER(FootstepSounds))
DESCRIBE(FootstepGround, MEMBER(GroupID_))
DESCRIBE(FootstepAudio, MEMBER(DefaultGroupID_), MEMBER(FootstepAudioGroups_), OPERATION(Footstep), OPERATION(StopFootstep))

const FootstepAudioGroup* FootstepAudio::Find(std::string_view id) const {
    auto found = std::ranges::find_if(FootstepAudioGroups_, [=](auto& group) { return group.ID == id; });
    return found == FootstepAudioGroups_.end() ? nullptr : &*found;
}

void FootstepAudio::ChangeFootstepGroup(const std::string& id) {
    auto* group = Find(id);
    if (!group) return logWarning("We don't have an ID for footsteps group " + id + " on " + object().name + ".");
    mGroupId = id;
    mRecentSounds.clear();
    mAvailableSounds.assign(group->FootstepSounds.begin(), group->FootstepSounds.end());
}

std::string FootstepAudio::GroundBelow() const {
    auto ground = space().hit(transform().worldPosition() + Vector3(0, 1, 0), {0, -1, 0}, 3, {"Ground"});
    auto kind = ground ? ground->collider->object().findAbove<FootstepGround>() : nullptr;
    return kind ? kind->GroupID_.str() : DefaultGroupID_.str();
}

void FootstepAudio::Footstep() {
    auto ground = GroundBelow();
    if (ground != mGroupId && Find(ground)) ChangeFootstepGroup(ground);
    auto sound = object().get<Sound>();
    if (mAvailableSounds.empty() || !sound) return;
    auto chosen = mAvailableSounds.begin() + host().chance.between(0, int(mAvailableSounds.size()));
    sound->clip = *chosen;
    sound->play();
    mRecentSounds.push_back(*chosen);
    mAvailableSounds.erase(chosen);
    if (int(mRecentSounds.size()) <= Find(mGroupId)->RepetitionDelay) return;
    mAvailableSounds.push_back(mRecentSounds.front());
    mRecentSounds.pop_front();
}

void FootstepAudio::StopFootstep() { if (auto sound = object().get<Sound>()) sound->stop(); }
