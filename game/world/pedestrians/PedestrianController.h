// Somebody who walks through the city with something on their mind, and waves when the hero comes by.
#pragma once
#include "game/MissionsEngine/SeriesIssue.h"
#include "game/world/pedestrians/PedestrianPathing.h"

namespace engine { class Agent; class Puppet; }

ENUM(PedestrianState, Idle, Waiting, Walking, Running)

class PedestrianController : public Component {
public:
    void Initialise(Ref<PedestrianPathNode> start);
    void SetMood(Mood);
    void SetSpeed(float);
    bool IsStaying() const { return mPreviousNode && mPreviousNode->Guest == this; }
    void StepAside(Vector3 by);                // as far as there is ground

private:
    void Step(float seconds) override;
    void SetTarget();                          // the next leg
    void SetState(PedestrianState);
    void Stay(PedestrianPathNode&);
    void LookForHero(float seconds);

    Ref<PedestrianPathNode> mTargetNode, mPreviousNode;
    Ref<Agent> mAgent;
    Ref<Puppet> mFigure;
    Ref<Object> mHero;
    bool mSpottedPlayer = false;
    Mood mCurrentMood = Mood::DefaultPleaseChange;
    std::string mWalkingPose = "Walk";
    float mWait = 0, mWave = 0;                // seconds that are left
    float mAside = 0;                          // of each node, or all would walk in one line
    DESCRIBED(PedestrianController);
};
