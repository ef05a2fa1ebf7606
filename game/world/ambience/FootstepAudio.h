// Steps that can be heard, each a little different, by the ground that they fall on.
#pragma once
#include "engine/sound/Sound.h"
#include "game/Game.h"
#include <deque>

struct FootstepAudioGroup {
    Text ID;
    int RepetitionDelay = 3;                   // a sound rests while so many others are heard
    List<std::shared_ptr<const Clip>> FootstepSounds = EMPTY;
    DESCRIBED(FootstepAudioGroup);
};

class FootstepGround : public Component {      // on ground, or on anything above it: how it sounds
public:
    Text GroupID_;
    DESCRIBED(FootstepGround);
};

class FootstepAudio : public Component {       // beside a Sound of its own
public:
    Text DefaultGroupID_;
    List<FootstepAudioGroup> FootstepAudioGroups_ = EMPTY;
    void ChangeFootstepGroup(const std::string& id);           // an unknown one changes nothing
    void Footstep();
    void StopFootstep();

private:
    void Started() override { ChangeFootstepGroup(DefaultGroupID_); }
    std::string GroundBelow() const;
    const FootstepAudioGroup* Find(std::string_view id) const;
    std::string mGroupId;
    std::vector<std::shared_ptr<const Clip>> mActive;
    std::deque<std::shared_ptr<const Clip>> mRecent;           // the oldest first
    DESCRIBED(FootstepAudio);
};
