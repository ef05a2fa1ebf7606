#include "game/nas_1_5/street/NASPeople.h"
#include "engine/core/Describe.h"
#include "engine/screen/Tween.h"
#include "game/nas/room/RoomThing.h"
#include "game/nas_1_5/street/NASBehaviourModules.h"
#include "game/nas_1_5/street/NASBehaviours.h"
#include "game/nas_1_5/street/NASLiveDataHandler.h"
#include "game/nas_1_5/street/NASParticleEffectsHandler.h"
#include "game/nas_1_5/street/NASPlayerManager.h"
#include "game/ui/FreshText.h"

namespace Tarnwick::NAS_1_5 {

DESCRIBE(NASConversationBehaviourBase, BASE(INASBehaviour), MEMBER(SuccessDialogue_), MEMBER(LowSuccessDialogue_), MEMBER(FailDialogue_))
DESCRIBE(NASComfortBehaviour, BASE(NASConversationBehaviourBase), MEMBER(HealPlayerOnSuccess_), MEMBER(HealthAmount_))
DESCRIBE(NASQuestionBehaviour, BASE(NASConversationBehaviourBase))
DESCRIBE(NASAttackedBehaviour, BASE(INASBehaviour), MEMBER(AudioSFX_))
DESCRIBE(NASQuestItemRequest, MEMBER(Declines_))
DESCRIBE(NASNPCBehaviour, MEMBER(PunchesAudioSFX_))

const Text& NASConversationBehaviourBase::DialogueFor(TrackDegreeOfSuccess degree) const {
    return degree == TrackDegreeOfSuccess::Perfect_Success ? SuccessDialogue_ : LowSuccessDialogue_;
}

std::string NASConversationBehaviourBase::FirstWords(TrackDegreeOfSuccess degree) const {
    auto sequence = NASDialogueHandler::Find(DialogueFor(degree));
    if (sequence) for (auto& line : sequence->Dialogues) if (line.ActorId != NASDialogueHandler::HERO_TAG) return line.DialogText;
    return "";
}

Routine NASConversationBehaviourBase::OnFail() { return NASDialogueHandler::Get()->StartDialogue(FailDialogue_); }

Routine NASComfortBehaviour::OnSucceed(std::string, TrackDegreeOfSuccess degree) {
    auto action = Self().Event()->GetActiveInteraction().GetActiveAction();
    NASPlayerManager::ApplyCharacterAnimation(
        action && !action->AnimationTriggerId.empty() ? action->AnimationTriggerId.str() : "NAS_Comfort");
    float time = action && action->AnimationTriggerTime > 0 ? action->AnimationTriggerTime : 0.9f;
    co_await seconds(time);
    PlayParticleEffect(NASParticleEffect::Restore, Self().Middle() + Vector3(0, 0.6f, -0.2f));
    auto talk = Answer(degree);
    co_await std::move(talk);
    if (HealPlayerOnSuccess_) NASRestoreHealthModule::Get()->Activate(HealthAmount_);
}

Routine NASQuestionBehaviour::OnSucceed(std::string, TrackDegreeOfSuccess degree) {
    NASPlayerManager::ApplyCharacterAnimation("NAS_Talk");
    co_await seconds(0.5);
    auto person = object().get<NASNPCBehaviour>();
    person->SetConversation();
    auto talk = Answer(degree);
    co_await std::move(talk);
    person->EndConversation();
}

Routine NASAttackedBehaviour::OnSucceed(std::string, TrackDegreeOfSuccess) {
    constexpr float leap = 0.4f, bumpSeconds = 4;
    NASPlayerManager::ApplyCharacterAnimation("NAS_PunchCombo");
    co_await seconds(leap);
    PlayParticleEffect(NASParticleEffect::Thbam, Self().Middle());
    PlayAudioData(AudioSFX_);
    auto falling = object().get<NASNPCBehaviour>()->TriggerAttacked(bumpSeconds - leap);
    co_await std::move(falling);
}

void NASQuestItemRequest::Decline() { object().get<NASInteractableObject>()->Say(FreshText::OneOf(Declines_.str())); }

// ---- animations

void NASNPCBehaviour::SetConversation() { object().get<RoomThing>()->ShowPose("Talking", ""); }
void NASNPCBehaviour::EndConversation() { object().get<RoomThing>()->ShowPose("", ""); }

Routine NASNPCBehaviour::TriggerAttacked(float time) {
    constexpr float fall = 0.6f;
    auto self = object().get<RoomThing>();
    self->ShowPose("Fall", "Dizzy");
    co_await seconds(fall);
    self->ShowPose("Sit", "Dizzy");
    co_await seconds((time - fall) / 2);
    self->ShowPose("Sit", "Joy");
    co_await seconds((time - fall) / 2);
    self->ShowPose("", "");
}

Routine NASNPCBehaviour::TriggerAttack(Ref<Object> victim) {
    constexpr float leapSeconds = 0.25f, returnSeconds = 0.4f;
    Ref<Object> self = &object();
    auto from = transform().worldPosition(), to = mix(from, victim->transform.worldPosition(), 0.6f);
    // A single tween for the way there and back, so that the person always comes back: if the person is hidden meanwhile, this routine
    // can end, but the tween continues when the person is visible again.
    tween(self, 0.f, leapSeconds + returnSeconds, {.seconds = leapSeconds + returnSeconds, .ease = Ease::Linear}, [=](float time) {
        float part = time < leapSeconds ? time / leapSeconds : (leapSeconds + returnSeconds - time) / returnSeconds;
        self->transform.setWorldPosition(mix(from, to, part * part));
    });
    co_await seconds(leapSeconds);
    if (victim) {
        PlayParticleEffect(NASParticleEffect::Punch, victim->transform.worldPosition() + Vector3(0, 0.9f, -0.2f));
        PlayAudioData(PunchesAudioSFX_);
        if (auto thing = victim->get<RoomThing>()) thing->Hop();
    }
    co_await seconds(returnSeconds);
}

}
