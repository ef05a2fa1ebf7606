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

// Less than any pixel shows. Without an end it would creep on for long, and all that is seen would be drawn anew in each frame.
static bool IsAsGoodAs(Vector3 position, Quaternion rotation, Vector3 wantedPosition, Quaternion wantedRotation) {
    constexpr float near = 0.002f, straight = 0.0002f;
    auto turned = [&](Vector3 way) { return (rotation * way - wantedRotation * way).length(); };
    return (position - wantedPosition).length() < near && turned({0, 0, 1}) < straight && turned({0, 1, 0}) < straight;
}

void VARORACameraManager::Step(float seconds) {
    if (!mCameraToTransit) return;
    auto& shot = mCameraToTransit->transform;
    auto position = shot.worldPosition();
    auto rotation = shot.worldRotation();
    bool isThere = IsAsGoodAs(position, rotation, mCameraTransitToPosition, mCameraTransitToRotation);
    float part = std::min(1.f, 2 * seconds);
    shot.setWorldPosition(isThere ? mCameraTransitToPosition : mix(position, mCameraTransitToPosition, part));
    shot.setWorldRotation(isThere ? mCameraTransitToRotation : slerp(rotation, mCameraTransitToRotation, part));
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
