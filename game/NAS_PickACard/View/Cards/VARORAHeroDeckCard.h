// What a card shows besides its picture and its word: stars for its level, the way to the next one, whether it is new, chosen, or
// stronger or weaker than usual. Deck pages and popups listen to its taps; each to the event that it needs.
//
//   auto face = CardViewUtils::LoadCardUiObject(*card, row)->get<VARORAHeroDeckCard>();
//   face->SetLevelStar(2, true);
//   face->OnUserClickUpgradeCard.add(this, &CardUpgradePopup::Upgrade);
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
    // A tap raises them in this order.
    Event<Ref<Object>> OnUserClickLoadCardObj;
    Event<List<HeroDeckAdjective>> OnUserClickSetCardLevel;    // only of an action that has level steps
    Event<InPlay<RuntimeCardBase>> OnUserClickUpgradeCard, OnUserSelectFinisher;

    InPlay<RuntimeCardBase> cardBase;          // what the last two are told
    List<HeroDeckAdjective> HeroDecks;         // an action's level steps; otherwise none
    bool showLevel = false;                    // the way to the next level belongs to this card

    void SetLevelStar(int level, bool showLevel);              // at the highest one a crown takes the stars' place
    void SetLevelBar(float pointsNeeded, float currentPoints);
    void ShowLevelInfo() { SetShown(showLevel ? LevelUP_ : nullptr, true); }
    void HideLevelInfo() { SetShown(showLevel ? LevelUP_ : nullptr, false); }
    void EnablePowerTap() { SetShown(PowerTap_, true); }
    void CardPoweredUp() { SetShown(PositiveEffect_, true); }
    void CardPoweredDown() { SetShown(NegativeEffect_, true); }
    void CardPoweredUpWaitForPowerTap() { start(PowerUpLater()); }
    void ChangePowerUpMaterialState(bool isChoosable);         // effects are faint on a card that can't be chosen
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
    std::shared_ptr<const Drawing> LevelAchieved_, LevelNotAchieved_;
    DESCRIBED(VARORAHeroDeckCard);
};

// Makes card objects from their templates. They are inactive: whoever asked fills them, and then shows them. A card without a template
// has the general one of its type.
struct CardViewUtils {
    static constexpr auto Folder = "Prefabs/UI/PickACard/CardDecks/", Placeholder = "__Generic_Placeholder";

    static std::string PathOf(NASCardType type, const std::string& cardId) { return Folder + std::string(nameOf(type)) + "/" + cardId; }
    static Ref<Object> LoadCardUiObject(NASCardType, const std::string& cardId, Ref<Object> parent);
    static Ref<Object> LoadCardUiObject(const RuntimeCardBase& card, Ref<Object> parent) {
        return LoadCardUiObject(card.CardType(), card.CardId(), parent);
    }
    // A picture of the card, which does nothing.
    static Ref<Object> LoadCardUiObjectNoScripts(NASCardType, const std::string& cardId, Ref<Object> parent);
    static Ref<Object> LoadCardUiObjectNoScripts(
        NASCardType, const std::string& cardId, Ref<Object> parent, const std::string& title, const std::string& description);
};

// Its object's image shows what the hero is about to do.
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
