// After a run that was won, one of the hero's words grows: a point towards its next level. The very first time it reaches it at once.
#pragma once
#include "game/NAS_PickACard/ModelRuntime/RuntimeCards.h"
#include "game/ui/PopupOptions.h"
#include "game/ui/UIPopupBase.h"

namespace engine { class Button; class Label; }

namespace Tarnwick::NASPickACard::View {

using namespace Model;
class CardRow;
class VARORACard;
class VARORAHeroDeckCard;

class NAS_PAC_UpgradeCard : public UIPopupBase, public IOkPopup {
public:
    EnumName GetPopupId() const override;
    void Show() override;                      // the narrator explains it the first time
    void SpawnCardToUpgrade(CardList cardsToUpgrade);          // actions and adverbs of the run's deck
    void OnClickContinue();

private:
    void UpgradeCard(InPlay<RuntimeCardBase>);
    struct Progress { int needed = 0; float points = 0, gain = 1; };
    static Progress Grow(const RuntimeCardBase&);              // in the player's save
    static void ShowLevel(VARORAHeroDeckCard&);                // as it is saved
    void Finish(VARORACard&);

    Ref<CardRow> DeckRoot_;
    Ref<Button> ContineButton_;
    Ref<Label> Title_;
    std::string mQuestion;
    DESCRIBED(NAS_PAC_UpgradeCard);
};

}
