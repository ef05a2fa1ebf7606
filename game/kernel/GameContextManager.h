// The game's main loop: it updates the current mode, and switches modes when it is asked to. A switch runs the old mode's exit
// to its end, then the new mode's entry.
//
// A switch never leaves the game stuck: a mode that nobody registered is refused before the old one is left, and one that fails
// to enter gives way to the front end.
#pragma once
#include "game/kernel/GameContext.h"
#include "game/kernel/MaxStack.h"
#include "game/kernel/VelmoSingleton.h"

class GameContextManager : public VelmoSingleton<GameContextManager> {
public:
    // Returns at once; the switch runs over the following frames. While one runs, others are dropped.
    void ChangeContext(EnumName nextContext);
    bool IsMiddleOfContextChange() const { return mIsMiddleOfContextChange; }

    Ref<IGameContext> CurrentContext() const { return mCurrentContext; }
    EnumName CurrentContextId() const { return mCurrentContext->GetContextId(); }          // throws without a mode
    const MaxStack<Ref<IGameContext>>& PreviousContexts() const { return mPreviousContexts; }   // the last two that were left
    bool ComesFrom(EnumName contextId) const { return mPreviousContexts.IsTop(GetGameContext(contextId)); }
    Ref<IGameContext> GetGameContext(EnumName contextId) const;

private:
    static constexpr unsigned MAX_HISTORY_LENGTH = 2;

    void Created() override;
    void Step(float seconds) override;
    void RegisterContexts();
    Routine ChangeContextIEnu(EnumName nextContext);
    Routine Leave(EnumName nextContext);

    Ref<IGameContext> StartingContext_;
    std::string DebugCurrentContextId_;                    // for the inspector
    Map<EnumName, Ref<IGameContext>> mActiveContexts;
    MaxStack<Ref<IGameContext>> mPreviousContexts{MAX_HISTORY_LENGTH};
    Ref<IGameContext> mCurrentContext;
    bool mIsMiddleOfContextChange = false;
    DESCRIBED(GameContextManager);
};
