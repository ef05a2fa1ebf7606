// For tests of the card game's runs and encounters. The class Table replaces the screen, and draws nothing. PlayedRuns chooses cards like a
// child: any action, any target, and some of the adverbs that fit.
#pragma once
#include "engine/core/Describe.h"
#include "game/NAS_PickACard/Controller/PickACardDesignerDataManager.h"
#include "game/NAS_PickACard/Controller/PickACardPlayerSaveDataManager.h"
#include "game/NAS_PickACard/GamePlay/VARORAEventManager.h"
#include "game/NAS_PickACard/GamePlay/VARORARunManager.h"
#include "game/VelmoTheater/Assembly/HeroQuipFormatter.h"
#include "game/VelmoTheater/Playback/TheaterSession.h"
#include "game/VelmoTheater/QuenorSpeechBubbleType.h"
#include "game/kernel/GlobalData.h"
#include "game/kernel/ListExtensions.h"
#include "game/kernel/QuenorHeroID.h"
#include "game/onboarding/flags/OnBoardingManagerPAC.h"
#include "tests/TestGame.h"
#include <map>
#include <set>

namespace Tarnwick::NASPickACard::GamePlay {

using namespace View;
using Quenor_2_0::PlayerData::Controller::PickACardPlayerSaveDataManager;

// Replaces the encounter screen, the popups and the comic theater. It draws nothing. Animations end immediately, comics after one frame.
class Table : public Component,
              public INASPickACardScreen,
              public INASHandOfCard,
              public IThreholdMeterManagerV2,
              public INASChainCard,
              public INASSentenceBuilder,
              public IVARORAPlayButton,
              public IVARORAHandGuide,
              public IRunPopups,
              public IComicTheater {
public:
    Event<OnSelectCardActionEventParm> onSelect, onDeselect;
    Event<> onPlay, onChain;
    CardList cards;
    std::set<InPlay<RuntimeCardBase>> open, selected;
    InPlay<RuntimeCardBase> pointedAt;
    bool canPlay = false, isPlayPointedAt = false, offersUpgrade = false, givesUp = true;
    bool celebrates = false;                   // true: a won encounter waits until the test calls success()
    std::string sentence, advice;
    std::string caption;                       // the last caption of the latest comic, or "" if the comic had none
    int panels = 0, rounds = 0;
    float mostHearts = 0;                      // highest value that SetHeroHealth() has received, from 0 to 1
    std::map<std::string, int> lines;          // lines that were spoken in the panels, and how often
    std::vector<std::string> comics;           // ids of the comics that were requested before and after encounters
    Action backToMap, retry, success, upgradeDone;

    void Tap(const InPlay<RuntimeCardBase>& card) {
        if (!open.contains(card)) return;
        if (selected.erase(card)) return onDeselect({0, card});
        selected.insert(card);
        onSelect({0, card});
    }
    CardList Open(NASCardType type) const {
        CardList all;
        for (auto& card : cards) if (card->CardType() == type && open.contains(card) && !selected.contains(card)) all.push_back(card);
        return all;
    }

    INASHandOfCard& HandOfCards() override { return *this; }
    IThreholdMeterManagerV2& ThresholdMeter() override { return *this; }
    INASChainCard& ChainCard() override { return *this; }
    INASSentenceBuilder& SentenceBuilder() override { return *this; }
    IVARORAPlayButton& PlayButtonHandler() override { return *this; }
    IVARORAHandGuide& HandGuide() override { return *this; }
    void RestScreen() override { Reset(); }

    Event<OnSelectCardActionEventParm>& OnUserSelectCard() override { return onSelect; }
    Event<OnSelectCardActionEventParm>& OnUserDeselectCard() override { return onDeselect; }
    void PopulateHand(const CardList& c, const std::vector<NASCardType>& closed) override {
        Reset();
        cards = c;
        for (auto& card : c) if (!std::ranges::count(closed, card->CardType())) open.insert(card);
        ++rounds;
    }
    void AddNewCard(const InPlay<RuntimeCardBase>&) override {}
    void RemoveCardFromHand(const InPlay<RuntimeCardBase>&) override {}
    void Reset() override { cards.clear(); open.clear(); selected.clear(); canPlay = false; }
    void SetListOfCardsInteractableByType(bool s, const std::vector<NASCardType>& types) override {
        for (auto& c : cards)
            if (std::ranges::count(types, c->CardType())) SetCardInteractable(s, c);
    }
    void SetListOfCardsInteractable(bool s, const CardList& list) override { for (auto& c : list) SetCardInteractable(s, c); }
    void SetCardInteractable(bool s, const InPlay<RuntimeCardBase>& c) override { if (s) open.insert(c); else open.erase(c); }
    void DeselectCard(const InPlay<RuntimeCardBase>& c) override { selected.erase(c); }
    void SetCardsTurned(bool) override {}
    void SetCardsTurnedAnimated(bool, Action done) override { done(); done(); }
    void PrepareHandForChain(Action done) override { done(); }
    void Show() override {}
    void Hide() override {}
    void ShowAnimated(Action done) override { done(); }
    void HideAnimated(Action done) override { done(); }
    void SetOnBoardingArrowActive(bool isOn, const InPlay<RuntimeCardBase>& card) override {
        if (isOn) pointedAt = card;
        else if (pointedAt == card) pointedAt = nullptr;
    }
    void IntroCardPulse(const std::string&) override {}
    void DeactivateAllAdverbChainEffects() override {}
    void DeactivateAdverbChainEffects(const InPlay<RuntimeCardBase>&) override {}
    void SetCardChainBonuseEffect(const ChainList& chains) override {
        for (auto& c : chains)
            if (c->ChainComplete) c->MoveNewCardsToChainingCards();
    }

    void SetHeroPowerPercentage(float, int) override {}
    void TurnOnHeroPowerEffect(bool) override {}
    void TurnOffHeroPowerEffect() override {}
    void SetHeroHealth(float part) override { mostHearts = std::max(mostHearts, part); }
    void SetHeroHealthAnimated(float, float) override {}
    void SetHeroIconActive(QuenorHeroID) override {}
    void SetHeroSecondaryText(const std::string&) override {}
    void SetHeroAdjective(const std::string&) override {}
    void SetAction(ActionCardType) override {}
    void ClearActionCard() override {}
    void SetTargetIconActive(const std::string&, const std::string&) override {}
    void SetTargetAdjective(const std::string&) override {}
    void SetTargetHealth(float) override {}
    void SetTargetHealthAnimated(float, float) override {}
    void ResetTarget() override {}
    void SetActiveOnBoardingArrows(bool) override {}
    void SetObjectiveText(const std::string&) override {}

    Event<>& OnUserPressChainButton() override { return onChain; }
    bool IsInteractable() const override { return false; }
    void SetActiveOnBoardingArrow(bool) override {}
    void SetPrimaryText(const std::string& text) override { sentence = text; }
    void SetAdverbs(const std::string& adverbs) override { if (!adverbs.empty()) sentence += " " + adverbs; }
    void SetActivePrimaryText(bool) override {}
    Event<>& OnUserPressPlayAction() override { return onPlay; }
    void SetInteractable(bool state) override { canPlay = state; }
    void SetEnableArrow(bool isOn) override { isPlayPointedAt = isOn; }
    void IntroPulseAnimation(bool) override {}
    void SetArrowsActive(bool) override {}
    void ChangeArrowSystemState(ArrowSystemStates) override {}
    ArrowSystemStates GetArrowSystemState() const override { return ArrowSystemStates::Off; }

    void ShowMastermindsCards(const CardList&, MastermindId, Action done) override { done(); }
    void ShowUnlockedCards(const CardList&, Action done) override { done(); }
    void ShowPowerUp(const CardList& c, const InPlay<RuntimeHeroEffectCard>&, ActionOf<InPlay<RuntimeCardBase>> done) override {
        done(RandomItem(c));
    }
    void ShowPowerDown(const CardList&, const InPlay<RuntimeCardBase>&, Action done) override { done(); }
    void ShowSuccess(const std::string&, const std::string&, Action done) override {
        success = done;
        if (!celebrates) done();
    }
    void ShowFail(const std::string& what, Action again, Action map) override { advice = what; retry = again; backToMap = map; }
    void ShowCardUpgrade(const CardList& offer, Action ok) override { offersUpgrade = offer.size() == 5; upgradeDone = ok; }

    bool PlaySequence(const std::string& id, const std::string&, Action) override { comics.push_back(id); return false; }
    bool PlayRound(const std::vector<EventRoundResultPanel>& p, const std::string&, Action done) override {
        panels += int(p.size());
        caption.clear();
        for (auto& panel : p)
            for (auto& line : panel.Dialogs) {
                if (line.speechBubble == QuenorSpeechBubbleType::Caption) caption = line.DialogText.str();
                if (!line.DialogText.str().starts_with("[Sentence]")) ++lines[Spoken(line.DialogText, panel.HeroId)];
            }
        start(EndLater(done));
        return true;
    }
    static std::string Spoken(std::string text, QuenorHeroID hero) {
        auto data = Controller::PickACardDesignerDataManager::Get();
        auto deck = data->HeroDecksCollection.GetNoneFTUHeroDeck(hero);
        return HeroQuipFormatter::FormatPanelDialog(text, data->HeroQuipCollection, deck->HeroQuips);
    }
    Routine EndLater(Action done) { co_await nextFrame(); done(); }
    DESCRIBED(Table);
};

struct PlayedRuns : ::testing::Test {
    TestGame game{"05_GlobalManagers"};
    Ref<Table> table;
    std::vector<ActionCardType> likes;         // actions that the player prefers
    std::set<ActionCardType> hintedActions;    // actions that cost no heart, but didn't end the encounter; others are tried first
    bool saysHow = true;                       // true: also plays adverb, wild, finisher, mastermind and narrative cards
    VARORARunManager& runs = *VARORARunManager::Get();

