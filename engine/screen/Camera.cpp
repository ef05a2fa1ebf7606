#include "engine/screen/Camera.h"
#include "engine/core/Describe.h"
#include "engine/core/Object.h"
#include "engine/screen/CachedPicture.h"
#include "engine/screen/Drawing.h"
#include "engine/screen/Gpu.h"
#include "engine/screen/Screen.h"
#include <cmath>
#include <numbers>

namespace engine {

bool Camera::fillsScreen() const {
    return !mSurface && viewport.min.x <= 0 && viewport.min.y <= 0 && viewport.max().x >= 1 && viewport.max().y >= 1;
}

Vector2 Camera::pictureSize() const {
    if (mSurface) return {float(mSurface->width()), float(mSurface->height())};
    return screen().size() * viewport.size;
}

float Camera::aspectRatio() const {
    auto size = pictureSize();
    return size.x > 0 && size.y > 0 ? size.x / size.y : 1;
}

Vector2 Camera::canvasSize() const {
    float width = aspectRatio();
    return width * view.y >= view.x ? Vector2{view.y * width, view.y} : Vector2{view.x, view.x / width};
}

float Camera::unitAt(float distance) const {
    if (isFlat) return 1;
    return 2 * distance * std::tan(fieldOfView * std::numbers::pi_v<float> / 360) / canvasSize().y;
}

Matrix Camera::toClip() const {
    Matrix projection;
    auto size = canvasSize() * unitAt(1);
    float depth = farthest - nearest;
    projection.m[0] = 2 / size.x;
    projection.m[5] = 2 / size.y;
    if (isFlat) {
        projection.m[10] = 2 / depth;
        projection.m[14] = -(farthest + nearest) / depth;
    } else {
        projection.m[10] = (farthest + nearest) / depth;
        projection.m[14] = -2 * farthest * nearest / depth;
        projection.m[11] = 1;
        projection.m[15] = 0;
    }
    return projection * Matrix::compose(transform().worldPosition(), transform().worldRotation(), {1, 1, 1}).inverse();
}

std::optional<Vector3> Camera::toScreen(Vector3 point) const {
    Vector3 ahead = transform().worldRotation() * Vector3(0, 0, 1);
    float distance = dot(point - transform().worldPosition(), ahead);
    if (distance <= 0) return std::nullopt;
    Vector3 clip = toClip().point(point);
    Vector2 part = viewport.min + viewport.size * ((clip.xy() + Vector2{1, 1}) * 0.5f);
    return Vector3(part * screen().size(), distance);
}

Vector3 Camera::toWorld(Vector2 point, float distance) const {
    Vector2 whole = screen().size();
    Vector2 part{point.x / whole.x - viewport.min.x, point.y / whole.y - viewport.min.y};
    auto over = [](float a, float b) { return b == 0 ? 0 : a / b; };
    Vector2 fromMiddle = Vector2{over(part.x, viewport.size.x), over(part.y, viewport.size.y)} - Vector2{0.5f, 0.5f};
    Vector2 offset = fromMiddle * canvasSize() * unitAt(distance);
    return transform().worldPosition() + transform().worldRotation() * Vector3(offset, distance);
}

std::shared_ptr<const Drawing> Camera::drawInto(int width, int height) {
    mSurface = std::make_shared<gpu::Surface>(width, height, gpu::Format::Colour, gpu::samples());
    mSeesOnlyDepth = false;
    return Drawing::of(mSurface);
}

std::shared_ptr<gpu::Texture> Camera::drawDepthInto(int width, int height) {
    mSurface = std::make_shared<gpu::Surface>(width, height, gpu::Format::Depth);
    mSeesOnlyDepth = true;
    return mSurface->texture();
}

void Camera::drawNow() { screen().draw(*this); }

std::shared_ptr<const Drawing> Camera::photograph(int width, int height) {
    auto picture = drawInto(width, height);
    CachedPicture::SingleUseScope singleUse;
    drawNow();
    mSurface->keepPicture();
    setEnabled(false);
    return picture;
}

DESCRIBE(Camera, MEMBER(viewport), MEMBER(order), MEMBER(background), MEMBER(stage), MEMBER(isFlat), MEMBER(view), MEMBER(fieldOfView),
    MEMBER(nearest), MEMBER(farthest))

}
