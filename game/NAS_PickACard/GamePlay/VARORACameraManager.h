// The camera shots of an encounter, and the manager that switches between them. Each shot is an object with a CameraShot, which controls
// the camera while the object is active.
#pragma once
#include "game/NAS_PickACard/GamePlay/EncounterStage.h"
#include "game/kernel/VelmoSingleton.h"

namespace Tarnwick::NASPickACard::GamePlay {

ENUM(NasEventCameraType, DefaultCamera, TargetCamera, TargetLeftCamera, TargetRightCamera)

using TargetShots = Map<NasEventCameraType, Ref<Object>>;

struct CameraConfigBundle {
    Ref<Object> PrimaryHeroCameraConfig;
    std::vector<TargetShots> TargetCameraConfigs;              // the shots for each target, in the order of the target indexes
    Map<QuenorHeroID, Ref<Object>> SecondaryHeroCameraConfigs;
};

class NASEventTargetCameraPoints : public Component {          // a component on each target, with the target's camera shots
public:
    Ref<Object> DefaultCamera_, AtTargetLeft_, AtTargetRight_;
    TargetShots Shots() const;
    DESCRIBED(NASEventTargetCameraPoints);
};

class VARORAEventCameraHandler : public Component {            // a component on each event, with the event's camera shots
public:
    Ref<Object> DefaultCamera_;
    CameraConfigBundle ActiveCameraConfigBundle;
    void RegisterEventCameraConfigs(std::vector<TargetShots> targets, Map<QuenorHeroID, Ref<Object>> secondaryHeroes);
    DESCRIBED(VARORAEventCameraHandler);
};

class VARORACameraManager : public Component {
public:
    void SetEventCameraData(Ref<Component> shots);             // `shots`: a VARORAEventCameraHandler
    void DisableAllCameras();
    void EnableDefaultCamera() { Show(mActiveDefaultCamera); }
    void EnableTagetDefaultCamera(int targetId) { ShowTarget(targetId, NasEventCameraType::TargetCamera); }
    void EnableTagetLeftCamera(int targetId) { ShowTarget(targetId, NasEventCameraType::TargetLeftCamera); }
    void EnableTagetRightCamera(int targetId) { ShowTarget(targetId, NasEventCameraType::TargetRightCamera); }
    // Starts to move the camera to the default shot, quickly at first, then slowly. Calls onFinish immediately.
    void TransitTraversalToNasCamera(Action onFinish);
    void TransitFromNasCameraToTraversal();
    // Chooses the shot for this hero, which the next EnableDefaultCamera() shows. Does nothing if the event has no shot for this hero.
    void ChangeDefaultCameraTargetAtHero(QuenorHeroID);

    // For developers: these functions show the default shot of the running encounter, and the shot of its first target.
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
    // The camera shot that is moving to its final position, or has already reached it; null between encounters. The two variables below it
    // contain its final position and rotation.
    Ref<Object> mCameraToTransit;
    Vector3 mCameraTransitToPosition;
    Quaternion mCameraTransitToRotation;
    DESCRIBED(VARORACameraManager);
};

}
