// The shapes of screens that layouts are made for, and components that choose by them, once, when their scene starts.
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
    static AspectRatio GetAspectRatio();                   // the widest phones are AspectRatio_16x10
};

struct RatioObject {
    ::AspectRatio AspectRatio{};
    List<Ref<Object>> ObjectsToToggleOn, ObjectsToToggleOff;
    DESCRIBED(RatioObject);
};
class RatioObjectActivator : public Component {
public:
    void SetRatio(AspectRatio aspectRatio);
    List<Ref<Object>> GetObjects(AspectRatio, bool toggle) const;              // that it switches on, or off

private:
    void Created() override;
    List<RatioObject> RatioObjects_;
    AspectRatio Now{};                                     // whose layout holds, for who looks under F1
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
    std::optional<Vector3> GetPosition(AspectRatio) const; // none: it stays where it is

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
    RatioSpecifcSettings GetCurrentSettings(ScreenAspectRatioAlt::AspectRatio) const;      // as it lies now, to be written into a scene

private:
    void Started() override { SetCurrentRatio(); }
    List<RatioSpecifcSettings> RectTransformSettings;      // of several for one shape, the last holds
    RatioSpecifcSettings Now;
    DESCRIBED(ScreenRatioSpecificRectTransform);
};

struct TransformResizer {
    // Keeps the look of what lies in a container that was scaled: it covers the scaled area, its own scale unchanged.
    static void ResizeTransforms(const std::vector<Ref<Object>>& transforms, Vector2 scale);
};
