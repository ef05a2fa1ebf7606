#include "game/minigames/skill/TwoTapQuickTimeEvent.h"
#include "engine/core/Describe.h"
#include "engine/screen/Input.h"
#include "engine/screen/Slider.h"
#include "engine/screen/Tween.h"
#include "engine/sound/Sound.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/minigames/skill/MinigamesAudio.h"
#include "game/minigames/skill/MinigamesManager.h"
#include "game/minigames/skill/MinigamesUIHandler.h"
#include <algorithm>

DESCRIBE(QTEAudio, MEMBER(RapidButtons_), OPERATION(FireButton), OPERATION(ResetRapidButtons))
DESCRIBE(TwoTapQuickTimeEvent, REQUIRED(Slider_), REQUIRED(TimerSlider_), REQUIRED(Balloon_), REQUIRED(LeftButton_), REQUIRED(RightButton_),
    REQUIRED(Won_), REQUIRED(Lost_), REQUIRED(Tune_), REQUIRED(DropSpeed_), MEMBER(IncreaseAmount_), MEMBER(TimeLimit_),
    OPERATION(OnClickLeftButton), OPERATION(OnClickRightButton))

// ---- the tune

void QTEAudio::FireButton() {
    auto sound = object().get<Sound>();
    if (!sound) return;
    if (mNext < RapidButtons_.size()) sound->clip = RapidButtons_[mNext++];
    sound->play();
}

// ---- the game

void TwoTapQuickTimeEvent::StartIntro() {
    mIsRunning = true;
    mHasClosed = false;
    mTimeLeft = TimeLimit_;
    mAir = 0;
    Tune_->ResetRapidButtons();
    for (auto& end : {Won_, Lost_}) end->setActive(false);
    stopTweens(Balloon_);
    Balloon_->transform.setPosition(Vector2{});
    Balloon_->transform.setRotation({});
    ShowNext();
    ShowAir();
}

void TwoTapQuickTimeEvent::ShowNext() {
    for (auto& button : {LeftButton_, RightButton_}) button->find("Halo")->setActive(button == Next());
    PointAt({.tap = Next()});
}

void TwoTapQuickTimeEvent::ShowAir() {
    float size = 0.34f + 0.66f * std::min(mAir, 100.f) / 100;
    Balloon_->transform.setScale({size, size, 1});
    Slider_->setQuietly(mAir / 100);
    TimerSlider_->setQuietly(mTimeLeft / TimeLimit_);
}

// Ignores a second push on the same side.
void TwoTapQuickTimeEvent::Push(bool isLeft) {
    if (!mIsRunning || isLeft != mIsLeftNext) return;
    mIsLeftNext = !isLeft;
    mAir += IncreaseAmount_;
    ShowNext();
    PlayFX(MinigameSFX::MinigamePump);
    Tune_->FireButton();
}

void TwoTapQuickTimeEvent::Step(float seconds) {
    if (!mIsRunning) return;
    if (input().keyWentDown("Z")) OnClickLeftButton();
    if (input().keyWentDown("X")) OnClickRightButton();
    ShowAir();
    auto level = std::size_t(std::clamp(mLevel, 0, int(DropSpeed_.size()) - 1));
    mAir = std::max(0.f, mAir - (CanBeLost ? DropSpeed_.at(level) * seconds : 0));
    mTimeLeft -= CanBeLost ? seconds : 0;
    if (mAir > 99) return CompleteSucceed();
    if (mTimeLeft < 0) CompleteFail();
}

void TwoTapQuickTimeEvent::End(bool isSuccess) {
    if (std::exchange(mHasClosed, true)) return;
    mIsRunning = false;
    (isSuccess ? Won_ : Lost_)->setActive(true);
    mHint = nullptr;
    for (auto& button : {LeftButton_, RightButton_}) button->find("Halo")->setActive(false);
    PlayFX(isSuccess ? MinigameSFX::MinigamePop : MinigameSFX::MinigameCoo);
    if (auto audio = GameAudio()) audio->PlayMinigameSuccessFailSting(isSuccess);
    start(ShowEnd(isSuccess));
}

// After a win, the balloon flies away. After a defeat, the balloon spins until it is empty.
Routine TwoTapQuickTimeEvent::ShowEnd(bool isSuccess) {
    float from = Balloon_->transform.scale().y;
    tween(Balloon_, 0.f, 1.f, {.seconds = 1.4f, .ease = isSuccess ? Ease::InQuad : Ease::OutQuad},
        [balloon = Balloon_, isSuccess, from](float part) {
            float size = isSuccess ? from : mix(from, 0.34f, part);
            balloon->transform.setScale({size, size, 1});
            balloon->transform.setPosition(isSuccess ? Vector2{40 * part, 1100 * part} : Vector2{});
            if (!isSuccess) balloon->transform.setRotation(Quaternion::euler({0, 0, 720 * part}));
        });
    co_await seconds(2);
    ReturnToNAS(isSuccess);
}
