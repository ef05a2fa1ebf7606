// How comic panels come and go: each has a camera of its own, whose part of the screen grows from a direction into its frame.
#pragma once
#include "engine/screen/Camera.h"
#include "game/VelmoTheater/ComicPanelSequence.h"
#include "game/kernel/VelmoSingleton.h"

namespace engine { class Image; }

namespace Tarnwick::MissionSystem { ENUM(CameraSwipe, SwipeIn, SwipeOut) }

struct TheatrePanelTransition {                // parts of the screen, from the lower left
    Rectangle StartingPosition, EndPosition;
};

class TheatreCameraTransitions : public Component {
public:
    using CameraTransition = Tarnwick::MissionSystem::CameraTransition;
    using TransitionDirection = Tarnwick::MissionSystem::TransitionDirection;
    using CameraSwipe = Tarnwick::MissionSystem::CameraSwipe;

    void SetCameraToStartingPosition(Ref<Camera> camera, CameraTransition style, CameraSwipe swipe);
    // Coming in takes a second; going out happens at once, and onFinish follows in the next frame. It runs also when the camera is gone.
    void SetTransition(CameraTransition style, CameraSwipe swipe, TransitionDirection direction, Ref<Camera> camera, Action onFinish);

    void FadeIn() { mTargetFade = 0; }
    void FadeOut() { mTargetFade = 1; }

private:
    void Step(float seconds) override;
    Routine Swipe(CameraTransition style, CameraSwipe swipe, TransitionDirection direction, Action onFinish);

    Ref<Image> FadePanel_;                     // lies over all panels
    Ref<Camera> mTheatreCamera;                // of the last transition: all that run move this one
    std::array<TheatrePanelTransition, 5> mCameraTransitions = Frames();
    float mTargetFade = 0;
    static std::array<TheatrePanelTransition, 5> Frames();
    DESCRIBED(TheatreCameraTransitions);
};

class TheatreCameraManager : public VelmoSingleton<TheatreCameraManager> {
public:
    static Ref<TheatreCameraTransitions> Transitions();        // or none
    DESCRIBED(TheatreCameraManager);
};
