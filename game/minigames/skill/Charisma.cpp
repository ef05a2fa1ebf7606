#include "game/minigames/skill/Charisma.h"
#include "engine/core/Describe.h"
#include "engine/screen/Image.h"
#include "engine/screen/Puppet.h"
#include "engine/screen/Tween.h"
#include "game/audio/GameSFX.h"
#include "game/minigames/skill/LineToFollow.h"
#include "game/minigames/skill/MinigamesAudio.h"
#include "game/minigames/skill/MinigamesManager.h"
#include "game/minigames/skill/MinigamesUIHandler.h"
#include <algorithm>
#include <cmath>

DESCRIBE(Emoji, REQUIRED(Poses_), REQUIRED(Faces_), REQUIRED(Figure_), REQUIRED(Weather_))
DESCRIBE(Charisma, REQUIRED(CircleSpriteFollow_), REQUIRED(Emoji_), REQUIRED(StraightLineList_), REQUIRED(CurvyLineList_),
    REQUIRED(MessyLineList_), REQUIRED(Presents_), REQUIRED(Grumps_), REQUIRED(DragTarget_))

// ---- the character whose mood gets better

void Emoji::ChangeState(EmojiState state) {
    auto index = std::size_t(state);
    Figure_->setPose(Poses_.at(index));
    Figure_->setFace(Faces_.at(index));
    for (std::size_t i = 0; i < Weather_->childCount(); ++i) Weather_->child(i).setActive(i == index);
}

void Emoji::Pulse() {
    Ref<Object> self = &object();
    tween(self, 1.12f, 1.f, {.seconds = 0.5f, .ease = Ease::OutBounce}, [self](float size) {
        self->transform.setScale({size, size, 1});
    });
}

// ---- the game

void Charisma::InitializeMinigame() {
    SetMaxSuccessPoints(float(mData.NumberLines));
    Emoji_->object().findBelow<Puppet>(Find::All)->figure = ChooseFigure(Grumps_);
    Emoji_->ChangeState(EmojiState::Angry);
    auto& lines = mData.Style == LineStyle::Straight ? StraightLineList_
        : mData.Style == LineStyle::CurvyLines       ? CurvyLineList_
                                                     : MessyLineList_;
    for (std::size_t i = 0; i < lines.size() && int(i) < mData.NumberLines; ++i) {
        lines[i]->object().setActive(true);
        auto present = instantiate(CircleSpriteFollow_, &object())->get<CircleSpriteFollowLine>();
        present->object().find("Present")->get<Image>()->drawing = Presents_.at(i % Presents_.size());
        present->SetLineToFollow(lines[i]);
        present->AutoMove = mData.ShowsWay && i == 0;
        present->StartToFollow();
        mDeliveries.push_back({lines[i], present});
    }
}

// The pointing hand drags the next present a little further along its line.
void Charisma::ShowNext() {
    auto next = std::ranges::find_if(mDeliveries, [](auto& delivery) { return !delivery.present->AutoMove; });
    if (next == mDeliveries.end()) return;
    DragTarget_->transform.setPosition(next->present->PositionAhead() * MinigamesManager::Unit);
    if (!mHint || mHint->drag != &next->present->object()) PointAt({.drag = &next->present->object(), .to = DragTarget_});
}

void Charisma::Step(float seconds) {
    MinigamesBase::Step(seconds);
    if (!IsRunning()) return;
    ShowNext();
    auto arrived = std::ranges::find_if(
        mDeliveries, [](auto& delivery) { return (delivery.present->Position() - delivery.line->Points().back()).length() < 1; });
    if (arrived == mDeliveries.end()) return;
    auto delivery = *arrived;
    mDeliveries.erase(arrived);
    Arrive(delivery);
}

void Charisma::Arrive(const Delivery& delivery) {
    delivery.present->object().setActive(false);
    delivery.line->ShowPassed(delivery.line->Points().size());
    AddSuccessPoints(1);
    Emoji_->ChangeState(++mArrivedCount == 1 ? EmojiState::Annoyed : EmojiState::Happy);
    Emoji_->Pulse();
    PlayFX(MinigameSFX::MinigamePunch);
    if (mDeliveries.empty()) CompleteSucceed();
}
