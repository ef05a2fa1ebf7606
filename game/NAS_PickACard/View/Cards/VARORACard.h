// The view of a card that the player can choose, in the hand or in a popup. The card moves up when it is tapped, is shaded while it can't
// be chosen, and can be turned over. Stars, labels and other parts that cards also have on deck pages are in VARORAHeroDeckCard.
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
class VARORAHandOfCard;
class VARORAHeroDeckCard;

// The texts on a card, and its tap events.
class VARORACardUI : public Component {
public:
    Event<> OnUserClickOnCard, OnUserClickSetCardLevel;        // a tap raises them in this order
    void OnUserClickTheCard();                 // called by the card's button
    void SetCard(const RuntimeCardBase&);
    void SetCardText(const std::string& title, const std::string& description);
    void SetRounds(const RuntimeCardBase&);    // if the card has a countdown, shows how many rounds are left
    void ShowFlavorText();                     // shows the flavor text; used where the card is large enough to read it

private:
    Ref<Label> CardName_, CardFlavorText_;
    Ref<Label> Rounds_;                        // number of rounds until the card's countdown ends; only on cards with a countdown
    DESCRIBED(VARORACardUI);
};

struct CardEffects {                           // the effects of one card level
    Own<Material> material, shine;             // `shine` moves over the card; null: the card doesn't shine
    DESCRIBED(CardEffects);
};

// The higher a card's level, the more precious it looks. Cards of the highest levels also shine.
class VARORACardEffectController : public Component {
public:
    void SetCardMaterial(int cardLevel);

private:
    Ref<Image> Image_, Shine_;                 // Shine_ is drawn over the card
    List<CardEffects> CardEffects_;            // starting with level 1; the last entry is for all higher levels
    DESCRIBED(VARORACardEffectController);
};

// Every few seconds, a light moves over all shiny cards on the screen, from left to right. This component belongs on the image that shows
// the light on one card.
class ShinyCardAnimationTool : public Component {
    void LateStep(float seconds) override;
    DESCRIBED(ShinyCardAnimationTool);
};

class VARORACard : public Component {
public:
    void Initialize(InPlay<RuntimeCardBase> item, bool enableOnCardSelect);
    void SetCardInteractable(bool);
    void SetCardTurned(bool isFaceUp);
    void SetCardTurnedAnimated(bool isFaceUp, Action onFinish, float delay = 0);
    void Deselect();                           // doesn't notify Handler
    void IntroPulseAnimation() { mPulses = true; }             // the card pulses until it is chosen, but only while it can be chosen
    bool IsPulsing() const { return mPulses && mIsInteractable; }
    void AnimateLevelBar(int pointsNeeded, float currentPoints, float pointsToAdd, Action onComplete);
    void OnClickButtonSelectCard();

    bool IsInteractable() const { return mIsInteractable; }
    bool GetCardTurnState() const { return mIsTurned; }        // true: face up
    bool IsSelected() const { return mIsSelected; }

    Ref<VARORAHandOfCard> Handler;             // the hand that contains this card; null for cards in other places
    InPlay<RuntimeCardBase> CardRunTimeData;

private:
    void Step(float seconds) override;
    void UpdateSlot();
    Routine FillLevelBar(int pointsNeeded, float currentPoints, float pointsToAdd, Action onComplete);

    Ref<Object> MovingPart_;                   // rises and turns; the root object, with the shadow, stays in its place in the row
    Ref<IVelmoUITweenBase> RotationTweener_;    // turns the card from face up to face down
    bool mIsInteractable = true, mIsSelected = false, mPulses = false;
    bool mIsTurned = true;                     // true: the card is face up
    float mPulseTime = 0;
    double mSelectedAt = -1;
    DESCRIBED(VARORACard);
};

// A long press enlarges a card in the hand, except in the first tutorial. If the card is already chosen, the end of the press doesn't
// deselect it.
class NACPACEnlargeCard : public Component {
public:
    bool WasHeld() const { return mWasHeld; }  // true if the current or latest touch was a long press

private:
    void Step(float seconds) override;
    float HoldTime_ = 2;                       // seconds until a touch counts as a long press
    float mHeldSeconds = 0;
    bool mWasHeld = false;
    DESCRIBED(NACPACEnlargeCard);
};

}
