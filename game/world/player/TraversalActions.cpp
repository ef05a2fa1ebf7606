#include "game/world/player/TraversalActions.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/screen/Specks.h"
#include "engine/space/Collider.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/world/camera/CCustomLibrary.h"
#include "game/world/player/VelmoPlayerController.h"
#include <algorithm>
#include <cmath>

namespace Tarnwick::PlayerController {

DESCRIBE(ObstacleParticleGroup, MEMBER(CharacterId_), MEMBER(ParticleEffects_))
DESCRIBE(AutoTraverseObstacle, MEMBER(PointA_), MEMBER(PointB_), MEMBER(IgnoreTriggerExit_), MEMBER(ObstacleFX_), MEMBER(Rope_))
DESCRIBE(VelmoActionBase, MEMBER(UsesIntroOutroAnims_))
DESCRIBE(SlidingAction, BASE(VelmoActionBase))
DESCRIBE(VaultingAction, BASE(VelmoActionBase))
DESCRIBE(SuperJumpAction, BASE(VelmoActionBase))
DESCRIBE(SuperSwingAction, BASE(VelmoActionBase))
DESCRIBE(RooftopJumpAction, BASE(VelmoActionBase))
DESCRIBE(TubeAction, BASE(VelmoActionBase))
DESCRIBE(ParkourAction, BASE(VelmoActionBase))

void ObstacleParticleGroup::TriggerFX() {
    object().setActive(true);                  // all groups of effects are inactive at first, because each hero needs only their own
    for (auto& specks : ParticleEffects_) if (specks) specks->burst(9);
}

// ---- obstacles

void AutoTraverseObstacle::Created() { if (auto zone = object().get<Collider>()) zone->kind = ColliderKind::Zone; }

void AutoTraverseObstacle::ActivateEffects(std::string_view characterId) const {
    for (auto& group : ObstacleFX_) if (group && group->CharacterId_ == characterId) group->TriggerFX();
}

std::optional<AutoTraverseObstacle::Ends> AutoTraverseObstacle::SetUpStartAndEnd(std::string_view characterId, Vector3 from) {
    if (!PointA_ || !PointB_) {
        logWarning("There are missing points on [" + object().name + "]. Can't get start and/or end point!");
        return {};
    }
    ActivateEffects(characterId);
    bool isNearerToA = (PointA_->transform.worldPosition() - from).length() < (PointB_->transform.worldPosition() - from).length();
    return isNearerToA ? Ends{PointA_, PointB_} : Ends{PointB_, PointA_};
}

void AutoTraverseObstacle::HoldRope(Vector3 hands) const {
    if (!Rope_) return;
    Vector3 ropeToHands = hands - Rope_->transform.worldPosition();
    Rope_->transform.setRotation(Quaternion::euler({0, 0, std::atan2(-ropeToHands.x, ropeToHands.y) * 57.29578f}));
    Rope_->transform.setScale({1, Vector3(ropeToHands.x, ropeToHands.y, 0).length(), 1});
}

// ---- actions

namespace {

constexpr VelmoActionBase::Kind kinds[] = {
    {ActionState::Sliding, "Slide", "Slide", 2, false, 0},
    {ActionState::Vaulting, "JumpOver", "Jump", 1, false, 1.25f},
    {ActionState::SuperJump, "SuperJump", "SuperJump", 2, true, 2.6f},
    {ActionState::SuperSwing, "SuperSwing", "Swing", 2, true, 0.8f},
    {ActionState::RooftopJump, "RooftopJump", "RooftopJump", 2, true, 1.3f},
    {ActionState::Tube, "Tube", "Tube", 2, true, -0.2f},
    {ActionState::Parkour, "Parkour", "Parkour", 2, true, 1.1f},
};

}

VelmoActionBase::VelmoActionBase(PlayerController::ActionState state)
    : mKind(*std::ranges::find(kinds, state, &Kind::state)) {}

std::string VelmoActionBase::Trigger() {
    if (!UsesIntroOutroAnims_) return mKind.trigger;
    mIntroPlayed = !mIntroPlayed;
    return mKind.trigger + std::string(mIntroPlayed ? "_Intro" : "_Outro");
}

std::optional<Vector3> VelmoActionBase::Activate(
    const std::string& characterId, Ref<AutoTraverseObstacle> obstacle, IActionCharacter& character) {
    bool hasHalves = mKind.state == ActionState::Parkour;      // true for Parkour: each half of its animation has its own sound
    std::string sound(nameOf(mKind.state));
    auto audio = GameAudio();
    if (audio && !hasHalves) audio->PlayHeroTraversalSFX(sound);
    mObstacle = obstacle;
    auto ends = obstacle ? obstacle->SetUpStartAndEnd(characterId, transform().worldPosition()) : std::nullopt;
    if (!ends) return {};

    Vector3 start = ends->start->transform.worldPosition(), across = ends->start->transform.worldRotation() * Vector3(0, 0, 1);
    transform().setWorldRotation(Quaternion::look(across));
    Vector3 target = transform().worldPosition() + across * ((ends->end->transform.worldPosition() - start).length() + mKind.buffer);
    if (character.IsPlayerControlled()) character.SetTarget(target, {});

    auto trigger = Trigger();
    if (auto animator = character.CharacterAnimator()) animator->setTrigger(trigger);
    if (audio && hasHalves && UsesIntroOutroAnims_) audio->PlayHeroTraversalSFX(sound + (mIntroPlayed ? "_1" : "_2"));
    auto player = VelmoPlayerController::Get();
    if (auto camera = player && mKind.hasCamera ? player->CameraRigAnimator() : nullptr) camera->setTrigger(mKind.trigger);
    return character.IsPlayerControlled() ? std::nullopt : std::optional(target);
}

void VelmoActionBase::OnComplete() {
    if (auto rope = mObstacle ? mObstacle->Rope_ : nullptr) {  // the hero lets go of the rope
        rope->transform.setRotation({});
        rope->transform.setScale({1, 1, 1});
    }
    mObstacle = nullptr;
    if (auto player = VelmoPlayerController::Get(); player && mKind.hasCamera) player->SwitchToMaincamera();
}

float VelmoActionBase::JumpHeight(Vector3 at) const {
    if (!mObstacle || !mObstacle->PointA_ || !mObstacle->PointB_) return 0;
    Vector3 a = mObstacle->PointA_->transform.worldPosition(), b = mObstacle->PointB_->transform.worldPosition(), half = (b - a) * 0.5f;
    float length = half.length() + 0.4f,
          along = CCustomLibrary::MapRangeClamped(dot(at - a - half, half.normalized()), -length, length, -1, 1);
    float arc = 1 - along * along;
    if (mKind.state != ActionState::SuperSwing) return mKind.height * arc;
    float height = 1.9f * (1 - std::pow(along, 6.f)) - 1.1f * arc;             // the hero jumps up to the rope, then swings down and up
    constexpr float handHeight = 1.75f;
    mObstacle->HoldRope(at + Vector3(0, height + handHeight, 0));
    return height;
}

}
