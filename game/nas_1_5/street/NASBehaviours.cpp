#include "game/nas_1_5/street/NASBehaviours.h"
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include "engine/screen/Tween.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/nas/room/RoomThing.h"
#include "game/nas_1_5/street/NASLiveDataHandler.h"
#include "game/nas_1_5/street/NASManager.h"
#include "game/world/player/VelmoPlayerController.h"

namespace Tarnwick::NAS_1_5 {

DESCRIBE(NASThrowBehaviour, BASE(NASBehaviourBase))
DESCRIBE(NASComfortBehaviour, BASE(NASBehaviourBase))
DESCRIBE(NASRevealObjectBehaviour, BASE(NASBehaviourBase), MEMBER(InteractableToReveal_))
DESCRIBE(NASMoveBehaviour, BASE(NASBehaviourBase), MEMBER(MovePosition_))

namespace {

using PlayerController::VelmoPlayerController;

// However few frames there are, it arrives.
void fly(Ref<Object> what, Vector3 to, float arc, float time, float turn) {
    auto from = what->transform.worldPosition();
    tween(what, 0.f, 1.f, {.seconds = time}, [=](float part) {
        what->transform.setWorldPosition(mix(from, to, part) + Vector3(0, arc * 4 * part * (1 - part), 0));
        what->transform.setRotation(Quaternion::euler({0, 0, turn * part}));
    });
}

}

// ---- thrown

Routine NASThrowBehaviour::OnStartAction() {
    mStart = transform().worldPosition();
    NASManager::Get()->ApplyCharacterAnimation("NAS_PickUp");
    co_await seconds(0.25);
    PlayFX(GameSFX::SFX::NAS150_SFX_Pick_Up);
    mIsHeld = true;
}

// Over the head, where everybody sees it.
void NASThrowBehaviour::LateStep(float) {
    auto hero = mIsHeld ? VelmoPlayerController::Get() : nullptr;
    if (hero) transform().setWorldPosition(hero->GetPosition() + Vector3(0, 2.05f, -0.1f));
}

Routine NASThrowBehaviour::ThrowTo(Vector3 place, bool isHit) {
    auto game = NASManager::Get();
    game->ApplyCharacterAnimation("NAS_Throw");
    co_await seconds(0.45);
    mIsHeld = false;
    auto way = place - transform().worldPosition();
    float time = 0.35f + way.length() * 0.07f;
    fly(&object(), place, 0.7f, time, way.x > 0 ? -400.f : 400.f);
    co_await seconds(time);
    if (isHit) game->PlayParticleEffect("Pow", place);
    if (isHit) PlayFX(GameSFX::SFX::NAS150_SFX_NASActionSuccess);
    // It drops to the ground where it can be picked up again, and never out of reach.
    auto home = game->Live()->transform().worldPosition();
    float x = place.x + (way.x > 0 ? 0.9f : -0.9f);
    Vector3 ground{std::clamp(x, home.x - 3.1f, home.x + 3.1f), 0, home.z - 0.9f};
    fly(&object(), ground, 0.5f, 0.5f, way.x > 0 ? -360.f : 360.f);
    co_await seconds(0.5);
    Self().Thing().Hop();
}

Routine NASThrowBehaviour::OnSucceed(std::string, TrackDegreeOfSuccess) {
    auto target = NASManager::Get()->Live()->Target();
    auto place = target ? target->Middle() : transform().worldPosition();
    auto throwing = ThrowTo(place, true);
    co_await std::move(throwing);
}

Routine NASThrowBehaviour::OnFail() {
    auto target = NASManager::Get()->Live()->Target();
    auto place = target ? target->Middle() + Vector3(transform().worldPosition().x < target->Middle().x ? 1.f : -1.f, 0.5f, 0) : transform().worldPosition();
    auto throwing = ThrowTo(place, false);
    co_await std::move(throwing);
}

void NASThrowBehaviour::OnReset() {
    if (!std::exchange(mIsHeld, false)) return;
    transform().setWorldPosition(mStart);
    NASManager::Get()->ApplyCharacterAnimation("NAS_Cancel_Action");
}

// ---- comforted

Routine NASComfortBehaviour::OnSucceed(std::string, TrackDegreeOfSuccess degree) {
    auto game = NASManager::Get();
    game->ApplyCharacterAnimation("NAS_Comfort");
    co_await seconds(0.9);
    game->PlayParticleEffect("HealthRestore", Self().Middle() + Vector3(0, 0.6f, -0.2f));
    PlayFX(GameSFX::SFX::NAS150_SFX_NASActionSuccess);
    if (degree == TrackDegreeOfSuccess::Perfect_Success) game->RecoverHP();
}

// ---- searched

Routine NASRevealObjectBehaviour::OnSucceed(std::string, TrackDegreeOfSuccess) {
    auto game = NASManager::Get();
    auto found = game->Live()->Find(InteractableToReveal_.str());
    game->ApplyCharacterAnimation("NAS_Searching");
    for (int i = 0; i < 3; ++i) {
        Self().Thing().Hop();
        game->PlayParticleEffect("Smoke", Self().Middle());
        co_await seconds(0.4);
    }
    if (found && !found->object().isSwitchedOn()) {
        auto place = found->transform().worldPosition();
        found->transform().setWorldPosition(Self().Middle());
        found->object().setActive(true);
        fly(&found->object(), place, 1.2f, 0.7f, 360);
        PlayFX(GameSFX::SFX::NAS150_SFX_NASActionSuccess);
        co_await seconds(0.75);
        found->Thing().Hop();
    }
}

// ---- moved

Routine NASMoveBehaviour::OnSucceed(std::string, TrackDegreeOfSuccess) {
    auto place = NASManager::Get()->Live()->transform().worldPosition() + MovePosition_;
    Ref<Object> self = &object();
    tween(self, transform().worldPosition(), place, {.seconds = 1.1f, .ease = Ease::InOutSine}, [self](const Vector3& at) { self->transform.setWorldPosition(at); });
    co_await seconds(1.15);
}

}
