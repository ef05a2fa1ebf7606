#include "game/ui/ViewContext.h"
#include "engine/core/Describe.h"
#include "game/kernel/VelmoSceneManager.h"
#include "game/ui/VelmoUIManager.h"
#include <stdexcept>

DESCRIBE(ViewContext, REQUIRED(ContextId_), MEMBER(Scenes_), MEMBER(ActiveScene_), MEMBER(View_))

Routine ViewContext::OnEnterContextIEnu() {
    for (auto& scene : Scenes_) {
        bool isLoaded = co_await VelmoSceneManager::Get()->LoadSceneAdditivelyAsync(scene);
        if (!isLoaded) throw std::runtime_error("the scene " + scene + " can't be loaded");
    }
    if (!ActiveScene_.empty()) VelmoSceneManager::Get()->SetSceneActive(ActiveScene_);
    // Calls Get() again, because the scenes that were just loaded may contain the VelmoUIManager.
    if (auto views = VelmoUIManager::Get(); views && View_) views->OpenUIView(View_);
    co_await nextFrame();
}

Routine ViewContext::OnExitContextIEnu(EnumName) {
    if (auto views = VelmoUIManager::Get(); views && View_) views->CloseUiView(View_);
    for (auto& scene : Scenes_) co_await VelmoSceneManager::Get()->UnloadAdditiveScene(scene);
    co_await nextFrame();
}
