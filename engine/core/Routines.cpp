#include "engine/core/Routines.h"
#include "engine/core/World.h"

namespace engine {

// ---- Routine: what happens when it waits or ends

void Routine::promise_type::End::await_suspend(Handle ended) noexcept {
    auto& promise = ended.promise();
    auto& run = *promise.run;
    if (promise.waiter) {
        promise.waiter->awaited = nullptr;
        run.mInnermost = promise.waiter;
        run.mResumesAtOnce = true;
    } else {
        run.mHasFinished = true;
    }
}

Routine::Nested Routine::operator co_await() && { return {std::move(*this)}; }

void Routine::Nested::await_suspend(Handle waiter) noexcept {
    auto& nested = routine.mHandle.promise();
    auto& run = *waiter.promise().run;
    nested.run = &run;
    nested.waiter = &waiter.promise();
    waiter.promise().awaited = &nested;
    run.mInnermost = &nested;
    run.mResumesAtOnce = true;
}

void Routine::Nested::await_resume() {
    if (auto error = routine.mHandle.promise().error) std::rethrow_exception(error);
}

void Wait::await_suspend(Routine::Handle waiter) noexcept {
    run = waiter.promise().run;
    auto& clock = host().clock;
    bool isAtEnd = kind == EndOfFrame;
    run->mWaitsFor = isAtEnd ? Run::For::EndOfFrame : Run::For::Frame;
    bool thisFrame = isAtEnd && World::current().isBeforeEndOfFrame();
    run->mNotBefore = clock.frame() + (thisFrame ? 0 : 1);
    run->mGameTime = kind == GameTime ? clock.now() + seconds : 0;
    run->mRealTime = kind == RealTime ? clock.realNow() + seconds : 0;
    run->mCondition = std::move(condition);
}

void Wait::await_resume() {
    if (run && run->mConditionError) std::rethrow_exception(std::exchange(run->mConditionError, nullptr));
}

// ---- Run: a started routine

Run::Run(Component& owner, Routine routine) : mOwner(&owner), mRoutine(std::move(routine)), mInnermost(&mRoutine.mHandle.promise()) {
    mInnermost->run = this;
}

void Run::stop() {
    if (mIsStopped) return;
    mIsStopped = true;
    endReferences();
    if (!mIsResuming) mRoutine.end();
}

// Ends the outermost routine that is a member function of a destroyed component. The routine that awaited it resumes.
void Run::endDestroyed() {
    for (auto* p = &mRoutine.mHandle.promise(); p; p = p->awaited) {
        if (!p->isComponentDestroyed()) continue;
        if (!p->waiter) return stop();
        p->waiter->awaited = nullptr;
        mInnermost = p->waiter;
        mResumesAtOnce = true;
        return;
    }
}

// ---- Routines: all started routines

Ref<Run> Routines::start(Component& owner, Routine routine) {
    if (owner.mHasEnded) throw GoneError("a destroyed component can't start a routine");
    mRuns.push_back(std::make_unique<Run>(owner, std::move(routine)));
    auto& run = *mRuns.back();
    resume(run);
    if (!owner.mObject || !owner.mObject->isActive()) run.stop();      // the owner's object is inactive: the routine ends at its first wait
    return run.mHasFinished || run.mIsStopped ? Ref<Run>() : Ref<Run>(&run);
}

void Routines::resume(Run& run) {
    if (run.mIsResuming || run.mIsStopped || run.mHasFinished) return;
    run.mIsResuming = true;
    run.mWaitsFor = Run::For::Nothing;
    run.mCondition = nullptr;
    do {
        run.mResumesAtOnce = false;
        Routine::Handle::from_promise(*run.mInnermost).resume();
        if (!run.mHasFinished) run.endDestroyed();
    } while (run.mResumesAtOnce && !run.mIsStopped);
    run.mIsResuming = false;

    if (run.mHasFinished) {
        if (auto error = run.mRoutine.mHandle.promise().error)
            guarded("routine of " + (run.mOwner ? className(typeid(*run.mOwner)) : "a destroyed component"),
                [&] { std::rethrow_exception(error); });
    }
    if (run.mHasFinished && !run.mIsStopped) run.endReferences();
    if (run.mHasFinished || run.mIsStopped) run.mRoutine.end();
}

void Routines::stopAll(const Component& owner) {
    for (std::size_t i = 0; i < mRuns.size(); ++i)
        if (mRuns[i]->mOwner.targetIndex() == owner.targetIndex() && mRuns[i]->mOwner.generation() == owner.generation()) mRuns[i]->stop();
}

void Routines::componentEnded(const Component&) {
    for (std::size_t i = 0; i < mRuns.size(); ++i) {
        auto& run = *mRuns[i];
        if (run.mIsResuming || run.mIsStopped || run.mHasFinished) continue;
        run.endDestroyed();
        if (run.mResumesAtOnce) resume(run);
    }
}

bool Routines::isDue(Run& run) const {
    auto& clock = host().clock;
    constexpr double rounding = 1e-6;
    if (clock.frame() < run.mNotBefore || clock.now() + rounding < run.mGameTime || clock.realNow() + rounding < run.mRealTime)
        return false;
    if (!run.mCondition) return true;
    try {
        return run.mCondition();
    } catch (...) {
        run.mConditionError = std::current_exception();
        return true;
    }
}

// Resumes waiting routines in the order in which they were started. Routines that start during this call aren't included.
void Routines::resumeAll(Run::For what) {
    for (std::size_t i = 0, count = mRuns.size(); i < count; ++i) {
        auto& run = *mRuns[i];
        if (!run.mIsStopped && !run.mHasFinished && run.mWaitsFor == what && isDue(run)) resume(run);
    }
}

void Routines::runDue() { resumeAll(Run::For::Frame); }

void Routines::runEndOfFrame() { resumeAll(Run::For::EndOfFrame); }

void Routines::sweep() {
    std::erase_if(mRuns, [](auto& run) { return (run->mHasFinished || run->mIsStopped) && !run->mIsResuming; });
}

}
