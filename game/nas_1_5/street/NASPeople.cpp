#include "game/nas_1_5/street/NASPeople.h"
#include "engine/core/Describe.h"
#include "engine/screen/Tween.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/nas/room/RoomThing.h"
#include "game/nas_1_5/street/NASBehaviourModules.h"
#include "game/nas_1_5/street/NASDialogue.h"
#include "game/nas_1_5/street/NASLiveDataHandler.h"
#include "game/nas_1_5/street/NASManager.h"
#include "game/nas_1_5/street/NASParticleEffectsHandler.h"
#include "game/nas_1_5/street/NASPlayerManager.h"
#include "game/ui/FreshText.h"

namespace Tarnwick::NAS_1_5 {

DESCRIBE(NASComfortBehaviour, BASE(INASBehaviour))
DESCRIBE(NASQuestionBehaviour, BASE(INASBehaviour))
DESCRIBE(NASAttackedBehaviour, BASE(INASBehaviour))
DESCRIBE(NASQuestItemRequest, MEMBER(Declines_))
DESCRIBE(NASNPCBehaviour, MEMBER(Rival_))

static void PlayPunch() { if (auto audio = GameAudio()) audio->PlayAudioData("Punch"); }

Routine NASComfortBehaviour::OnSucceed(std::string, TrackDegreeOfSuccess) {
    auto action = object().findAbove<NASLiveDataHandler>()->GetActiveAction();
    NASPlayerManager::ApplyCharacterAnimation(
        action && !action->AnimationTriggerId.empty() ? action->AnimationTriggerId.str() : "NAS_Comfort");
    float time = action && action->AnimationTriggerTime > 0 ? action->AnimationTriggerTime : 0.9f;
    co_await seconds(time);
    PlayParticleEffect(NASParticleEffect::Restore, Self().Middle() + Vector3(0, 0.6f, -0.2f));
    PlayFX(GameSFX::SFX::NAS150_SFX_NASActionSuccess);
    NASRestoreHealthModule::Activate();
}

Routine NASQuestionBehaviour::OnSucceed(std::string, TrackDegreeOfSuccess degree) {
    NASPlayerManager::ApplyCharacterAnimation("NAS_Talk");
    co_await seconds(0.5);
    auto person = object().get<NASNPCBehaviour>();
    person->SetConversation();
    auto id = NASDialogueHandler::AnswerId(Self(), degree == TrackDegreeOfSuccess::Perfect_Success);
    auto talk = NASDialogueHandler::Get()->StartDialogue(id, &Self());
    co_await std::move(talk);
    person->EndConversation();
}

Routine NASAttackedBehaviour::OnSucceed(std::string, TrackDegreeOfSuccess) {
    NASPlayerManager::ApplyCharacterAnimation("NAS_PunchCombo");
    co_await seconds(0.4);
    PlayParticleEffect(NASParticleEffect::Thbam, Self().Middle());
    PlayPunch();
    auto falling = object().get<NASNPCBehaviour>()->TriggerAttacked();
    co_await std::move(falling);
}

void NASQuestItemRequest::Decline() { object().get<NASInteractableObject>()->Say(FreshText::OneOf(Declines_.str())); }

// ---- by themselves

void NASNPCBehaviour::SetConversation() { object().get<RoomThing>()->Watch("Talking", ""); }
void NASNPCBehaviour::EndConversation() { object().get<RoomThing>()->Watch("", ""); }

Routine NASNPCBehaviour::TriggerAttacked() {
    auto self = object().get<RoomThing>();
    self->Watch("Fall", "Dizzy");
    co_await seconds(0.6);
    self->Watch("Sit", "Joy");
    co_await seconds(0.9);
    self->Watch("", "");
}

void NASNPCBehaviour::Step(float seconds) {
    auto event = Rival_.empty() ? nullptr : object().findAbove<NASLiveDataHandler>();
    auto rival = event ? event->GetInteractableObject(Rival_.str()) : nullptr;
    if (!rival || !event->Active.InstanceId.empty() || rival->State() != "Default" || object().get<RoomThing>()->state != "Default") return;
    mRest -= seconds;
    if (mRest > 0) return;
    mRest = float(host().chance.between(25, 46)) / 10;
    start(TriggerAttack(&rival->object()));
}

Routine NASNPCBehaviour::TriggerAttack(Ref<Object> whom) {
    constexpr float there = 0.25f, back = 0.4f;                // seconds
    Ref<Object> self = &object();
    auto from = transform().worldPosition(), to = mix(from, whom->transform.worldPosition(), 0.6f);
    // One move: the street may be left in the middle of it
    tween(self, 0.f, there + back, {.seconds = there + back, .ease = Ease::Linear}, [=](float time) {
        float part = time < there ? time / there : (there + back - time) / back;
        self->transform.setWorldPosition(mix(from, to, part * part));
    });
    co_await seconds(there);
    if (whom) {
        auto game = NASManager::Get();
        PlayParticleEffect(NASParticleEffect::Punch, whom->transform.worldPosition() + Vector3(0, 0.9f, -0.2f));
        if (game && game->IsPlaying()) PlayPunch();            // not all over the city
        if (auto thing = whom->get<RoomThing>()) thing->Hop();
    }
    co_await seconds(back);
}

}
