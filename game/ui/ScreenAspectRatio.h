// Some scenes have different layouts for different aspect ratios of the screen. Here are the ratios, and components that choose the layout.
// By themselves, they choose it only once, when their scene starts.
#pragma once
#include "game/Game.h"
#include <optional>

ENUM(AspectRatio, R_16x9, R_4x3, R_3x2, R_iPhone10)
ENUM(AlternativeAspectRatio, AspectRatio_3x2, AspectRatio_4x3, AspectRatio_16x9, AspectRatio_16x10, other)

struct ScreenAspectRatio {
    static AspectRatio GetAspectRatio();
};
struct ScreenAspectRatioAlt {
    using AspectRatio = AlternativeAspectRatio;
    static AspectRatio GetAspectRatio();                   // returns the screen's ratio; the widest phones count as AspectRatio_16x10, too
};

struct RatioObject {
    ::AspectRatio AspectRatio{};
    List<Ref<Object>> ObjectsToToggleOn, ObjectsToToggleOff;
    DESCRIBED(RatioObject);
};
class RatioObjectActivator : public Component {
public:
    void SetRatio(AspectRatio aspectRatio);
    // If `toggle` is true, returns the objects that are switched on for this aspect ratio. Otherwise, returns those that are switched off.
    List<Ref<Object>> GetObjects(AspectRatio, bool toggle) const;

private:
    void Created() override;
    List<RatioObject> RatioObjects_;
    AspectRatio Now{};                                     // the screen's aspect ratio; only for the developer view (F1)
    DESCRIBED(RatioObjectActivator);
};

struct RatioPosition {
    Vector3 Position;
    ::AspectRatio AspectRatio{};
    DESCRIBED(RatioPosition);
};
class RatioTransformModifier : public Component {
public:
    void SetCurrentRatio();
    std::optional<Vector3> GetPosition(AspectRatio) const; // returns nothing if there is no position for this aspect ratio

private:
    void Started() override { SetCurrentRatio(); }
    Array<RatioPosition> Positions{{{0, 0, 0}, AspectRatio::R_16x9}, {{0, 0, -1}, AspectRatio::R_4x3}};
    AspectRatio Now{};
    DESCRIBED(RatioTransformModifier);
};

struct RatioSpecifcSettings {
    ScreenAspectRatioAlt::AspectRatio AspectRatio{};
    Vector2 AnchoredPosition, AnchorMin, AnchorMax;
    Vector3 LocalScale;
    Vector2 Pivot;
    DESCRIBED(RatioSpecifcSettings);
};
class ScreenRatioSpecificRectTransform : public Component {
public:
    void SetCurrentRatio();
    void SetSettings(const RatioSpecifcSettings&);
    // Returns the present layout, so that a developer can copy it into a scene file.
    RatioSpecifcSettings GetCurrentSettings(ScreenAspectRatioAlt::AspectRatio) const;

private:
    void Started() override { SetCurrentRatio(); }
    List<RatioSpecifcSettings> RectTransformSettings;      // one layout for each aspect ratio; if a ratio has several, the last one is used
    RatioSpecifcSettings Now;
    DESCRIBED(ScreenRatioSpecificRectTransform);
};

struct TransformResizer {
    // For children of a scaled container that must not look scaled: gives them the inverse scale, and multiplies their size by the scale,
    // so that they cover the same area.
    static void ResizeTransforms(const std::vector<Ref<Object>>& transforms, Vector2 scale);
};
