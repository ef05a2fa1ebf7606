#include "game/NAS_PickACard/View/Cards/VARORAHeroDeckCard.h"
#include "engine/core/Describe.h"
#include "engine/core/Template.h"
#include "engine/resources/Resources.h"
#include "engine/screen/Image.h"
#include "game/NAS_PickACard/View/Cards/VARORACard.h"
#include <algorithm>

namespace Tarnwick::NASPickACard::View {

DESCRIBE(VARORAHeroDeckCard, MEMBER(showLevel), MEMBER(LevelUP_), MEMBER(LevelStar_), MEMBER(LevelMax_), MEMBER(PowerTap_),
    MEMBER(PositiveEffect_), MEMBER(NegativeEffect_), MEMBER(SelectedLabel_), MEMBER(NewLabel_), MEMBER(LevelBar_), MEMBER(LevelStars_),
    MEMBER(LevelAchieved_), MEMBER(LevelNotAchieved_))
DESCRIBE(ActionSpecificImage, MEMBER(DefaultImage_), MEMBER(AttackImage_), MEMBER(UseImage_), MEMBER(ThrowImage_), MEMBER(ExamineImage_),
    MEMBER(GiveImage_), MEMBER(TalkImage_))

// ---- taps, levels and effects

void VARORAHeroDeckCard::Created() {
    if (auto texts = object().get<VARORACardUI>()) texts->OnUserClickSetCardLevel.add(this, &VARORAHeroDeckCard::OnUseClickCard);
}

void VARORAHeroDeckCard::OnUseClickCard() {
    OnUserClickLoadCardObj(&object());
    if (!HeroDecks.isNone()) OnUserClickSetCardLevel(HeroDecks);
    OnUserClickUpgradeCard(cardBase);
    OnUserSelectFinisher(cardBase);
}

void VARORAHeroDeckCard::SetLevelStar(int level, bool isShown) {
    int count = int(LevelStars_.size());
    mHasHighestLevel = level >= count;
    SetShown(LevelStar_, isShown && !mHasHighestLevel);
    SetShown(LevelMax_, isShown && mHasHighestLevel);
    for (int i = 0; i < count; ++i) LevelStars_[std::size_t(i)]->drawing = i < level ? LevelAchieved_ : LevelNotAchieved_;
    if (auto effects = object().get<VARORACardEffectController>()) effects->SetCardMaterial(level);
}

void VARORAHeroDeckCard::SetLevelBar(float pointsNeeded, float currentPoints) {
    LevelBar_->fill = pointsNeeded > 0 && !mHasHighestLevel ? std::clamp(currentPoints / pointsNeeded, 0.f, 1.f) : 1;
}

Routine VARORAHeroDeckCard::PowerUpLater() {
    EnablePowerTap();
    co_await seconds(0.3);
    CardPoweredUp();
}

void VARORAHeroDeckCard::ChangePowerUpMaterialState(bool isChoosable) {
    for (auto& effect : {PositiveEffect_, NegativeEffect_})
        if (effect) for (auto& image : effect->findAllBelow<Image>(Find::All)) image->colour.a = isChoosable ? 1 : 0.3f;
}

// ---- creating card objects

Ref<Object> CardViewUtils::LoadCardUiObject(NASCardType type, const std::string& cardId, Ref<Object> parent) {
    auto path = PathOf(type, cardId);
    if (!hasResource(path, ".xml")) {
        logError("CardUniqueId is missing at path " + path);
        path = PathOf(type, Placeholder);
    }
    auto card = instantiate(loadTemplate(path), parent);
    card->setActive(false);
    return card;
}

Ref<Object> CardViewUtils::LoadCardUiObjectNoScripts(NASCardType type, const std::string& cardId, Ref<Object> parent) {
    auto card = LoadCardUiObject(type, cardId, parent);
    if (auto view = card->get<VARORACard>()) view->destroyNow();
    if (auto face = card->get<VARORAHeroDeckCard>()) face->destroyNow();
    return card;
}

Ref<Object> CardViewUtils::LoadCardUiObjectNoScripts(
    NASCardType type, const std::string& cardId, Ref<Object> parent, const std::string& title, const std::string& description) {
    auto card = LoadCardUiObjectNoScripts(type, cardId, parent);
    card->get<VARORACardUI>()->SetCardText(title, description);
    return card;
}

// ---- the picture of the chosen action

void ActionSpecificImage::Show(const std::shared_ptr<const Drawing>& drawing) {
    if (auto image = object().get<Image>()) image->drawing = drawing ? drawing : DefaultImage_;
}

void ActionSpecificImage::OnChangeAction(ActionCardType action) {
    switch (action) {
    case ActionCardType::Attack: return Show(AttackImage_);
    case ActionCardType::Throw: return Show(ThrowImage_);
    case ActionCardType::Examine: return Show(ExamineImage_);
    case ActionCardType::Talk: return Show(TalkImage_);
    case ActionCardType::Give: return Show(GiveImage_);
    case ActionCardType::Use: return Show(UseImage_);
    }
    SetDefault();
}

}
