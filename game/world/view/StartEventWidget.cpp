#include "game/world/view/StartEventWidget.h"
#include "engine/core/Describe.h"
#include "engine/screen/Image.h"
#include "engine/screen/Label.h"
#include "game/MissionsEngine/HeroSettingsManager.h"
#include "game/audio/GameSFX.h"
#include "game/ui/UITween2DGroup.h"
#include <algorithm>

DESCRIBE(StartEventWidget, BASE(UIWidgetBase), MEMBER(TweenGroupRef_), MEMBER(BGImage_), MEMBER(HalftoneImage_), MEMBER(OutlineImage_),
    MEMBER(Text_), OPERATION(OnClickLetsGoButton))

void StartEventWidget::Started() {
    auto settings = HeroSettingsManager::Get()->GetActiveHeroSettings();
    if (!settings) return;
    // The button is light, so that its dark text is readable, and bright, because a dull button would look disabled.
    auto own = settings->UIColour;
    float brightest = std::max({own.r, own.g, own.b, 0.01f});
    auto ground = mix({own.r / brightest, own.g / brightest, own.b / brightest, 1}, Colour{1, 1, 1, 1}, 0.4f);
    if (BGImage_) BGImage_->colour = ground;
    if (HalftoneImage_) HalftoneImage_->colour = settings->DarkUIColour;
    if (OutlineImage_) OutlineImage_->colour = settings->AltUIColour;
    if (Text_) Text_->outlineColour = mix(ground, Colour{1, 1, 1, 1}, 0.5f);
}

void StartEventWidget::Show() {
    UIWidgetBase::Show();
    IsPressed = mIsHiding = false;
    if (TweenGroupRef_) TweenGroupRef_->PlayForward();
}

void StartEventWidget::Hide() {
    if (!TweenGroupRef_ || !object().isActive()) return UIWidgetBase::Hide();
    TweenGroupRef_->PlayReverse();
    if (!std::exchange(mIsHiding, true)) start(HideAfterAnimation());
}

Routine StartEventWidget::HideAfterAnimation() {
    auto hasLeft = [this] { return !mIsHiding || !TweenGroupRef_->IsPlaying(); };
    co_await until(hasLeft);
    if (mIsHiding) UIWidgetBase::Hide();
}

void StartEventWidget::OnClickLetsGoButton() {
    if (std::exchange(IsPressed, true)) return;
    OnTapLetsGoButton();
    PlayFX(GameSFX::SFX::LETS_GO);
}

void StartEventWidget::SetSoloOnClickListner(Action action) {
    OnTapLetsGoButton.clear();
    OnTapLetsGoButton.add(action);
}
