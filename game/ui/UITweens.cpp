#include "game/ui/UITweens.h"
#include "engine/core/Describe.h"
#include "engine/screen/Graphic.h"
#include "engine/screen/Image.h"
#include <algorithm>

DESCRIBE(UITween2DPositionFromTo, BASE(IVelmoUITweenBase), MEMBER(From), MEMBER(To))
DESCRIBE(UITween2DScaleFromTo, BASE(IVelmoUITweenBase), MEMBER(From), MEMBER(To), OPERATION(ShowElement), OPERATION(HideElement))
DESCRIBE(UITween2DLocalRotationFromTo, BASE(IVelmoUITweenBase), MEMBER(From), MEMBER(To))
DESCRIBE(UITween2DImageColorFromTo, BASE(IVelmoUITweenBase), MEMBER(From), MEMBER(To))
DESCRIBE(UITween2DImageFillFromTo, BASE(IVelmoUITweenBase), MEMBER(From), MEMBER(To))
DESCRIBE(UITween2DCanvasGroupAlphaFromTo, BASE(IVelmoUITweenBase), MEMBER(From), MEMBER(To))
DESCRIBE(UITween2DFromTo, MEMBER(From), MEMBER(To), MEMBER(Length), MEMBER(EaseType),
    OPERATION(MoveUiElimentTo), OPERATION(MoveUiElimentFrom), OPERATION(ShowElement), OPERATION(HideElement))

void UITween2DScaleFromTo::ShowElement() {
    if (std::exchange(mHidden, false)) TweenFromTo(From, To);
}
void UITween2DScaleFromTo::HideElement() {
    if (!std::exchange(mHidden, true)) TweenFromTo(To, From);
}

void UITween2DImageColorFromTo::SetValueInSingleFrame(const Colour& value) { object().get<Image>()->colour = value; }
Colour UITween2DImageColorFromTo::CurrentValue() const { return object().get<Image>()->colour; }

void UITween2DImageFillFromTo::SetValueInSingleFrame(const float& value) { object().get<Image>()->fill = std::clamp(value, 0.f, 1.f); }
float UITween2DImageFillFromTo::CurrentValue() const { return object().get<Image>()->fill; }

void UITween2DCanvasGroupAlphaFromTo::SetValueInSingleFrame(const float& value) {
    object().get<CanvasGroup>()->alpha = std::clamp(value, 0.f, 1.f);
}
float UITween2DCanvasGroupAlphaFromTo::CurrentValue() const { return object().get<CanvasGroup>()->alpha; }

void UITween2DCanvasGroupAlphaFromTo::AnimateForwardWithInspectorValues() {
    bool wasAnimating = mIsAnimating;
    TweenFromTo(From, To);
    mIsAnimating = wasAnimating;
}

// ---- UITween2DFromTo

void UITween2DFromTo::Move(const Vector3& from, const Vector3& to) {
    Ref<Object> element = &object();
    tween(element, from, to, {.seconds = Length, .ease = EaseType},
        [element](const Vector3& value) { element->transform.setPosition(value.xy()); });
}

void UITween2DFromTo::MoveUiElimentTo() {
    transform().setPosition(From.xy());
    object().setActive(true);
    Move(From, To);
}

void UITween2DFromTo::MoveUiElimentFrom() {
    transform().setPosition(To.xy());
    object().setActive(true);
    Move(To, From);
}

void UITween2DFromTo::ShowElement() {
    if (std::exchange(mHidden, false)) Move(From, To);
}
void UITween2DFromTo::HideElement() {
    if (!std::exchange(mHidden, true)) Move(To, From);
}
