// The views that an encounter can take, and who switches between them: each is an object with a CameraShot, which shows the world for
// as long as it is active.
#pragma once
#include "game/NAS_PickACard/GamePlay/EncounterStage.h"
#include "game/kernel/VelmoSingleton.h"

namespace Tarnwick::NASPickACard::GamePlay {

ENUM(NasEventCameraType, DefaultCamera, TargetCamera, TargetLeftCamera, TargetRightCamera)

using TargetShots = Map<NasEventCameraType, Ref<Object>>;

struct CameraConfigBundle {
    Ref<Object> PrimaryHeroCameraConfig;
    std::vector<TargetShots> TargetCameraConfigs;              // by the target's number in the event
    Map<QuenorHeroID, Ref<Object>> SecondaryHeroCameraConfigs = EMPTY;
};

class NASEventTargetCameraPoints : public Component {          // on each target
public:
    Ref<Object> DefaultCamera_, AtTargetLeft_, AtTargetRight_;
    TargetShots Shots() const;
    DESCRIBED(NASEventTargetCameraPoints);
};

class VARORAEventCameraHandler : public Component {            // on each event
public:
    Ref<Object> DefaultCamera_;
    CameraConfigBundle ActiveCameraConfigBundle;
    void RegisterEventCameraConfigs(std::vector<TargetShots> targets, Map<QuenorHeroID, Ref<Object>> secondaryHeroes);
    DESCRIBED(VARORAEventCameraHandler);
};

class VARORACameraManager : public Component, public IEncounterCameras {
public:
    void SetEventCameraData(Ref<Component> shots) override;    // a VARORAEventCameraHandler
    void DisableAllCameras();
    void EnableDefaultCamera() override { Show(mActiveDefaultCamera); }
    void EnableTagetDefaultCamera(int targetId) override { ShowTarget(targetId, NasEventCameraType::TargetCamera); }
    void EnableTagetLeftCamera(int targetId) { ShowTarget(targetId, NasEventCameraType::TargetLeftCamera); }
    void EnableTagetRightCamera(int targetId) { ShowTarget(targetId, NasEventCameraType::TargetRightCamera); }
    void TransitTraversalToNasCamera(Action onFinish) override;        // from where the world is seen now, ever slower
    void TransitFromNasCameraToTraversal() override;
    void ChangeDefaultCameraTargetAtHero(QuenorHeroID) override;       // shown when the default is enabled next

    // For developers: how the running encounter and its first target are looked at.
    void Test1() { EnableDefaultCamera(); }
    void Test2() { EnableTagetDefaultCamera(0); }
    void Test3() { EnableTagetLeftCamera(0); }
    void Test4() { EnableTagetRightCamera(0); }

private:
    void Step(float seconds) override;
    void Disabled() override { EndTransit(); }
    void Show(Ref<Object> shot);
    void ShowTarget(int targetId, NasEventCameraType);
    void EndTransit();

    CameraConfigBundle mBundle;
    Ref<Object> mActiveDefaultCamera;
    Ref<Object> mCameraToTransit;              // and its place, while it is on its way there
    Vector3 mCameraTransitToPosition;
    Quaternion mCameraTransitToRotation;
    DESCRIBED(VARORACameraManager);
};

}
