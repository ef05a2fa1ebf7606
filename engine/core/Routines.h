// Runs the routines that components started. Only the engine's frame needs this; the game waits with engine/core/Routine.h.
#pragma once
#include "engine/core/Component.h"
#include "engine/core/Routine.h"
#include <memory>
#include <vector>

namespace engine {

// A started routine, with those that it awaits.
class Run final : public Target {
public:
    Run(Component& owner, Routine routine);
    void stop();                        // at once, or at its next wait when it is running now

private:
    friend class Routines;
    friend class SceneOperation;
    friend class Scenes;
    friend struct Routine::promise_type;
    friend struct Routine::Nested;
    friend struct Wait;

    void cutGone();

    Ref<Component> mOwner;
    Routine mRoutine;
    Routine::promise_type* mInnermost;  // the one that runs or waits
    bool mGoesOn = false;               // another routine is the innermost now, and its turn is at once
    bool mIsResuming = false, mIsStopped = false, mHasFinished = false;

    enum class For { Nothing, Frame, EndOfFrame, Scene } mWaitsFor = For::Nothing;
    const void* mScene = nullptr;       // the operation on it
    long mNotBefore = 0;                // frame
    double mGameTime = 0, mRealTime = 0;
    std::function<bool()> mCondition;
    std::exception_ptr mConditionError;
};

class Routines {
public:
    Ref<Run> start(Component& owner, Routine);
    void stopAll(const Component& owner);
    void componentEnded(const Component&);      // routines that are its members end, and who awaits them goes on
    void runDue();
    void runEndOfFrame();
    void resume(Run&);
    void sweep();                               // frees what has ended
    bool isEmpty() const { return mRuns.empty(); }

private:
    void resumeAll(Run::For);
    bool isDue(Run&) const;

    std::vector<std::unique_ptr<Run>> mRuns;
};

}