    PlayedRuns() {
        TheaterSession::Get()->destroyNow();   // `table` replaces the comic theater
        table = game.add("<object><Table/></object>")->get<Table>();
        instantiate(loadTemplate("Prefabs/NAS_PAC/EncounterManager"));
        MarkOnboardingDone(OnBoardingEventUniqueId::FrontendMap);
        game.frames(2);
    }

    bool Is(VARORAManagerStates state) { return VARORAEventManager::Get()->CurrentState() == state; }

    // Chooses cards until the sentence can be played. If the chosen action needs more targets than the hand has, tries another action.
    virtual void ChooseCards() {
        auto any = [&](NASCardType type) { return RandomItem(table->Open(type)); };
        auto action = [&](int attempt) {
            auto cards = table->Open(NASCardType::Action), liked = cards;
            auto verb = [](auto& card) { return static_cast<RunTimeActionCard&>(*card).ActionCardType(); };
            if (std::ranges::any_of(cards, [&](auto& card) { return !hintedActions.contains(verb(card)); }))
                std::erase_if(cards, [&](auto& card) { return hintedActions.contains(verb(card)); });
            std::erase_if(liked, [&](auto& card) { return !std::ranges::count(likes, verb(card)) || hintedActions.contains(verb(card)); });
            return RandomItem(liked.empty() || attempt > 5 ? cards : liked);
        };
        for (int i = 0; i < 50 && !table->canPlay; ++i) {
            for (auto& card : CardList(table->selected.begin(), table->selected.end()))
                if (card->CardType() == NASCardType::Action) table->Tap(card);
            table->Tap(action(i));
            while (auto target = any(NASCardType::Target)) table->Tap(target);
        }
        if (!saysHow) return;
        for (int i = 0; i < 3; ++i) if (auto adverb = any(NASCardType::AdverbMultiplier)) table->Tap(adverb);
        for (auto type : {NASCardType::WildMultiplierCard, NASCardType::HeroFinisher, NASCardType::Mastermind, NASCardType::Narrative})
            if (auto card = any(type)) table->Tap(card);
    }

