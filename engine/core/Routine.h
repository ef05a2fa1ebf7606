// Routines are functions that can wait (coroutines). A component starts a routine, which runs immediately up to its first wait, and resumes
// when the wait is over.
//
//   Routine LoadingScreen::HideLater() {
//       co_await seconds(0.5);
//       Hide();
//   }
//   start(HideLater());
//
// A routine ends early when the component that started it is destroyed, or when that component's object becomes inactive. A routine that is
// a member function of a component also ends when that component is destroyed. A routine that awaits another one resumes when the other one
// has ended, and receives its exception. To outlive the component that calls it, a routine must be started by another component, and
// mustn't be a member function of the first one.
//
// g++ 12 miscompiles some coroutines. To avoid this, use `co_await` only as a separate statement or to initialise a variable; create
// the lambdas and records that it needs in the line before; take arguments by value; never use a lambda with captures as a routine.
#pragma once
#include "engine/core/Ref.h"
#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <utility>

namespace engine {

class Component;
class Run;

class [[nodiscard]] Routine {
public:
    struct promise_type;
    using Handle = std::coroutine_handle<promise_type>;

    Routine(Routine&& other) noexcept : mHandle(std::exchange(other.mHandle, nullptr)) {}
    Routine& operator=(Routine&&) = delete;
    ~Routine() { end(); }

    struct Nested;
    Nested operator co_await() &&;

private:
    friend class Run;
    friend class Routines;
    explicit Routine(Handle handle) : mHandle(handle) {}
    void end() { if (auto handle = std::exchange(mHandle, nullptr)) handle.destroy(); }
    Handle mHandle;
};

struct Routine::promise_type {
    promise_type() = default;
    template<class C, class... A> promise_type(C& self, A&&...) {
        if constexpr (std::is_base_of_v<Target, std::remove_reference_t<C>>) { index = self.targetIndex(); generation = self.generation(); }
    }

    Routine get_return_object() { return Routine(Handle::from_promise(*this)); }
    std::suspend_always initial_suspend() noexcept { return {}; }
    struct End {
        bool await_ready() noexcept { return false; }
        void await_suspend(Handle) noexcept;
        void await_resume() noexcept {}
    };
    End final_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception() { error = std::current_exception(); }

    bool isComponentDestroyed() const { return generation && !Target::isAlive(index, generation); }

    std::uint32_t index = 0, generation = 0;   // identify the component that has this routine as a member function; 0: there is none
    Run* run = nullptr;
    promise_type* waiter = nullptr;
    promise_type* awaited = nullptr;
    std::exception_ptr error;
};

struct Routine::Nested {
    Routine routine;
    bool await_ready() const noexcept { return false; }
    void await_suspend(Handle waiter) noexcept;
    void await_resume();
};

// A single wait. The functions below create it.
struct Wait {
    enum Kind { NextFrame, EndOfFrame, GameTime, RealTime, Condition } kind;
    double seconds = 0;
    std::function<bool()> condition{};

    bool await_ready() const { return condition && condition(); }
    void await_suspend(Routine::Handle) noexcept;
    void await_resume();
    Run* run = nullptr;
};

inline Wait nextFrame() { return {Wait::NextFrame}; }
inline Wait endOfFrame() { return {Wait::EndOfFrame}; }          // waits for the end of this frame; if it is already ending, of the next
inline Wait seconds(double s) { return {Wait::GameTime, s}; }
inline Wait realSeconds(double s) { return {Wait::RealTime, s}; }
// Waits until the condition is true: checks it immediately, and then once per frame.
template<class F> Wait until(const F& condition) { return {Wait::Condition, 0, std::function<bool()>(condition)}; }

}
