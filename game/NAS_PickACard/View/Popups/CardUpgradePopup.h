// After a won run, the player chooses one of the hero's words, which gets a point towards its next level. The first word that the player
// ever chooses reaches the next level immediately.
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
    void Show() override;                      // the first time, the narrator explains the popup
    void SpawnCardToUpgrade(CardList cardsToUpgrade);          // `cardsToUpgrade`: actions and adverbs of the hero
    void OnClickContinue();

private:
    void UpgradeCard(InPlay<RuntimeCardBase>);
    struct Progress { int needed = 0; float points = 0, gain = 1; };
    static Progress AddUpgradePoint(const RuntimeCardBase&);   // adds a point to this card in the player's save
    static void ShowLevel(VARORAHeroDeckCard&);                // shows the level and the points from the save
    void Finish(VARORACard&);

    Ref<CardRow> DeckRoot_;
    Ref<Button> ContineButton_;
    Ref<Label> Title_;
    std::string mQuestion;
    DESCRIBED(NAS_PAC_UpgradeCard);
};

}
