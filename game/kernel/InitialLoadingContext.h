// The mode in which the game starts: it shows the title until start-up leaves for the first real mode.
#pragma once
#include "game/kernel/GameContext.h"

class InitialLoadingContext : public Component, public IGameContext {
public:
    Routine OnEnterContextIEnu() override;
    void OnUpdateContext() override {}
    Routine OnExitContextIEnu(GameContextId nextContext) override;
    GameContextId GetContextId() const override { return GameContextId::InitialLoading; }
    DESCRIBED(InitialLoadingContext);
};
