#include "game/ui/ScreenAspectRatio.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/core/Scenes.h"
#include "engine/screen/Screen.h"
#include <algorithm>
#include <sstream>

DESCRIBE(RatioObject, MEMBER(AspectRatio), MEMBER(ObjectsToToggleOn), MEMBER(ObjectsToToggleOff))
DESCRIBE(RatioObjectActivator, MEMBER(RatioObjects_))
DESCRIBE(RatioPosition, MEMBER(Position), MEMBER(AspectRatio))
DESCRIBE(RatioTransformModifier, MEMBER(Positions))
DESCRIBE(RatioSpecifcSettings, MEMBER(AspectRatio), MEMBER(AnchoredPosition), MEMBER(AnchorMin), MEMBER(AnchorMax), MEMBER(LocalScale),
    MEMBER(Pivot))
DESCRIBE(ScreenRatioSpecificRectTransform, MEMBER(RectTransformSettings))

namespace {

// The first shape whose ratio the screen reaches.
template<class E> struct Shape { float ratio; E shape; };
template<class E, std::size_t n> E Classify(const Shape<E> (&shapes)[n], E otherwise) {
    auto size = screen().size();
    float ratio = size.x / size.y;
    for (auto& s : shapes) if (ratio >= s.ratio) return s.shape;
    return otherwise;
}

// Its author sees layouts as they are.
bool IsInWritersTool() { return scenes().active().name == "WritersToolDev"; }

}

AspectRatio ScreenAspectRatio::GetAspectRatio() {
    using enum ::AspectRatio;
    constexpr Shape<::AspectRatio> shapes[] = {{2.15f, R_iPhone10}, {1.7f, R_16x9}, {1.5f, R_3x2}};
    return Classify(shapes, R_4x3);
}

ScreenAspectRatioAlt::AspectRatio ScreenAspectRatioAlt::GetAspectRatio() {
    using enum AlternativeAspectRatio;
    constexpr Shape<AspectRatio> shapes[] = {
        {2.15f, AspectRatio_16x10}, {1.7f, AspectRatio_16x9}, {1.5f, AspectRatio_3x2}, {1.32f, AspectRatio_4x3}};
    return Classify(shapes, other);
}

void RatioObjectActivator::Created() {
    if (!IsInWritersTool()) SetRatio(ScreenAspectRatio::GetAspectRatio());
}

void RatioObjectActivator::SetRatio(AspectRatio aspectRatio) {
    auto found = std::find_if(RatioObjects_.begin(), RatioObjects_.end(), [&](auto& r) { return r.AspectRatio == aspectRatio; });
    if (found == RatioObjects_.end()) return;
    for (auto& on : found->ObjectsToToggleOn) on->setActive(true);
    for (auto& off : found->ObjectsToToggleOff) off->setActive(false);
}

void RatioTransformModifier::Started() {
    SetCurrentRatio();
    screen().OnResized.add(this, &RatioTransformModifier::SetCurrentRatio);
}

void RatioTransformModifier::SetCurrentRatio() {
    if (IsInWritersTool()) return;
    auto ratio = ScreenAspectRatio::GetAspectRatio();
    auto found = std::find_if(Positions.begin(), Positions.end(), [&](auto& p) { return p.AspectRatio == ratio; });
    if (found != Positions.end()) transform().setLocalPosition(found->Position);

    auto position = transform().localPosition();
    std::ostringstream line;
    line << "setting " << object().name << " position to (" << position.x << ", " << position.y << ", " << position.z << ")";
    logInfo(line.str());
}

void ScreenRatioSpecificRectTransform::SetCurrentRatio() {
    auto ratio = ScreenAspectRatioAlt::GetAspectRatio();
    for (auto& settings : RectTransformSettings) if (settings.AspectRatio == ratio) SetSettings(settings);
}

void ScreenRatioSpecificRectTransform::SetSettings(const RatioSpecifcSettings& settings) {
    auto& place = transform();
    place.setPosition(settings.AnchoredPosition);
    place.setAnchorMin(settings.AnchorMin);
    place.setAnchorMax(settings.AnchorMax);
    place.setScale(settings.LocalScale);
    place.setPivot(settings.Pivot);
}

void TransformResizer::ResizeTransforms(const std::vector<Ref<Object>>& transforms, Vector2 scale) {
    for (auto& object : transforms) {
        auto& place = object->transform;
        place.setScale({1 / scale.x, 1 / scale.y, 0});
        place.setSize(place.size() * scale);
    }
}
