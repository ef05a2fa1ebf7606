#include "game/ui/UIPopupBase.h"
#include "engine/core/Describe.h"
#include "engine/screen/Input.h"
#include "game/audio/GameSFX.h"
#include "game/ui/PopupOptions.h"
#include <algorithm>

DESCRIBE(UIPopupBase, REQUIRED(Root_), OPERATION(Show), OPERATION(Hide))

EnumName UIPopupBase::GetPopupId() const { return EnumName(object().name); }

void UIPopupBase::Created() {
    if (!mIsVisible) Hide();
}

// While a popup is open, the music is quieter. If the view is destroyed with an open popup, the music has to become louder again.
void UIPopupBase::Destroyed() {
    if (std::erase(sActivePopups, this) && !IsAnyOpen()) OnHideLouderVolumn();
}

bool UIPopupBase::IsAnyOpen() {
    std::erase_if(sActivePopups, [](auto& popup) { return !popup; });
    return !sActivePopups.empty();
}

void UIPopupBase::Show() {
    PlayFX(GameSFX::SFX::UI_POPUP);
    object().setActive(true);
    Root_->setActive(true);
    mIsVisible = true;
    sActivePopups.push_back(this);
    OnShowLowerVolumn();
    input().ignoreSecondTouch();
}

void UIPopupBase::Hide() {
    Root_->setActive(false);
    object().setActive(true);
    if (std::exchange(mIsVisible, false)) input().ignoreSecondTouch();
    auto open = std::find(sActivePopups.begin(), sActivePopups.end(), this);
    if (open != sActivePopups.end()) sActivePopups.erase(open);
    OnClose(this);
    if (!IsAnyOpen()) OnHideLouderVolumn();
}

void UIPopupBase::StopListening() {
    input().cancelPressesOn(object());
    if (auto* options = dynamic_cast<IPopupOptions*>(this)) options->ResetSubscriptions();
}

Routine UIPopupBase::IEnuShow() {
    Show();
    co_await nextFrame();
}

Routine UIPopupBase::IEnuHide() {
    Hide();
    co_await nextFrame();
}
