#include "game/kernel/InitialLoadingContext.h"
#include "engine/core/Describe.h"
#include "game/ui/VelmoUIManager.h"

DESCRIBE(InitialLoadingContext)

Routine InitialLoadingContext::OnEnterContextIEnu() {
    VelmoUIManager::Get()->OpenUIView(ViewID::InitialLanding);
    co_await nextFrame();
}

Routine InitialLoadingContext::OnExitContextIEnu(GameContextId) {
    VelmoUIManager::Get()->CloseUiView(ViewID::InitialLanding);
    co_await nextFrame();
}
