// Enumerations of the card game. Tables and save files store their values by name.
#pragma once
#include "engine/core/Type.h"

namespace Tarnwick::NASPickACard::Model {

// ---- cards
ENUM(NASCardType, Action, Target, AdverbMultiplier, WildMultiplierCard, Break, HeroFinisher, Adjective, Narrative, ActionAddon, Mastermind)
ENUM(NASCardColor, UNDEFINED, Red, Blue, Yellow, Green, Pink)
ENUM(ActionCardType, Attack, Throw, Examine, Talk, Give, Use)                 // the verb of an action card
ENUM(ActionCardBehaviourType, Physical, Intelectual) // physical actions must reach the target's health, intellectual ones its resolve
ENUM(AdverbChainType, Synonym, Alliteration)
ENUM(TargetCardType, Enemy_NPC, Enemy_Mastermind, Friendly_NPC, Inanimate_Object_Small, Inanimate_Object_Medium, Inanimate_Object_Large)
constexpr bool IsEnemy(TargetCardType type) { return type == TargetCardType::Enemy_NPC || type == TargetCardType::Enemy_Mastermind; }
constexpr bool IsThing(TargetCardType type) { return !IsEnemy(type) && type != TargetCardType::Friendly_NPC; }
ENUM(TargetActionAdjectiveType, Primary, Secondary)
ENUM(CardAttributeType, Damage, Resolve, RetaliationDamage, Health, DamageMultipication, DamageAddon)
ENUM(TargetStatusEffectsId, DazzledStatusEffect)
ENUM(StatusEffectType, Idle, Confused, Stunned, Aggressive, Angry, Weakened, Trapped, Terrified, Downed)
ENUM(HesoDecksScreenTab, Actions, Targets, Adverbs, HeroFinishers, Adjectives)      // pages of the hero-deck screen and the dictionary

// ---- reactions to an action
ENUM(ActionResult, Fail, Success)
ENUM(ReactionType, PlayPanel, PlayerTakeDamage, Unlock_WildCard, Unlock_HeroCard, TargetDefets, PlayerDefets, Unlock_MastermindCard,
    Signal_Event_Trigger)
ENUM(NASReactionSetTemplateId, Custom, PlayPanels, PlayPanelsAndPlayerTakeDamage, PlayPanelsAndWildCard, PlayPanelsAndHeroCard,
    PlayPanelAndPlayerDefeat, PlayPanelAndUnlockMastermindCard)
ENUM(PanelSlotType, Hero, Target)

// ---- events
ENUM(TriggerActionId, SwitchHeroAndLoadDeck)
ENUM(EventObjectiveTaskType_V2, Defeat_Target, Action_Aginst_Target)
ENUM(EventObjectiveTaskType, Defeat_Target, Attack_Target, Throw_PrimaryTarget_At_SecondaryTarget, Examine_PrimaryTarget,
    Talk_PrimaryTarget, Give_PrimaryTarget_To_SecondaryTarget, Use_PrimaryTarget)

// ---- runs and stories
ENUM(RunType, General, Emergency, Mastermind, Story)
ENUM(MastermindId, Mordrake, Zorvath, SupremeAxolan, Vantor)                  // the villains behind the stories
ENUM(QuenorUniverseLocation, NYC)
ENUM(QuenorUniverseRegion, City, Park, Docks)
ENUM(MapIconPosition, Park, City, Dock, Other)
ENUM(CollectableTypes, Common, Rare)
ENUM(HeroUnlockingMethod, OnBoarding, MastermindDefeats, StoryUnlocks)

}
