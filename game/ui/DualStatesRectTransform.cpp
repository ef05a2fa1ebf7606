#include "game/ui/DualStatesRectTransform.h"
#include "engine/core/Describe.h"

DESCRIBE(RectTransformState, MEMBER(MinAnchors), MEMBER(MaxAnchors), MEMBER(AnchoredPosition))
DESCRIBE(DualStatesRectTransform, MEMBER(TransFormValue01), MEMBER(TransFormValue02))

void DualStatesRectTransform::SetValue(States state) {
    auto& value = state == State01 ? TransFormValue01 : TransFormValue02;
    transform().setPosition(value.AnchoredPosition);
    transform().setAnchorMin(value.MinAnchors);
    transform().setAnchorMax(value.MaxAnchors);
}
