#include "game/NAS_PickACard/GamePlay/RoundResult.h"
#include "engine/resources/Resources.h"
#include "game/NAS_PickACard/Controller/PickACardDesignerDataManager.h"
#include "game/NAS_PickACard/GamePlay/RoundData.h"
#include "game/NAS_PickACard/GamePlay/VARORAEventManager.h"
#include "game/NAS_PickACard/GamePlay/VARORARunManager.h"
#include "game/kernel/QuenorHeroID.h"

namespace Tarnwick::NASPickACard::GamePlay {

using namespace ModelRuntime;

namespace {

bool CanDamagePrimaryTarget(const TargetList& targets, const RunTimeActionCard& action) {
    auto isFriend = [](auto& target) { return target->TargetType == TargetCardType::Friendly_NPC; };
    if (action.BehaviourType() == ActionCardBehaviourType::Intelectual || isFriend(targets[0])) return false;
    return !(action.ActionCardType() == ActionCardType::Throw && targets.size() > 1 && isFriend(targets[1]));
}

// Returns the id of the panel for this sentence. If something is given or thrown, the panel depends on who receives it.
Text PanelFor(const ReactionPanel& panel, const EventRoundChainDataContainer& chain) {
    auto& targets = chain.SelectedTargetCards;
    auto type = chain.SelectedAcionCard->ActionCardType();
    bool isThrow = type == ActionCardType::Throw;
    if (isThrow && targets.size() == 1) return panel.DefaultPanel;
    auto& relevantTarget = (isThrow || type == ActionCardType::Give) && targets.size() > 1 ? targets[1] : targets[0];
    return panel.GetTargetSpecificPanelId(relevantTarget->TargetType);
}

// If the player has chosen only a thing, the encounter's own panels also show the villain, because their captions tell what the villain
// does: "He catches it".
void ShowVillain(EventRoundResultPanel& panel, const EventRoundChainDataContainer& chain) {
    bool hasOnlyThing = panel.Targets.size() == 1 && IsThing(panel.Targets[0].TargetType);
    if (!hasOnlyThing || !IsOwnPanel(panel.PanelId, panel.EventId)) return;
    for (auto& card : chain.ActiveHand.GetListOfCards(NASCardType::Target)) {
        auto& target = static_cast<RunTimeCardNASTarget&>(*card);
        if (!IsEnemy(target.TargetType) || target.IsDefeted) continue;
        panel.VillainId = target.CardId();
        return;
    }
}

// Returns the target's reactions, followed by those of the narrative cards.
RuntimeReactionList Reactions(const EventRoundChainDataContainer& chain, ActionResult result) {
    auto all = chain.SelectedTargetCards[0]->ReactionBundle.GetReactionSet(chain.SelectedAcionCard->ActionCardType(), result);
    auto add = [&](const RuntimeNarativeCard& card, ActionResult cardResult) {
        auto cardReactions = card.GetReaction(cardResult);
        all.insert(all.end(), cardReactions.begin(), cardReactions.end());
    };
    for (auto& card : chain.SelectedNarativeCards) add(*card, ActionResult::Success);
    auto unplayedCards = chain.GetListOfUnPlayedNarativeCards();
    auto expiring = std::ranges::find_if(unplayedCards, [](auto& card) { return card->PeekCountDownResult(); });
    if (expiring != unplayedCards.end()) add(**expiring, ActionResult::Fail);
    return all;
}

void Unlock(RuntimeReactionBase& reaction, CardIds& cardIds) {
    auto& card = dynamic_cast<CardUnlockableRuntimeReactionBase&>(reaction);
    if (!card.CanUnlockCard()) return;
    cardIds.push_back(card.CardId);
    ++card.UnlockedCount;
}

void ApplyReaction(
    RuntimeReactionBase& reaction, EventRoundResultAction& result, const EventRoundChainDataContainer& chain, QuenorHeroID hero) {
    using enum ReactionType;
    switch (reaction.GetReactionType()) {
    case PlayPanel:
        result.PanelsUnlocked.emplace_back(
            PanelFor(dynamic_cast<RuntimeReactionPlayPanel&>(reaction).PanelInfo, chain), chain.GetSeletedTargetCards(), hero);
        break;
    case PlayerTakeDamage: result.DamageToHero = int(dynamic_cast<RuntimeReactionPlayerTakeDamage&>(reaction).DamageAmount); break;
    case Unlock_WildCard: Unlock(reaction, result.WildCardsToUnlock); break;
    case Unlock_HeroCard: Unlock(reaction, result.HeroCardsToUnlock); break;
    case Unlock_MastermindCard: Unlock(reaction, result.MastermindCardsToUnlock); break;
    case TargetDefets: result.IsPrimaryTargetDefets |= dynamic_cast<RuntimeReactionTargetDefets&>(reaction).IsTargetDefets; break;
    case PlayerDefets: result.IsPlayerDefet = true; break;
    case Signal_Event_Trigger:
        auto& signal = dynamic_cast<RuntimeReactionSignalTrigger&>(reaction);
        if (!signal.IsTriggerd && signal.DesignerData.EventTriggerIndex >= 0)
            result.TriggerSignalIndex = signal.DesignerData.EventTriggerIndex;
        break;
    }
}

}

bool IsOwnPanel(const std::string& panelId, const std::string& eventId) {
    auto name = eventId.find('_');
    return name != eventId.npos && panelId.find(eventId.substr(name) + "_", panelId.find('_') + 1) != panelId.npos;
}

EventRoundResultPanel::EventRoundResultPanel(Text panelId, std::vector<EventResultPanelTarget> targets, QuenorHeroID hero)
    : PanelId(std::move(panelId)), HeroId(hero), Targets(std::move(targets)) {
    auto data = Controller::PickACardDesignerDataManager::Get();
    if (!data) return;
    auto version = data->PanelCollection.ChoosePanelVariant(PanelId);
    Dialogs = data->PanelCollection.GetPanelDialogData(version);
    if (hasResource("VelmoTheater/VelmoPACTheater/" + version, ".xml")) PanelId = version;     // this version has a picture of its own
}

std::string EventRoundResultPanel::ToString() const {
    std::string text = "Panels = " + PanelId + "\n";
    for (auto& target : Targets) text += "Target = " + target.TargetID + "\n";
    return text;
}

EventRoundResult::EventRoundResult(int heroHealth, const CardList& targets) : HeroStartOfRoundHealth(heroHealth) {
    for (auto& card : targets) {
        auto target = Targets[card->UniqueRuntimeId] = std::static_pointer_cast<RunTimeCardNASTarget>(card);
        TargetsStartOfRoundHealth[card->UniqueRuntimeId] = int(target->CurrentHealth);
    }
}

void EventRoundResult::Add(EventRoundChainDataContainer& chain, QuenorHeroID hero, bool playsHeroFinisherPanels) {
    using enum NASCardType;
    EventRoundResultAction action;
    action.ActionIndex = int(ActionPerformed.size());
    action.ActionPerformed = chain.SelectedAcionCard;
    action.ActionResult = chain.IsActionSuccess() ? ActionResult::Success : ActionResult::Fail;
    action.TargetsInteracted = chain.SelectedTargetCards;

    for (auto& card : chain.SelectedWildCards) action.UsedSingleUsableCardsId[WildMultiplierCard].push_back(card->UniqueRuntimeId);
    for (auto& card : chain.SelectedMastermindCards) {
        action.UsedSingleUsableCardsId[Mastermind].push_back(card->UniqueRuntimeId);
        if (card->StatusEffect && card->StatusEffect->ContainsTarget(action.PrimaryTarget()->CardId()))
            action.PrimaryTargetStatusEffects.push_back(card->StatusEffect);
    }
    for (auto& card : chain.SelectedNarativeCards) action.UsedSingleUsableCardsId[Narrative].push_back(card->UniqueRuntimeId);
    action.NarativeCardsNotUsed = chain.GetListOfUnPlayedNarativeCards();

    action.PanelsUnlocked.emplace_back(
        "Panel_Say_" + std::string(nameOf(chain.SelectedAcionCard->ActionCardType())), chain.GetSeletedTargetCards(), hero);
    bool hurts = CanDamagePrimaryTarget(chain.SelectedTargetCards, *chain.SelectedAcionCard);
    if (playsHeroFinisherPanels)               // shows the chosen finisher's panels, even if the action does no damage
        for (auto& card : chain.SelectedHeroFinishers)
            action.PanelsUnlocked.emplace_back(card->HeroFinisherPanelId(), chain.GetSeletedTargetCards(), hero);
    for (auto& reaction : Reactions(chain, action.ActionResult))
        if (!reaction->IsTemporarlyDisabled) ApplyReaction(*reaction, action, chain, hero);
    auto sentence = chain.GetSpokenSentence();
    auto runs = VARORARunManager::Get();
    auto encounters = VARORAEventManager::Get();
    for (auto& panel : action.PanelsUnlocked) {
        panel.ActionID = chain.SelectedAcionCard->CardName();
        panel.Sentence = sentence;
        if (runs) panel.PlaceId = runs->ComicPlace;
        if (encounters && encounters->Event()) panel.EventId = encounters->Event()->ActiveEventId();
        if (!chain.SelectedAdverbCards.empty()) panel.AdverbId = chain.SelectedAdverbCards.front()->CardId();
        ShowVillain(panel, chain);
    }
    // Damage counts even if the action failed, because it adds up over several rounds.
    if (hurts) action.DamageToPrimaryTarget = chain.TryGetCurrentHeroPower();
    ActionPerformed.push_back(std::move(action));
}

std::vector<EventRoundResultPanel> EventRoundResult::GetPanels() const { return gather(&EventRoundResultAction::PanelsUnlocked); }

Map<int, int> EventRoundResult::GetEventTriggerIndexs() const {
    Map<int, int> all;
    for (auto& action : ActionPerformed) if (action.TriggerSignalIndex) ++all[*action.TriggerSignalIndex];
    return all;
}

RuntimeIds EventRoundResult::GetPlayedSingleUsedCardIds(NASCardType type) const {
    RuntimeIds all;
    for (auto& action : ActionPerformed)
        if (auto* ids = action.UsedSingleUsableCardsId.find(type)) all.insert(all.end(), ids->begin(), ids->end());
    return all;
}

int EventRoundResult::GetEndOfRoundHeroHealth() {
    int damage = 0;
    for (auto& action : ActionPerformed) {
        damage += action.DamageToHero;
        HeroRecievedDamage |= damage > 0;
    }
    return std::max(HeroStartOfRoundHealth - damage, 0);
}

void EventRoundResult::UpdateNarativeCards() {
    Map<std::string, InPlay<RuntimeNarativeCard>> unplayedCards;
    for (auto& action : ActionPerformed) for (auto& card : action.NarativeCardsNotUsed) unplayedCards[card->UniqueRuntimeId] = card;
    for (auto& [id, card] : unplayedCards) card->UpdateCountDownTimer();
}

void EventRoundResult::UpdatePrimaryTargetsStatus() {
    for (auto& action : ActionPerformed) {
        auto& target = *action.PrimaryTarget();
        if (action.IsPrimaryTargetDefets) target.SetDefeted();
        if (auto damage = action.DamageToPrimaryTarget) {
            target.SetHealth(target.CurrentHealth - *damage);
            if ((*damage > 0 && target.TargetType == TargetCardType::Enemy_NPC) || target.TargetType == TargetCardType::Enemy_Mastermind)
                target.Damaged = HeroDealtDamage = true;
            if (target.CurrentHealth <= 0) target.SetDefeted();
        } else {
            HeroDealtDamage = false;
        }
        for (auto& effect : action.PrimaryTargetStatusEffects) target.ApplyStatusEffect(effect);
    }
}

void EventRoundResult::UpdateTargetsAdjectives() {
    for (auto& action : ActionPerformed) {
        action.PrimaryTarget()->UpdateTargetActiveAdjectives(*action.ActionPerformed, action.ActionResult);
        action.PrimaryTarget()->ApplyEventAdjectives(*action.ActionPerformed, action.ActionResult);
    }
}

void EventRoundResult::ApplyOnEndOfRoundStausEffectsToTargets() { for (auto& [id, target] : Targets) target->OnFinishRound(); }

}
