#include "game/minigames/skill/Intellect.h"
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include "engine/screen/Label.h"
#include "engine/screen/Puppet.h"
#include "game/audio/GameSFX.h"
#include "game/minigames/DraggableWord.h"
#include "game/minigames/skill/CircleSpriteTap.h"
#include "game/minigames/skill/MinigamesAudio.h"
#include "game/minigames/skill/MinigamesManager.h"
#include "game/minigames/skill/MinigamesUIHandler.h"
#include <algorithm>
#include <numeric>

DESCRIBE(Intellect, REQUIRED(CircleSpriteTapTemplate_), REQUIRED(Sign_), REQUIRED(WatchText_), REQUIRED(WatchPicture_),
    REQUIRED(RepeatPicture_), REQUIRED(Neighbours_))

static constexpr float hintDelay = 2.5f;       // seconds until the hand helps players who have forgotten the sequence

void Intellect::InitializeMinigame() {
    SetMaxSuccessPoints(float(mData.SequenceLength));
    auto neighbours = Neighbours_;
    host().chance.shuffle(neighbours);
    constexpr Vector2 spacing{3, 2.9f};
    for (int row = 0; row < mData.SequenceSizeX; ++row)
        for (int column = 0; column < mData.SequenceSizeY; ++column) {
            auto circle = instantiate(CircleSpriteTapTemplate_, &object());
            circle->name = std::to_string(column) + "/" + std::to_string(row);
            circle->transform.setPosition(Vector2{spacing.x * (float(column) - float(mData.SequenceSizeY - 1) / 2),
                                              spacing.y * (float(mData.SequenceSizeX - 1) / 2 - float(row)) - 0.35f}
                * MinigamesManager::Unit);
            circle->findBelow<Puppet>(Find::All)->figure = neighbours.at(mCircles.size() % neighbours.size());
            mCircles.push_back(circle->get<CircleSpriteTap>());
        }
    std::vector<std::size_t> windows(mCircles.size());
    std::iota(windows.begin(), windows.end(), std::size_t(0));
    host().chance.shuffle(windows);
    windows.resize(std::min(windows.size(), std::size_t(mData.SequenceLength)));
    mSequence = windows;
    CircleSpriteTap::OnClickCircleObject.add(this, &Intellect::OnClickCircle);
    CircleSpriteTap::OnClickNonInteractable.add(this, [this] {                 // this event is also called while the sequence is shown
        // If the game can't be lost, a tap on a window that is already lit isn't a mistake: otherwise a child who always taps twice, and
        // slowly, could never finish the game.
        if (CanBeLost) Miss();
    });
    start(ShowSequence());
}

Ref<CircleSpriteTap> Intellect::Next() const { return mIsWatching || !IsRunning() ? nullptr : mCircles[mSequence[mNext]]; }

void Intellect::SetWatching(bool isWatching) {
    mIsWatching = isWatching;
    WatchText_->text = isWatching ? "WATCH" : "REPEAT";
    WatchPicture_->setActive(isWatching);
    RepeatPicture_->setActive(!isWatching);
    Hop(Sign_);
    for (auto& circle : mCircles) isWatching ? circle->SetNonInteractable() : circle->SetInteractable();
}

void Intellect::Light(std::size_t window, const char* state) {
    mCircles[window]->Play(state);
    PlayTone(window);
}

Routine Intellect::ShowSequence() {
    mNext = 0;
    SetWatching(true);
    mHint = nullptr;
    for (auto& circle : mCircles) circle->SetDarker(true);
    co_await seconds(1);
    for (auto window : mSequence) {
        if (!IsRunning()) co_return;           // the game has ended
        Light(window, "Blink");
        co_await seconds(0.5);
    }
    co_await seconds(1);
    if (!IsRunning()) co_return;
    SetWatching(false);
    PointAt({.tap = &mCircles[mSequence.front()]->object(), .after = hintDelay});
}

void Intellect::OnClickCircle(Ref<CircleSpriteTap> circle) {
    if (!IsRunning()) return;
    auto window = std::size_t(std::ranges::find(mCircles, circle) - mCircles.begin());
    if (window >= mCircles.size()) return;
    mHint = nullptr;
    if (mSequence[mNext] == window) {
        Light(window, "Lit");
        circle->SetNonInteractable();          // ignores an accidental second tap
        AddSuccessPoints(1);
        if (++mNext == mSequence.size()) CompleteSucceed();
        else PointAt({.tap = &Next()->object(), .after = hintDelay});
        return;
    }
    circle->Play("Miss");
    Miss();
}

void Intellect::Miss() {
    if (!IsRunning() || mIsWatching) return;
    PlayFX(GameSFX::SFX::TAP_MISTAKE);
    SetSuccessPoints(0);
    MinigamesManager::Get()->Shake(0.1f);
    start(ShowSequence());
}
