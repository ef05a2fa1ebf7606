#include "game/world/view/StartEventWidget.h"
#include "engine/core/Describe.h"
#include "engine/screen/Image.h"
#include "game/MissionsEngine/HeroSettingsManager.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/ui/UITween2DGroup.h"

DESCRIBE(StartEventWidget, BASE(UIWidgetBase), MEMBER(TweenGroupRef_), MEMBER(BGImage_), OPERATION(OnClickLetsGoButton))

void StartEventWidget::Started() {
    auto heroes = HeroSettingsManager::Get();
    auto settings = heroes ? heroes->GetActiveHeroSettings() : nullptr;
    if (settings && BGImage_) BGImage_->colour = settings->UIColour.withAlpha(BGImage_->colour.a);
}

void StartEventWidget::Show() {
    UIWidgetBase::Show();
    IsPressed = mIsLeaving = false;
    if (TweenGroupRef_) TweenGroupRef_->PlayForward();
}

void StartEventWidget::Hide() {
    if (!TweenGroupRef_ || !object().isActive()) return UIWidgetBase::Hide();
    TweenGroupRef_->PlayReverse();
    if (!std::exchange(mIsLeaving, true)) start(Leave());
}

Routine StartEventWidget::Leave() {
    auto hasLeft = [this] { return !mIsLeaving || !TweenGroupRef_->IsPlaying(); };
    co_await until(hasLeft);
    if (mIsLeaving) UIWidgetBase::Hide();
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
