// The parts of a card besides its picture and its word: stars for its level, a bar for its progress to the next level, labels for new and
// selected cards, and effects on cards that are stronger or weaker than usual. A tap raises several events; deck pages and popups use the
// one that they need.
//
//   auto face = CardViewUtils::LoadCardUiObject(*card, row)->get<VARORAHeroDeckCard>();
//   face->SetLevelStar(2, true);
//   face->OnUserClickUpgradeCard.add(this, &MyPopup::Upgrade);
//   face->object().setActive(true);
#pragma once
#include "engine/screen/Drawing.h"
#include "game/Game.h"
#include "game/NAS_PickACard/Model/HeroDecks.h"
#include "game/NAS_PickACard/ModelRuntime/RuntimeCards.h"

namespace engine { class Image; }

namespace Tarnwick::NASPickACard::View {

using namespace Model;

class VARORAHeroDeckCard : public Component {
public:
    // A tap raises these events in this order.
    Event<Ref<Object>> OnUserClickLoadCardObj;
    Event<List<HeroDeckAdjective>> OnUserClickSetCardLevel;    // raised only if the card has HeroDecks
    Event<InPlay<RuntimeCardBase>> OnUserClickUpgradeCard, OnUserSelectFinisher;

    InPlay<RuntimeCardBase> cardBase;          // the card that is shown; argument of OnUserClickUpgradeCard and OnUserSelectFinisher
    // The words for an action, from the weakest to the strongest; empty except on the hero-deck screen
    List<HeroDeckAdjective> HeroDecks = NONE;
    bool showLevel = false;                    // true: the card shows its progress to the next level

    void SetLevelStar(int level, bool showLevel);              // at the highest level, the label "top!" replaces the stars
    void SetLevelBar(float pointsNeeded, float currentPoints); // at the highest level, the bar is always full
    void ShowLevelInfo() { SetShown(showLevel ? LevelUP_ : nullptr, true); }
    void HideLevelInfo() { SetShown(showLevel ? LevelUP_ : nullptr, false); }
    void EnablePowerTap() { SetShown(PowerTap_, true); }
    void CardPoweredUp() { SetShown(PositiveEffect_, true); }
    void CardPoweredDown() { SetShown(NegativeEffect_, true); }
    void CardPoweredUpWaitForPowerTap() { start(PowerUpLater()); }
    void ChangePowerUpMaterialState(bool isChoosable);         // makes the effects faint if the card can't be chosen
    void SetOnSelected(bool state) { SetShown(SelectedLabel_, state); }
    void SetNewCardLabelState(bool state) { SetShown(NewLabel_, state); }

private:
    void Created() override;
    void OnUseClickCard();
    Routine PowerUpLater();
    static void SetShown(Ref<Object> part, bool state) { if (part) part->setActive(state); }

    Ref<Object> LevelUP_, LevelStar_, LevelMax_, PowerTap_, PositiveEffect_, NegativeEffect_, SelectedLabel_, NewLabel_;
    Ref<Image> LevelBar_;
    List<Ref<Image>> LevelStars_;
    bool mHasHighestLevel = false;
    std::shared_ptr<const Drawing> LevelAchieved_, LevelNotAchieved_;
    DESCRIBED(VARORAHeroDeckCard);
};

// Creates card objects from their templates. The new objects are inactive, so that the caller can set them up before showing them. A card
// without its own template gets the placeholder of its type.
struct CardViewUtils {
    static constexpr auto Folder = "Prefabs/UI/PickACard/CardDecks/", Placeholder = "__Generic_Placeholder";

    static std::string PathOf(NASCardType type, const std::string& cardId) { return Folder + std::string(nameOf(type)) + "/" + cardId; }
    static Ref<Object> LoadCardUiObject(NASCardType, const std::string& cardId, Ref<Object> parent);
    static Ref<Object> LoadCardUiObject(const RuntimeCardBase& card, Ref<Object> parent) {
        return LoadCardUiObject(card.CardType(), card.CardId(), parent);
    }
    // Creates a card that can only be looked at: it shrinks while it is pressed, but can't be chosen or turned over.
    static Ref<Object> LoadCardUiObjectNoScripts(NASCardType, const std::string& cardId, Ref<Object> parent);
    static Ref<Object> LoadCardUiObjectNoScripts(
        NASCardType, const std::string& cardId, Ref<Object> parent, const std::string& title, const std::string& description);
};

// Shows a picture for the chosen action. This component belongs on the image that shows it.
class ActionSpecificImage : public Component {
public:
    void SetDefault() { Show(DefaultImage_); }
    void OnChangeAction(ActionCardType);

private:
    void Created() override { SetDefault(); }
    void Show(const std::shared_ptr<const Drawing>&);
    std::shared_ptr<const Drawing> DefaultImage_, AttackImage_, UseImage_, ThrowImage_, ExamineImage_, GiveImage_, TalkImage_;
    DESCRIBED(ActionSpecificImage);
};

}
