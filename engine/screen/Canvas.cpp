#include "engine/screen/Canvas.h"
#include "engine/core/Describe.h"
#include "engine/core/Object.h"
#include "engine/screen/Camera.h"
#include "engine/screen/Screen.h"
#include <cmath>

namespace engine {
namespace {

// Sets the size of an object, and moves its anchors and its pivot to the centre.
void centre(Transform& t, Vector2 size) {
    t.setAnchorMin({0.5f, 0.5f});
    t.setAnchorMax({0.5f, 0.5f});
    t.setPivot({0.5f, 0.5f});
    t.setSize(size);
}

}

void Canvas::Created() { place(); }
void Canvas::Enabled() { place(); }

void Canvas::place() {
    if (kind == CanvasKind::World) return;
    auto parent = object().parent();
    if (parent && parent->findAbove<Canvas>()) return;         // canvases inside others keep their size and position
    auto& t = transform();
    if (kind == CanvasKind::Screen) {
        centre(t, screen().size());
        t.setWorldPosition(screen().size() * 0.5f);
        return;
    }
    auto viewingCamera = screen().cameraOf(object());
    if (!viewingCamera) return;
    auto& eye = viewingCamera->transform();
    centre(t, viewingCamera->canvasSize());
    t.setWorldRotation(eye.worldRotation());
    t.setWorldPosition(eye.worldPosition() + eye.worldRotation() * Vector3(0, 0, distance));
    float scale = viewingCamera->unitAt(distance);
    t.setScale({scale, scale, scale});
}

DESCRIBE(Canvas, MEMBER(kind), MEMBER(order), MEMBER(hidesEverythingBehind), MEMBER(camera), MEMBER(distance))

}
