#include "game/kernel/GameContextManager.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/core/Lookup.h"
#include "game/kernel/IAnalytics.h"
#include <stdexcept>

DESCRIBE(GameContextManager, MEMBER(StartingContext_), MEMBER(DebugCurrentContextId_))

void GameContextManager::Created() {
    VelmoSingleton::Created();
    RegisterContexts();
    if (!StartingContext_) return;
    mCurrentContext = GetGameContext(StartingContext_->GetContextId());
    if (mCurrentContext) start(mCurrentContext->OnEnterContextIEnu());
}

void GameContextManager::RegisterContexts() {
    for (auto& context : object().findAllBelow<IGameContext>()) {
        if (!context->IsAvailable()) continue;
        auto id = context->GetContextId();
        if (mActiveContexts.contains(id)) throw std::invalid_argument("there are two game modes " + id.str());
        mActiveContexts[id] = context;
    }
}

bool GameContextManager::IsIn(EnumName contextId) {
    auto modes = Get();
    return modes && modes->CurrentContext() && modes->CurrentContextId() == contextId;
}

Ref<IGameContext> GameContextManager::GetGameContext(EnumName contextId) const { return valueOr(mActiveContexts, contextId); }

void GameContextManager::Step(float) {
    if (!mCurrentContext) return;
    DebugCurrentContextId_ = CurrentContextId().str();
    mCurrentContext->OnUpdateContext();
}

void GameContextManager::ChangeContext(EnumName nextContext) {
    if (mIsMiddleOfContextChange) {
        logInfo("Change context request is dropped due to we already in middle of changing contexts.");
        return;
    }
    if (!GetGameContext(nextContext)) {
        std::string modeNames;
        for (auto& [id, context] : mActiveContexts) modeNames += " " + id.str();
        logError("There is no game mode " + nextContext.str() + "; the game stays where it is. There are:" + modeNames);
        return;
    }
    start(ChangeContextIEnu(nextContext));
}

Routine GameContextManager::ChangeContextIEnu(EnumName nextContext) {
    mIsMiddleOfContextChange = true;
    if (mCurrentContext) co_await Leave(nextContext);
    if (nextContext == GameContextId::Explore) ReportScreen("Traversal", ScreenClass::Traversal);

    mCurrentContext = GetGameContext(nextContext);
    bool hasFailed = false;
    try {
        co_await mCurrentContext->OnEnterContextIEnu();
    } catch (...) {
        logException("entering the game mode " + nextContext.str());
        hasFailed = true;
    }
    mIsMiddleOfContextChange = false;
    if (hasFailed && nextContext != GameContextId::FrontEnd) ChangeContext(GameContextId::FrontEnd);
}

// Runs the exit routine of the current mode. If the routine throws an exception, the switch to the next mode continues: otherwise the game
// would stay in this mode for ever.
Routine GameContextManager::Leave(EnumName nextContext) {
    auto oldContext = mCurrentContext;
    try {
        co_await oldContext->OnExitContextIEnu(nextContext);
    } catch (...) {
        logException("leaving the game mode " + DebugCurrentContextId_);
    }
    mPreviousContexts.Push(oldContext);
}
