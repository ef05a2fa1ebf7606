// Transitions between comic panels. Each panel has its own camera, whose viewport moves in from one side, or grows from the centre.
#pragma once
#include "engine/screen/Camera.h"
#include "game/VelmoTheater/ComicPanelSequence.h"
#include "game/kernel/VelmoSingleton.h"

namespace engine { class Image; }

namespace Tarnwick::MissionSystem { ENUM(CameraSwipe, SwipeIn, SwipeOut) }

struct TheatrePanelTransition { // a camera's viewports at the start and the end, as fractions of the screen from the lower left
    Rectangle StartingPosition, EndPosition;
};

class TheatreCameraTransitions : public Component {
public:
    using CameraTransition = Tarnwick::MissionSystem::CameraTransition;
    using TransitionDirection = Tarnwick::MissionSystem::TransitionDirection;
    using CameraSwipe = Tarnwick::MissionSystem::CameraSwipe;

    void SetCameraToStartingPosition(Ref<Camera> camera, CameraTransition style, CameraSwipe swipe);
    // SwipeIn takes a second. SwipeOut takes no time: onFinish is called at the end of the frame. onFinish is also called if the camera is
    // destroyed.
    void SetTransition(CameraTransition style, CameraSwipe swipe, TransitionDirection direction, Ref<Camera> camera, Action onFinish);

    void FadeIn() { mTargetFade = 0; }
    void FadeOut() { mTargetFade = 1; }

private:
    void Step(float seconds) override;
    Routine Swipe(CameraTransition style, CameraSwipe swipe, TransitionDirection direction, Action onFinish);

    Ref<Image> FadePanel_;                     // image in front of all panels; fades change its opacity
    Ref<Camera> mTheatreCamera;                // camera of the latest transition; earlier transitions that still run move this camera, too
    std::array<TheatrePanelTransition, 5> mCameraTransitions = Frames();
    float mTargetFade = 0;
    static std::array<TheatrePanelTransition, 5> Frames();
    DESCRIBED(TheatreCameraTransitions);
};

class TheatreCameraManager : public VelmoSingleton<TheatreCameraManager> {
public:
    static Ref<TheatreCameraTransitions> Transitions();        // null if no theater is loaded
    DESCRIBED(TheatreCameraManager);
};
