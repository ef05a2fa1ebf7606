#include "game/VelmoTheater/Playback/TheatreCameraTransitions.h"
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include "engine/screen/Image.h"
#include <algorithm>

DESCRIBE(TheatreCameraTransitions, MEMBER(FadePanel_))
DESCRIBE(TheatreCameraManager)

namespace {

constexpr float swipeSeconds = 1, approach = 5, fadeSeconds = 0.3f;

Rectangle startOf(Tarnwick::MissionSystem::TransitionDirection direction) {
    using enum Tarnwick::MissionSystem::TransitionDirection;
    switch (direction) {
    case Left: return {{-0.99f, 0.1f}, {1, 0.8f}};
    case Right: return {{0.99f, 0.1f}, {1, 0.8f}};
    case Up: return {{0.45f, 0.45f}, {1, 0.8f}};
    case Down: return {{0.45f, -0.45f}, {1, 0.8f}};
    default: return {{0.45f, 0.45f}, {0.05f, 0.05f}};
    }
}

}

std::array<TheatrePanelTransition, 5> TheatreCameraTransitions::Frames() {     // returns the viewports for each CameraTransition
    return {{{{}, {{0, 0.1f}, {1, 0.8f}}}, {{}, {{0.3f, 0.1f}, {0.6f, 0.8f}}}, {{}, {{0.25f, 0.01f}, {0.5f, 0.98f}}},
        {{}, {{0.15f, 0.025f}, {0.7f, 0.95f}}}, {{}, {{0, 0}, {1, 1}}}}};
}

void TheatreCameraTransitions::SetCameraToStartingPosition(Ref<Camera> camera, CameraTransition style, CameraSwipe swipe) {
    auto& transition = mCameraTransitions[std::size_t(style)];
    if (camera) camera->viewport = swipe == CameraSwipe::SwipeOut ? transition.EndPosition : transition.StartingPosition;
}

void TheatreCameraTransitions::SetTransition(
    CameraTransition style, CameraSwipe swipe, TransitionDirection direction, Ref<Camera> camera, Action onFinish) {
    mTheatreCamera = camera;
    start(Swipe(style, swipe, direction, onFinish));
}

Routine TheatreCameraTransitions::Swipe(CameraTransition style, CameraSwipe swipe, TransitionDirection direction, Action onFinish) {
    auto& transition = mCameraTransitions[std::size_t(style)];
    transition.StartingPosition = startOf(direction);
    Rectangle end = transition.EndPosition;
    if (mTheatreCamera) mTheatreCamera->viewport = swipe == CameraSwipe::SwipeOut ? end : transition.StartingPosition;
    for (float remaining = swipe == CameraSwipe::SwipeIn ? swipeSeconds : 0; remaining > 0;) {
        float seconds = clock().frameSeconds(), part = std::min(1.f, approach * seconds);
        remaining -= seconds;
        if (mTheatreCamera) {
            auto& area = mTheatreCamera->viewport;
            area.min = area.min + (end.min - area.min) * part;
            area.size = area.size + (end.size - area.size) * part;
        }
        co_await endOfFrame();
    }
    if (mTheatreCamera) mTheatreCamera->viewport = end;        // the exact size, so that nothing behind the panel is drawn or visible
    co_await endOfFrame();
    onFinish();
}

void TheatreCameraTransitions::Step(float) {
    if (!FadePanel_) return;
    float& alpha = FadePanel_->colour.a;
    float step = clock().realFrameSeconds() / fadeSeconds;
    alpha += std::clamp(mTargetFade - alpha, -step, step);
}

Ref<TheatreCameraTransitions> TheatreCameraManager::Transitions() {
    auto manager = Get();
    return manager ? manager->object().get<TheatreCameraTransitions>() : nullptr;
}
