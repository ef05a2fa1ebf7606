#include "game/world/view/ProgressSliders.h"
#include "engine/core/Describe.h"
#include "engine/screen/Animator.h"
#include "engine/screen/Image.h"
#include "engine/screen/Label.h"
#include "engine/screen/Puppet.h"
#include "engine/screen/Slider.h"
#include "game/audio/GameSFX.h"
#include "game/kernel/Approach.h"
#include "game/kernel/LoadingScreen.h"
#include "game/world/view/EventFaces.h"

DESCRIBE(ProgressSlider, MEMBER(Slider_), MEMBER(ProgressNumberText_), MEMBER(ObjectiveText_))
DESCRIBE(GameProgressSlider, BASE(ProgressSlider), MEMBER(AlterEgoImage_), MEMBER(StoryIconImage_))
DESCRIBE(HeroActionUnlockSlider, BASE(ProgressSlider), MEMBER(HeroImage_), MEMBER(ComicsFoundText_), MEMBER(InfoComicsToFindText_),
    MEMBER(PiecesToFindTextPlural_), MEMBER(PiecesToFindTextSingular_), MEMBER(Covers_), MEMBER(Party_))

namespace {

// False while the loading screen covers the view.
bool isViewVisible() { return !LoadingScreen::IsCovering(); }

// Returns which part of the bar is filled, from 0 to 1. It is 0 if the bar has no maximum value.
float part(int value, int maxValue) { return maxValue > 0 ? float(value) / float(maxValue) : 0; }

}

void ProgressSlider::ShowNumber(int value, int maxValue) {
    if (ProgressNumberText_) ProgressNumberText_->text = std::to_string(value) + "/" + std::to_string(maxValue);
}

void ProgressSlider::UpdateSlider(int value, int maxValue) {
    ShowNumber(value, maxValue);
    mIsAnimating = false;
    if (Slider_) Slider_->setQuietly(part(value, maxValue));
}

void ProgressSlider::AnimateSlider(int value, int prevValue, int maxValue) {
    UpdateSlider(prevValue, maxValue);
    ShowNumber(value, maxValue);
    mTarget = part(value, maxValue);
    mIsAnimating = true;
}

void ProgressSlider::Step(float seconds) {
    if (!mIsAnimating || !Slider_ || !isViewVisible()) return;
    float value = Slider_->value();
    mIsAnimating = !approach(value, mTarget, seconds, 0.02f);
    Slider_->setQuietly(value);
}

void ProgressSlider::SetObjective(const Text& objective) { if (ObjectiveText_) ObjectiveText_->text = objective; }

void GameProgressSlider::SetProgressionType(bool isAlterEgo) {
    AlterEgoImage_->object().setActive(isAlterEgo);
    StoryIconImage_->object().setActive(!isAlterEgo);
}

void GameProgressSlider::SetAlterEgoSprite(std::shared_ptr<const Drawing> sprite) {
    if (sprite) AlterEgoImage_->drawing = std::move(sprite);
}
void GameProgressSlider::SetAlterEgoFace(Ref<Object> face) {
    if (!face) return;
    for (std::size_t i = 0; i < AlterEgoImage_->object().childCount(); ++i) AlterEgoImage_->object().child(i).destroy();
    AlterEgoImage_->setEnabled(false);
    ShowFace(face, &AlterEgoImage_->object(), AlterEgoImage_->transform().size().x);
}
void GameProgressSlider::SetStoryIconSprite(std::shared_ptr<const Drawing> sprite) {
    if (sprite) StoryIconImage_->drawing = std::move(sprite);
}
void GameProgressSlider::PulseAlterEgoQuest() { start(IEnuPulse()); }
Routine GameProgressSlider::IEnuPulse() {
    auto hasFilled = [this] { return !IsAnimating() && isViewVisible(); };
    co_await until(hasFilled);
    if (auto animator = AlterEgoImage_->object().get<Animator>()) animator->setTrigger("Pulse");
}

void HeroActionUnlockSlider::SetHero(const std::string& heroId) { if (HeroImage_) HeroImage_->figure = heroId; }

void HeroActionUnlockSlider::Celebrate() {
    if (Party_) start(IEnuCelebrate());
}

Routine HeroActionUnlockSlider::IEnuCelebrate() {
    co_await until(isViewVisible);
    PlayFX(GameSFX::SFX::SFX_UI_Hero_Unlocked);
    Party_->setActive(true);
    co_await seconds(4);
    Party_->setActive(false);
}

void HeroActionUnlockSlider::SetComicCoverAmount(int pieces) {
    if (Covers_) Covers_->setActive(pieces > 0);
    if (ComicsFoundText_) ComicsFoundText_->text = std::to_string(pieces);
    if (InfoComicsToFindText_) InfoComicsToFindText_->text = pieces == 1 ? PiecesToFindTextSingular_ : PiecesToFindTextPlural_;
}
