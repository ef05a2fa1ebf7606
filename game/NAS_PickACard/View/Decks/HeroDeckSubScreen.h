// Pages of cards. Each page shows one kind of card. Except for finishers, the cards are sorted by name, and those that the player hasn't
// seen yet stay face down. The hero-deck screen shows the cards with their levels, the dictionary without.
//
//   page->SetUpPage(QuenorHeroID::lumira, deckId, true);
//   page->Show();
//   page->FlipCards();
//
// The source file has a table with one row for each kind. In a template, a page names its kind: <HeroDeckSubScreenBase Tab="Adverbs" .../>
#pragma once
#include "game/NAS_PickACard/Model/HeroDecks.h"
#include "game/NAS_PickACard/View/Cards/VARORACard.h"

enum class QuenorHeroID : int;
class ScrollToItem;

namespace Tarnwick::NASPickACard::View {

class HeroDeckCardInfo;
class VARORAHeroDeckCard;

class HeroDeckSubScreenBase : public Component {
public:
    HesoDecksScreenTab GetSubScreenType() const { return Tab; }
    // Sets what the page shows. The page creates its cards later, when they are first needed.
    void SetUpPage(QuenorHeroID heroId, const std::string& deckId, bool loadCardLevel);
    void CleanUp();
    void Show();
    void HideImmediately() { object().setActive(false); }
    void FlipCards();                          // turns the cards face up, one after the other; does nothing if they are already face up
    void ForceCardsFlip(bool isFaceUp);        // turns all cards immediately, without an animation
    void SnapTo(const std::string& key);       // scrolls to the first card whose name begins with the letter `key`
    // The cards that the player has seen, sorted by name. Finishers are in the order of their deck.
    const std::vector<Ref<VARORACard>>& GetListOfCardsOnScreen();

    // Raised when the player looks at a card, which is then no longer new, so that the tab can update its label
    Event<HesoDecksScreenTab> CheckNewLabelState;

private:
    void LoadCards();
    void AddCard(const InPlay<RuntimeCardBase>& card);
    void AddToIndex(const RuntimeCardBase& card, Ref<Object> object);
    void ShowLevel(VARORAHeroDeckCard& face, const InPlay<RuntimeCardBase>& card) const;
    List<HeroDeckAdjective> LevelSteps(ActionCardType action) const;
    void ShowDescription(const RuntimeCardBase& finisher);
    void OnClickCard(Ref<Object> card);
    void OnClickSetCardLevel(List<HeroDeckAdjective> steps);
    void OnSelected(InPlay<RuntimeCardBase> finisher);

    HesoDecksScreenTab Tab{};
    Ref<Object> DeckRoot_, HiddenCard_;        // HiddenCard_: template for cards that the player hasn't seen yet
    Ref<HeroDeckCardInfo> CardInfo_;
    Ref<ScrollToItem> Scroll_;
    Ref<Label> FinisherDescription_;           // describes the chosen finisher; null on pages without finishers

    QuenorHeroID mHeroId{};
    std::string mDeckId;
    bool mLoadCardLevel = false, mIsLoaded = false, mCardsFlipped = false;
    std::vector<Ref<VARORACard>> mCardsOnScreen;
    Map<std::string, Ref<Object>> WordTransform;               // the first card for each initial letter
    DESCRIBED(HeroDeckSubScreenBase);
};

}
