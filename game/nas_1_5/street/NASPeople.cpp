#include "game/nas_1_5/street/NASPeople.h"
#include "engine/core/Describe.h"
#include "engine/screen/Tween.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/nas/room/RoomThing.h"
#include "game/nas_1_5/street/NASDialogue.h"
#include "game/nas_1_5/street/NASLiveDataHandler.h"
#include "game/nas_1_5/street/NASManager.h"
#include "game/nas_1_5/street/NASParticleEffectsHandler.h"
#include "game/nas_1_5/street/NASPlayerManager.h"

namespace Tarnwick::NAS_1_5 {

DESCRIBE(NASComfortBehaviour, BASE(NASBehaviourBase))
DESCRIBE(NASQuestionBehaviour, BASE(NASBehaviourBase))
DESCRIBE(NASAttackedBehaviour, BASE(NASBehaviourBase))
DESCRIBE(NASQuestItemRequest, MEMBER(Declines_))
DESCRIBE(NASRivalry, MEMBER(Rival_))

static void PlayPunch() { if (auto audio = GameAudio()) audio->PlayAudioData("Punch"); }

Routine NASComfortBehaviour::OnSucceed(std::string, TrackDegreeOfSuccess degree) {
    auto action = object().findAbove<NASLiveDataHandler>()->GetActiveAction();
    NASPlayerManager::ApplyCharacterAnimation(
        action && !action->AnimationTriggerId.empty() ? action->AnimationTriggerId.str() : "NAS_Comfort");
    float time = action && action->AnimationTriggerTime > 0 ? action->AnimationTriggerTime : 0.9f;
    co_await seconds(time);
    bool isBest = degree == TrackDegreeOfSuccess::Perfect_Success;
    auto effect = isBest ? NASParticleEffect::HealthRestore : NASParticleEffect::Restore;
    PlayParticleEffect(effect, Self().Middle() + Vector3(0, 0.6f, -0.2f));
    PlayFX(GameSFX::SFX::NAS150_SFX_NASActionSuccess);
    if (isBest) NASPlayerManager::Get()->RecoverHP();
}

Routine NASQuestionBehaviour::OnSucceed(std::string, TrackDegreeOfSuccess degree) {
    NASPlayerManager::ApplyCharacterAnimation("NAS_Talk");
    co_await seconds(0.5);
    Self().Thing().Watch("Talking", "");
    auto id = NASDialogueHandler::AnswerId(Self(), degree == TrackDegreeOfSuccess::Perfect_Success);
    auto talk = NASDialogueHandler::Get()->StartDialogue(id, &Self());
    co_await std::move(talk);
    Self().Thing().Watch("", "");
}

Routine NASAttackedBehaviour::OnSucceed(std::string, TrackDegreeOfSuccess) {
    NASPlayerManager::ApplyCharacterAnimation("NAS_PunchCombo");
    co_await seconds(0.4);
    PlayParticleEffect(NASParticleEffect::Thbam, Self().Middle());
    PlayPunch();
    Self().Thing().Watch("Fall", "Dizzy");
    co_await seconds(0.6);
    Self().Thing().Watch("Sit", "Joy");
    co_await seconds(0.9);
    Self().Thing().Watch("", "");
}

void NASQuestItemRequest::Decline() { object().get<NASInteractableObject>()->Say(Declines_.str()); }

// ---- each other

void NASRivalry::Step(float seconds) {
    auto event = Rival_.empty() ? nullptr : object().findAbove<NASLiveDataHandler>();
    auto rival = event ? event->GetInteractableObject(Rival_.str()) : nullptr;
    if (!rival || !event->Active.InstanceId.empty() || rival->State() != "Default" || object().get<RoomThing>()->state != "Default") return;
    mRest -= seconds;
    if (mRest > 0) return;
    mRest = float(host().chance.between(25, 46)) / 10;
    start(OnAttacking(&rival->object()));
}

Routine NASRivalry::OnAttacking(Ref<Object> whom) {
    Ref<Object> self = &object();
    auto from = transform().worldPosition(), to = mix(from, whom->transform.worldPosition(), 0.6f);
    auto move = [self](const Vector3& at) { self->transform.setWorldPosition(at); };
    tween(self, from, to, {.seconds = 0.25f, .ease = Ease::InQuad}, move);
    co_await seconds(0.25);
    if (whom) {
        auto game = NASManager::Get();
        PlayParticleEffect(NASParticleEffect::Punch, whom->transform.worldPosition() + Vector3(0, 0.9f, -0.2f));
        if (game && game->IsPlaying()) PlayPunch();            // not all over the city
        if (auto thing = whom->get<RoomThing>()) thing->Hop();
    }
    tween(self, to, from, {.seconds = 0.4f, .ease = Ease::OutQuad}, move);
    co_await seconds(0.4);
}

}
