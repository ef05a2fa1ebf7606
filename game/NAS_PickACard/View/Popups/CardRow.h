// A row of cards in a popup. The cards appear one after the other. Players can choose one shortly after all are face up, because they should
// know all words before they decide.
//
//   row->Clear();
//   for (auto& card : offer) row->Offer(card)->OnUserClickUpgradeCard.add(this, &MyPopup::Upgrade);
#pragma once
#include "game/Game.h"
#include "game/NAS_PickACard/ModelRuntime/RuntimeCards.h"

namespace engine { class Specks; }

namespace Tarnwick::NASPickACard::View {

using namespace Model;
class VARORAHeroDeckCard;

class CardRow : public Component {
public:
    void Clear();
    Ref<Object> Deal(const InPlay<RuntimeCardBase>&);          // adds a card that moves up when it is tapped
    Ref<VARORAHeroDeckCard> Offer(const InPlay<RuntimeCardBase>&);         // adds a card that pulses when it can be chosen
    Ref<Object> DealPicture(const RuntimeCardBase&);           // adds a card that can only be looked at
    void Choose(const RuntimeCardBase&);       // final choice: the others turn face down, and can't be chosen any more
    void Celebrate(const RuntimeCardBase&);    // shows stars around this card

private:
    void AnimateIn(Ref<Object> card);
    void OnFaceUp(Ref<Object> card);
    Routine AcceptTaps();
    Ref<Object> CardOf(const RuntimeCardBase&) const;
    Ref<Specks> Stars_;
    int mDealtCount = 0, mFaceDownCount = 0;
    bool mIsOffer = false;
    DESCRIBED(CardRow);
};

}
