#include "game/NAS_PickACard/GamePlay/VARORACameraManager.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/screen/Camera.h"
#include "engine/screen/Screen.h"
#include "game/kernel/QuenorHeroID.h"
#include <algorithm>

namespace Tarnwick::NASPickACard::GamePlay {

DESCRIBE(NASEventTargetCameraPoints, MEMBER(DefaultCamera_), MEMBER(AtTargetLeft_), MEMBER(AtTargetRight_))
DESCRIBE(VARORAEventCameraHandler, MEMBER(DefaultCamera_))
DESCRIBE(VARORACameraManager)

TargetShots NASEventTargetCameraPoints::Shots() const {
    TargetShots shots;
    shots[NasEventCameraType::TargetCamera] = DefaultCamera_;
    shots[NasEventCameraType::TargetLeftCamera] = AtTargetLeft_;
    shots[NasEventCameraType::TargetRightCamera] = AtTargetRight_;
    return shots;
}

void VARORAEventCameraHandler::RegisterEventCameraConfigs(
    std::vector<TargetShots> targets, Map<QuenorHeroID, Ref<Object>> secondaryHeroes) {
    ActiveCameraConfigBundle = {DefaultCamera_, std::move(targets), std::move(secondaryHeroes)};
}

void VARORACameraManager::SetEventCameraData(Ref<Component> shots) {
    EndTransit();
    auto handler = shots.as<VARORAEventCameraHandler>();
    if (!handler) logWarning("returning early as mActiveCameraConfigBundle null");
    mBundle = handler ? handler->ActiveCameraConfigBundle : CameraConfigBundle{};
    mActiveDefaultCamera = mBundle.PrimaryHeroCameraConfig;
}

void VARORACameraManager::DisableAllCameras() {
    auto hide = [](auto& shot) { if (shot) shot->setActive(false); };
    hide(mBundle.PrimaryHeroCameraConfig);
    for (auto& target : mBundle.TargetCameraConfigs) for (auto& [type, shot] : target) hide(shot);
    for (auto& [hero, shot] : mBundle.SecondaryHeroCameraConfigs) hide(shot);
}

void VARORACameraManager::Show(Ref<Object> shot) {
    DisableAllCameras();
    if (shot) shot->setActive(true);
}

// Shows this shot of the target, or the default shot if the target has none.
void VARORACameraManager::ShowTarget(int targetId, NasEventCameraType type) {
    bool isKnown = targetId >= 0 && targetId < int(mBundle.TargetCameraConfigs.size());
    auto* shot = isKnown ? mBundle.TargetCameraConfigs[std::size_t(targetId)].find(type) : nullptr;
    Show(shot && *shot ? *shot : mActiveDefaultCamera);
}

void VARORACameraManager::ChangeDefaultCameraTargetAtHero(QuenorHeroID hero) {
    if (auto* shot = mBundle.SecondaryHeroCameraConfigs.find(hero); shot && *shot) mActiveDefaultCamera = *shot;
}

void VARORACameraManager::TransitTraversalToNasCamera(Action onFinish) {
    EndTransit();
    DisableAllCameras();
    auto mainCamera = screen().mainCamera();
    if (mActiveDefaultCamera && mainCamera) {
        auto& shot = mActiveDefaultCamera->transform;
        mCameraToTransit = mActiveDefaultCamera;
        mCameraTransitToPosition = shot.worldPosition();
        mCameraTransitToRotation = shot.worldRotation();
        shot.setWorldPosition(mainCamera->transform().worldPosition());
        shot.setWorldRotation(mainCamera->transform().worldRotation());
        mActiveDefaultCamera->setActive(true);
    }
    onFinish();
}

// True if the difference is too small to see. Without this check, the camera would go on moving by tiny steps, and everything would be
// redrawn in each frame.
static bool IsCloseTo(Vector3 position, Quaternion rotation, Vector3 wantedPosition, Quaternion wantedRotation) {
    constexpr float maxDistance = 0.006f, maxDeviation = 0.0006f;     // less than a pixel
    auto deviation = [&](Vector3 axis) { return (rotation * axis - wantedRotation * axis).length(); };
    return (position - wantedPosition).length() < maxDistance && deviation({0, 0, 1}) < maxDeviation && deviation({0, 1, 0}) < maxDeviation;
}

void VARORACameraManager::Step(float seconds) {
    if (!mCameraToTransit) return;
    auto& shot = mCameraToTransit->transform;
    auto position = shot.worldPosition();
    auto rotation = shot.worldRotation();
    bool hasArrived = IsCloseTo(position, rotation, mCameraTransitToPosition, mCameraTransitToRotation);
    float part = std::min(1.f, 2 * seconds);
    shot.setWorldPosition(hasArrived ? mCameraTransitToPosition : mix(position, mCameraTransitToPosition, part));
    shot.setWorldRotation(hasArrived ? mCameraTransitToRotation : slerp(rotation, mCameraTransitToRotation, part));
}

void VARORACameraManager::TransitFromNasCameraToTraversal() {
    EndTransit();
    DisableAllCameras();
}

// Puts the moving shot at its end position. If the encounter starts again, the next movement takes the shot's position as its end, so this
// position must be correct.
void VARORACameraManager::EndTransit() {
    if (!mCameraToTransit) return;
    mCameraToTransit->transform.setWorldPosition(mCameraTransitToPosition);
    mCameraToTransit->transform.setWorldRotation(mCameraTransitToRotation);
    mCameraToTransit = nullptr;
}

}
