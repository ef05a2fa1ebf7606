#include "game/nas/ui/NASThreatLevelUI.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/screen/Animator.h"
#include "engine/sound/Sound.h"
#include <algorithm>

namespace Tarnwick::NAS {

DESCRIBE(NASThreatLevelUI, REQUIRED(Row_), REQUIRED(Pips_), MEMBER(PipActivateAudioClips_))

void NASThreatLevelUI::HidePips() { for (auto& pip : Pips_) pip->setActive(false); }

void NASThreatLevelUI::SetThreatLevel(int level) {
    logInfo("Set threat level: " + std::to_string(level));
    mNewLevel = level;
    mIsWaiting = true;
    Row_->setActive(level > 0);
}

void NASThreatLevelUI::Step(float) {
    if (!mIsWaiting || (mNewLevel > 0 && !Row_->isActive())) return;
    mIsWaiting = false;
    stop(mReveal);
    mReveal = start(Reveal());
}

Routine NASThreatLevelUI::Reveal() {
    constexpr float pause = 0.3f;
    HidePips();
    logInfo("Previous level: " + std::to_string(mPreviousLevel) + "  New Level: " + std::to_string(mNewLevel));
    co_await seconds(pause);
    int shown = std::min(mNewLevel, int(Pips_.size()));
    for (int i = 0; i < shown; ++i) {
        Pips_[std::size_t(i)]->setActive(true);
        if (i < int(PipActivateAudioClips_.size())) PipActivateAudioClips_[std::size_t(i)]->play();
        co_await seconds(pause);
    }
    if (shown > 0) if (auto animator = Pips_[std::size_t(shown) - 1]->get<Animator>()) animator->setTrigger("Active");
    mPreviousLevel = mNewLevel;
}

}
