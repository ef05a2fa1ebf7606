// A change of one thing in a room can change others: the pipe bursts, and everybody is wet. The thing says which of its states make the
// room wet; the room says what that means for all.
//
//   <NASEnvironmentManager><EnvironmentEventStates>
//     <state EnvironmentState="Wet" Dialogue="My socks!"><Events><event NASObject="CAT" ObjectState="Wet"/></Events></state>
//   </EnvironmentEventStates></NASEnvironmentManager>
//   ... <NASEnvironmentAffector><EnvironmentAffectors><affector State="Burst"
//   EnvironmentState="Wet"/></EnvironmentAffectors></NASEnvironmentAffector>
#pragma once
#include "engine/space/Collider.h"
#include "game/VelmoTheater/BlendShapeSetting.h"
#include "game/kernel/VelmoSingleton.h"

namespace engine { class Sound; }

namespace Tarnwick::NAS {

class NASObject;

// The letters mean what the room wants them to mean.
ENUM(EnvironmentState, Wet, Blocked, Noise, Damaged, Visible, PhaseOne, PhaseTwo, PhaseThree, LoudNoise, QuietNoise,
    StateA = 50, StateB, StateC, StateD, StateE, StateF, StateG, StateH, StateI, StateJ, StateK, StateL, StateM, StateN, StateO, StateP)

struct EnvironmentAffector {
    NAS::EnvironmentState EnvironmentState{};
    std::string State;                     // of the thing
    int StateNumber = 0;
    DESCRIBED(EnvironmentAffector);
};

class NASEnvironmentAffector : public Component {              // beside a NASObject
public:
    List<EnvironmentAffector> EnvironmentAffectors;
    void TriggerAffector(const std::string& state);
    DESCRIBED(NASEnvironmentAffector);
};

struct EnvironmentEvent {
    Ref<NAS::NASObject> NASObject;
    std::string ObjectState;               // that it takes
    DESCRIBED(EnvironmentEvent);
};

struct EnvironmentEventState {
    NAS::EnvironmentState EnvironmentState{};
    std::string Dialogue;                  // what the hero says to it; may be empty
    ::CharacterBlendShape CharacterBlendShape{};
    List<EnvironmentEvent> Events = EMPTY;
    DESCRIBED(EnvironmentEventState);
};

class NASEnvironmentManager : public VelmoSingleton<NASEnvironmentManager> {
public:
    List<EnvironmentEventState> EnvironmentEventStates;        // all that name a state apply
    void SetState(EnvironmentState);       // one that is being raised already isn't raised again, so that no circle is endless

private:
    std::vector<EnvironmentState> mRaised;
    DESCRIBED(NASEnvironmentManager);
};

class EnvironmentSFXTrigger : public Component, public ZoneHandler {       // sounds when the player walks in
public:
    void ZoneEntered(Collider& other) override;
    void ZoneLeft(Collider&) override {}

private:
    Ref<Sound> AudioSource_;
    DESCRIBED(EnvironmentSFXTrigger);
};

}
