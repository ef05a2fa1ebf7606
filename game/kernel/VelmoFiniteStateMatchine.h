// A small state machine for flows that go step by step. Its owner holds the states, updates the machine each frame, and asks
// for changes; leaving the old state and entering the new one happen inside that call.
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

    // The initial state is current from now on, without having been entered.
    VelmoFiniteStateMatchine(T initialState, const std::vector<State>& listOfStates) {
        for (auto& state : listOfStates)
            if (!States.emplace(state->GetStateId(), state).second) throw std::invalid_argument("two states have the same id");
        CurrentState = GetState(initialState);
    }

    void Update() { CurrentState->UpdateState(); }
    State GetState(T id) const { return States.at(id); }

    // A change to the current state is ignored. A state may ask for the next change while it is being entered.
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

    T CurrentStateId{}, PreviousStateId{};                 // of the changes so far
    State CurrentState;
    std::map<T, State> States;
};
