// The properties of elements that tweens move.
#pragma once
#include "game/ui/VelmoUITweenBase.h"

namespace engine { class CanvasGroup; class Image; }

class UITween2DPositionFromTo : public VelmoUITweenBase<Vector3> {         // keeps the depth
public:
    void SetValueInSingleFrame(const Vector3& value) override { transform().setPosition(value.xy()); }
    Vector3 CurrentValue() const override { return transform().position().xy(); }
    DESCRIBED(UITween2DPositionFromTo);
};

class UITween2DScaleFromTo : public VelmoUITweenBase<Vector3> {
public:
    void SetValueInSingleFrame(const Vector3& value) override { transform().setScale(value); }
    Vector3 CurrentValue() const override { return transform().scale(); }
    void ShowElement();                                                // forward, when it is hidden, as it is at first
    void HideElement();                                                // and back again
private:
    bool mHidden = true;
    DESCRIBED(UITween2DScaleFromTo);
};

class UITween2DLocalRotationFromTo : public VelmoUITweenBase<Vector3> {    // in degrees, about x and y only
public:
    void SetValueInSingleFrame(const Vector3& value) override { transform().setRotation(Quaternion::euler({value.x, value.y, 0})); }
    Vector3 CurrentValue() const override { return transform().rotation().eulerAngles(); }
    DESCRIBED(UITween2DLocalRotationFromTo);
};

class UITween2DImageColorFromTo : public VelmoUITweenBase<Colour> {
public:
    void SetValueInSingleFrame(const Colour& value) override;
    Colour CurrentValue() const override;
    DESCRIBED(UITween2DImageColorFromTo);
};

class UITween2DImageFillFromTo : public VelmoUITweenBase<float> {
public:
    void SetValueInSingleFrame(const float& value) override;
    float CurrentValue() const override;
    DESCRIBED(UITween2DImageFillFromTo);
};

class UITween2DCanvasGroupAlphaFromTo : public VelmoUITweenBase<float> {
public:
    void SetValueInSingleFrame(const float& value) override;
    float CurrentValue() const override;
    void AnimateForwardWithInspectorValues() override;                 // doesn't count as animating
    DESCRIBED(UITween2DCanvasGroupAlphaFromTo);
};

// A plain mover. It belongs to no group and reports nothing.
class UITween2DFromTo : public Component {
public:
    void MoveUiElimentTo();                                            // switches the element on, at From
    void MoveUiElimentFrom();
    void ShowElement();                                                // like the scale's
    void HideElement();

private:
    void Move(const Vector3& from, const Vector3& to);

    Vector3 From, To;
    float Length = 0;
    Ease EaseType = Ease::Linear;
    bool mHidden = true;
    DESCRIBED(UITween2DFromTo);
};
