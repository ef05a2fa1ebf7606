// Runs the routines that components started. Only the engine's core needs this header; the game uses engine/core/Routine.h.
#pragma once
#include "engine/core/Component.h"
#include "engine/core/Routine.h"
#include <memory>
#include <vector>

namespace engine {

// A started routine, and the routines that it awaits.
class Run final : public Target {
public:
    Run(Component& owner, Routine routine);
    void stop();                        // ends the routine immediately; if it is running at this moment, at its next wait

private:
    friend class Routines;
    friend class SceneOperation;
    friend class Scenes;
    friend struct Routine::promise_type;
    friend struct Routine::Nested;
    friend struct Wait;

    void endDestroyed();

    Ref<Component> mOwner;
    Routine mRoutine;
    Routine::promise_type* mInnermost;  // the routine that runs or waits now; the other routines of this Run await its end
    bool mResumesAtOnce = false;        // true: mInnermost has changed, and the new one has to be resumed immediately
    bool mIsResuming = false, mIsStopped = false, mHasFinished = false;

    enum class For { Nothing, Frame, EndOfFrame, Scene } mWaitsFor = For::Nothing;
    const void* mScene = nullptr;       // the SceneOperation::State that the routine waits for
    long mNotBefore = 0;                // first frame in which the routine can resume
    double mGameTime = 0, mRealTime = 0;
    std::function<bool()> mCondition;
    std::exception_ptr mConditionError;
};

class Routines {
public:
    Ref<Run> start(Component& owner, Routine);
    void stopAll(const Component& owner);
    void componentEnded(const Component&); // ends routines that are the component's member functions; routines that awaited them resume
    void runDue();
    void runEndOfFrame();
    void resume(Run&);
    void sweep();                               // frees routines that have ended
    bool isEmpty() const { return mRuns.empty(); }

private:
    void resumeAll(Run::For);
    bool isDue(Run&) const;

    std::vector<std::unique_ptr<Run>> mRuns;
};

}
