#include "game/minigames/skill/Charisma.h"
#include "engine/core/Describe.h"
#include "engine/screen/Image.h"
#include "engine/screen/Input.h"
#include "engine/screen/Puppet.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/minigames/skill/CircleSpriteFollowLine.h"
#include "game/minigames/skill/Emoji.h"
#include "game/minigames/skill/LineToFollow.h"
#include "game/minigames/skill/MinigamesAudio.h"
#include "game/minigames/skill/MinigamesManager.h"
#include "game/minigames/skill/MinigamesUIHandler.h"
#include "game/onboarding/Guide/Pointing.h"
#include <algorithm>
#include <cmath>

DESCRIBE(Charisma, REQUIRED(CircleSpriteFollow_), REQUIRED(Emoji_), REQUIRED(StraightLineList_), REQUIRED(CurvyLineList_),
    REQUIRED(MessyLineList_), REQUIRED(Presents_), REQUIRED(Grumps_), REQUIRED(DragTarget_))

// Returns the furthest point of the line that the finger can reach from `start` in a straight movement without leaving the line.
static Vector2 furthestStraightPoint(const std::vector<Vector2>& points, Vector2 start) {
    constexpr float maxDeviation = 0.5f;
    auto from = std::ranges::min_element(points, {}, [&](Vector2 point) { return (point - start).length(); });
    auto isStraight = [&](auto end) {
        auto along = *end - *from;
        return std::all_of(from, end, [&](Vector2 point) {
            auto aside = point - *from;
            return std::abs(along.x * aside.y - along.y * aside.x) <= maxDeviation * along.length();
        });
    };
    auto to = from;
    while (std::next(to) != points.end() && isStraight(std::next(to))) ++to;
    return *to;
}

void Charisma::SetUp(const MinigamesSettingsBase& settings, int action) {
    mData = dynamic_cast<const MinigamesSettingsCharisma&>(settings).ForAction(action);
    SetInstruction("Follow the line! Cheer them up!");
}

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
    ShowNext();
}

void Charisma::ShowNext() {
    auto next = std::ranges::find_if(mDeliveries, [](auto& delivery) { return !delivery.present->AutoMove; });
    if (next != mDeliveries.end()) UI()->Hand()->Drag(&next->present->object(), DragTarget_);
}

void Charisma::MoveDragTarget() {
    auto next = std::ranges::find_if(mDeliveries, [](auto& delivery) { return !delivery.present->AutoMove; });
    if (next == mDeliveries.end() || input().isAnythingDown()) return;
    DragTarget_->transform.setPosition(furthestStraightPoint(next->line->Points(), next->present->Position()) * MinigamesManager::Unit);
}

void Charisma::Step(float seconds) {
    MinigamesBase::Step(seconds);
    if (!IsRunning()) return;
    MoveDragTarget();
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
    ShowNext();
    if (mDeliveries.empty()) CompleteSucceed();
}
