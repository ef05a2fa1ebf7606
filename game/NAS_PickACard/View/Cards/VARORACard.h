// A card that can be chosen: in the hand, and wherever one of several is picked. It shows a card in play, rises when it is tapped,
// lies in the shade while it can't be chosen, and turns. Its face, which deck pages and popups use as well, is VARORAHeroDeckCard.
//
//   auto card = CardViewUtils::LoadCardUiObject(*inPlay, row)->get<VARORACard>();
//   card->Initialize(inPlay, true);
//   card->object().setActive(true);
#pragma once
#include "engine/core/Own.h"
#include "engine/screen/Material.h"
#include "game/Game.h"
#include "game/NAS_PickACard/ModelRuntime/RuntimeCards.h"

namespace engine { class Image; class Label; }
class CardSlot;
class IVelmoUITweenBase;

namespace Tarnwick::NASPickACard::View {

using namespace Model;
class NACPACEnlargeCard;
class VARORAHeroDeckCard;

// What a card is called, and its taps.
class VARORACardUI : public Component {
public:
    Event<> OnUserClickOnCard, OnUserClickSetCardLevel;        // in this order
    void OnUserClickTheCard();                 // its button
    void SetCard(const RuntimeCardBase&);
    void SetCardText(const std::string& title, const std::string& description);
    void SetRounds(const RuntimeCardBase&);    // where it is one that counts down
    void ShowFlavorText();                     // where the card is large enough to read it

private:
    Ref<Label> CardName_, CardFlavorText_;
    Ref<Label> Rounds_;                        // until trouble comes, on a card that counts down
    DESCRIBED(VARORACardUI);
};

struct CardEffects {                           // of a level
    Own<Material> material, shine;             // the second one passes over the card; none: it doesn't shine
    DESCRIBED(CardEffects);
};

// Cards look more precious with each level, and the highest ones shine.
class VARORACardEffectController : public Component {
public:
    void SetCardMaterial(int cardLevel);

private:
    Ref<Image> Image_, Shine_;                 // the second one lies over the card
    List<CardEffects> CardEffects_ = EMPTY;    // from level 1 on; the last one is for all above
    DESCRIBED(VARORACardEffectController);
};

// Now and then light passes over all cards on the table, from left to right. Its object's image shows what of it falls on this one.
class ShinyCardAnimationTool : public Component {
    void LateStep(float seconds) override;
    DESCRIBED(ShinyCardAnimationTool);
};

// Whoever holds the card.
struct ICardHolder {
    virtual ~ICardHolder() = default;
    virtual bool TakesCards() const = 0;       // otherwise a tap does nothing
    virtual void OnSelectCard(const InPlay<RuntimeCardBase>&) = 0;
    virtual void OnDeSelectCard(const InPlay<RuntimeCardBase>&) = 0;
    virtual void EnlargeCard(const InPlay<RuntimeCardBase>&) = 0;
};

class VARORACard : public Component {
public:
    void Initialize(InPlay<RuntimeCardBase> item, bool enableOnCardSelect);
    void SetCardInteractable(bool);
    void SetCardTurned(bool isFaceUp);
    void SetCardTurnedAnimated(bool isFaceUp, Action onFinish, float delay = 0);
    void Deselect() { mIsSelected = false; }   // tells nobody
    void IntroPulseAnimation() { mPulses = true; }             // until it is chosen
    void AnimateLevelBar(int pointsNeeded, float currentPoints, float pointsToAdd, Action onComplete);
    void OnClickButtonSelectCard();

    bool IsInteractable() const { return mIsInteractable; }
    bool GetCardTurnState() const { return mIsTurned; }
    bool IsSelected() const { return mIsSelected; }

    Ref<ICardHolder> Handler;                  // none outside a hand
    InPlay<RuntimeCardBase> CardRunTimeData;

private:
    void Step(float seconds) override;
    Routine FillLevelBar(int pointsNeeded, float currentPoints, float pointsToAdd, Action onComplete);

    Ref<Object> Lift_;                         // all of it that is seen; the root is its place in the row
    Ref<IVelmoUITweenBase> RotationTweener_;    // from face up to face down
    bool mIsInteractable = true, mIsTurned = true, mIsSelected = false, mPulses = false;
    float mTime = 0;
    double mChosenAt = -1;
    DESCRIBED(VARORACard);
};

// A finger that rests on the card for a while asks to see it large. The tap that ends the touch then isn't one.
class NACPACEnlargeCard : public Component {
public:
    bool WasHeld() const { return mWasHeld; }  // in this touch, or the last one

private:
    void Step(float seconds) override;
    float HoldTime_ = 2;                       // seconds
    float mHeld = 0;
    bool mWasHeld = false;
    DESCRIBED(NACPACEnlargeCard);
};

}
