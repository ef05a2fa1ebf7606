#include "game/nas/ui/NASThreatLevelUI.h"
#include "engine/core/Describe.h"
#include "engine/screen/Animator.h"
#include "engine/sound/Sound.h"
#include <algorithm>

namespace Tarnwick::NAS {

DESCRIBE(NASThreatLevelUI, REQUIRED(Pips_), MEMBER(PipActivateAudioClips_))

void NASThreatLevelUI::Started() { if (!mReveal) HidePips(); }
void NASThreatLevelUI::Enabled() { if (mNewLevel > 0 && !mIsWaiting) Activate(mNewLevel); }
void NASThreatLevelUI::HidePips() { for (auto& pip : Pips_) pip->setActive(false); }

void NASThreatLevelUI::Activate(int pip) {
    if (pip > 0 && pip <= int(Pips_.size())) if (auto animator = Pips_[std::size_t(pip) - 1]->get<Animator>()) animator->setTrigger("Active");
}

void NASThreatLevelUI::SetThreatLevel(int level) {
    logInfo("Set threat level: " + std::to_string(level));
    mNewLevel = level;
    mIsWaiting = true;
    if (isActive()) Step(0);
}

void NASThreatLevelUI::Step(float) {
    if (!std::exchange(mIsWaiting, false)) return;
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
    Activate(mNewLevel);
    mPreviousLevel = mNewLevel;
}

}
