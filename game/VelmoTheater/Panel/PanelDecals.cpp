#include "game/VelmoTheater/Panel/PanelDecals.h"
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include "engine/screen/Image.h"
#include <algorithm>
#include <cmath>

DESCRIBE(SucessDecal)
DESCRIBE(ChangeDecalMaterialColour, MEMBER(OverrideColor_), MEMBER(Renderer_))

namespace {

Colour anyColour() {                           // of any hue, saturation and value
    float hue = host().chance.real(0, 6), saturation = host().chance.real(), value = host().chance.real();
    auto part = [&](float shift) { return value * (1 - saturation * std::clamp(2 - std::abs(std::fmod(hue + shift, 6.f) - 3), 0.f, 1.f)); };
    return {part(0), part(4), part(2), 1};
}

}

void SucessDecal::Step(float seconds) {
    if (mAnimFinished) {
        auto& alpha = object().get<Image>()->colour.a;
        alpha = std::max(0.f, alpha - 0.1f);
        return;
    }
    auto size = transform().scale() + Vector3(mAnimSpeed * seconds, mAnimSpeed * seconds, 0);
    transform().setScale(size);
    mAnimFinished = size.x >= 1 && size.y >= 1;
}

void ChangeDecalMaterialColour::Started() {
    auto image = Renderer_ ? Renderer_ : object().get<Image>();
    if (!image || !image->material) return;
    image->material->set("_Color", OverrideColor_);
    image->material->set("_BaseColor", anyColour());
    image->material->set("_EmissionColor", anyColour());
}
