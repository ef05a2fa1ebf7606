// Cards that a popup deals: each drops into the row after the one before it, and turns up.
//
//   row->Clear();
//   for (auto& card : offer) row->Offer(card)->OnUserClickUpgradeCard.add(this, &Popup::Upgrade);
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
    Ref<Object> Deal(const InPlay<RuntimeCardBase>&);          // one that rises when it is tapped
    Ref<VARORAHeroDeckCard> Offer(const InPlay<RuntimeCardBase>&);         // one of several, which stirs until it is chosen
    Ref<Object> DealPicture(const RuntimeCardBase&);           // one that only shows itself
    void Choose(const RuntimeCardBase&);       // for good: it moves to the middle, and the others go
    void Celebrate(const RuntimeCardBase&);    // with stars

private:
    void Drop(Ref<Object> card);
    static void Leave(Ref<Object> card);
    Ref<Object> CardOf(const RuntimeCardBase&) const;
    Ref<Specks> Stars_;
    int mDealt = 0;
    DESCRIBED(CardRow);
};

}
