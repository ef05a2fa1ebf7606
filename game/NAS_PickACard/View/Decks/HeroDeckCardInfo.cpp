#include "game/NAS_PickACard/View/Decks/HeroDeckCardInfo.h"
#include "engine/core/Describe.h"
#include "engine/screen/Image.h"
#include "engine/screen/Label.h"
#include "game/NAS_PickACard/Controller/PickACardDesignerDataManager.h"
#include "game/NAS_PickACard/View/Cards/VARORACard.h"
#include "game/audio/GameSFX.h"
#include "game/kernel/VelmoUtils.h"

namespace Tarnwick::NASPickACard::View {

DESCRIBE(HeroCardDeckLevelInfo, MEMBER(CardLevelProgress_), MEMBER(Level_), MEMBER(LevelTitle_), MEMBER(LevelDescription_))
DESCRIBE(HeroDeckCardInfo, MEMBER(CardRoot_), MEMBER(PowerBar_), REQUIRED(Meaning_), MEMBER(CardLevelInfos), OPERATION(OnClickClose))

void HeroCardDeckLevelInfo::SetCardLevel(const HeroCardDeckLevelInfoData& cardData) {
    CardLevelProgress_->fill = cardData.CardLevelProgress;
    Level_->text = std::to_string(cardData.CardLevel);
    LevelTitle_->text = cardData.CardLevelTitle;
    LevelDescription_->text = cardData.CardLevelDesperation;
}

void HeroDeckCardInfo::LoadCardPrefab(Ref<Object> cardObj, bool enablePowerBar) {
    ClearChildObjectsImmidiate(*CardRoot_);
    auto copy = instantiate(cardObj, CardRoot_);
    auto& transform = copy->transform;
    transform.setAnchorMin({0.5f, 0.5f});
    transform.setAnchorMax({0.5f, 0.5f});
    transform.setPivot({0.5f, 0.5f});
    transform.setPosition(Vector3());
    PlayFX(GameSFX::SFX::SFX_UI_ButtonSmall);
    if (auto card = copy->get<VARORACard>()) card->SetCardTurned(true);
    if (PowerBar_) PowerBar_->setActive(enablePowerBar);
    auto card = cardObj->get<VARORACard>();
    Meaning_->text = card && card->CardRunTimeData ? card->CardRunTimeData->GetCardDescription() : "";
    Meaning_->object().parent()->setActive(!enablePowerBar && !Meaning_->text.empty());
}

void HeroDeckCardInfo::SetCardLevelInfo(const List<HeroDeckAdjective>& card) {
    auto& adjectives = Controller::PickACardDesignerDataManager::Get()->AdjectiveCardsCollection;
    for (std::size_t i = 0; i < std::min(card.size(), CardLevelInfos.size()); ++i) {
        auto adjective = adjectives.GetAdjectiveInfo(card[i].AdjectiveId);
        CardLevelInfos[i]->SetCardLevel({float(card[i].CelingValue) / 100, int(i) + 1,
            adjective ? adjective->CardName : card[i].AdjectiveId, adjective ? adjective->FlavorText.str() : ""});
    }
}

}
