// Tweens for single properties of an element, such as its position or colour.
#pragma once
#include "game/ui/VelmoUITweenBase.h"

namespace engine { class CanvasGroup; class Image; }

class UITween2DPositionFromTo : public VelmoUITweenBase<Vector3> {         // moves the element; changes only x and y, not z
public:
    void SetValueInSingleFrame(const Vector3& value) override { transform().setPosition(value.xy()); }
    Vector3 CurrentValue() const override { return transform().position().xy(); }
    DESCRIBED(UITween2DPositionFromTo);
};

class UITween2DScaleFromTo : public VelmoUITweenBase<Vector3> {
public:
    void SetValueInSingleFrame(const Vector3& value) override { transform().setScale(value); }
    Vector3 CurrentValue() const override { return transform().scale(); }
    void ShowElement(); // plays the tween forwards if the element is hidden; before the first call, it counts as hidden
    void HideElement();                                                // if the element is shown, plays the tween backwards
private:
    bool mHidden = true;
    DESCRIBED(UITween2DScaleFromTo);
};

// Rotates the element about the x and y axes, but not about z; in degrees.
class UITween2DLocalRotationFromTo : public VelmoUITweenBase<Vector3> {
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
    void AnimateForwardWithInspectorValues() override; // plays the tween; unlike the other tweens, this one doesn't change IsAnimating()
    DESCRIBED(UITween2DCanvasGroupAlphaFromTo);
};

// Moves its element. This isn't a VelmoUITweenBase, so it can't be part of a tween group, and has no OnCompleteEvent.
class UITween2DFromTo : public Component {
public:
    void MoveUiElimentTo(); // activates the element, and moves it from the position `From` to the position `To`
    void MoveUiElimentFrom();
    void ShowElement(); // if the element is hidden, moves it from the position `From` to the position `To`
    void HideElement();

private:
    void Move(const Vector3& from, const Vector3& to);

    Vector3 From, To;
    float Length = 0;
    Ease EaseType = Ease::Linear;
    bool mHidden = true;
    DESCRIBED(UITween2DFromTo);
};
