// How somebody in a room moves while they are spoken to, and in a scuffle. What the triggers look like, their animator knows.
#pragma once
#include "game/Game.h"
#include <memory>

namespace engine { class Animator; }
struct IAudioClip;

namespace Tarnwick::NAS {

class NASNPCBehaviour : public Component {
public:
    void SetUpReferences(Ref<Animator> animator) { Animator_ = animator; }
    void SetConversation();
    void EndConversation();
    void SetAttacking();
    void TriggerAttack(engine::Action onComplete);             // called when it is over
    void TriggerAttacked(engine::Action onComplete);

private:
    void Scuffle(const char* trigger, engine::Action onComplete);
    Routine WaitForAnimation(float time, std::string triggerId, engine::Action onComplete);

    Text PunchesAudioSFX_;                     // the id of its sound data
    Ref<Animator> Animator_;
    DESCRIBED(NASNPCBehaviour);
};

}
