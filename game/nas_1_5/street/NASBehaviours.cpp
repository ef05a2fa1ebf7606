#include "game/nas_1_5/street/NASBehaviours.h"
#include "engine/core/Describe.h"
#include "engine/screen/Tween.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/nas/room/RoomThing.h"
#include "game/nas_1_5/street/NASBehaviourModules.h"
#include "game/nas_1_5/street/NASDialogue.h"
#include "game/nas_1_5/street/NASLiveDataHandler.h"
#include "game/nas_1_5/street/NASParticleEffectsHandler.h"
#include "game/nas_1_5/street/NASPeople.h"
#include "game/nas_1_5/street/NASPlayerManager.h"
#include "game/world/player/VelmoPlayerController.h"
#include <sstream>

namespace Tarnwick::NAS_1_5 {

DESCRIBE(NASCarriedBehaviour, BASE(INASBehaviour))
DESCRIBE(NASThrowBehaviour, BASE(NASCarriedBehaviour))
DESCRIBE(NASGiveBehaviour, BASE(NASCarriedBehaviour))
DESCRIBE(NASConsumeBehaviour, BASE(NASCarriedBehaviour))
DESCRIBE(NASRevealObjectBehaviour, BASE(INASBehaviour), MEMBER(UseParticleIndicator_))
DESCRIBE(NASBreakBehaviour, BASE(INASBehaviour))
DESCRIBE(NASMoveBehaviour, BASE(INASBehaviour), MEMBER(LowMoveSpeed_), MEMBER(PerfectMoveSpeed_))

using PlayerController::VelmoPlayerController;

void fly(Ref<Object> what, Vector3 to, float arc, float time, float turn) {
    auto from = what->transform.worldPosition();
    tween(what, 0.f, 1.f, {.seconds = time}, [=](float part) {
        what->transform.setWorldPosition(mix(from, to, part) + Vector3(0, arc * 4 * part * (1 - part), 0));
        what->transform.setRotation(Quaternion::euler({0, 0, turn * part}));
    });
}

// ---- in the hero's hand

void NASCarriedBehaviour::OnStartAction() {
    if (std::exchange(mIsWanted, true)) return;
    mStart = transform().worldPosition();
    mLifted = 0;
}

void NASCarriedBehaviour::LateStep(float seconds) {
    auto hero = mIsWanted ? VelmoPlayerController::Get() : nullptr;
    if (!hero || !NASPlayerManager::Get()->HasArrived()) return;
    if (mLifted == 0) {
        NASPlayerManager::ApplyCharacterAnimation(Trigger());
        PlayFX(GameSFX::SFX::NAS150_SFX_Pick_Up);
    }
    mLifted = std::min(1.f, mLifted + seconds / 0.3f);
    transform().setWorldPosition(mix(mStart, hero->GetPosition() + Hand(), mLifted));
}

void NASCarriedBehaviour::Lift() {
    OnStartAction();
    LateStep(0.3f);
}

void NASCarriedBehaviour::LetGo() { mIsWanted = false; }

void NASCarriedBehaviour::OnReset() {
    if (!std::exchange(mIsWanted, false)) return;
    transform().setWorldPosition(mStart);
    if (mLifted > 0) NASPlayerManager::ApplyCharacterAnimation("NAS_Cancel_Action");
}

// ---- thrown

Routine NASThrowBehaviour::ThrowTo(Vector3 place, NASParticleEffect effect, Ref<NASInteractableObject> bumped) {
    Lift();
    NASPlayerManager::ApplyCharacterAnimation(THROW_ANIMATION_TRIGGER_ID);
    co_await seconds(0.45);
    LetGo();
    auto way = place - transform().worldPosition();
    float time = 0.35f + way.length() * 0.07f;
    fly(&object(), place, 0.7f, time, way.x > 0 ? -400.f : 400.f);
    co_await seconds(time);
    PlayParticleEffect(effect, place);
    if (bumped) bumped->Thing().Hop();
    if (effect != NASParticleEffect::Doof) PlayFX(GameSFX::SFX::NAS150_SFX_NASActionSuccess);
    // It drops to the ground where it can be picked up again, and never out of reach.
    auto home = object().findAbove<NASLiveDataHandler>()->transform().worldPosition();
    float x = place.x + (way.x > 0 ? 0.9f : -0.9f);
    Vector3 ground{std::clamp(x, home.x - 3.1f, home.x + 3.1f), 0, home.z - 0.9f};
    fly(&object(), ground, 0.5f, 0.5f, way.x > 0 ? -360.f : 360.f);
    co_await seconds(0.5);
    Self().Thing().Hop();
}

Routine NASThrowBehaviour::OnSucceed(std::string, TrackDegreeOfSuccess degree) {
    auto target = object().findAbove<NASLiveDataHandler>()->Target();
    auto place = target ? target->Middle() : transform().worldPosition();
    auto effect = degree == TrackDegreeOfSuccess::Perfect_Success ? NASParticleEffect::Pow : NASParticleEffect::Hit;
    auto throwing = ThrowTo(place, effect, nullptr);
    co_await std::move(throwing);
}

Routine NASThrowBehaviour::OnFail() {
    auto target = object().findAbove<NASLiveDataHandler>()->Target();
    auto from = transform().worldPosition();
    auto other = target ? target->FailTarget(from) : nullptr;
    auto place = other ? other->Middle() : target ? target->Middle() + Vector3(from.x < target->Middle().x ? 1.f : -1.f, 0.5f, 0) : from;
    auto throwing = ThrowTo(place, NASParticleEffect::Doof, other);
    co_await std::move(throwing);
}

// ---- given, poured, pointed

Routine NASGiveBehaviour::OnSucceed(std::string value, TrackDegreeOfSuccess) {
    auto hero = NASPlayerManager::Get();
    auto target = object().findAbove<NASLiveDataHandler>()->Target();
    if (!target) co_return;
    Lift();
    hero->SendTo(*target);
    auto isThere = [hero] { return !hero || hero->HasArrived(); };
    co_await until(isThere);
    NASPlayerManager::ApplyCharacterAnimation(GIVE_INTRO_ANIMATION_TRIGGER_ID);
    co_await seconds(0.5);
    LetGo();
    bool isGiven = value == nameOf(NASIO::Give);
    auto request = target->object().get<NASQuestItemRequest>();
    if (isGiven && target->AnswerTo(NASIO::Give, Self().InstanceId())) {
        fly(&object(), target->Middle(), 0.4f, 0.4f, 0);
        co_await seconds(0.45);
        PlayParticleEffect(NASParticleEffect::Poof, target->Middle());
        request->GiveItem(Self().InstanceId());
        Self().Disable();
        co_return;
    }
    if (isGiven) {
        request->Decline();
        co_await seconds(1.2);
    } else {
        fly(&object(), target->Middle() + Vector3(0, 0.7f, -0.2f), 0.3f, 0.4f, value == nameOf(NASIO::Wet) ? 120.f : 0.f);
        co_await seconds(0.45);
        PlayParticleEffect(value == nameOf(NASIO::Wet) ? NASParticleEffect::Sploosh : NASParticleEffect::Search, target->Middle());
        co_await seconds(0.4);
    }
    fly(&object(), Start(), 0.8f, 0.5f, 0);
    co_await seconds(0.55);
}

// ---- eaten

Routine NASConsumeBehaviour::OnSucceed(std::string state, TrackDegreeOfSuccess) {
    Lift();
    for (int bite = 0; bite < 3; ++bite) {
        co_await seconds(0.35);
        Self().Thing().Hop();
        PlayParticleEffect(NASParticleEffect::Smoke, transform().worldPosition());
    }
    PlayFX(GameSFX::SFX::NAS150_SFX_NASActionSuccess);
    NASRestoreHealthModule::Activate();
    OnReset();
    if (state.empty()) Self().Disable();
}

// ---- searched, and broken

void NASRevealObjectBehaviour::OnInitialise() {
    if (UseParticleIndicator_ && Self().HidesSomething()) PlayParticleEffect(NASParticleEffect::Search, Self().Middle());
}

// Nothing was in it, or somebody has it already: whoever searched for it hears that.
Routine NASRevealObjectBehaviour::OnSucceed(std::string item, TrackDegreeOfSuccess) {
    auto event = object().findAbove<NASLiveDataHandler>();
    if (event->ActiveBehaviour() == this) {
        NASPlayerManager::ApplyCharacterAnimation(SEARCH_ANIM_TRIGGER);
        for (int i = 0; i < 3; ++i) {
            Self().Thing().Hop();
            PlayParticleEffect(NASParticleEffect::Smoke, Self().Middle());
            co_await seconds(0.4);
        }
        auto hidden = event->GetInteractableObject(item);
        if (!hidden || !hidden->IsHidden_) {
            auto talk = NASDialogueHandler::Get()->StartDialogue("Empty", nullptr);
            co_await std::move(talk);
        }
    }
    auto revealing = NASDispenseItemModule::Activate(&Self(), item);
    co_await std::move(revealing);
}

Routine NASBreakBehaviour::OnSucceed(std::string item, TrackDegreeOfSuccess degree) {
    NASPlayerManager::ApplyCharacterAnimation(BREAK_ANIM_TRIGGER);
    co_await seconds(0.5);
    Self().Thing().Hop();
    PlayParticleEffect(NASParticleEffect::HitLarge, Self().Middle());
    PlayFX(GameSFX::SFX::NAS150_SFX_NASActionSuccess);
    co_await seconds(0.3);
    if (!item.empty() && degree == TrackDegreeOfSuccess::Perfect_Success) {
        auto revealing = NASDispenseItemModule::Activate(&Self(), item);
        co_await std::move(revealing);
    }
}

// ---- moved

Routine NASMoveBehaviour::OnSucceed(std::string value, TrackDegreeOfSuccess degree) {
    if (degree == TrackDegreeOfSuccess::Low_Success) mMoveSpeed = LowMoveSpeed_;
    if (degree == TrackDegreeOfSuccess::Perfect_Success) mMoveSpeed = PerfectMoveSpeed_;
    float time = 2.2f / mMoveSpeed;            // however far it goes
    auto event = object().findAbove<NASLiveDataHandler>();
    Vector3 place;
    std::istringstream(value) >> place.x >> place.y >> place.z;
    auto from = transform().worldPosition(), to = event->transform().worldPosition() + place;
    Ref<Object> self = &object();
    tween(self, from, to, {.seconds = time, .ease = Ease::InOutSine}, [self](const Vector3& at) { self->transform.setWorldPosition(at); });
    co_await seconds(time + 0.05f);
    auto hitting = event->ApplyHit(&Self(), from, to);
    co_await std::move(hitting);
}

}
