#include "game/NAS_PickACard/View/Popups/HeroPowerPopups.h"
#include "engine/core/Describe.h"
#include "engine/screen/Button.h"
#include "engine/screen/Label.h"
#include "game/NAS_PickACard/View/Cards/VARORACard.h"
#include "game/NAS_PickACard/View/Cards/VARORAHeroDeckCard.h"
#include "game/NAS_PickACard/View/Popups/CardRow.h"
#include "game/audio/GameSFX.h"

namespace Tarnwick::NASPickACard::View {

DESCRIBE(
    VARORAHeroCardPowerUpPopup, BASE(UIPopupBase), MEMBER(CardsRoot_), MEMBER(ContineButton_), MEMBER(Title_), OPERATION(OnClickContinue))
DESCRIBE(VARORAHeroCardPowerDownPopup, BASE(UIPopupBase), MEMBER(CardsRoot_), OPERATION(OnClickContinue))

// ---- choosing an action that becomes stronger

void VARORAHeroCardPowerUpPopup::SetUpPopUpContent(
    const CardList& actionCards, const InPlay<RuntimeHeroEffectCard>& buff, ActionOf<InPlay<RuntimeCardBase>> onSelect) {
    if (mQuestion.empty()) mQuestion = Title_->text;
    Title_->text = mQuestion;
    mOnSelect = onSelect;
    mSelectedActionCard = nullptr;
    ContineButton_->isInteractable = false;
    CardsRoot_->Clear();
    for (auto& card : actionCards) {
        if (!std::static_pointer_cast<RunTimeActionCard>(card)->CanApplyHeroPower(*buff)) continue;
        CardsRoot_->Offer(card)->OnUserClickUpgradeCard.add(this, &VARORAHeroCardPowerUpPopup::OnUserSelectActionCard);
    }
}

void VARORAHeroCardPowerUpPopup::OnUserSelectActionCard(InPlay<RuntimeCardBase> selection) {
    PlayFX(GameSFX::SFX::SFX_UI_Strengthen_Action);
    mSelectedActionCard = selection;
    Title_->text = "\"" + selection->CardName().str() + "\" is stronger!";
    CardsRoot_->Choose(*selection);
    for (auto& face : CardsRoot_->object().findAllBelow<VARORAHeroDeckCard>())
        if (face->cardBase == selection) face->CardPoweredUpWaitForPowerTap();
    ContineButton_->isInteractable = true;
}

void VARORAHeroCardPowerUpPopup::OnClickContinue() {
    if (!IsVisible() || !mSelectedActionCard) return;
    Hide();
    start(CallOnSelectLater());
}

Routine VARORAHeroCardPowerUpPopup::CallOnSelectLater() {
    co_await endOfFrame();
    co_await seconds(0.25);
    mOnSelect(mSelectedActionCard);
}

// ---- showing an action that becomes weaker

void VARORAHeroCardPowerDownPopup::SetUpPopUpContent(const InPlay<RuntimeCardBase>& card, Action onClose) {
    SetUpActions(onClose);
    CardsRoot_->Clear();
    auto cardObject = CardsRoot_->Deal(card);
    cardObject->get<VARORACardUI>()->OnUserClickOnCard.clear();                    // taps do nothing, because there is nothing to choose
    cardObject->get<VARORAHeroDeckCard>()->CardPoweredDown();
}

void VARORAHeroCardPowerDownPopup::Show() {
    UIPopupBase::Show();
    PlayFX(GameSFX::SFX::SFX_UI_Card_Weakened);
}

}
