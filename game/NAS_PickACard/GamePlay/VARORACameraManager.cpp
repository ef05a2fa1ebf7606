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
    TargetShots shots = EMPTY;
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

// A target that has no shot is looked at with everybody else.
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
    auto eye = screen().mainCamera();
    if (mActiveDefaultCamera && eye) {
        auto& shot = mActiveDefaultCamera->transform;
        mCameraToTransit = mActiveDefaultCamera;
        mCameraTransitToPosition = shot.worldPosition();
        mCameraTransitToRotation = shot.worldRotation();
        shot.setWorldPosition(eye->transform().worldPosition());
        shot.setWorldRotation(eye->transform().worldRotation());
        mActiveDefaultCamera->setActive(true);
    }
    onFinish();
}

void VARORACameraManager::Step(float seconds) {
    if (!mCameraToTransit) return;
    auto& shot = mCameraToTransit->transform;
    float part = std::min(1.f, 2 * seconds);
    shot.setWorldPosition(mix(shot.worldPosition(), mCameraTransitToPosition, part));
    shot.setWorldRotation(slerp(shot.worldRotation(), mCameraTransitToRotation, part));
}

void VARORACameraManager::TransitFromNasCameraToTraversal() {
    EndTransit();
    DisableAllCameras();
}

// The shot is where its scene wants it, so that an encounter that starts again ends up there, too.
void VARORACameraManager::EndTransit() {
    if (!mCameraToTransit) return;
    mCameraToTransit->transform.setWorldPosition(mCameraTransitToPosition);
    mCameraToTransit->transform.setWorldRotation(mCameraTransitToRotation);
    mCameraToTransit = nullptr;
}

}
