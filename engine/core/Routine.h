// Routines: functions that wait. A component starts one, which runs at once up to its first wait and goes on in later frames.
//
//   Routine LoadingScreen::HideLater() {
//       co_await seconds(0.5);
//       Hide();
//   }
//   start(HideLater());
//
// It ends with the component that started it, and with the component whose member it is. A routine that awaits another one
// goes on when that has ended, and gets its exception. One that must outlive its caller is a free function.
//
// g++ 12 miscompiles some of what one could write here. So `co_await` stands as its own statement or initialises a variable;
// lambdas and records that it is given are made in the line before; arguments are taken by value; a lambda with captures is
// never a routine.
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
        if constexpr (std::is_base_of_v<Target, std::remove_reference_t<C>>) { place = self.place(); life = self.life(); }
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

    bool isMemberOfGone() const { return life && !Target::isAlive(place, life); }

    std::uint32_t place = 0, life = 0;       // whose member function it is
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

// One wait. The functions below make them.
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
inline Wait endOfFrame() { return {Wait::EndOfFrame}; }          // asked for at a frame's end: of the next one
inline Wait seconds(double s) { return {Wait::GameTime, s}; }
inline Wait realSeconds(double s) { return {Wait::RealTime, s}; }
// Asked once a frame, the first time in the next one, unless it already holds.
template<class F> Wait until(const F& condition) { return {Wait::Condition, 0, std::function<bool()>(condition)}; }

}
