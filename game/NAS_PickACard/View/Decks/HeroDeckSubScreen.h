// Pages of cards: one kind each, sorted, with those that the player has met face up. The hero-deck screen shows them with their levels,
// the dictionary without.
//
//   page->SetUpPage(QuenorHeroID::lumira, deckId, true);
//   page->Show();
//   page->FlipCards();
//
// A kind is a row of the table in the source file; a page in a template names its own: <HeroDeckSubScreenBase Tab="Adverbs" .../>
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
    // Its cards are made when they are first needed
    void SetUpPage(QuenorHeroID heroId, const std::string& deckId, bool loadCardLevel);
    void CleanUp();
    void Show();
    void HideImmediately() { object().setActive(false); }
    void FlipCards();                          // turns them over, one after the other; nothing when they are face up
    void ForceCardsFlip(bool turned);          // all at once
    void SnapTo(const std::string& key);       // the first card with this letter
    const std::vector<Ref<VARORACard>>& GetListOfCardsOnScreen();          // those that the player has met, by name; tricks by deck

    Event<HesoDecksScreenTab> CheckNewLabelState;              // a card is no longer new

private:
    void LoadCards();
    void AddCard(const InPlay<RuntimeCardBase>& card);
    void AddToIndex(const RuntimeCardBase& card, Ref<Object> object);
    void ShowLevel(VARORAHeroDeckCard& face, const InPlay<RuntimeCardBase>& card) const;
    List<HeroDeckAdjective> LevelSteps(ActionCardType action) const;
    void Explain(const RuntimeCardBase& trick);
    void OnClickCard(Ref<Object> card);
    void OnClickSetCardLevel(List<HeroDeckAdjective> steps);
    void OnSelected(InPlay<RuntimeCardBase> finisher);

    HesoDecksScreenTab Tab{};
    Ref<Object> DeckRoot_, HiddenCard_;        // the second is a template, for cards that the player hasn't met
    Ref<HeroDeckCardInfo> CardInfo_;
    Ref<ScrollToItem> Scroll_;
    Ref<Label> ChosenTrick_;                   // what the chosen one does, on the page of tricks

    QuenorHeroID mHeroId{};
    std::string mDeckId;
    bool mLoadCardLevel = false, mIsLoaded = false, mCardsFlipped = false;
    std::vector<Ref<VARORACard>> mCardsOnScreen;
    Map<std::string, Ref<Object>> WordTransform = EMPTY;       // the first card of each letter
    DESCRIBED(HeroDeckSubScreenBase);
};

}
