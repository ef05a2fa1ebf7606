// Updates the current mode in each frame, and switches to another mode when ChangeContext is called. A switch first runs the exit routine
// of the old mode to its end, and then the enter routine of the new mode.
//
// If something fails, the game continues. If the new mode doesn't exist, the game stays in the old one. If the enter routine of the new
// mode throws an exception, the game switches to the front end.
#pragma once
#include "game/kernel/GameContext.h"
#include "game/kernel/MaxStack.h"
#include "game/kernel/VelmoSingleton.h"

class GameContextManager : public VelmoSingleton<GameContextManager> {
public:
    // Starts a switch to another mode, and returns immediately: the switch takes several frames. Does nothing if another switch isn't
    // finished yet.
    void ChangeContext(EnumName nextContext);
    bool IsMiddleOfContextChange() const { return mIsMiddleOfContextChange; }

    Ref<IGameContext> CurrentContext() const { return mCurrentContext; }
    EnumName CurrentContextId() const { return mCurrentContext->GetContextId(); }          // throws an exception if there is no mode yet
    static bool IsIn(EnumName contextId);      // true if this is the current mode, also while it is being entered or left
    // The two modes before this one, the newest first.
    const MaxStack<Ref<IGameContext>>& PreviousContexts() const { return mPreviousContexts; }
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
    std::string DebugCurrentContextId_;                    // id of the current mode, shown in the developer view (F1)
    Map<EnumName, Ref<IGameContext>> mActiveContexts;
    MaxStack<Ref<IGameContext>> mPreviousContexts{MAX_HISTORY_LENGTH};
    Ref<IGameContext> mCurrentContext;
    bool mIsMiddleOfContextChange = false;
    DESCRIBED(GameContextManager);
};
