#include "game/nas/room/NASNPCBehaviour.h"
#include "engine/core/Describe.h"
#include "engine/screen/Animator.h"
#include "game/audio/QuenorSpecificAudio.h"

namespace Tarnwick::NAS {

DESCRIBE(NASNPCBehaviour, MEMBER(PunchesAudioSFX_), MEMBER(Animator_))

void NASNPCBehaviour::SetConversation() { Animator_->setTrigger("NAS_State_Talking"); }
void NASNPCBehaviour::EndConversation() { Animator_->setTrigger("NAS_Cancel_Action"); }
void NASNPCBehaviour::SetAttacking() { Animator_->setTrigger("NAS_Attack_Idle"); }
void NASNPCBehaviour::TriggerAttack(engine::Action onComplete) { Scuffle("NAS_PunchCombo", std::move(onComplete)); }
void NASNPCBehaviour::TriggerAttacked(engine::Action onComplete) { Scuffle("NAS_Punched", std::move(onComplete)); }

void NASNPCBehaviour::Scuffle(const char* trigger, engine::Action onComplete) {
    auto sounds = GameAudio();
    if (sounds && !PunchesAudioSFX_.empty()) sounds->PlayAudioData(PunchesAudioSFX_);
    start(WaitForAnimation(2, trigger, std::move(onComplete)));
}

Routine NASNPCBehaviour::WaitForAnimation(float time, std::string triggerId, engine::Action onComplete) {
    Animator_->setTrigger(triggerId);
    co_await seconds(time);
    onComplete();
}

}
