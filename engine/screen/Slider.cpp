#include "engine/screen/Slider.h"
#include "engine/core/Describe.h"
#include "engine/screen/Screen.h"
#include <algorithm>
#include <cmath>

namespace engine {

DESCRIBE(Slider, BASE(Control), MEMBER(lowest), MEMBER(highest), MEMBER(isWhole), MEMBER(isUpright), MEMBER(fill), MEMBER(handle),
    MEMBER_AS(mValue, "value"), MEMBER(OnChange), OPERATION_WITH(setValue, float))

float Slider::part() const { return highest > lowest ? (mValue - lowest) / (highest - lowest) : 0; }

void Slider::setValue(float value) {
    float before = mValue;
    setQuietly(value);
    if (mValue != before) OnChange(mValue);
}

void Slider::setQuietly(float value) {
    if (std::isnan(value)) return;
    mValue = std::clamp(isWhole ? std::round(value) : value, lowest, std::max(lowest, highest));
    auto atValue = [this](Vector2 anchor) { return isUpright ? Vector2{anchor.x, part()} : Vector2{part(), anchor.y}; };
    if (fill) fill->transform.setAnchorMax(atValue(fill->transform.anchorMax()));
    if (!handle) return;
    handle->transform.setAnchorMin(atValue(handle->transform.anchorMin()));
    handle->transform.setAnchorMax(atValue(handle->transform.anchorMax()));
}

void Slider::Pressed(const Pointer& pointer) { follow(pointer); }

void Slider::follow(const Pointer& pointer) {
    auto world = isUsable() ? screen().toWorld(object(), pointer.position) : std::nullopt;
    if (!world) return;
    auto room = transform().rectangle();
    Vector2 at = transform().toLocal(*world).xy() - room.min;
    float length = isUpright ? room.size.y : room.size.x;
    if (length > 0) setValue(lowest + (highest - lowest) * std::clamp((isUpright ? at.y : at.x) / length, 0.f, 1.f));
}

}
