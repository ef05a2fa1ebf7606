#include "game/NAS_PickACard/GamePlay/CardSelection.h"
#include "game/NAS_PickACard/Controller/PickACardDesignerDataManager.h"
#include "game/NAS_PickACard/GamePlay/Advice.h"
#include "game/NAS_PickACard/GamePlay/VARORACameraManager.h"
#include "game/NAS_PickACard/GamePlay/VARORAEventManager.h"
#include "game/NAS_PickACard/GamePlay/VARORARunManager.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/onboarding/flags/OnBoardingManagerPAC.h"

namespace Tarnwick::NASPickACard::GamePlay {

namespace {

template<class Card> InPlay<Card> as(const InPlay<RuntimeCardBase>& card) { return std::static_pointer_cast<Card>(card); }

template<class Card> void setSelected(std::vector<InPlay<Card>>& list, const InPlay<RuntimeCardBase>& card, bool isSelected) {
    if (isSelected) list.push_back(as<Card>(card)); else std::erase(list, as<Card>(card));
}

}

ActiveEventDataContainer& NASCardSelectDeselectStrategy::event() { return *mStateHolder.Event(); }
EventRoundChainDataContainer& NASCardSelectDeselectStrategy::chain() { return event().ActiveRoundData->ActiveChain(); }
View::INASHandOfCard& NASCardSelectDeselectStrategy::hand() { return mStateHolder.UIScreen().HandOfCards(); }
View::IThreholdMeterManagerV2& NASCardSelectDeselectStrategy::meter() { return mStateHolder.UIScreen().ThresholdMeter(); }

void NASCardSelectDeselectStrategy::OnSelectCard(const InPlay<RuntimeCardBase>& card) {
    using enum NASCardType;
    switch (card->CardType()) {
    case Action: SelectAction(as<RunTimeActionCard>(card)); break;
    case Target: SelectTarget(as<RunTimeCardNASTarget>(card)); break;
    case AdverbMultiplier: SetAdverbSelected(as<RunTimeAdverbCard>(card), true); break;
    case WildMultiplierCard:
        setSelected(chain().SelectedWildCards, card, true);
        VARORAAnalytics::LogWildCard(card->CardId(), chain().GetSentenceBuilderText());
        break;
    case HeroFinisher:
        setSelected(chain().SelectedHeroFinishers, card, true);
        if (auto audio = GameAudio()) audio->PlayHeroFinisherSFX(event().ActiveHeroId);
        break;
    case Mastermind:
        setSelected(chain().SelectedMastermindCards, card, true);
        PlayFX(GameSFX::SFX::SFX_UI_Depower);
        break;
    case Narrative: setSelected(chain().SelectedNarativeCards, card, true); break;
    default: return;                                           // a hand never contains cards of types that aren't listed above
    }
    UpdateThreholdBar();
    UpdateButtonsAndSentence();
    UpdateIntroAnimation(*card);
    auto& targets = chain().SelectedTargetCards;
    VARORAAnalytics::LogIntroActionSelected(
        *card, card->CardType() == Target && !targets.empty() && !(card->CardId() == targets[0]->CardId()));
}

void NASCardSelectDeselectStrategy::OnDeselectCard(const InPlay<RuntimeCardBase>& card) {
    using enum NASCardType;
    switch (card->CardType()) {
    case Action: DeselectAction(); break;
    case Target: DeselectTarget(as<RunTimeCardNASTarget>(card)); break;
    case AdverbMultiplier: SetAdverbSelected(as<RunTimeAdverbCard>(card), false); break;
    case WildMultiplierCard: setSelected(chain().SelectedWildCards, card, false); break;
    case HeroFinisher: setSelected(chain().SelectedHeroFinishers, card, false); break;
    case Mastermind: setSelected(chain().SelectedMastermindCards, card, false); break;
    case Narrative: setSelected(chain().SelectedNarativeCards, card, false); break;
    default: return;
    }
    UpdateThreholdBar();
    UpdateButtonsAndSentence();
}

// ---- actions

void NASCardSelectDeselectStrategy::SelectAction(InPlay<RunTimeActionCard> card) {
    auto& cards = chain().ActiveHand;
    hand().SetListOfCardsInteractable(false, cards.GetListOfCardsExcept(NASCardType::Action, card->UniqueRuntimeId));
    chain().SelectedAcionCard = card;
    meter().SetAction(card->ActionCardType());
    auto& targets = chain().SelectedTargetCards;
    if (!targets.empty() && !targets[0]->CanBePrimaryTarget(card->ActionCardType())) DeselectTargets();
    if (!targets.empty()) ShowTargetAdjective();
    UpdateSelectableTargets();
    hand().SetListOfCardsInteractable(true, cards.GetAdverbCardsMatchingColors(card->ColorList()));
    hand().SetListOfCardsInteractableByType(true, {NASCardType::WildMultiplierCard});
}

void NASCardSelectDeselectStrategy::DeselectAction() {
    hand().SetListOfCardsInteractableByType(true, {NASCardType::Action});
    chain().SelectedAcionCard = nullptr;
    DeselectTargets();
    UpdateSelectableTargets();
    DeselectAll(chain().SelectedAdverbCards);
    hand().DeactivateAllAdverbChainEffects();
    chain().ActiveAdverbChains.clear();
    mChainController = {};
    DeselectAll(chain().SelectedWildCards);
    DeselectAll(chain().SelectedHeroFinishers);
    hand().SetListOfCardsInteractableByType(
        false, {NASCardType::HeroFinisher, NASCardType::AdverbMultiplier, NASCardType::WildMultiplierCard});
    meter().ClearActionCard();
}

// ---- targets

// Before an action is chosen, any target can be the first one. Afterwards, targets are selectable as the first target if the action can be
// done to them, and as the second target if they can receive the first one. Chosen targets stay selectable, so that the player can deselect
// them.
void NASCardSelectDeselectStrategy::UpdateSelectableTargets() {
    auto& selected = chain().SelectedTargetCards;
    auto& action = chain().SelectedAcionCard;
    bool isComplete = int(selected.size()) >= (action ? action->NumberOfTargetsRequire() : 1);
    for (auto& card : chain().ActiveHand.GetListOfCards(NASCardType::Target)) {
        auto target = as<RunTimeCardNASTarget>(card);
        bool canBeTarget = !action
            || (selected.empty() ? target->CanBePrimaryTarget(action->ActionCardType())
                                 : target->CanBeSecondaryTarget(action->ActionCardType()));
        hand().SetCardInteractable(std::ranges::count(selected, target) || (!isComplete && canBeTarget), card);
    }
}

void NASCardSelectDeselectStrategy::DeselectTargets() {
    DeselectAll(chain().SelectedTargetCards);
    meter().ResetTarget();
    if (auto cameras = manager<VARORACameraManager>()) cameras->EnableDefaultCamera();
}

void NASCardSelectDeselectStrategy::SelectTarget(InPlay<RunTimeCardNASTarget> card) {
    auto& targets = chain().SelectedTargetCards;
    targets.push_back(card);
    UpdateSelectableTargets();
    if (targets.size() > 1) return;
    if (auto cameras = manager<VARORACameraManager>()) cameras->EnableTagetDefaultCamera(card->EventTargetIndex);
    ShowTargetAdjective();
    meter().SetTargetIconActive(card->CardId(), card->CardName());
    meter().SetTargetHealth(card->GetCurrentHealthPercentage01());
}

void NASCardSelectDeselectStrategy::DeselectTarget(const InPlay<RunTimeCardNASTarget>& card) {
    auto& targets = chain().SelectedTargetCards;
    bool isPrimary = !targets.empty() && targets[0] == card;
    std::erase(targets, card);
    if (isPrimary) DeselectTargets();
    UpdateSelectableTargets();
}

void NASCardSelectDeselectStrategy::ShowTargetAdjective() {
    if (auto& action = chain().SelectedAcionCard)
        meter().SetTargetAdjective(AdjectiveOf(*chain().SelectedTargetCards[0], action->ActionCardType(), true));
}

// ---- adverbs and finishers, which make an action stronger

void NASCardSelectDeselectStrategy::SetAdverbSelected(const InPlay<RunTimeAdverbCard>& card, bool isSelected) {
    setSelected(chain().SelectedAdverbCards, card, isSelected);
    UpdateHeroFinishers();
    auto chains = isSelected ? mChainController.OnPlayerSelectCard(card) : mChainController.OnPlayerDeselectCard(card);
    if (!isSelected) hand().DeactivateAdverbChainEffects(card);
    hand().SetCardChainBonuseEffect(chains);
    mChainController.CleanUp();
    std::erase_if(chains, [](auto& c) { return !c->ChainComplete; });
    chain().ActiveAdverbChains = std::move(chains);
}

void NASCardSelectDeselectStrategy::UpdateHeroFinishers() {
    auto& selected = chain().SelectedHeroFinishers;
    for (auto& card : chain().ActiveHand.GetListOfCards(NASCardType::HeroFinisher)) {
        auto finisher = as<RunTimeHeroFinisherCard>(card);
        auto& action = chain().SelectedAcionCard;
        bool isSelectable = action && finisher->CanSupportAction(action->ActionCardType())
            && int(chain().SelectedAdverbCards.size()) >= finisher->AdverbChainCost;
        hand().SetCardInteractable(isSelectable, card);
        if (!isSelectable && std::erase(selected, finisher)) hand().DeselectCard(card);
    }
}

template<class L> void NASCardSelectDeselectStrategy::DeselectAll(L& cards) {
    for (auto& card : std::exchange(cards, {})) hand().DeselectCard(card);
}

// ---- the power bar, the buttons and the sentence

void NASCardSelectDeselectStrategy::UpdateThreholdBar() {
    auto& action = chain().SelectedAcionCard;
    if (!action) {
        meter().SetHeroSecondaryText("");
        meter().SetHeroAdjective("");
        return;
    }
    float power01 = std::clamp(*chain().TryGetCurrentHeroPower() / ActiveEventDataContainer::MaxThreholdValue, 0.f, 1.f);
    meter().SetHeroPowerPercentage(power01, int(chain().SelectedAdverbCards.size()));
    // The tutorial explains the star on the power bar. So there, the star must be shown for every action with a target.
    auto needed = event().IsOnBoardingEvent ? chain().TryGetPassThreholdValue() : PowerNeeded(chain());
    if (needed) *needed /= ActiveEventDataContainer::MaxThreholdValue;
    meter().SetPowerNeeded(needed);
    using enum RuntimeCardBase::CardPoweredStates;
    if (action->cardPoweredState == None) meter().TurnOffHeroPowerEffect();
    else meter().TurnOnHeroPowerEffect(action->cardPoweredState == PoweredUp);
    auto adjective = event().HeroDeckActionAdjectives().GetActionAdjectiveId(action->ActionCardType(), power01);
    RegisterSeenCard(NASCardType::Adjective, adjective);
    meter().SetHeroAdjective(Controller::PickACardDesignerDataManager::Get()->AdjectiveCardsCollection.GetAdjectiveName(adjective));
    auto word = action->GetActionId(power01);
    meter().SetHeroSecondaryText(word.empty() ? action->CardName() : word);
}

void NASCardSelectDeselectStrategy::UpdateButtonsAndSentence() {
    auto& round = *event().ActiveRoundData;
    if (!event().IsThenCardLocked) mStateHolder.UIScreen().ChainCard().SetInteractable(round.IsThenCardInteractable());
    if (!event().IsOnBoardingEvent) mStateHolder.UIScreen().PlayButtonHandler().SetInteractable(round.IsPlayButtonInteractable());
    mStateHolder.UIScreen().SentenceBuilder().SetPrimaryText(chain().GetSentenceBuilderText());
    mStateHolder.UIScreen().SentenceBuilder().SetAdverbs(chain().GetAdverbText());
}

// In some encounters of the first two runs on the map, the card or button that the player should tap next pulses.
void NASCardSelectDeselectStrategy::UpdateIntroAnimation(const RuntimeCardBase& card) {
    using enum OnBoardingEventUniqueId;
    if (!IsOnboardingDone(FrontendMap)) return;
    if (!IsOnboardingDone(FirstGeneralRun)) {
        if (card.CardId() == "action_attack") hand().IntroCardPulse("Target_Thief");
        if (card.CardId() == "Target_Thief") mStateHolder.UIScreen().PlayButtonHandler().IntroPulseAnimation(true);
    } else if (!IsOnboardingDone(SecondGeneralRun) && card.CardId() == "Target_Basketball") {
        hand().IntroCardPulse("Target_ZedraHenchman");
    }
}

}
