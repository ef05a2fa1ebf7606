// Checks the tables of the game: their format, their records, and the ids with which records refer to other records. A missing table is
// skipped, with all references to it.
#include "engine/core/Describe.h"
#include "engine/core/RecordXml.h"
#include "game/NAS_PickACard/Model/CardLeveling.h"
#include "game/NAS_PickACard/Model/Cards.h"
#include "game/NAS_PickACard/Model/Events.h"
#include "game/NAS_PickACard/Model/HeroDecks.h"
#include "game/NAS_PickACard/Model/Panels.h"
#include "game/NAS_PickACard/Model/Runs.h"
#include "game/NAS_PickACard/Model/Unlocks.h"
#include "game/kernel/QuenorHeroID.h"
#include "tests/TestGame.h"
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <iostream>
#include <iterator>
#include <map>
#include <set>
#include <sstream>

namespace Tarnwick::NASPickACard::Model {
namespace {

template<class T> struct Table {
    T records;
    bool isThere = false;

    Table() {
        auto path = "/resources/XML/NAS_PAC/" + std::string(T::FILE_NAME) + ".xml";
        std::ifstream file(SOURCE_FOLDER + path);
        if (!file) file.open(BUILD_FOLDER + path);             // tables that the build generates
        if (!file) return;
        std::ostringstream text;
        text << file.rdbuf();
        try { records = fromXml<T>(text.str(), Written::ByHand); isThere = true; }
        catch (const std::exception& e) { ADD_FAILURE() << T::FILE_NAME << ".xml, " << e.what(); }
    }
    const T* operator->() const { return &records; }
};

std::string name(auto value) { return std::string(nameOf(value)); }

struct Tables : ::testing::Test {
    Table<ActionCardCollection> actions;
    Table<AdjectiveCardsCollection> adjectives;
    Table<AdverbMultiplierCollection> adverbs;
    Table<BreakCardCollection> breaks;
    Table<HeroFinisherCardCollection> finishers;
    Table<NASCustomReactionBundleCollection> bundles;
    Table<TargetCardCollection> targets;
    Table<WildMultiplierCardCollection> wildCards;
    Table<HeroDecksCollection> decks;
    Table<NASPickACardEventCollection> events;
    Table<NASPickACardRunCollection> runs;
    Table<CardLevelingDataCollection> levels;
    Table<VARORAPanelCollection> panels;
    Table<VARORAHeroEffectCardCollection> effects;
    Table<NarrativeCardsCollection> narrativeCards;
    Table<MastermindCardCollection> mastermindCards;
    Table<PlayerProgressionCollection> progression;
    Table<NarrativeDialogCollection> dialogs;
    Table<NASPickACardStoryCollection> stories;
    Table<PACCollectableCollection> collectables;
    Table<HeroDialogQuipCollection> quips;
    Table<LoadingScreenTipCollection> tips;

    std::string where;           // id of the record that is being checked
    std::string faults;

    void TearDown() override { if (!faults.empty()) ADD_FAILURE() << faults; }
    void wrong(const std::string& what) { faults += "  " + where + " " + what + "\n"; }
    void check(bool holds, const std::string& otherwise) { if (!holds) wrong(otherwise); }

    template<class T> void valid(const DesignedMap<T>& table, auto id) {
        for (auto& [key, record] : table) {
            where = key;
            check((*record.*id).str() == key, "has an id that differs from its key");
            if constexpr (std::is_base_of_v<IDataValidation, T>) valid(*record);
        }
    }
    void valid(const IDataValidation& record) {
        std::string error;
        if (!record.IsValidData(error)) wrong("is not valid: " + error);
    }
    template<class T, class M> void exists(const std::string& id, const Table<T>& table, const M& records) {
        check(!table.isThere || records.contains(id), "refers to '" + id + "', which isn't in " + T::FILE_NAME);
    }
    void exist(auto& ids, auto& table, auto& records) { for (auto& id : ids) exists(id, table, records); }

    void action(const std::string& id) { exists(id, actions, actions->CardCollection); }
    void adjective(const std::string& id) { exists(id, adjectives, adjectives->CardCollection); }
    void target(const std::string& id) { exists(id, targets, targets->CardCollection); }
    void panel(const std::string& id) { exists(id, panels, panels->CardCollection); }

