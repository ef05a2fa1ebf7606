// A change of one object in a room can change others: the pipe bursts, and everybody gets wet. The object's NASEnvironmentAffector tells
// which of its states make the room wet; the room's NASEnvironmentManager tells which states the other objects get then.
//
//   <NASEnvironmentManager><EnvironmentEventStates>
//     <state EnvironmentState="Wet" Dialogue="My socks!"><Events><event NASObject="CAT" ObjectState="Wet"/></Events></state>
//   </EnvironmentEventStates></NASEnvironmentManager>
//   ... <NASEnvironmentAffector><EnvironmentAffectors>
//     <affector State="Burst" EnvironmentState="Wet"/></EnvironmentAffectors></NASEnvironmentAffector>
#pragma once
#include "engine/space/Collider.h"
#include "game/VelmoTheater/BlendShapeSetting.h"
#include "game/kernel/VelmoSingleton.h"

namespace engine { class Sound; }

namespace Tarnwick::NAS {

class NASObject;

// The meaning of StateA to StateP is different in each room.
ENUM(EnvironmentState, Wet, Blocked, Noise, Damaged, Visible, PhaseOne, PhaseTwo, PhaseThree, LoudNoise, QuietNoise,
    StateA = 50, StateB, StateC, StateD, StateE, StateF, StateG, StateH, StateI, StateJ, StateK, StateL, StateM, StateN, StateO, StateP)

struct EnvironmentAffector {
    NAS::EnvironmentState EnvironmentState{};
    std::string State;                     // the object's state that causes the EnvironmentState
    int StateNumber = 0;
    DESCRIBED(EnvironmentAffector);
};

class NASEnvironmentAffector : public Component {              // put this on the same object as a NASObject
public:
    List<EnvironmentAffector> EnvironmentAffectors;
    void TriggerAffector(const std::string& state);
    DESCRIBED(NASEnvironmentAffector);
};

struct EnvironmentEvent {
    Ref<NAS::NASObject> NASObject;
    std::string ObjectState;               // the state that the object NASObject gets
    DESCRIBED(EnvironmentEvent);
};

struct EnvironmentEventState {
    NAS::EnvironmentState EnvironmentState{};
    std::string Dialogue;                  // the hero's comment; may be empty
    ::CharacterBlendShape CharacterBlendShape{};
    List<EnvironmentEvent> Events;
    DESCRIBED(EnvironmentEventState);
};

class NASEnvironmentManager : public VelmoSingleton<NASEnvironmentManager> {
public:
    List<EnvironmentEventState> EnvironmentEventStates;        // if several have the same EnvironmentState, all of them apply
    void SetState(EnvironmentState);       // ignores a state that is being set already, to prevent endless recursion

private:
    std::vector<EnvironmentState> mStatesBeingSet;
    DESCRIBED(NASEnvironmentManager);
};

class EnvironmentSFXTrigger : public Component, public ZoneHandler {       // plays a sound when the hero walks into this zone
public:
    void ZoneEntered(Collider& other) override;
    void ZoneLeft(Collider&) override {}

private:
    Ref<Sound> AudioSource_;
    DESCRIBED(EnvironmentSFXTrigger);
};

}
