#include "game/nas/ui/NASTipManager.h"
#include "engine/core/Describe.h"
#include "engine/screen/Label.h"
#include "game/ui/UITweens.h"
#include <algorithm>
#include <limits>

namespace Tarnwick::NAS {

DESCRIBE(NASTip, MEMBER(ID), MEMBER(Message), MEMBER(Value))
DESCRIBE(NASTipPanelUI, REQUIRED(TipText_), REQUIRED(TweenPosition_), OPERATION(OnClickHideTip))
DESCRIBE(NASTipManager, MEMBER(Tips_), REQUIRED(TipPanelUI_))

void NASTipPanelUI::ShowTip(const NASTip& tip, engine::Action onDismiss) {
    mOnDismiss = std::move(onDismiss);
    TipText_->text = "TIP: " + tip.Message;
    TweenPosition_->MoveUiElimentTo();
    mIsShown = true;
    stop(mReading);
    mReading = start(CloseWhenRead());
}

Routine NASTipPanelUI::CloseWhenRead() {
    constexpr float readingSeconds = 10;
    co_await seconds(readingSeconds);
    HideTip();
}

void NASTipPanelUI::HideTip() {
    std::exchange(mOnDismiss, {})();
    if (std::exchange(mIsShown, false)) TweenPosition_->MoveUiElimentFrom();
}

const NASTip* NASTipManager::GetTipByID(NASTipID id) const {
    for (auto& tip : Tips_) if (tip.ID == id) return &tip;
    logError("No tip created for ID: " + std::string(nameOf(id)));
    return nullptr;
}

int NASTipManager::GetTipValue(NASTipID id) const {
    auto* tip = GetTipByID(id);
    return tip ? tip->Value : std::numeric_limits<int>::max();
}

// A new tip replaces one that is still waiting to be shown, because the newest tip fits best.
void NASTipManager::SendTipCall(NASTipID id, bool immediate) {
    if (std::ranges::count(mDisplayedTips, id)) return;
    mDisplayedTips.push_back(id);
    auto* tip = GetTipByID(id);
    if (!tip) return;
    mTipQueue.push_back(*tip);
    if (mTipQueue.size() != 1) return;
    CheckForNextTip();
    if (immediate) ShowReadyTip();
}

void NASTipManager::CheckForNextTip() {
    if (mTipQueue.empty()) return;
    mReadyTip = mTipQueue.front();
    mTipQueue.pop_front();
}

void NASTipManager::ShowReadyTip() {
    if (!mReadyTip) return;
    mActiveTip = std::exchange(mReadyTip, {});
    TipPanelUI_->ShowTip(*mActiveTip, {this, &NASTipManager::CheckForNextTip});
}

void NASTipManager::DismissTip() {
    TipPanelUI_->HideTip();
    CheckForNextTip();
}

void NASTipManager::DismissTipOfId(NASTipID id) {
    if (!mActiveTip || mActiveTip->ID != id) return;
    mActiveTip.reset();
    DismissTip();
}

}
