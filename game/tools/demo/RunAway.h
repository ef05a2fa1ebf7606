// A character runs away from the player, across obstacles. It waits at each point of its route until the player comes close.
// ./play development RunAway
#pragma once
#include "engine/space/Collider.h"
#include "game/MissionsEngine/MissionEvents.h"
#include "game/world/ambience/WorldComponents.h"
#include "game/world/player/TraversalActions.h"

namespace engine { class Agent; }

// A character that runs to a target. It can cross an obstacle as the player does, if the action for this kind of obstacle is a component of
// the character's object or of one of its child objects.
class NPCController : public NPCAnimationSetter, public Tarnwick::PlayerController::IActionCharacter, public ZoneHandler {
    using ActionState = Tarnwick::PlayerController::ActionState;
    using VelmoActionBase = Tarnwick::PlayerController::VelmoActionBase;

public:
    void SetTarget(Vector3 target, Action onComplete = {}) override;           // `onComplete` is never called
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

    Ref<Object> CharacterRootTransform_;       // the visible body, which rises during a leap
    Map<ActionState, Ref<VelmoActionBase>> mActionStates;
    Map<std::string, ActionState> mPlayerObstacles;            // keys: tags of the obstacles
    Ref<Tarnwick::PlayerController::AutoTraverseObstacle> mCurrentObstacle;
    ActionState mCurrentActionState = ActionState::Default;
    Vector3 mTarget, mPrevTargetPosition;
    DESCRIBED(NPCController);
};

// Base class for something that happens between two events.
class EventInterludeBase : public Component {
public:
    virtual void StartInterlude() {}
    virtual void EndEvent() {}
    virtual EventInterludeType InterludeType() const { return EventInterludeType::None; }
};

// Sends the character to the next point of the route each time the player comes close.
class DemoRunAwayEvent : public EventInterludeBase {
public:
    void StartInterlude() override;
    EventInterludeType InterludeType() const override { return EventInterludeType::RunAway; }
    bool IsActive() const { return mIsActive; }
    const List<Ref<Object>>& RoutePoints() const { return RoutePoints_; }
    bool NPCIsActiveAtStart_ = false;          // true: the character runs immediately; false: hidden until StartInterlude() is called
    bool DrawGizmos_ = false;                  // draws the route when developers show the outlines of zones (F1)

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
