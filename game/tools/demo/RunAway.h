// Somebody runs away, over whatever lies in their way, and waits to be caught up with: ./play development RunAway
#pragma once
#include "engine/space/Collider.h"
#include "game/MissionsEngine/MissionEvents.h"
#include "game/world/ambience/WorldComponents.h"
#include "game/world/player/TraversalActions.h"

namespace engine { class Agent; }

// Runs where it is sent, and gets across the obstacles for which it has an action below it, as the player does.
class NPCController : public NPCAnimationSetter, public Tarnwick::PlayerController::IActionCharacter, public ZoneHandler {
    using ActionState = Tarnwick::PlayerController::ActionState;
    using VelmoActionBase = Tarnwick::PlayerController::VelmoActionBase;

public:
    void SetTarget(Vector3 target, Action onComplete = {}) override;           // nobody is told that it has arrived
    Ref<Animator> CharacterAnimator() const override { return NPCAnimationSetter::CharacterAnimator(); }
    bool IsPlayerControlled() const override { return false; }
    void ResetTargetToPosition() { SetTarget(transform().worldPosition()); }
    engine::Agent& Agent() const;
    ActionState CurrentActionState() const { return mCurrentActionState; }

private:
    void Started() override;
    void Step(float) override;
    void ZoneEntered(Collider& zone) override;
    void ZoneLeft(Collider& zone) override;
    void SetActionState(ActionState);
    void SendAgent();

    Ref<Object> CharacterRootTransform_;       // leaps
    Map<ActionState, Ref<VelmoActionBase>> mActionStates;
    Map<std::string, ActionState> mPlayerObstacles;            // by their tag
    Ref<Tarnwick::PlayerController::AutoTraverseObstacle> mCurrentObstacle;
    ActionState mCurrentActionState = ActionState::Default;
    Vector3 mTarget, mPrevTargetPosition;
    DESCRIBED(NPCController);
};

// Something that happens between two events.
class EventInterludeBase : public Component {
public:
    virtual void StartInterlude() {}
    virtual void EndEvent() {}
    virtual EventInterludeType InterludeType() const { return EventInterludeType::None; }
};

// Sends them from point to point, each time the player has nearly caught them.
class DemoRunAwayEvent : public EventInterludeBase {
public:
    void StartInterlude() override;
    EventInterludeType InterludeType() const override { return EventInterludeType::RunAway; }
    bool IsActive() const { return mIsActive; }
    const List<Ref<Object>>& RoutePoints() const { return RoutePoints_; }
    bool NPCIsActiveAtStart_ = false;          // and runs at once; otherwise they come with StartInterlude
    bool DrawGizmos_ = false;                  // makers see the route, with the zones under F1

private:
    void Started() override;
    void Step(float) override;
    void SetNextPoint();
    void SetTarget(const Object& point);

    Ref<NPCController> Character_;
    Ref<Object> Player_;
    float PlayerDistance_ = 5;
    List<Ref<Object>> RoutePoints_;
    bool mIsActive = false, mIsRunning = false, mWaitForNavMesh = false;
    std::size_t mCurrentPointNumber = 0;
    DESCRIBED(DemoRunAwayEvent);
};
