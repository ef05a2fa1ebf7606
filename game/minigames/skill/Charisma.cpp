#include "game/minigames/skill/Charisma.h"
#include "engine/core/Describe.h"
#include "engine/screen/Image.h"
#include "engine/screen/Puppet.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/minigames/skill/CircleSpriteFollowLine.h"
#include "game/minigames/skill/Emoji.h"
#include "game/minigames/skill/LineToFollow.h"
#include "game/minigames/skill/MinigamesAudio.h"
#include "game/minigames/skill/MinigamesManager.h"
#include "game/minigames/skill/MinigamesUIHandler.h"
#include "game/onboarding/Guide/Pointing.h"

DESCRIBE(Charisma, REQUIRED(CircleSpriteFollow_), REQUIRED(Emoji_), REQUIRED(StraightLineList_), REQUIRED(CurvyLineList_),
    REQUIRED(MessyLineList_), REQUIRED(Presents_), REQUIRED(Grumps_))

void Charisma::SetUp(const MinigamesSettingsBase& settings, int action) {
    mData = dynamic_cast<const MinigamesSettingsCharisma&>(settings).ForAction(action);
    Say("Follow the line! Cheer them up!");
}

void Charisma::InitializeMinigame() {
    SetMaxSuccessPoints(float(mData.NumberLines));
    Emoji_->object().findBelow<Puppet>(Find::All)->figure = Somebody(Grumps_);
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
        mWays.push_back({lines[i], present});
    }
    ShowNext();
}

void Charisma::ShowNext() {
    auto next = std::ranges::find_if(mWays, [](auto& way) { return !way.present->AutoMove; });
    if (next != mWays.end()) UI()->Hand()->Drag(&next->present->object(), Emoji_->object().find("Goal"));
}

void Charisma::Step(float seconds) {
    MinigamesBase::Step(seconds);
    if (!IsRunning()) return;
    auto arrived = std::ranges::find_if(
        mWays, [](auto& way) { return (way.present->Position() - way.line->Points().back()).length() < 1; });
    if (arrived == mWays.end()) return;
    auto way = *arrived;
    mWays.erase(arrived);
    Arrive(way);
}

void Charisma::Arrive(const Way& way) {
    way.present->object().setActive(false);
    way.line->object().setActive(false);
    AddSuccessPoints(1);
    Emoji_->ChangeState(mWays.empty() ? EmojiState::Joy : ++mArrived == 1 ? EmojiState::Annoyed : EmojiState::Happy);
    Emoji_->Pulse();
    PlayFX(MinigameSFX::MinigamePunch);
    ShowNext();
    if (mWays.empty()) CompleteSucceed();
}
