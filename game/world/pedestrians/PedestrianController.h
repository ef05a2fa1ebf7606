// A pedestrian who walks from node to node through the city. The face shows the pedestrian's mood. Pedestrians wave when the hero comes
// near, and stop for a chat when they meet another pedestrian who has time.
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
    bool IsStaying() const { return mIsChatting || (mPreviousNode && mPreviousNode->Occupant == this); }
    bool IsChatting() const { return mIsChatting; }
    bool CanChat() const;
    void ChatWith(PedestrianController& other);
    void StepAside(Vector3 by);                // moves the pedestrian by this offset, but never off the ground on which people can walk

private:
    void Step(float seconds) override;
    void SetTarget();                          // chooses the next node; the pedestrian may stop at the current one before walking on
    void SetState(PedestrianState);
    void StopAt(PedestrianPathNode&);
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
    float mWait = 0, mWave = 0;                // mWait: remaining seconds of a stop; mWave: remaining seconds of waving to the hero
    bool mIsChatting = false, mSpeaksFirst = false;
    float mChatCooldown = 0;                   // seconds until this pedestrian can chat with another one again
    float mSideOffset = 0; // distance in metres at which this pedestrian passes the nodes, so that not all walk in one line
    DESCRIBED(PedestrianController);
};