    void reactions(const NASReactionSetBase& set) {
        for (auto& [verb, id] : set.OverrideAdjective) adjective(id);
        for (auto& reaction : set.Reactions) {
            if (auto* r = dynamic_cast<const ReactionPlayPanel*>(reaction.get())) {
                panel(r->PanelInfo.DefaultPanel);
                for (auto& [kind, id] : r->PanelInfo.TargetSpecificReactions) panel(id);
            }
            if (auto* r = dynamic_cast<const ReactionUnlockWildCard*>(reaction.get()))
                exists(r->WildCardId, wildCards, wildCards->CardCollection);
            if (auto* r = dynamic_cast<const ReactionUnlockHeroCard*>(reaction.get()))
                exists(r->HeroCardId, effects, effects->CardCollection);
            if (auto* r = dynamic_cast<const ReactionUnlockMastermindCard*>(reaction.get()))
                exists(r->MastermindCardId, mastermindCards, mastermindCards->CardCollection);
        }
    }
    void reactions(const NASReactionBundle& bundle) {
        for (auto& [verb, sets] : bundle.ActionReaultSpecificReactionSets) for (auto& [result, set] : sets) reactions(*set);
    }
    const NASReactionBundle& answersOf(const EventTarget&) const;
    template<class Band> void bands(const List<Band>& all) {
        check(std::ranges::is_sorted(all, {}, &Band::CelingValue) && !all.empty() && all.back().CelingValue == 100,
            "needs CelingValues in ascending order, up to 100");
    }
};

TEST_F(Tables, EveryRecordIsValid) {
    valid(actions->CardCollection, &ActionCard::CardID);
    valid(adjectives->CardCollection, &AdjectiveCard::CardID);
    valid(adverbs->CardCollection, &AdverbMultiplierCard::CardID);
    valid(breaks->CardCollection, &NASBreakCard::CardID);
    valid(finishers->CardCollection, &HeroFinisherCard::CardID);
    valid(bundles->ReactionCollection, &NASReactionBundle::ReactionBundleId);
    valid(targets->CardCollection, &TargetCard::CardID);
    valid(wildCards->CardCollection, &WildMultiplierCard::CardID);
    valid(decks->QuenorHeroDecks, &HeroDeck::UniqueDeckId);
    valid(events->NASEvents, &NASPickACardEvent::EventId);
    valid(runs->GenericRunCollection, &GenericRun::RunUniqueId);
    valid(runs->EmergencyRunCollection, &EmergencyRun::RunUniqueId);
    valid(runs->MastermindRunCollection, &MastermindRun::RunUniqueId);
    valid(runs->StoryRunCollection, &StoryRun::RunUniqueId);
    valid(panels->CardCollection, &VARORAPanel::UniqueId);
    valid(effects->CardCollection, &HeroEffectCard::CardID);
    valid(narrativeCards->CardCollection, &NarrativeCard::CardID);
    valid(mastermindCards->CardCollection, &MastermindCard::CardID);
    valid(dialogs->DataCollection, &NarrativeDialogData::UniqueId);
    valid(stories->StoryCollection, &NASPickACardStory::StoryId);
    valid(collectables->DataCollection, &PACCollectable::UniqueId);
    valid(quips->DataCollection, &DialogTextQuip::UniqueId);
    where = LoadingScreenTipCollection::FILE_NAME;
    valid(*tips.operator->());
}

TEST_F(Tables, CardsReferOnlyToExistingRecords) {
    for (auto& [id, card] : actions->CardCollection) {
        where = id;
        bands(card->UpgradeCard);
    }
    for (auto& [id, card] : adverbs->CardCollection) {
        where = id;
        for (auto& [type, info] : card->ChainInfo)
            for (auto& other : info->ChainedUpAdverbIds) {
                auto partner = adverbs->GetAdverbCardById(other);
                check(partner && partner->IsAdverbInChain(type, id), "lists " + other + " (" + name(type) + "), which doesn't list it");
            }
    }
    for (auto& [id, card] : finishers->CardCollection) {
        where = id;
        panel(card->HeroFinisherPanelId);
    }
    for (auto& [id, card] : mastermindCards->CardCollection) {
        where = id;
        target(card->MastermindTargetId);
        if (card->StatusEFfectsInfo) for (auto& other : card->StatusEFfectsInfo->EffectingTargetIds) target(other);
    }
    for (auto& [id, card] : narrativeCards->CardCollection) {
        where = id;
        for (auto& [result, set] : card->Reactions) reactions(*set);
    }
    for (auto& [id, bundle] : bundles->ReactionCollection) {
        where = id;
        reactions(*bundle);
    }
    for (auto& [id, card] : targets->CardCollection) {
        where = id;
        adjective(card->AdjectiveId);
        reactions(card->DefaultReactions);
        for (auto type : {CardAttributeType::Health, CardAttributeType::Resolve})
            check(card->CardAttributes.contains(type), "has no " + name(type));
        for (auto verb : valuesOf<ActionCardType>())
            for (auto type : valuesOf<TargetActionAdjectiveType>()) {
                auto* info = card->ActionAjectives.find(verb);
                auto* adjectiveId = info ? (*info)->AjectivePool.find(type) : nullptr;
                if (adjectiveId) adjective(*adjectiveId);
                else wrong("has no " + name(type) + " adjective for " + name(verb));
            }
    }
}

// Each card needs a picture of its own. Without one, it looks like the placeholder for this kind of card.
TEST_F(Tables, EveryCardHasAPicture) {
    auto pictured = [&](NASCardType type, auto& cards) {
        for (auto& [id, card] : cards) {
            where = id;
            auto path = "resources/Prefabs/UI/PickACard/CardDecks/" + name(type) + "/" + id + ".xml";
            check(std::filesystem::exists(std::filesystem::path(SOURCE_FOLDER) / path)
                    || std::filesystem::exists(std::filesystem::path(BUILD_FOLDER) / path),
                "has no " + path);
        }
    };
    pictured(NASCardType::Action, actions->CardCollection);
    pictured(NASCardType::AdverbMultiplier, adverbs->CardCollection);
    pictured(NASCardType::Target, targets->CardCollection);
    pictured(NASCardType::WildMultiplierCard, wildCards->CardCollection);
    pictured(NASCardType::HeroFinisher, finishers->CardCollection);
    pictured(NASCardType::Narrative, narrativeCards->CardCollection);
    pictured(NASCardType::Mastermind, mastermindCards->CardCollection);
    pictured(NASCardType::ActionAddon, effects->CardCollection);
}

TEST_F(Tables, DecksReferOnlyToExistingRecords) {
    for (auto& [id, deck] : decks->QuenorHeroDecks) {
        where = id;
        exist(deck->ActionCards, actions, actions->CardCollection);
        exist(deck->AdverbCards, adverbs, adverbs->CardCollection);
        exist(deck->FinisherCards, finishers, finishers->CardCollection);
        for (auto& [quip, texts] : deck->HeroQuips) exists(quip, quips, quips->DataCollection);
        for (auto verb : valuesOf<ActionCardType>()) {
            auto* adjectivesOfVerb = deck->HeroActionAdjectivesData.HeroAdjectives.find(verb);
            check(adjectivesOfVerb, "has no adjectives for " + name(verb));
            if (!adjectivesOfVerb) continue;
            bands(*adjectivesOfVerb);
            for (auto& band : *adjectivesOfVerb) adjective(band.AdjectiveId);
        }
        if (!levels.isThere) continue;
        for (auto [type, level] : {std::pair(NASCardType::Action, deck->HeroDeckActionStartingLevel),
                                   std::pair(NASCardType::AdverbMultiplier, deck->HeroDeckAdverbStartingLevel)}) {
            auto* rows = levels->GetCardLevelingInfo(type);
            check(rows && rows->GetLevel(level), "starts at an unknown level of its " + name(type) + " cards");
        }
    }
    for (auto hero : progression->HeroUnlockOrder) {
        where = nameOf(hero);
        check(!decks.isThere || decks->ContainHeroDecks(hero), "can be unlocked, but has no deck");
    }
}

TEST_F(Tables, EventsReferOnlyToExistingRecords) {
    for (auto& [id, event] : events->NASEvents) {
        where = id;
        for (auto& [card, isAvailable] : event->ActionCardAvailability) action(card);
        check(event->TargetIds.size() <= NASPickACardEvent::MAX_TARGETS_IN_EVENT, "has too many targets");
        for (auto& slot : event->TargetIds) {
            target(slot.TargetId);
            if (slot.IsReactionSetOverridden) exists(slot.OverridenReactionSetId, bundles, bundles->ReactionCollection);
            if (slot.IsTargetAdjectiveOverridden) adjective(slot.OverridenAdjectiveId);
        }
        for (auto& trigger : event->EventTriggers)
            for (auto& action : trigger.TriggerActions)
                if (auto* change = dynamic_cast<const EventTriggerActionSwitchHeroAndLoadDeck*>(action.get()))
                    exists(change->DeckId, decks, decks->QuenorHeroDecks);
        // A character who asks for help can't be thrown, and the event can't be won by defeating them.
        auto asksForHelp = [&](const EventTarget& slot) {
            auto card = lookUp(targets->CardCollection, slot.TargetId);
            return card && card->TypeOfNPC == TargetCardType::Friendly_NPC;
        };
        if (std::ranges::any_of(event->TargetIds, asksForHelp))
            check(!std::ranges::count(event->GetAvailableActionIds(), "action_throw"), "offers Throw, although a target asks for help");
        auto hasTarget = [&](int i) { check(i >= 0 && i < int(event->TargetIds.size()), "has no target " + std::to_string(i)); };
        for (auto& objective : event->EventObjectives_V2)
            for (auto& task : objective.EventObjectiveTasks) {
                valid(*task);
                if (auto* defeat = dynamic_cast<const DefeatTargetObjectiveTask*>(task.get())) {
                    hasTarget(defeat->TargetIndex);
                    check(!asksForHelp(event->TargetIds[std::size_t(defeat->TargetIndex)]), "is won by defeating a friend");
                }
                if (auto* act = dynamic_cast<const ActionAginstTargetObjectiveTask*>(task.get())) {
                    for (int index : act->TargetIndexes) hasTarget(index);
                    check(act->TargetIndexes.size() <= (act->CanSupportSecondaryTarget() ? 2 : 1),
                        "has an objective with too many targets for " + name(act->ActionType));
                }
            }
    }
}

TEST_F(Tables, RunsAndStoriesReferOnlyToExistingRecords) {
    for (auto& run : runs->GetAllRuns()) {
        where = run->RunUniqueId;
        check(!run->EventIds.empty(), "has no events");
        exist(run->EventIds, events, events->NASEvents);
        if (!run->UniqueStoryId.empty()) exists(run->UniqueStoryId, stories, stories->StoryCollection);
        for (auto& comic : {run->IntroSequence, run->OutroSequence}) {
            auto file = "/resources/VelmoTheater/HeroOverrides/" + comic.str() + ".xml";
            check(comic.empty() || std::filesystem::exists(SOURCE_FOLDER + file) || std::filesystem::exists(BUILD_FOLDER + file),
                "has no comic " + comic.str());
        }
    }
    for (auto& [id, run] : runs->MastermindRunCollection) {
        where = id;
        if (run->NarativeCardAmount) exists(run->NarativeCardId, narrativeCards, narrativeCards->CardCollection);
    }
    for (auto& [id, run] : runs->StoryRunCollection) {
        where = id;
        if (!run->NextStoryRun.empty()) exists(run->NextStoryRun, runs, runs->StoryRunCollection);
    }
    for (auto& [id, story] : stories->StoryCollection) {
        where = id;
        exist(story->GeneralRunsID, runs, runs->GenericRunCollection);
        exist(story->EmergencyRunID, runs, runs->EmergencyRunCollection);
        exist(story->MastermindRunID, runs, runs->MastermindRunCollection);
    }
    where = CardLevelingDataCollection::FILE_NAME;
    for (auto type : valuesOf<RunType>())
        check(!levels.isThere || levels->RunCardDropRateDataCollection.contains(type), "has no drop rates for " + name(type));
}

// Players who start a new run should meet new problems.
TEST_F(Tables, NoEncounterIsInTwoRuns) {
    std::map<std::string, std::string> runOf;
    for (auto& run : runs->GetAllRuns())
        for (auto& event : run->EventIds) {
            where = event;
            auto [first, isNew] = runOf.emplace(event, run->RunUniqueId);
            check(isNew, "is in two runs: " + first->second + " and " + run->RunUniqueId.str());
        }
}

// ---- the sentences that players can form. A target without an answer to a verb can't be the first target of this verb.

const NASReactionBundle& Tables::answersOf(const EventTarget& slot) const {
    auto own = slot.IsReactionSetOverridden ? lookUp(bundles->ReactionCollection, slot.OverridenReactionSetId) : nullptr;
    return own ? *own : lookUp(targets->CardCollection, slot.TargetId)->DefaultReactions;
}

bool solves(const NASReactionBundle& answers, ActionCardType verb, ActionResult result) {
    auto* set = answers.GetReactionSet(verb, result);
    return set && std::ranges::any_of(set->Reactions, [](auto& each) {
        auto* defeat = dynamic_cast<const ReactionTargetDefets*>(each.get());
        return defeat && defeat->IsTargetDefets;
    });
}

TEST_F(Tables, VerbsAreOfferedOnlyWithSuitableTargets) {
    using enum ActionCardType;
    for (auto& [id, event] : events->NASEvents) {
        where = id;
        for (auto& actionId : event->GetAvailableActionIds()) {
            auto verb = actions->GetActionCardById(actionId)->ActionCardType;
            int count = 0;
            for (auto& slot : event->TargetIds) {
                auto type = lookUp(targets->CardCollection, slot.TargetId)->TypeOfNPC;
                auto& answers = answersOf(slot);
                if (!answers.ActionReaultSpecificReactionSets.contains(verb)) continue;
                ++count;
                for (auto result : valuesOf<ActionResult>())
                    check(answers.GetReactionSet(verb, result), slot.TargetId + " has no answer to " + name(verb) + ", " + name(result));
                bool isFriend = type == TargetCardType::Friendly_NPC, isThing = type >= TargetCardType::Inanimate_Object_Small;
                check(!isFriend || verb == Talk || verb == Examine,
                    "offers " + name(verb) + " with " + slot.TargetId + ", who asks for help");
                bool isTutorial = id == "Event_Tutorial";      // here a character can be thrown: Flarrock can fly, and likes it
                check(isThing || isTutorial || (verb != Use && verb != Give && verb != Throw),
                    "offers " + name(verb) + " with " + slot.TargetId + ", which isn't a thing");
                check(type != TargetCardType::Inanimate_Object_Large || (verb != Give && verb != Throw),
                    "offers " + name(verb) + " with " + slot.TargetId + ", which is too large to lift");
            }
            check(count > 0, "offers " + name(verb) + ", but no target has an answer to it");
            check(verb != Give
                    || std::ranges::any_of(event->TargetIds,
                        [&](auto& slot) {
                            return lookUp(targets->CardCollection, slot.TargetId)->TypeOfNPC < TargetCardType::Inanimate_Object_Small;
                        }),
                "offers Give, but has no character who could receive something");
        }
    }
}

// Each target must have its own answers, not those of another target in the same event.
TEST_F(Tables, EachTargetHasAnswersOfItsOwn) {
    for (auto& [id, event] : events->NASEvents) {
        where = id;
        std::map<std::string, std::string> saidBy;
        for (auto& slot : event->TargetIds)
            for (auto verb : {ActionCardType::Attack, ActionCardType::Examine, ActionCardType::Talk})
                for (auto result : valuesOf<ActionResult>()) {
                    auto* set = answersOf(slot).GetReactionSet(verb, result);
                    if (!set || set->Reactions.empty()) continue;
                    auto* played = dynamic_cast<const ReactionPlayPanel*>(set->Reactions[0].get());
                    auto [said, isNew] = saidBy.emplace(played->PanelInfo.DefaultPanel, slot.TargetId);
                    check(isNew || said->second == slot.TargetId.str() || id == "Event_Tutorial",
                        "has the same answer, " + said->first + ", for two targets");
                }
    }
}

// If one verb always worked, players would find out within an hour, and the cards would become boring. So each verb is the best one in some
// encounters, where it works without an adverb, and no verb works everywhere.
TEST_F(Tables, EachVerbIsSometimesBestAndNoneAlwaysWorks) {
    std::map<ActionCardType, int> solved, best;
    int count = 0;
    for (auto& [id, event] : events->NASEvents) {
        ++count;
        for (auto verb : valuesOf<ActionCardType>()) {
            auto isSolvedAfter = [&](ActionResult result) {
                return std::ranges::any_of(
                    event->TargetIds, [&](auto& slot) { return slot.IsReactionSetOverridden && solves(answersOf(slot), verb, result); });
            };
            solved[verb] += isSolvedAfter(ActionResult::Success);
            best[verb] += isSolvedAfter(ActionResult::Fail);
        }
    }
    for (auto verb : valuesOf<ActionCardType>()) {
        std::cout << name(verb) << ": solves " << solved[verb] << " of " << count << " encounters, and is the best way in " << best[verb]
                  << "\n";
        EXPECT_LE(solved[verb], count * (verb == ActionCardType::Talk ? 1 : 2) / 3) << name(verb);
        EXPECT_GE(best[verb], verb == ActionCardType::Throw ? 2 : count / 20) << name(verb);
    }
}

// Children read aloud, about four words in three seconds. After this time, these texts disappear.
TEST_F(Tables, TextsThatDisappearAreShort) {
    auto atMost = [&](int limit, const std::string& text) {
        std::istringstream words(text);
        auto count = std::distance(std::istream_iterator<std::string>(words), {});
        check(count <= limit, "has more than " + std::to_string(limit) + " words in '" + text + "'");
    };
    auto checkTips = [&](auto& all) { for (auto& tip : all) atMost(4, tip.Header.str() + " " + tip.Body.str()); };
    where = LoadingScreenTipCollection::FILE_NAME;
    checkTips(tips->DataCollection);
    for (auto& [id, deck] : decks->QuenorHeroDecks) {
        where = id;
        checkTips(deck->HeroLoadingScreenFacts);
        for (auto& cheer : deck->VictoryText) atMost(2, cheer.str());
    }
    for (auto& [id, event] : events->NASEvents) {
        where = id;
        for (auto& call : event->PreIntroDialogs) {
            std::string words;
            for (auto& sentence : call.Sentences) words += sentence.str() + " ";
            atMost(3, words);
            check(event->IntroSequence.empty(), "has a 'before' that its <intro> would hide. Move this text into 'says'");
        }
    }
}

// These ids are written in the game's code, so the tables must contain them.
TEST_F(Tables, HaveAllIdsThatTheCodeUses) {
    auto has = [&](auto& records, std::initializer_list<const char*> ids) {
        for (auto* id : ids) check(records.contains(id), "lacks " + std::string(id));
    };
    where = "a table";
    has(runs->GenericRunCollection, {"OnBoarding_PAC_01", "Run_IntroRun1", "Run_IntroRun2", "Run_IntroRun3"});
    has(runs->StoryRunCollection, {"CadrelStory2", "SarnelStory", "VantorStory3"});
    has(actions->CardCollection, {"action_attack", "action_throw"});
    has(adverbs->CardCollection, {"adverb_bravely", "adverb_amazingly"});
    has(finishers->CardCollection, {"HeroFinisher_TethraKick"});
    has(effects->CardCollection, {"Hero_Effect_PowerUp", "Hero_Effect_PowerDown"});
    has(targets->CardCollection, {"Target_Flarrock", "Target_Mordrake", "Target_Thief", "Target_Basketball", "Target_ZedraHenchman"});
    has(dialogs->DataCollection, {"VARORA_Event_ThresholdBar", "NACPAC_Event_Enlarge", "FTUE_AlliterationChain", "FTUE_SynonymChain",
        "Onboarding_CardUpgrade_FTUE", "Onboarding_Collectable", "VARORA_Traversal", "VARORA_MoveTowardEvent", "VARORA_Frontend_Character",
        "VARORA_Frontend_Progress", "VARORA_Frontend_SpawnRun", "Onboarding_MasterMind_FTUE", "Onboarding_HalcyreTower_CallToAction",
        "Onboarding_HalcyreTower_Arrival", "Onboarding_HalcyreTower_StoryHub", "Onboarding_HalcyreTower_Cards",
        "Onboarding_HalcyreTower_Collection", "OnBoarding_HeroDeck_FTUE", "OnBoarding_Dictionary_FTUE"});
    for (int i = 1; i <= 12; ++i)
        has(dialogs->DataCollection, {("VARORA_Event_" + std::string(i < 10 ? "0" : "") + std::to_string(i)).c_str()});
    for (auto hero : {QuenorHeroID::tovira, QuenorHeroID::quarrix})
        check(decks->GetFTUDeck(hero) != nullptr, "lacks the tutorial deck of " + name(hero));
    for (auto villain : valuesOf<MastermindId>())
        check(!stories->GetStoriesByMasterMind(villain).empty(), "lacks a story for " + name(villain));
    check(stories->GetOnBoardingStory() && runs->GetOnboardingMastermind(), "lacks the first story, or its mastermind run");
}

TEST_F(Tables, EventsAndDecksHaveCardsThatFitTogether) {
    for (auto& [id, event] : events->NASEvents) {
        where = id;
        auto available = event->GetAvailableActionIds();
        check(std::ranges::any_of(available, [](auto& action) { return action != "action_give"; }),
            "offers only Give, which needs two targets");
        check(!std::ranges::count(available, "action_give") || event->TargetIds.size() > 1, "offers Give, but has only one target");
    }
    for (auto& [id, deck] : decks->QuenorHeroDecks) {
        where = id;
        for (auto& actionId : deck->ActionCards) {
            auto action = actions->GetActionCardById(actionId);
            auto helps = [&](auto& adverbId) {
                auto adverb = adverbs->GetAdverbCardById(adverbId);
                return std::ranges::any_of(adverb->CardColors, [&](auto colour) { return action->ContainColor(colour); });
            };
            check(std::ranges::count_if(deck->AdverbCards, helps) >= (deck->IsOnBoardingVarient ? 1 : 3),
                "has too few adverbs for " + actionId);
        }
        if (deck->IsOnBoardingVarient)
            check(deck->ActionCards.size() <= 3 && deck->AdverbCards.size() <= 3, "has more cards than the tutorial's hand");
    }
}

TEST_F(Tables, PanelsHaveSpeakersAndNoUnknownPlaceholders) {
    for (auto& [id, panel] : panels->CardCollection) {
        where = id;
        for (auto& line : panel->Dialogs) {
            check(line.SlotInfo && !isBlank(line.DialogText), "has a line without text or without a speaker");
            std::string text = line.DialogText;
            bool isHero = line.SlotInfo && line.SlotInfo->GetPanelSlotType() == PanelSlotType::Hero;
            // Quips are short texts that differ for each hero. Their placeholders, such as [Cheer], are only valid in lines of a hero.
            for (auto& [key, quip] : quips->DataCollection)
                if (auto at = text.find(key); at != std::string::npos && isHero) text.erase(at, key.size());
            for (auto* key : {"[HeroName]", "[PrimaryTargetName]", "[SecondaryTargetName]", "[Sentence]"})
                if (auto at = text.find(key); at != std::string::npos) text.erase(at, std::string_view(key).size());
            check(text.find('[') == std::string::npos,
                "has an unknown placeholder in '" + line.DialogText.str() + "'");
        }
    }
}

}

TEST_F(Tables, RepeatedQuestionsGetNewAnswersButTheSameAdvice) {
    auto answer = [&](auto* panel) { return panels->GetPanelDialogData(panels->ChoosePanelVariant(panel)).back().DialogText.str(); };
    std::set<std::string> firstAnswers;
    for (unsigned day = 1; day < 20; ++day) {
        TestGame game;
        game.host.chance.seed(day);
        firstAnswers.insert(answer("Panel_Grandma_Chat"));
    }
    EXPECT_GT(firstAnswers.size(), 1u) << "otherwise, every day would begin with the same joke";

    TestGame game;                             // the running game remembers which answers were already given
    std::vector<std::string> answers;
    for (int i = 0; i < 4; ++i) answers.push_back(answer("Panel_Grandma_Chat"));
    EXPECT_NE(answers[0], answers[1]);
    EXPECT_NE(answers[1], answers[2]);
    EXPECT_EQ(std::ranges::count(answers, "I still am, dear. The others have stopped."), 2);

    // Advice has an order of its own (LineOrder::Advice): once all versions were shown, the last one is repeated for a while.
    auto adviceOf = [&] { return answer("Panel_Umbrella_Oops"); };
    EXPECT_EQ(adviceOf(), "Flap... FLAP!");
    auto advice = adviceOf();
    EXPECT_EQ(adviceOf(), advice);
}

}
