// Popups for hero effects: in one, the player chooses an action that becomes stronger; the other shows a random action that becomes weaker.
#pragma once
#include "game/NAS_PickACard/ModelRuntime/RuntimeCards.h"
#include "game/ui/PopupOptions.h"
#include "game/ui/UIPopupBase.h"

namespace engine { class Button; class Label; }

namespace Tarnwick::NASPickACard::View {

using namespace Model;
class CardRow;

class VARORAHeroCardPowerUpPopup : public UIPopupBase {
public:
    void SetUpPopUpContent(
        const CardList& actionCards, const InPlay<RuntimeHeroEffectCard>& buff, ActionOf<InPlay<RuntimeCardBase>> onSelect);
    void OnClickContinue();

private:
    void OnUserSelectActionCard(InPlay<RuntimeCardBase>);
    Routine CallOnSelectLater();

    Ref<CardRow> CardsRoot_;
    Ref<Button> ContineButton_;
    Ref<Label> Title_;
    std::string mQuestion;                     // the title until the player chooses a card
    ActionOf<InPlay<RuntimeCardBase>> mOnSelect;
    InPlay<RuntimeCardBase> mSelectedActionCard;
    DESCRIBED(VARORAHeroCardPowerUpPopup);
};

class VARORAHeroCardPowerDownPopup : public UIPopupBase, public IPopupWithSingleAction {
public:
    void SetUpPopUpContent(const InPlay<RuntimeCardBase>& card, Action onClose);
    void Show() override;
    void OnClickContinue() { Answer(OnPressOption01Action); }

private:
    Ref<CardRow> CardsRoot_;
    DESCRIBED(VARORAHeroCardPowerDownPopup);
};

}
