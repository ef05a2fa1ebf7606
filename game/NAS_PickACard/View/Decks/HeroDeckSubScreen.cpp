#include "game/NAS_PickACard/View/Decks/HeroDeckSubScreen.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/screen/Label.h"
#include "game/NAS_PickACard/Controller/PickACardDesignerDataManager.h"
#include "game/NAS_PickACard/Controller/PickACardPlayerSaveDataManager.h"
#include "game/NAS_PickACard/Controller/PickACardRunTimeDataManager.h"
#include "game/NAS_PickACard/View/Cards/VARORAHeroDeckCard.h"
#include "game/NAS_PickACard/View/Decks/HeroDeckCardInfo.h"
#include "game/audio/GameSFX.h"
#include "game/kernel/QuenorHeroID.h"
#include "game/kernel/StringExtensions.h"
#include "game/kernel/VelmoUtils.h"
#include "game/ui/ScrollToItem.h"
#include <algorithm>

namespace Tarnwick::NASPickACard::View {

DESCRIBE(HeroDeckSubScreenBase, MEMBER(Tab), MEMBER(DeckRoot_), MEMBER(HiddenCard_), MEMBER(CardInfo_), MEMBER(Scroll_),
    MEMBER(FinisherDescription_))

using Controller::PickACardDesignerDataManager;
using Controller::PickACardRunTimeDataManager;
using Quenor_2_0::PlayerData::Controller::CardGameProgress;
using Quenor_2_0::PlayerData::Controller::PickACardPlayerSaveDataManager;

namespace {

std::string NameOf(const RuntimeCardBase& card) { return StringExtensions::ToUpper(card.CardName()); }

// ---- the kinds of cards

using Data = PickACardRunTimeDataManager;
template<class List> CardList toCardList(const List& cards) { return {cards.begin(), cards.end()}; }

struct Kind {
    CardList (*cards)(const Data&, const std::string& deckId, bool withLevels);
    bool isFaceUp = false;                     // true: face up from the start, even if the player hasn't seen the card
};
const Kind& kindOf(HesoDecksScreenTab tab) {
    static const Kind kinds[] = {              // one entry for each HesoDecksScreenTab, in the same order
        {[](const Data& data, const std::string& deckId, bool) { return toCardList(data.GetRuntimeActionCardsList(deckId)); }},
        {[](const Data& data, const std::string&, bool) { return toCardList(data.GetRuntimeNASTargetList()); }},
        {[](const Data& data, const std::string& deckId, bool withLevels) {
            return withLevels ? toCardList(data.GetRuntimeAdverbCardsList(deckId)) : toCardList(data.GetRunTimeAdverbsCardList()); }},
        {[](const Data& data, const std::string& deckId, bool) { return toCardList(data.GetRuntimeHeroFinisherCardsList(deckId)); }, true},
        {[](const Data& data, const std::string&, bool) { return toCardList(data.GetRuntimeAdjectiveList(false)); }},
    };
    return kinds[std::size_t(tab)];
}

}

void HeroDeckSubScreenBase::SetUpPage(QuenorHeroID heroId, const std::string& deckId, bool loadCardLevel) {
    CleanUp();
    mHeroId = heroId;
    mDeckId = deckId;
    mLoadCardLevel = loadCardLevel;
}

void HeroDeckSubScreenBase::CleanUp() {
    mCardsFlipped = mIsLoaded = false;
    ClearChildObjectsImmidiate(*DeckRoot_);
    mCardsOnScreen.clear();
    WordTransform = {};
}

void HeroDeckSubScreenBase::Show() {
    LoadCards();
    object().setActive(true);
}

const std::vector<Ref<VARORACard>>& HeroDeckSubScreenBase::GetListOfCardsOnScreen() {
    LoadCards();
    return mCardsOnScreen;
}

void HeroDeckSubScreenBase::LoadCards() {
    if (std::exchange(mIsLoaded, true)) return;
    auto cards = kindOf(Tab).cards(*PickACardRunTimeDataManager::Get(), mDeckId, mLoadCardLevel);
    // Finishers keep the order of their deck, in which the hero's own finisher comes first.
    if (Tab != HesoDecksScreenTab::HeroFinishers) std::ranges::stable_sort(cards, {}, [](auto& card) { return NameOf(*card); });
    for (auto& card : cards) AddCard(card);
}

void HeroDeckSubScreenBase::AddCard(const InPlay<RuntimeCardBase>& card) {
    bool isFaceUp = kindOf(Tab).isFaceUp;
    bool isDiscovered = CardGameProgress().DictionaryProgressData.IsCardDiscoverd(card->CardType(), card->CardId());
    if (!isDiscovered && !isFaceUp) {
        instantiate(HiddenCard_, DeckRoot_);
        return;
    }
    auto object = CardViewUtils::LoadCardUiObject(*card, DeckRoot_);
    auto view = object->get<VARORACard>();
    auto face = object->get<VARORAHeroDeckCard>();
    view->Initialize(card, false);
    face->cardBase = card;
    face->showLevel = mLoadCardLevel && (Tab == HesoDecksScreenTab::Actions || Tab == HesoDecksScreenTab::Adverbs);
    if (Tab == HesoDecksScreenTab::HeroFinishers) {
        bool isChosen = card->CardId() == PickACardRunTimeDataManager::Get()->GetSelectedHerDeckHeroFinisherCard(mDeckId);
        face->SetOnSelected(isChosen);
        if (isChosen) ShowDescription(*card);
        face->OnUserSelectFinisher.add(this, &HeroDeckSubScreenBase::OnSelected);
    } else {
        face->OnUserClickLoadCardObj.add(this, &HeroDeckSubScreenBase::OnClickCard);
        face->OnUserClickSetCardLevel.add(this, &HeroDeckSubScreenBase::OnClickSetCardLevel);
        if (mLoadCardLevel) ShowLevel(*face, card);
    }
    object->setActive(true);
    view->SetCardTurned(isFaceUp);
    if (!isDiscovered) return;
    auto& discoveries = CardGameProgress().DictionaryProgressData;
    face->SetNewCardLabelState(discoveries.IsCardDiscoverdAndIsNewlyDiscoverdCard(card->CardType(), card->CardId()));
    mCardsOnScreen.push_back(view);
    AddToIndex(*card, object);
}

void HeroDeckSubScreenBase::AddToIndex(const RuntimeCardBase& card, Ref<Object> object) {
    if (card.CardName().empty()) return logError("CardName is missing " + card.CardId());
    auto letter = NameOf(card).substr(0, 1);
    if (!WordTransform.contains(letter)) WordTransform[letter] = object;
}

// ---- levels of cards

void HeroDeckSubScreenBase::ShowLevel(VARORAHeroDeckCard& face, const InPlay<RuntimeCardBase>& card) const {
    if (auto& level = card->CardLevelInfo) face.SetLevelStar(level->Level, true);
    auto* deck = CardGameProgress().GetHeroDeck(mDeckId);
    auto* levels = PickACardDesignerDataManager::Get()->CardLevelingDataCollection.GetCardLevelingInfo(card->CardType());
    if (!face.showLevel || !deck || !levels || !card->CardLevelInfo) return;
    auto& experience = Tab == HesoDecksScreenTab::Actions ? deck->ActionEXP : deck->AdverbEXP;
    auto* points = experience.find(card->CardId());
    if (auto level = levels->GetLevel(card->CardLevelInfo->Level))
        face.SetLevelBar(float(level->UpdatePointRequired), points ? *points : 0);
    if (auto action = std::dynamic_pointer_cast<RunTimeActionCard>(card)) face.HeroDecks = LevelSteps(action->ActionCardType());
}

// Returns the words for this action, from the weakest to the strongest, each with the highest power for which the hero uses it.
List<HeroDeckAdjective> HeroDeckSubScreenBase::LevelSteps(ActionCardType action) const {
    auto designed = PickACardDesignerDataManager::Get();
    auto deck = designed->HeroDecksCollection.GetNoneFTUHeroDeck(mHeroId);
    auto* own = deck ? deck->HeroActionAdjectivesData.HeroAdjectives.find(action) : nullptr;
    auto card = designed->ActionCardsCollection.GetActionCard(action);
    if (!own || !card) return NONE;
    auto steps = *own;
    for (std::size_t i = 0; i < std::min(steps.size(), card->UpgradeCard.size()); ++i)
        steps[i].AdjectiveId = card->UpgradeCard[i].ActionString;
    return steps;
}

// ---- turning the cards over

void HeroDeckSubScreenBase::FlipCards() {
    LoadCards();
    if (kindOf(Tab).isFaceUp) return ForceCardsFlip(true);
    if (std::exchange(mCardsFlipped, true)) return;
    if (mCardsOnScreen.size() >= 4) PlayFX(GameSFX::SFX::SFX_UI_Cards_Turn);
    // Only the cards that can be in sight turn one after the other. The rest is turned now, so that players who scroll needn't wait.
    constexpr std::size_t mostInSight = 24;
    for (std::size_t i = 0; i < mCardsOnScreen.size(); ++i) {
        auto& card = mCardsOnScreen[i];
        Action showLevel(card->object().get<VARORAHeroDeckCard>().get(), &VARORAHeroDeckCard::ShowLevelInfo);
        if (i >= mostInSight || card->GetCardTurnState()) card->SetCardTurned(true);
        else card->SetCardTurnedAnimated(true, showLevel, 0.2f + 0.1f * float(i));
    }
}

void HeroDeckSubScreenBase::ForceCardsFlip(bool isFaceUp) {
    for (auto& card : mCardsOnScreen) card->SetCardTurned(isFaceUp);
    mCardsFlipped = isFaceUp;
}

void HeroDeckSubScreenBase::SnapTo(const std::string& key) {
    ForceCardsFlip(true);                      // the player wants to see these cards now
    if (auto* card = WordTransform.find(StringExtensions::ToUpper(key))) Scroll_->CenterOnItem(*card);
}

// ---- taps on cards

void HeroDeckSubScreenBase::OnClickCard(Ref<Object> card) {
    auto face = card->get<VARORAHeroDeckCard>();
    face->SetNewCardLabelState(false);
    CardGameProgress().DictionaryProgressData.MarkCardNoLongerNewlyDiscoverdCard(face->cardBase->CardType(), face->cardBase->CardId());
    CheckNewLabelState(Tab);
    CardInfo_->object().setActive(true);
    CardInfo_->LoadCardPrefab(card, !face->HeroDecks.empty());
    PickACardPlayerSaveDataManager::Get()->Save();
}

void HeroDeckSubScreenBase::OnClickSetCardLevel(List<HeroDeckAdjective> steps) { CardInfo_->SetCardLevelInfo(steps); }

void HeroDeckSubScreenBase::ShowDescription(const RuntimeCardBase& finisher) {
    if (!FinisherDescription_) return;
    FinisherDescription_->text = finisher.GetCardDescription();
    FinisherDescription_->object().parent()->setActive(!FinisherDescription_->text.empty());
}

void HeroDeckSubScreenBase::OnSelected(InPlay<RuntimeCardBase> finisher) {
    ShowDescription(*finisher);
    for (auto& other : DeckRoot_->findAllBelow<VARORAHeroDeckCard>(Find::All)) other->SetOnSelected(other->cardBase == finisher);
    PickACardRunTimeDataManager::Get()->OnSelectHeroFinisher(finisher->CardId());
    PickACardPlayerSaveDataManager::Get()->Save();
    PlayFX(GameSFX::SFX::SFX_UI_WordCardSelect);
}

}
