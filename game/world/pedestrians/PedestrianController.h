// Somebody who walks through the city with something on their mind, which one can see in their face. They wave when the hero comes by,
// and stop for a chat when they meet somebody who has time, too.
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
    bool IsStaying() const { return mIsChatting || (mPreviousNode && mPreviousNode->Guest == this); }
    bool IsChatting() const { return mIsChatting; }
    bool HasTime() const;                      // for a chat
    void ChatWith(PedestrianController& other);
    void StepAside(Vector3 by);                // as far as there is ground

private:
    void Step(float seconds) override;
    void SetTarget();                          // the next leg
    void SetState(PedestrianState);
    void Stay(PedestrianPathNode&);
    void BeginChat(Vector3 with, bool speaksFirst);
    void Chat();
    void LookForHero(float seconds);

    Ref<PedestrianPathNode> mTargetNode, mPreviousNode;
    Ref<Agent> mAgent;
    Ref<Puppet> mFigure;
    Ref<Object> mHero;
    bool mSpottedPlayer = false;
    Mood mCurrentMood = Mood::DefaultPleaseChange;
    std::string mWalkingPose = "Walk";
    float mWait = 0, mWave = 0;                // seconds that are left
    bool mIsChatting = false, mSpeaksFirst = false;
    float mBusy = 0;                           // seconds until they have time to chat
    float mAside = 0;                          // of each node, or all would walk in one line
    DESCRIBED(PedestrianController);
};
