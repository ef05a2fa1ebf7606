#include "game/world/camera/CameraManager.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/core/World.h"
#include <algorithm>

DESCRIBE(VelmoCamera, MEMBER(IsUI_), MEMBER(IsPlayerCamera_))
DESCRIBE(CameraManager, MEMBER(Camera_))

void VelmoCamera::Enabled() { if (auto cameras = CameraManager::Get()) cameras->RegisterCamera(this); }
void VelmoCamera::Disabled() { if (auto cameras = CameraManager::Get()) cameras->UnregisterCamera(this); }

void CameraManager::Created() {
    VelmoSingleton::Created();
    for (auto* scene : scenes().loaded())
        for (auto& root : scene->roots()) for (auto& camera : root->findAllBelow<VelmoCamera>()) RegisterCamera(camera);
}

void CameraManager::RegisterCamera(Ref<VelmoCamera> camera) {
    if (std::ranges::count(mStack, camera)) return;
    mStack.insert(camera->IsPlayerCamera() || camera->IsUICamera() ? mStack.end() : mStack.begin(), camera);
    UpdateDrawingOrder();
}

void CameraManager::UnregisterCamera(Ref<VelmoCamera> camera) {
    auto found = std::ranges::find(mStack, camera);
    if (found == mStack.end())
        return logWarning("CameraManager.RemoveCamera() failed to find camera" + camera->object().name + " we trying to remove. ");
    mStack.erase(found);
    UpdateDrawingOrder();
}

void CameraManager::UpdateDrawingOrder() {
    std::erase_if(mStack, [](auto& camera) { return !camera; });
    int order = 0;
    for (auto& camera : mStack) if (auto picture = camera->RenderingCamera()) picture->order = ++order;
    if (Camera_) Camera_->setEnabled(std::ranges::all_of(mStack, [](auto& camera) { return camera->IsUICamera(); }));
}

void CameraManager::SetLight(bool isOn) {
    if (!mLight) mLight = scenes().find("Directional Light");
    if (mLight) mLight->setActive(isOn);
}
