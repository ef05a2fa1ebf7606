#include "engine/screen/Canvas.h"
#include "engine/core/Describe.h"
#include "engine/core/Object.h"
#include "engine/screen/Camera.h"
#include "engine/screen/Screen.h"
#include <cmath>

namespace engine {
namespace {

// Sets the size, and moves the anchors and the pivot to the centre.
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
    auto above = object().parent();
    if (above && above->findAbove<Canvas>()) return;           // nested canvases keep their place
    auto& t = transform();
    if (kind == CanvasKind::Screen) {
        centre(t, screen().size());
        t.setWorldPosition(screen().size() * 0.5f);
        return;
    }
    auto seenBy = screen().cameraOf(object());
    if (!seenBy) return;
    auto& eye = seenBy->transform();
    centre(t, seenBy->canvasSize());
    t.setWorldRotation(eye.worldRotation());
    t.setWorldPosition(eye.worldPosition() + eye.worldRotation() * Vector3(0, 0, distance));
    float scale = seenBy->unitAt(distance);
    t.setScale({scale, scale, scale});
}

DESCRIBE(Canvas, MEMBER(kind), MEMBER(order), MEMBER(hidesRest), MEMBER(camera), MEMBER(distance))

}
