#include "game/nas_1_5/street/NASBehaviours.h"
#include "engine/core/Describe.h"
#include "engine/screen/Animator.h"
#include "engine/screen/Tween.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/nas/room/RoomThing.h"
#include "game/nas_1_5/street/NASBehaviourModules.h"
#include "game/nas_1_5/street/NASDialogue.h"
#include "game/nas_1_5/street/NASInteractableStateController.h"
#include "game/nas_1_5/street/NASLiveDataHandler.h"
#include "game/nas_1_5/street/NASParticleEffectsHandler.h"
#include "game/nas_1_5/street/NASPeople.h"
#include "game/nas_1_5/street/NASPlayerManager.h"
#include "game/world/player/VelmoPlayerController.h"
#include <sstream>

namespace Tarnwick::NAS_1_5 {

DESCRIBE(NASCarriedBehaviour, BASE(INASBehaviour))
DESCRIBE(NASThrowBehaviour, BASE(NASCarriedBehaviour), MEMBER(ThrowSpeed_), MEMBER(HitSfx_))
DESCRIBE(NASGiveBehaviour, BASE(NASCarriedBehaviour))
DESCRIBE(NASConsumeBehaviour, BASE(NASCarriedBehaviour), MEMBER(AudioSFX_))
DESCRIBE(NASRevealObjectBehaviour, BASE(INASBehaviour), MEMBER(UseParticleIndicator_), MEMBER(EmptyDialogue_))
DESCRIBE(NASBreakBehaviour, BASE(INASBehaviour))
DESCRIBE(NASMoveBehaviour, BASE(INASBehaviour), MEMBER(LowMoveSpeed_), MEMBER(PerfectMoveSpeed_), MEMBER(AudioSFX_))

using PlayerController::VelmoPlayerController;

void fly(Ref<Object> thing, Vector3 to, float arc, float time, float turn) {
    auto from = thing->transform.worldPosition();
    tween(thing, 0.f, 1.f, {.seconds = time}, [=](float part) {
        thing->transform.setWorldPosition(mix(from, to, part) + Vector3(0, arc * 4 * part * (1 - part), 0));
        thing->transform.setRotation(Quaternion::euler({0, 0, turn * part}));
    });
}

void PlayAudioData(const Text& sound) { if (auto audio = sound.empty() ? nullptr : GameAudio()) audio->PlayAudioData(sound.str()); }

// ---- carrying things in the hero's hand

void NASCarriedBehaviour::OnStartAction() {
    if (std::exchange(mIsCarried, true)) return;
    mStartPosition = transform().worldPosition();
    mLiftProgress = 0;
}

void NASCarriedBehaviour::LateStep(float seconds) {
    auto hero = mIsCarried ? NASPlayerManager::Get() : nullptr;
    if (!hero || !hero->HasArrived()) return;
    if (mLiftProgress == 0) {
        NASPlayerManager::ApplyCharacterAnimation(PickupTrigger());
        PlayFX(GameSFX::SFX::NAS150_SFX_Pick_Up);
    }
    mLiftProgress = std::min(1.f, mLiftProgress + seconds / 0.3f);
    transform().setWorldPosition(mix(mStartPosition, hero->HandPosition(IsInLeftHand()), mLiftProgress));
}

void NASCarriedBehaviour::Lift() {
    OnStartAction();
    LateStep(0.3f);
}

void NASCarriedBehaviour::OnReset() {
    if (!std::exchange(mIsCarried, false)) return;
    transform().setWorldPosition(mStartPosition);
    if (mLiftProgress > 0) NASPlayerManager::ApplyCharacterAnimation("NAS_Cancel_Action");
}

// ---- throwing things

Routine NASThrowBehaviour::ThrowAt(Ref<Object> target) {
    Lift();
    if (target) NASPlayerManager::TurnTo(target->transform.worldPosition());
    NASPlayerManager::ApplyCharacterAnimation(THROW_ANIMATION_TRIGGER_ID);
    co_await seconds(THROW_WAIT_TIME);
    LetGo();
    auto thing = target ? target->get<RoomThing>() : nullptr;
    auto place = thing ? thing->Middle() : target ? target->transform.worldPosition() : transform().worldPosition();
    float turn = place.x > transform().worldPosition().x ? -400.f : 400.f;
    fly(&object(), place, 0, 1 / ThrowSpeed_, turn);
    co_await seconds(1 / ThrowSpeed_);
    PlayParticleEffect(NASParticleEffect::Smoke, place);
    PlayAudioData(HitSfx_);
    if (thing) thing->Hop();
    // After the hit, the thing falls to the ground. It stays within the hero's reach, so that the hero can pick it up again.
    auto home = object().findAbove<NASLiveDataHandler>()->transform().worldPosition();
    float x = place.x + (turn < 0 ? 0.9f : -0.9f);
    Vector3 ground{std::clamp(x, home.x - 3.1f, home.x + 3.1f), 0, home.z - 0.9f};
    fly(&object(), ground, 0.5f, 0.5f, turn);
    co_await seconds(0.5);
    Self().Thing().Hop();
}

Routine NASThrowBehaviour::OnSucceed(std::string, TrackDegreeOfSuccess) {
    auto target = Self().Event()->Target();
    return ThrowAt(target ? Ref<Object>(&target->object()) : nullptr);
}

Routine NASThrowBehaviour::OnFail() {
    auto target = Self().Event()->Target();
    return ThrowAt(target ? target->FailTarget(transform().worldPosition()) : nullptr);
}

// ---- giving, pouring and pointing

Routine NASGiveBehaviour::OnSucceed(std::string value, TrackDegreeOfSuccess) {
    auto hero = NASPlayerManager::Get();
    auto target = Self().Event()->Target();
    if (!target) co_return;
    Lift();
    hero->SendTo(*target);
    auto isThere = [hero] { return !hero || hero->HasArrived(); };
    co_await until(isThere);
    NASPlayerManager::ApplyCharacterAnimation(GIVE_INTRO_ANIMATION_TRIGGER_ID);
    constexpr float giveSeconds = 1, flightSeconds = 0.45f;    // the target receives the thing after giveSeconds
    co_await seconds(giveSeconds - flightSeconds);
    LetGo();
    bool isGiven = value == nameOf(NASIO::Give);
    auto request = target->object().get<NASQuestItemRequest>();
    if (isGiven && target->ReactsTo(NASIO::Give, Self().InstanceId())) {
        fly(&object(), target->Middle(), 0.4f, 0.4f, 0);
        co_await seconds(flightSeconds);
        PlayParticleEffect(NASParticleEffect::Poof, target->Middle());
        request->GiveItem(Self().InstanceId());
        Self().Event()->DisableLiveInteractable(Self().InstanceId());
        co_return;
    }
    if (isGiven) {
        request->Decline();
        co_await seconds(1.2);
    } else {
        fly(&object(), target->Middle() + Vector3(0, 0.7f, -0.2f), 0.3f, 0.4f, value == nameOf(NASIO::Wet) ? 120.f : 0.f);
        co_await seconds(flightSeconds);
        PlayParticleEffect(value == nameOf(NASIO::Wet) ? NASParticleEffect::Sploosh : NASParticleEffect::Search, target->Middle());
        co_await seconds(0.4);
    }
    fly(&object(), StartPosition(), 0.8f, 0.5f, 0);
    co_await seconds(0.55);
}

Routine NASGiveBehaviour::OnFail() {
    if (auto target = Self().Event()->Target()) NASPlayerManager::TurnTo(target->transform().worldPosition());
    NASPlayerManager::ApplyCharacterAnimation(GIVE_INTRO_ANIMATION_TRIGGER_ID);
    co_return;
}

// ---- eating and drinking

Routine NASConsumeBehaviour::OnSucceed(std::string state, TrackDegreeOfSuccess) {
    Lift();
    PlayAudioData(AudioSFX_);
    for (int bite = 0; bite < 3; ++bite) {
        co_await seconds(0.35);
        Self().Thing().Hop();
        PlayParticleEffect(NASParticleEffect::Smoke, transform().worldPosition());
    }
    NASRestoreHealthModule::Get()->Activate(1);
    OnReset();
    if (state.empty()) Self().Event()->DisableLiveInteractable(Self().InstanceId());
}

// ---- searching and breaking things

void NASRevealObjectBehaviour::OnInitialise() {
    if (UseParticleIndicator_ && Self().HidesSomething()) PlayParticleEffect(NASParticleEffect::Search, Self().Middle());
}

// If the hero searches the thing and finds nothing, a dialogue tells the player. But if the search also changes the thing, the player sees
// what was found.
Routine NASRevealObjectBehaviour::OnSucceed(std::string item, TrackDegreeOfSuccess) {
    constexpr int searchSteps = 5;
    constexpr float searchSeconds = 3;
    auto event = Self().Event();
    auto verb = event->GetActiveTraitData();
    if (event->ActiveInteractable() == &Self() && verb && verb->Reactions[0].Behaviour == GetBehaviourId()) {
        NASPlayerManager::ApplyCharacterAnimation(SEARCH_ANIM_TRIGGER);
        for (int i = 0; i < searchSteps; ++i) {
            Self().Thing().Hop();
            PlayParticleEffect(NASParticleEffect::Smoke, Self().Middle());
            co_await seconds(searchSeconds / searchSteps);
        }
        auto hidden = event->GetInteractableObject(item);
        bool isChanged = item.empty() && verb->Reactions.size() > 1;
        if (!isChanged && (!hidden || !hidden->IsHidden_)) {
            auto talk = NASDialogueHandler::Get()->StartDialogue(EmptyDialogue_.str());
            co_await std::move(talk);
        }
    }
    auto revealing = NASDispenseItemModule::Get()->Activate(&Self(), item);
    co_await std::move(revealing);
}

Routine NASBreakBehaviour::OnSucceed(std::string item, TrackDegreeOfSuccess degree) {
    NASPlayerManager::ApplyCharacterAnimation(BREAK_ANIM_TRIGGER);
    co_await seconds(BREAK_ANIM_TIME);
    Self().Thing().Hop();
    PlayParticleEffect(NASParticleEffect::HitLarge, Self().Middle());
    Self().StateController().ChangeState("Broken");            // does nothing if the thing has no state "Broken"
    if (!item.empty() && degree == TrackDegreeOfSuccess::Perfect_Success) {
        auto revealing = NASDispenseItemModule::Get()->Activate(&Self(), item);
        co_await std::move(revealing);
    }
}

// ---- moving things

// The hero goes to the side of the thing from which it can be pushed or pulled, and takes hold of it.
Routine NASMoveBehaviour::TakeHold(float direction) {
    auto action = Self().Event()->GetActiveInteraction().GetActiveAction();
    constexpr float distance = 0.95f, inFront = 0.35f;
    float side = action->Id == "Pull" ? direction : -direction;
    NASPlayerManager::Get()->SendTo(Self(), transform().worldPosition() + Vector3(side * distance, 0, -inFront));
    auto isThere = [] { return !NASPlayerManager::Get() || NASPlayerManager::Get()->HasArrived(); };
    co_await until(isThere);
    NASPlayerManager::ApplyCharacterAnimation(action->AnimationTriggerId.str());
    co_await seconds(0.2);
}

Routine NASMoveBehaviour::OnSucceed(std::string value, TrackDegreeOfSuccess degree) {
    if (degree == TrackDegreeOfSuccess::Low_Success) mMoveSpeed = LowMoveSpeed_;
    if (degree == TrackDegreeOfSuccess::Perfect_Success) mMoveSpeed = PerfectMoveSpeed_;
    Vector3 place;
    std::istringstream(value) >> place.x >> place.y >> place.z;
    auto from = transform().worldPosition(), to = Self().Event()->transform().worldPosition() + place;
    auto verb = Self().Event()->GetActiveTraitData();
    bool isMovedByHero = Self().Event()->ActiveInteractable() == &Self() && verb && verb->Reactions[0].Behaviour == GetBehaviourId();
    if (isMovedByHero) {
        auto taking = TakeHold(to.x > from.x ? 1.f : -1.f);
        co_await std::move(taking);
    }
    auto hero = isMovedByHero ? VelmoPlayerController::Get() : nullptr;
    if (hero) hero->CharacterAnimator()->setBool("Moves", true);
    auto heroOffset = hero ? hero->GetPosition() - from : Vector3();
    PlayAudioData(AudioSFX_);
    for (auto remaining = to - from; remaining.length() >= 0.01f; remaining = to - transform().worldPosition()) {
        transform().setWorldPosition(to - remaining * std::max(0.f, 1 - clock().frameSeconds() * mMoveSpeed));
        if (hero) hero->Teleport(transform().worldPosition() + heroOffset);
        co_await nextFrame();
    }
    transform().setWorldPosition(to);
    if (hero) hero->CharacterAnimator()->setBool("Moves", false);
    auto hitting = Hit(from, to, degree);
    co_await std::move(hitting);
}

Routine NASMoveBehaviour::Hit(Vector3 from, Vector3 to, TrackDegreeOfSuccess degree) {
    auto event = Self().Event();
    auto inTheWay = event->InteractableObjects();
    auto path = to - from;
    std::erase_if(inTheWay, [&](auto& each) {
        auto position = each->transform().worldPosition();
        float part = std::clamp(dot(position - from, path) / std::max(dot(path, path), 0.01f), 0.f, 1.f);
        return each == &Self() || (from + path * part - position).length() > 0.9f;
    });
    for (auto& each : inTheWay) {
        auto telling = event->ApplyExternalOutput(NASIO::Hit, degree, each->InstanceId());
        co_await std::move(telling);
    }
}

}
