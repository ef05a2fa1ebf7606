#include "game/ui/ScreenAspectRatio.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/core/Scenes.h"
#include "engine/screen/Screen.h"
#include <algorithm>
#include <sstream>

DESCRIBE(RatioObject, MEMBER(AspectRatio), MEMBER(ObjectsToToggleOn), MEMBER(ObjectsToToggleOff))
DESCRIBE(RatioObjectActivator, MEMBER(RatioObjects_), MEMBER(Now))
DESCRIBE(RatioPosition, MEMBER(Position), MEMBER(AspectRatio))
DESCRIBE(RatioTransformModifier, MEMBER(Positions), MEMBER(Now))
DESCRIBE(RatioSpecifcSettings, MEMBER(AspectRatio), MEMBER(AnchoredPosition), MEMBER(AnchorMin), MEMBER(AnchorMax), MEMBER(LocalScale),
    MEMBER(Pivot))
DESCRIBE(ScreenRatioSpecificRectTransform, MEMBER(RectTransformSettings), MEMBER(Now))

namespace {

// `shapes` is sorted, the widest first. Returns the first shape that isn't wider than the screen.
template<class E> struct Shape { float ratio; E shape; };
template<class E, std::size_t n> E Classify(const Shape<E> (&shapes)[n], E otherwise) {
    auto size = screen().size();
    float ratio = size.x / size.y;
    for (auto& s : shapes) if (ratio >= s.ratio) return s.shape;
    return otherwise;
}

// True if the active scene is called "WritersToolDev"; there is no such scene at present. In it, RatioObjectActivator and
// RatioTransformModifier do nothing, so that writers see the layout as it is in the files.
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
    Now = aspectRatio;
    for (bool isOn : {true, false}) for (auto& object : GetObjects(aspectRatio, isOn)) object->setActive(isOn);
}

List<Ref<Object>> RatioObjectActivator::GetObjects(AspectRatio aspectRatio, bool toggle) const {
    auto found = std::ranges::find(RatioObjects_, aspectRatio, &RatioObject::AspectRatio);
    if (found == RatioObjects_.end()) return {};
    return toggle ? found->ObjectsToToggleOn : found->ObjectsToToggleOff;
}

void RatioTransformModifier::SetCurrentRatio() {
    if (IsInWritersTool()) return;
    Now = ScreenAspectRatio::GetAspectRatio();
    if (auto listed = GetPosition(Now)) transform().setLocalPosition(*listed);

    auto position = transform().localPosition();
    std::ostringstream line;
    line << "setting " << object().name << " position to (" << position.x << ", " << position.y << ", " << position.z << ")";
    logInfo(line.str());
}

std::optional<Vector3> RatioTransformModifier::GetPosition(AspectRatio aspectRatio) const {
    auto found = std::ranges::find(Positions, aspectRatio, &RatioPosition::AspectRatio);
    return found == Positions.end() ? std::nullopt : std::optional(found->Position);
}

void ScreenRatioSpecificRectTransform::SetCurrentRatio() {
    auto ratio = ScreenAspectRatioAlt::GetAspectRatio();
    for (auto& settings : RectTransformSettings) if (settings.AspectRatio == ratio) SetSettings(settings);
    Now = GetCurrentSettings(ratio);
}

RatioSpecifcSettings ScreenRatioSpecificRectTransform::GetCurrentSettings(ScreenAspectRatioAlt::AspectRatio aspectRatio) const {
    auto& ownTransform = transform();
    auto position = ownTransform.position();
    return {aspectRatio, {position.x, position.y}, ownTransform.anchorMin(), ownTransform.anchorMax(), ownTransform.scale(),
        ownTransform.pivot()};
}

void ScreenRatioSpecificRectTransform::SetSettings(const RatioSpecifcSettings& settings) {
    auto& ownTransform = transform();
    ownTransform.setPosition(settings.AnchoredPosition);
    ownTransform.setAnchorMin(settings.AnchorMin);
    ownTransform.setAnchorMax(settings.AnchorMax);
    ownTransform.setScale(settings.LocalScale);
    ownTransform.setPivot(settings.Pivot);
}

void TransformResizer::ResizeTransforms(const std::vector<Ref<Object>>& transforms, Vector2 scale) {
    for (auto& object : transforms) {
        auto& transform = object->transform;
        transform.setScale({1 / scale.x, 1 / scale.y, 0});
        transform.setSize(transform.size() * scale);
    }
}
