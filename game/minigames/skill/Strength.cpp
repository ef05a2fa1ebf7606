#include "game/minigames/skill/Strength.h"
#include "engine/core/Describe.h"
#include "engine/screen/Input.h"
#include "engine/screen/Puppet.h"
#include "engine/screen/Tween.h"
#include "game/audio/GameSFX.h"
#include "game/minigames/skill/CircleSpriteTap.h"
#include "game/minigames/skill/MinigamesAudio.h"
#include "game/minigames/skill/MinigamesManager.h"
#include <cmath>

DESCRIBE(TapIcon, REQUIRED(Left_), REQUIRED(Right_), REQUIRED(Cracks_))
DESCRIBE(Strength, REQUIRED(CircleSpriteTapLeft_), REQUIRED(CircleSpriteTapCenter_), REQUIRED(CircleSpriteTapRight_), REQUIRED(TapIcon_),
    REQUIRED(SucessDecalTemplate_), REQUIRED(Friend_), REQUIRED(Knocks_), REQUIRED(Friends_))

// ---- the door

void TapIcon::ChangeState(IconState state) {
    mState = state;
    for (std::size_t i = 0; i < Cracks_->childCount(); ++i) Cracks_->child(i).setActive(i < std::size_t(state));
    Turn(0.045f * float(state), 0.4f);
}

void TapIcon::Open() {
    Cracks_->setActive(false);
    Turn(0.86f, 0.6f);
}

void TapIcon::Turn(float open, float seconds) {
    stopTweens(&object());
    Ref<TapIcon> self = this;
    tween(&object(), mOpen, open, {.seconds = seconds, .ease = Ease::OutBounce}, [self](float part) {
        self->mOpen = part;
        for (auto& wing : {self->Left_, self->Right_}) wing->transform.setScale({std::copysign(1 - part, wing->transform.scale().x), 1, 1});
    });
}

// ---- the game

void Strength::InitializeMinigame() {
    SetMaxSuccessPoints(float(mData.TapsNeeded));
    Friend_->findBelow<Puppet>(Find::All)->figure = ChooseFigure(Friends_);
    auto all = mData.AmountCircles == 1 ? std::vector{CircleSpriteTapCenter_}
        : mData.AmountCircles == 2      ? std::vector{CircleSpriteTapLeft_, CircleSpriteTapRight_}
                                        : std::vector{CircleSpriteTapLeft_, CircleSpriteTapCenter_, CircleSpriteTapRight_};
    for (auto& circle : all) {
        circle->object().setActive(true);
        circle->SetNonInteractable();
        circle->SetDarker(true);
        mKnockers.push_back({circle, circle->transform().position().xy()});
    }
    CircleSpriteTap::OnClickCircleObject.add(this, &Strength::OnClickCircle);
    EnableKnocker(0);
}

void Strength::EnableKnocker(std::size_t number) {
    mTurn = number % mKnockers.size();
    auto& next = mKnockers[mTurn].circle;
    next->SetInteractable();
    next->SetDarker(false);
    PointAt({.tap = &next->object()});
}

void Strength::Step(float seconds) {
    MinigamesBase::Step(seconds);
    if (!IsRunning()) return;
    constexpr Vector2 swingRange{4.5f, 2.5f};  // how far the knockers swing, in board units
    float swing = std::sin(1.5f * (mTime += seconds)) * MinigamesManager::Unit;
    for (auto& [circle, start] : mKnockers)
        circle->transform().setPosition(
            start + Vector2{mData.CircleXMovement ? swingRange.x * swing : 0, mData.CircleYMovement ? swingRange.y * swing : 0});
    const std::pair<const char*, Ref<CircleSpriteTap>> keys[] = {
        {"Z", CircleSpriteTapLeft_}, {"X", CircleSpriteTapCenter_}, {"C", CircleSpriteTapRight_}};
    for (auto& [key, circle] : keys) if (input().keyWentDown(key) && circle->object().isActive()) circle->CallClickEvent();
}

void Strength::OnClickCircle(Ref<CircleSpriteTap> circle) {
    if (!IsRunning()) return;
    ++mTaps;
    AddSuccessPoints(1);
    circle->Play("Hit");
    Exclaim(SucessDecalTemplate_, Knocks_, circle->object());
    PlayFX(MinigameSFX::MinigameKnock);
    PlayFX(MinigameSFX::MinigameTone);
    circle->SetNonInteractable();
    if (mKnockers.size() > 1) circle->SetDarker(true);
    OpenDoorFurther();
    if (mTaps < mData.TapsNeeded) return EnableKnocker(mTurn + 1);
    TapIcon_->Open();
    for (auto& each : mKnockers) each.circle->object().setActive(false);
    PlayFX(MinigameSFX::MinigameDoor);
    CompleteSucceed();
}

// The door opens a little further after each quarter of the taps that are needed.
void Strength::OpenDoorFurther() {
    int knockers = int(mKnockers.size());
    float step = float(mData.TapsNeeded / knockers) * 0.25f * float(knockers);
    auto state = IconState(std::min(3, int(float(mTaps) / std::max(step, 0.01f))));
    if (state == IconState::Intact) return;
    constexpr float shakes[] = {0, 0.2f, 0.3f, 0.5f};
    MinigamesManager::Get()->Shake(shakes[std::size_t(state)]);
    if (state == TapIcon_->State()) return;
    TapIcon_->ChangeState(state);
    PlayFX(MinigameSFX::MinigameCrack);
}
