// Plays footsteps. The sounds depend on the ground, and vary from step to step.
#pragma once
#include "engine/sound/Sound.h"
#include "game/Game.h"
#include <deque>

struct FootstepAudioGroup {
    Text ID;
    int RepetitionDelay = 3;                   // after a sound, this number of other sounds must play before it can be repeated
    List<std::shared_ptr<const Clip>> FootstepSounds;
    DESCRIBED(FootstepAudioGroup);
};

class FootstepGround : public Component {      // chooses the sounds of footsteps on this object and its child objects
public:
    Text GroupID_;
    DESCRIBED(FootstepGround);
};

class FootstepAudio : public Component {       // plays the footsteps; needs a Sound on the same object, which nothing else uses
public:
    Text DefaultGroupID_;
    List<FootstepAudioGroup> FootstepAudioGroups_;
    // Chooses the sounds for another ground; if the id is unknown, logs it and keeps the old sounds.
    void ChangeFootstepGroup(const std::string& id);
    void Footstep();
    void StopFootstep();

private:
    void Started() override { ChangeFootstepGroup(DefaultGroupID_); }
    std::string GroundBelow() const;
    const FootstepAudioGroup* Find(std::string_view id) const;
    std::string mGroupId;
    std::vector<std::shared_ptr<const Clip>> mAvailableSounds;
    std::deque<std::shared_ptr<const Clip>> mRecentSounds;     // sounds that must not be repeated yet, oldest first
    DESCRIBED(FootstepAudio);
};