    // PlayEvent plays an encounter once. WinEvent plays the encounter again until it is won, up to 20 times. Both return true if the
    // encounter was won. They also check that each hand of cards contains a sentence that can be played, and that the encounter ends.
    bool WinEvent(const std::string& id) {
        for (int tries = 0; tries < 20; ++tries) {
            if (PlayEvent(id)) return true;
            table->retry();
            game.run(1);
        }
        return false;
    }
    bool PlayEvent(const std::string& id) {
        table->rounds = 0;
        hintedActions.clear();
        int hearts = 3;
        std::optional<ActionCardType> lastAction;
        VARORAEventManager::Get()->StartEvent(id, {}, [] {});
        for (int frames = 0; frames < 5000; ++frames) {
            if (Is(VARORAManagerStates::Inactive)) return true;
            if (Is(VARORAManagerStates::EventFailed)) return false;
            if (Is(VARORAManagerStates::UpdateEvent)) {
                auto& event = *VARORAEventManager::Get()->Event();
                if (lastAction && event.ActiveHeroHealth() == hearts) hintedActions.insert(*lastAction);
                hearts = event.ActiveHeroHealth();
                ChooseCards();
                EXPECT_TRUE(table->canPlay) << id << ": " << table->sentence;
                if (!table->canPlay) break;
                lastAction = event.ActiveRoundData->ActiveChain().SelectedAcionCard->ActionCardType();
                table->onPlay();
            }
            game.frames(1);
        }
        ADD_FAILURE() << id << " doesn't end";
        return false;
    }

    bool PlayRun(const DesignedRun& run, QuenorHeroID hero, const std::string& deck) {
        GlobalData::Get()->ActiveRun = run;
        runs.SetUpRun(run->GetRunType(), run->RunUniqueId, hero, deck);
        for (auto& id : run->EventIds)
            if (!PlayEvent(id)) {
                table->backToMap();
                return false;
            }
        return true;
    }
};

}
