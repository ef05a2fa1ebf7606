#include "game/tools/demo/RunAway.h"
#include "engine/core/Describe.h"
#include "engine/core/ReadOnly.h"
#include "engine/space/Agent.h"
#include <cmath>

using namespace Tarnwick::PlayerController;

DESCRIBE(NPCController, BASE(NPCAnimationSetter), REQUIRED(CharacterRootTransform_))
DESCRIBE(
    DemoRunAwayEvent, REQUIRED(Character_), REQUIRED(Player_), MEMBER(PlayerDistance_), REQUIRED(RoutePoints_),
    MEMBER(NPCIsActiveAtStart_), MEMBER(DrawGizmos_), ReadOnlyAttribute(MEMBER(mIsActive)), ReadOnlyAttribute(MEMBER(mIsRunning)),
    ReadOnlyAttribute(MEMBER(mWaitForNavMesh)), OPERATION(StartInterlude))

// ---- the character that runs away

engine::Agent& NPCController::Agent() const { return *object().get<engine::Agent>(); }

void NPCController::Started() {
    for (auto& action : object().findAllBelow<VelmoActionBase>(Find::All)) {
        mActionStates[action->ActionState()] = action;
        mPlayerObstacles[action->ActionTag()] = action->ActionState();
    }
}

void NPCController::Step(float) {
    auto* action = mActionStates.find(mCurrentActionState);
    CharacterRootTransform_->transform.setPosition(Vector3(0, action ? (*action)->JumpHeight(transform().worldPosition()) : 0, 0));
}

// While the character crosses an obstacle, the new target is only stored. The character runs there afterwards.
void NPCController::SetTarget(Vector3 target, Action) {
    if (mCurrentActionState != ActionState::Default) return void(mPrevTargetPosition = target);
    mTarget = target;
    SendAgent();
}

void NPCController::SendAgent() { if (Agent().isActive() && Agent().isOnMesh() && Agent().setDestination(mTarget)) StartRunning(); }

void NPCController::ZoneEntered(Collider& zone) {
    auto* state = mPlayerObstacles.find(zone.object().tag);
    if (!state) return;
    mCurrentObstacle = zone.object().get<AutoTraverseObstacle>();
    SetActionState(*state);
}

// At an obstacle, the character first runs to the obstacle's far end. The character's old target is stored, and used again afterwards.
void NPCController::SetActionState(ActionState state) {
    if (state == mCurrentActionState) return;
    mCurrentActionState = state;
    if (auto animator = CharacterAnimator()) animator->setBool("Obstacle", state != ActionState::Default);
    if (state == ActionState::Default) return;
    mPrevTargetPosition = mTarget;
    if (auto farEnd = mActionStates[state]->Activate("Blah", mCurrentObstacle, *this)) mTarget = *farEnd;
    SendAgent();
}

void NPCController::ZoneLeft(Collider& zone) {
    if (mCurrentObstacle && mCurrentObstacle->IgnoreTriggerExit_) {
        mCurrentObstacle = nullptr;
        return;
    }
    auto* state = mPlayerObstacles.find(zone.object().tag);
    if (!state || *state != mCurrentActionState) return;
    mActionStates[*state]->OnComplete();
    SetActionState(ActionState::Default);
    SetTarget(mPrevTargetPosition);
}

// ---- the character's route

static float distanceOnGround(const Object& a, const Object& b) {
    auto offset = a.transform.worldPosition() - b.transform.worldPosition();
    return std::hypot(offset.x, offset.z);
}

void DemoRunAwayEvent::Started() {
    if (NPCIsActiveAtStart_) StartInterlude();
    else Character_->object().setActive(false);
}

void DemoRunAwayEvent::StartInterlude() {
    mCurrentPointNumber = 0;
    mIsActive = mWaitForNavMesh = !RoutePoints_.empty();
    Character_->object().setActive(true);
}

void DemoRunAwayEvent::Step(float) {
    if (!mIsActive) return;
    auto& point = *RoutePoints_[mCurrentPointNumber];
    if (mWaitForNavMesh) {
        mWaitForNavMesh = !Character_->Agent().isOnMesh();
        if (!mWaitForNavMesh) SetTarget(point);
    } else if (mIsRunning) {
        mIsRunning = distanceOnGround(Character_->object(), point) >= 1;
        if (!mIsRunning) Character_->StopRunning();
    } else if (distanceOnGround(*Player_, point) < PlayerDistance_) {
        SetNextPoint();
    }
}

void DemoRunAwayEvent::SetNextPoint() {
    mIsActive = ++mCurrentPointNumber < RoutePoints_.size();
    if (mIsActive) SetTarget(*RoutePoints_[mCurrentPointNumber]);
}

void DemoRunAwayEvent::SetTarget(const Object& point) {
    Character_->SetTarget(point.transform.worldPosition());
    mIsRunning = true;
}
