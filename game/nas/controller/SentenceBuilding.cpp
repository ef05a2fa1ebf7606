// NASController: words become a sentence.
#include "engine/core/Host.h"
#include "engine/core/World.h"
#include "game/MissionsEngine/HeroSettingsManager.h"
#include "game/MissionsEngine/StateAction.h"
#include "game/VelmoTheater/Rig.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/kernel/IAnalytics.h"
#include "game/nas/VerbInLine.h"
#include "game/nas/controller/EventStage.h"
#include "game/nas/controller/NASController.h"
#include "game/nas/data/LearningManager.h"
#include "game/nas/data/NASObjectDataHandler.h"
#include "game/nas/room/NASObject.h"
#include "game/onboarding/OnboardingManager.h"
#include <algorithm>

namespace Tarnwick::NAS {

namespace {

using Store = NASObjectDataHandler;

Ref<ISentenceLine> line() {
    auto screen = manager<IEventScreen>();
    return screen ? screen->SentenceLine() : nullptr;
}
void write(const std::string& word, NASWordType gap) { if (auto sentence = line()) sentence->SetWord(word, gap); }
void ask(NASWordType gap) { if (auto sentence = line()) sentence->SetCurrentFocus(gap); }

std::string playersRig() {
    auto heroes = HeroSettingsManager::Get();
    return heroes ? heroes->GetHeroTheatreID() : rigOf(HeroSettingsManager::DefaultHeroID);
}

bool isPlayingAlterEgo() {
    auto saves = UserSaveDataManager::Get();
    auto act = saves ? saves->ActiveUserActData() : nullptr;
    return act && act->IsPlayingAlterEgo;
}

// Heroes learn to do some things in a way of their own.
bool isHeroAction(const std::string& verb) {
    auto heroes = HeroSettingsManager::Get();
    auto learning = LearningManager::Get();
    return heroes && learning && !isTutorial() && !isPlayingAlterEgo()
        && learning->HasUnlockedHeroAction(heroes->GetActiveHeroID(), verb);
}

}

bool NASController::IsBuilding() const {
    return mCurrentState == NASState::Running && !mTheaterIsActive && mCurrentSentenceProgress < mCurrentActionSequenceLength;
}

NASController::Sentence& NASController::Current() {
    if (int(mSentences.size()) <= mCurrentSentenceProgress) mSentences.emplace_back();
    return mSentences[std::size_t(mCurrentSentenceProgress)];
}

// ---- objects

void NASController::FocusOn(const RoomObject& chosen) {
    if (chosen.object) tell(&IEventCamera::FocusOnObject, chosen.object->TargetLocation(), chosen.object->GetObjectOffset());
}

void NASController::ShowObjectMarkers(bool isTarget, bool skipCurrentObject) {
    tell(&IEventScreen::ResetButtons);
    mCurrentRunningState = RunningState::Objects;
    auto sentence = line();
    if (sentence && isTarget) sentence->ShowTargetingBlock(true);
    // What begins the line
    if (mCurrentActionSequenceLength > 1) write(mCurrentSentenceProgress == 0 ? "First I'll" : "Then I'll", NASWordType::None);
    ask(isTarget ? NASWordType::Noun_Subject : NASWordType::Noun_Object);

    const Sentence chosen = IsBuilding() ? Current() : Sentence();
    for (auto& each : mRoom.Objects()) {
        if (each.isLeaving || !each.object || (skipCurrentObject && each.key == chosen.object)) continue;
        bool hasActions = each.data.CurrentState && !each.data.CurrentState->StateActions.empty();
        if (isTarget ? !mRoom.CanBeTarget(each, chosen) : !hasActions) continue;
        tell(&IEventScreen::SpawnObjectMarker, each.object->TargetLocation(), each.object->GetObjectOffset(), each.key, each.uniqueName,
            isTarget, true);
    }
}

void NASController::InteractWithObject(const std::string& roomKey) {
    if (!IsBuilding() || !Current().object.empty()) return;
    auto* chosen = mRoom.Find(roomKey);
    if (!chosen || chosen->isLeaving) return ResetOptions();
    Current().object = roomKey;
    PlayFX(GameSFX::SFX::SELECT_OBJECT_BUTTON);
    OnFirstObjectInteraction(roomKey);
    ReportEvent("Nas_Object_Selected", {{"Object", roomKey}});
    FocusOn(*chosen);
    ShowActionMarkers(chosen->data);
    write(chosen->uniqueName, NASWordType::Noun_Object);
    if (auto sentence = line()) sentence->StartNewSentence();
    if (chosen->object) tell(&IEventScreen::SetSelectedObject, Ref<Object>(&chosen->object->object()));
    tell(&IGrammar::SetDeterminerBlock, chosen->data);
    OnSelectObject(roomKey);
}

// ---- verbs

void NASController::ShowActionMarkers(const GenericObject& chosen) {
    tell(&IEventScreen::ResetButtons);
    ask(NASWordType::Verb);
    if (auto learning = LearningManager::Get()) learning->ResetActiveSynonyms();
    mHeroActions.clear();
    if (chosen.CurrentState) for (auto& action : List(chosen.CurrentState->StateActions)) ShowAction(action);
    tell(&IEventScreen::ShowActionUI);
}

void NASController::ShowAction(const StateAction& offered) {
    auto verb = Store::GetActionByID(offered.Action);
    auto tried = Current();
    tried.action = verb;
    if (!verb || !mRoom.HasTarget(tried)) return;
    auto heroes = HeroSettingsManager::Get();
    bool isAvailable = true;
    if (offered.UseCategoryLevel) {
        int points = heroes ? heroes->GetHeroStatPoints(offered.Category) : 0;
        logInfo("Player threshold for [" + offered.Category + "] is [" + std::to_string(points) + "]");
        isAvailable = points >= offered.Level;
    }
    std::string skill = FeatOf(tried) ? verb->Category.str() : "";
    if (isHeroAction(verb->ID)) {
        tell(&IEventScreen::SpawnHeroActionButton, heroes->GetHeroActionName(verb->ID), verb->ID, isAvailable, verb->Weighting,
            isAvailable ? skill : offered.Category.str(), isAvailable ? 0 : offered.Level);
        mHeroActions.push_back(verb->ID);
    } else if (!heroes || heroes->CheckActionThreshold(offered)) {
        ShowSynonyms(verb->ID, SynonymType::Verb, skill);
    } else {
        tell(&IEventScreen::SpawnSynonymButton, "", verb->ID, "", SynonymType::Verb, false, offered.Category, offered.Level);
    }
}

void NASController::ShowSynonyms(const std::string& coreWord, SynonymType type, const std::string& category) {
    auto learning = LearningManager::Get();
    if (!learning) return;
    auto* chosen = type == SynonymType::Verb ? mRoom.Find(Current().object) : nullptr;
    std::string thing = !chosen ? "" : chosen->data.IsCharacter ? "people" : chosen->uniqueName;
    for (auto& word : learning->GetUnlockedSynonymsForWord(coreWord, type, thing))
        tell(&IEventScreen::SpawnSynonymButton, word, coreWord, word, type, true, category, 0);
}

void NASController::InteractWithAction(const std::string& verbId, const std::string& synonym) {
    if (!IsBuilding() || Current().object.empty() || Current().action) return;
    auto verb = Store::GetActionByID(verbId);
    if (!verb) return;
    auto& sentence = Current();
    sentence.action = verb;
    sentence.verbSynonym = synonym;
    sentence.usesHeroAction = std::ranges::find(mHeroActions, verbId) != mHeroActions.end();
    ReportEvent("Nas_Verbs_Selected", {{"Verb", verbId + " (Action)"}});
    if (auto learning = LearningManager::Get(); learning && !synonym.empty()) learning->ChooseSynonym(synonym);
    write(VerbInLine(*verb, synonym), NASWordType::Verb);
    LetHear(sentence);
    OnActionSelected(verbId);
    if (!HasAdverb()) return ContinueWithAction();
    ShowAdverbs();
    mCurrentRunningState = RunningState::Adverbs;
}

// What a verb means is heard when it is chosen, and again in the comic.
void NASController::LetHear(const Sentence& sentence) const {
    auto audio = GameAudio();
    if (!audio) return;
    auto* thing = mRoom.Find(sentence.object);
    auto verb = sentence.action->ID.str(), object = thing ? thing->uniqueId : std::string();
    auto hero = sentence.usesHeroAction ? HeroSettingsManager::Get()->GetActiveHeroID() : std::string();
    if (auto own = hero.empty() ? nullptr : audio->GetNASHeroSFX(hero, verb, object)) audio->PlayFX(own);
    else audio->PlayNASSFX(verb, object, hero);
}

// ---- adverbs

bool NASController::HasAdverb() const {
    auto at = std::size_t(mCurrentSentenceProgress);
    return at < mSentences.size() && mSentences[at].action && !mSentences[at].action->Adverbs.empty();
}

void NASController::ShowAdverbs() {
    tell(&IEventScreen::ResetButtons);
    ask(NASWordType::Adverb);
    if (auto learning = LearningManager::Get()) learning->ResetActiveSynonyms();
    auto adverbs = Current().action->Adverbs;
    for (int i = 0, end = int(adverbs.size()); i < end; ++i)
        std::swap(adverbs[std::size_t(i)], adverbs[std::size_t(host().chance.between(i, end))]);
    bool takesSkill = FeatOf(Current()) != nullptr;            // then each leads to a game, and shows to which
    for (auto& adverb : adverbs) {
        auto known = takesSkill ? Store::GetAdverbByID(adverb) : nullptr;
        ShowSynonyms(adverb, SynonymType::Adverb, known ? known->Category.str() : "");
    }
}

void NASController::InteractWithAdverb(const std::string& adverbId, const std::string& synonym) {
    if (!IsBuilding() || !Current().action || !Current().adverb.empty()) return;
    Current().adverb = adverbId;
    Current().adverbSynonym = synonym.empty() ? adverbId : synonym;
    ReportEvent("Nas_Adverb_Selected", {{"Adverb", adverbId}});
    if (auto learning = LearningManager::Get(); learning && !synonym.empty()) learning->ChooseSynonym(synonym);
    write(Current().adverbSynonym, NASWordType::Adverb);
    OnAdverbSelected(adverbId);
    CheckTargeting();
}

void NASController::ContinueWithAction() {
    if (!IsBuilding() || !Current().action || !Current().adverb.empty()) return;
    mCurrentRunningState = RunningState::Actions;
    CheckTargeting();
}

// ---- targets

void NASController::CheckTargeting() {
    auto verb = Current().action;
    if (verb->TargetType == TargetType::All) {
        tell(&IGrammar::SetPreviewPrepositionBlock, *verb);
        ShowObjectMarkers(true, true);
        tell(&IEventCamera::UnFocus);
        if (verb->ID == "Throw") FocusOnHenchman();
    } else if (verb->TargetType == TargetType::Self) {
        TargetSelf();
    }
    OnSelectTarget(verb->ID);
}

// What all panels of a sentence have in common.
ActionPanelVariables NASController::PanelOf(const Sentence& sentence) const {
    ActionPanelVariables panel;
    panel.Action = sentence.action->ID;
    panel.ActionSynonym = sentence.verbSynonym;
    panel.AdverbSynonym = sentence.adverbSynonym;
    panel.AdverbCategory = sentence.AdverbCategory();
    panel.Characters = {playersRig()};
    return panel;
}

void NASController::TargetSelf() {
    auto& sentence = Current();
    auto* chosen = mRoom.Find(sentence.object);
    auto panel = PanelOf(sentence);
    panel.UseReadyToCloseTrigger = true;
    panel.Footprints = {TheaterPropFootprint::FP_NOT_DEFINED};
    panel.Heights = {TheaterPropHeight::NOT_DEFINED};
    if (chosen && sentence.action->IsDialogue) {
        auto* own = mRoom.DialogueOf(*chosen, sentence.action->ID);
        sentence.dialogue = own && !own->ActionSentences.empty() ? std::make_shared<DialogueData>(*own)
                                                                 : Store::GetDialogueByID(sentence.action->ID);
        panel.IsReaction = chosen->data.CurrentState
            && std::ranges::any_of(chosen->data.CurrentState->Behaviours, [&](auto& rule) { return rule.Action == sentence.action->ID; });
        if (auto& says = sentence.dialogue)
            panel.Dialogue = {{.Type = says->QuestionType, .RandomDialogueStrings = {says->GetActionSentence(panel.AdverbCategory.str())}}};
    }
    if (chosen && chosen->data.IsCharacter) {
        panel.Characters.push_back(chosen->Rig(chosen->State()));
        panel.ObjectStates = {chosen->State()};
    } else if (chosen) {
        panel.UsedObjects = {chosen->uniqueId};
        if (auto& state = chosen->data.CurrentState) {
            panel.Footprints = {state->Footprint};
            panel.Heights = {state->Height};
            panel.ObjectStates = {state->StateID};
        }
    }
    tell(&IPanelBuilder::AddActionToTheatre, panel, mRoom.OwnLinesFor(sentence));
    CompleteSentence();
}

void NASController::InteractWithTargetObject(const std::string& roomKey) {
    if (!IsBuilding() || !Current().action || Current().action->TargetType != TargetType::All || !Current().target.empty()) return;
    auto* target = mRoom.Find(roomKey);
    if (!target || target->isLeaving) return ShowObjectMarkers(true, true);
    auto& sentence = Current();
    sentence.target = roomKey;
    if (std::exchange(mFirstObjectSelection, false)) OnFirstObjectInteraction(roomKey);
    write(target->uniqueName, NASWordType::Noun_Subject);
    tell(&IGrammar::SetPrepositionBlock, *sentence.action, target->data);

    auto* chosen = mRoom.Find(sentence.object);
    auto panel = PanelOf(sentence);
    panel.UseReadyToCloseTrigger = true;
    if (sentence.usesHeroAction) panel.Hero = HeroSettingsManager::Get()->GetActiveHeroID();
    if (chosen) {
        panel.UsedObjects = {chosen->uniqueId};
        if (auto& state = chosen->data.CurrentState) {
            panel.Footprints = {state->Footprint};
            panel.Heights = {state->Height};
            panel.ObjectStates = {state->StateID};
        }
    }
    // "... in the letterbox": whoever reads that looks for it
    if (target->data.IsCharacter) {
        panel.Characters.push_back(target->Rig(target->State()));
    } else {
        panel.UsedObjects.push_back(target->uniqueId);
        panel.ObjectStates.push_back(target->State());
    }
    tell(&IPanelBuilder::AddActionToTheatre, panel, mRoom.OwnLinesFor(sentence));
    OnSelectObject(roomKey);
    CompleteSentence();
}

// ---- for those who are stuck

std::vector<NASController::Way> NASController::WaysToGoal() const {
    auto built = std::min(std::size_t(mCurrentSentenceProgress), mSentences.size());
    return mActiveEvent ? mRoom.WaysToGoal(*mActiveEvent, EventRoom::Said(mSentences).first(built)) : std::vector<Way>();
}

bool NASController::HasMissed() const { return mActiveEvent && mCurrentTurnCount < mActiveEvent->TurnCount; }

std::vector<NASController::Way> NASController::WaysOn() const {
    auto at = std::size_t(mCurrentSentenceProgress);
    auto said = at < mSentences.size() ? mSentences[at] : Sentence();
    auto ways = WaysToGoal();
    std::erase_if(ways, [&](auto& way) {
        return (!said.object.empty() && said.object != way.object) || (said.action && said.action->ID != way.verb) || !IsForHero(way);
    });
    return ways;
}

bool NASController::LeadsAstray() const {
    return HasMissed() && WaysOn().empty() && std::ranges::any_of(WaysToGoal(), [&](auto& way) { return IsForHero(way); });
}

bool NASController::IsGoodHint(const std::string& choice) const {
    auto at = std::size_t(mCurrentSentenceProgress);
    auto said = at < mSentences.size() ? mSentences[at] : Sentence();
    auto ways = WaysOn();
    auto leadsThere = [&](auto& way) { return choice == (said.object.empty() ? way.object : said.action ? way.target : way.verb); };
    // There may be none at all; then each is a good sentence
    return ways.empty() || std::ranges::any_of(ways, leadsThere);
}

// ---- the end of a sentence

void NASController::CompleteSentence() {
    ReportEvent("Sentences_Completed");
    tell(&IEventScreen::ResetButtons);
    tell(&IEventScreen::HideActionUI);
    tell(&IEventCamera::UnFocus);
    mCurrentRunningState = RunningState::Targeting;
    ++mCurrentSentenceProgress;
    if (mCurrentSentenceProgress < mCurrentActionSequenceLength) {
        if (auto sentence = line()) sentence->ResetSentences();
        ResetOptions();
        tell(&IPanelBuilder::StartNewSequence);
    } else {
        tell(&ITips::DismissTip);
        tell(&IEventScreen::ShowStartTheaterScreen);
    }
}

void NASController::RemoveLastSentence() {
    if (IsBuilding() && int(mSentences.size()) > mCurrentSentenceProgress) mSentences.resize(std::size_t(mCurrentSentenceProgress));
}

void NASController::ResetOptions() {
    if (!IsBuilding()) return;
    tell(&IEventCamera::UnFocus);
    ShowObjectMarkers(false, false);
}

}
