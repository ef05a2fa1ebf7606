// A small state machine. The object that owns it creates the states, and calls Update in each frame. ChangeState leaves the old state and
// enters the new one before it returns.
#pragma once
#include "game/Game.h"
#include <map>
#include <stdexcept>
#include <vector>

template<class T> struct IVelmoState {
    virtual ~IVelmoState() = default;
    virtual void OnEnterState() = 0;
    virtual void UpdateState() = 0;
    virtual void OnExitState() = 0;
    virtual T GetStateId() const = 0;
};

template<class T> class VelmoFiniteStateMatchine {
    static_assert(std::is_enum_v<T>, "T must be an Enumeration");
public:
    using State = Ref<IVelmoState<T>>;

    // The machine begins in the initial state, but doesn't call the OnEnterState of this state.
    VelmoFiniteStateMatchine(T initialState, const std::vector<State>& listOfStates) {
        for (auto& state : listOfStates)
            if (!States.emplace(state->GetStateId(), state).second) throw std::invalid_argument("two states have the same id");
        CurrentState = GetState(initialState);
    }

    void Update() { CurrentState->UpdateState(); }
    State GetState(T id) const { return States.at(id); }

    // Does nothing if the machine is already in this state. A state can call ChangeState in its own OnEnterState.
    void ChangeState(T nextStateId) {
        State next = GetState(nextStateId);
        if (CurrentState) {
            if (CurrentState == next) return;
            PreviousStateId = CurrentState->GetStateId();
            CurrentState->OnExitState();
        }
        CurrentStateId = nextStateId;
        CurrentState = next;
        next->OnEnterState();
    }

    T CurrentStateId{}, PreviousStateId{};                 // set by ChangeState; before the first change, both are the value 0
    State CurrentState;
    std::map<T, State> States;
};
