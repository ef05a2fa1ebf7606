// NASController: builds a sentence from the words that the player chooses.
#include "engine/core/Host.h"
#include "game/MissionsEngine/HeroSettingsManager.h"
#include "game/MissionsEngine/StateAction.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/kernel/IAnalytics.h"
#include "game/nas/VerbWithPreposition.h"
#include "game/nas/controller/EventStage.h"
#include "game/nas/controller/NASController.h"
#include "game/nas/data/LearningManager.h"
#include "game/nas/data/NASObjectDataHandler.h"
#include "game/nas/room/NASObject.h"
#include <algorithm>

namespace Tarnwick::NAS {

namespace {

using Store = NASObjectDataHandler;

Ref<ISentenceLine> line() {
    auto screen = manager<IEventScreen>();
    return screen ? screen->SentenceLine() : nullptr;
}
void write(const std::string& word, NASWordType gap) { if (auto sentence = line()) sentence->SetWord(word, gap); }
void askFor(NASWordType gap) { if (auto sentence = line()) sentence->SetCurrentFocus(gap); }

bool isPlayingAlterEgo() {
    auto act = UserSaveDataManager::Get()->ActiveUserActData();
    return act && act->IsPlayingAlterEgo;
}

// Returns true if the hero can already use their own action for this verb. Always false in the tutorial and for the alter ego.
bool isHeroAction(const std::string& verb) {
    return !isTutorial() && !isPlayingAlterEgo()
        && LearningManager::Get()->HasUnlockedHeroAction(HeroSettingsManager::Get()->GetActiveHeroID(), verb);
}

}

bool NASController::IsBuilding() const {
    return mCurrentState == NASState::Running && !mTheaterIsActive && mCurrentSentenceProgress < mCurrentActionSequenceLength;
}

NASController::Sentence& NASController::CurrentSentence() {
    if (int(mSentences.size()) <= mCurrentSentenceProgress) mSentences.emplace_back();
    return mSentences[std::size_t(mCurrentSentenceProgress)];
}

// ---- choosing an object

void NASController::FocusOn(const RoomObject& chosen) {
    auto object = chosen.object;
    if (object) tell(&IEventCamera::FocusOnObject, Ref<Object>(&object->object()), object->transform().worldPosition() - object->Middle());
}

void NASController::ShowObjectMarkers(bool isTarget, bool skipCurrentObject) {
    tell(&IEventScreen::ResetButtons);
    mCurrentRunningState = RunningState::Objects;
    auto sentence = line();
    if (sentence && isTarget) sentence->ShowTargetingBlock(true);
    // NASWordType::None stands for the words at the beginning of the sentence.
    if (mCurrentActionSequenceLength > 1) write(mCurrentSentenceProgress == 0 ? "First I'll" : "Then I'll", NASWordType::None);
    askFor(isTarget ? NASWordType::Noun_Subject : NASWordType::Noun_Object);

    const Sentence chosen = IsBuilding() ? CurrentSentence() : Sentence();
    for (auto& each : mRoom.Objects()) {
        if (each.isLeaving || !each.object || (skipCurrentObject && each.key == chosen.object)) continue;
        bool hasActions = each.data.CurrentState && !each.data.CurrentState->StateActions.empty();
        if (isTarget ? !mRoom.CanBeTarget(each, chosen) : !hasActions) continue;
        tell(&IEventScreen::SpawnObjectMarker, each.object->TargetLocation(), each.object->GetObjectOffset(), each.key, each.uniqueName,
            isTarget, true);
    }
}

void NASController::InteractWithObject(const std::string& roomKey) {
    if (!IsBuilding() || !CurrentSentence().object.empty()) return;
    auto* chosen = mRoom.Find(roomKey);
    if (!chosen || chosen->isLeaving) return ResetOptions();
    CurrentSentence().object = roomKey;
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

// ---- choosing a verb

void NASController::ShowActionMarkers(const GenericObject& chosen) {
    tell(&IEventScreen::ResetButtons);
    askFor(NASWordType::Verb);
    LearningManager::Get()->ResetActiveSynonyms();
    if (chosen.CurrentState) for (auto& action : List(chosen.CurrentState->StateActions)) ShowAction(action);
    tell(&IEventScreen::ShowActionUI);
}

void NASController::ShowAction(const StateAction& offered) {
    auto verb = Store::GetActionByID(offered.Action);
    auto candidate = CurrentSentence();
    candidate.action = verb;
    if (!verb || !mRoom.HasTarget(candidate)) return;
    auto heroes = HeroSettingsManager::Get();
    bool isAvailable = true;
    if (offered.UseCategoryLevel) {
        int points = heroes->GetHeroStatPoints(offered.Category);
        logInfo("Player threshold for [" + offered.Category + "] is [" + std::to_string(points) + "]");
        isAvailable = points >= offered.Level;
    }
    std::string skill = SkillGameActionFor(candidate) ? verb->Category.str() : "";
    if (isHeroAction(verb->ID)) {
        tell(&IEventScreen::SpawnHeroActionButton, heroes->GetHeroActionName(verb->ID), verb->ID, isAvailable, verb->Weighting,
            isAvailable ? skill : offered.Category.str(), isAvailable ? 0 : offered.Level);
    } else if (heroes->CheckActionThreshold(offered)) {
        ShowSynonyms(verb->ID, SynonymType::Verb, skill);
    } else {
        tell(&IEventScreen::SpawnSynonymButton, "", verb->ID, "", SynonymType::Verb, false, offered.Category, offered.Level);
    }
}

void NASController::ShowSynonyms(const std::string& coreWord, SynonymType type, const std::string& category) {
    auto* chosen = type == SynonymType::Verb ? mRoom.Find(CurrentSentence().object) : nullptr;
    std::string thing = !chosen ? "" : chosen->data.IsCharacter ? "people" : chosen->uniqueName;
    for (auto& word : LearningManager::Get()->GetUnlockedSynonymsForWord(coreWord, type, thing))
        tell(&IEventScreen::SpawnSynonymButton, word, coreWord, word, type, true, category, 0);
}

void NASController::InteractWithAction(const std::string& verbId, const std::string& synonym) {
    if (!IsBuilding() || CurrentSentence().object.empty() || CurrentSentence().action) return;
    auto verb = Store::GetActionByID(verbId);
    if (!verb) return;
    auto& sentence = CurrentSentence();
    sentence.action = verb;
    sentence.verbSynonym = synonym;
    sentence.usesHeroAction = isHeroAction(verbId);
    ReportEvent("Nas_Verbs_Selected", {{"Verb", verbId + " (Action)"}});
    if (!synonym.empty()) LearningManager::Get()->ChooseSynonym(synonym);
    write(VerbWithPreposition(*verb, synonym), NASWordType::Verb);
    PlayVerbSound(sentence);
    OnActionSelected(verbId);
    if (!HasAdverb()) return ContinueWithAction();
    ShowAdverbs();
    mCurrentRunningState = RunningState::Adverbs;
}

// Plays the verb's sound when the verb is chosen. The comic plays it again.
void NASController::PlayVerbSound(const Sentence& sentence) const {
    auto audio = GameAudio();
    if (!audio) return;
    auto* thing = mRoom.Find(sentence.object);
    auto verb = sentence.action->ID.str(), object = thing ? thing->uniqueId : std::string();
    auto hero = sentence.usesHeroAction ? HeroSettingsManager::Get()->GetActiveHeroID() : std::string();
    if (auto own = hero.empty() ? nullptr : audio->GetNASHeroSFX(hero, verb, object)) audio->PlayFX(own);
    else audio->PlayNASSFX(verb, object, hero);
}

// ---- choosing an adverb

bool NASController::HasAdverb() const {
    auto index = std::size_t(mCurrentSentenceProgress);
    return index < mSentences.size() && mSentences[index].action && !mSentences[index].action->Adverbs.empty();
}

void NASController::ShowAdverbs() {
    tell(&IEventScreen::ResetButtons);
    askFor(NASWordType::Adverb);
    LearningManager::Get()->ResetActiveSynonyms();
    auto adverbs = CurrentSentence().action->Adverbs;
    host().chance.shuffle(adverbs);
    // True: each adverb leads to a skill game, and the adverb's button shows which game it is.
    bool takesSkill = SkillGameActionFor(CurrentSentence()) != nullptr;
    for (auto& adverb : adverbs) {
        auto known = takesSkill ? Store::GetAdverbByID(adverb) : nullptr;
        ShowSynonyms(adverb, SynonymType::Adverb, known ? known->Category.str() : "");
    }
}

void NASController::InteractWithAdverb(const std::string& adverbId, const std::string& synonym) {
    if (!IsBuilding() || !CurrentSentence().action || !CurrentSentence().adverb.empty()) return;
    CurrentSentence().adverb = adverbId;
    CurrentSentence().adverbSynonym = synonym.empty() ? adverbId : synonym;
    ReportEvent("Nas_Adverb_Selected", {{"Adverb", adverbId}});
    if (!synonym.empty()) LearningManager::Get()->ChooseSynonym(synonym);
    write(CurrentSentence().adverbSynonym, NASWordType::Adverb);
    OnAdverbSelected(adverbId);
    CheckTargeting();
}

void NASController::ContinueWithAction() {
    if (!IsBuilding() || !CurrentSentence().action || !CurrentSentence().adverb.empty()) return;
    mCurrentRunningState = RunningState::Actions;
    CheckTargeting();
}

// ---- choosing a target

void NASController::CheckTargeting() {
    auto verb = CurrentSentence().action;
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

// Returns a panel with the sentence's words and the hero. The callers add everything else.
ActionPanelVariables NASController::PanelOf(const Sentence& sentence) const {
    ActionPanelVariables panel;
    panel.Action = sentence.action->ID;
    panel.ActionSynonym = sentence.verbSynonym;
    panel.AdverbSynonym = sentence.adverbSynonym;
    panel.AdverbCategory = sentence.AdverbCategory();
    panel.Characters = {HeroSettingsManager::Get()->GetHeroTheatreID()};
    return panel;
}

void NASController::TargetSelf() {
    auto& sentence = CurrentSentence();
    auto* chosen = mRoom.Find(sentence.object);
    auto panel = PanelOf(sentence);
    panel.UseReadyToCloseTrigger = true;
    if (chosen) panel.Add(chosen->InPanel());
    if (chosen && sentence.action->IsDialogue) {
        auto* own = mRoom.DialogueOf(*chosen, sentence.action->ID);
        sentence.dialogue = own && !own->ActionSentences.empty() ? std::make_shared<DialogueData>(*own)
                                                                 : Store::GetDialogueByID(sentence.action->ID);
        panel.IsReaction = chosen->data.CurrentState
            && std::ranges::any_of(chosen->data.CurrentState->Behaviours, [&](auto& rule) { return rule.Action == sentence.action->ID; });
        if (auto& dialogue = sentence.dialogue)
            panel.Dialogue = {
                {.Type = dialogue->QuestionType, .RandomDialogueStrings = {dialogue->GetActionSentence(panel.AdverbCategory.str())}}};
    }
    tell(&IPanelBuilder::AddActionToTheatre, panel, mRoom.OwnLinesFor(sentence));
    CompleteSentence();
}

void NASController::InteractWithTargetObject(const std::string& roomKey) {
    if (!IsBuilding() || !CurrentSentence().action || CurrentSentence().action->TargetType != TargetType::All
        || !CurrentSentence().target.empty())
        return;
    auto* target = mRoom.Find(roomKey);
    if (!target || target->isLeaving) return ShowObjectMarkers(true, true);
    auto& sentence = CurrentSentence();
    sentence.target = roomKey;
    if (std::exchange(mFirstObjectSelection, false)) OnFirstObjectInteraction(roomKey);
    write(target->uniqueName, NASWordType::Noun_Subject);
    tell(&IGrammar::SetPrepositionBlock, *sentence.action, target->data);

    auto* chosen = mRoom.Find(sentence.object);
    auto panel = PanelOf(sentence);
    panel.UseReadyToCloseTrigger = true;
    if (sentence.usesHeroAction) panel.Hero = HeroSettingsManager::Get()->GetActiveHeroID();
    if (chosen) panel.Add(chosen->InPanel(), true);
    panel.Add(target->InPanel());              // always shown, because the sentence names the target: "... in the letterbox"
    tell(&IPanelBuilder::AddActionToTheatre, panel, mRoom.OwnLinesFor(sentence));
    OnSelectObject(roomKey);
    CompleteSentence();
}

// ---- hints for players who are stuck

std::vector<NASController::PossibleSentence> NASController::SentencesToGoal() const {
    auto finishedCount = std::min(std::size_t(mCurrentSentenceProgress), mSentences.size());
    return mActiveEvent ? mRoom.SentencesToGoal(*mActiveEvent, EventRoom::EarlierSentences(mSentences).first(finishedCount))
                        : std::vector<PossibleSentence>();
}

bool NASController::HasFailedTurn() const { return mActiveEvent && mCurrentTurnCount < mActiveEvent->TurnCount; }

std::vector<NASController::PossibleSentence> NASController::MatchingSentencesToGoal() const {
    auto index = std::size_t(mCurrentSentenceProgress);
    auto current = index < mSentences.size() ? mSentences[index] : Sentence();
    auto sentences = SentencesToGoal();
    std::erase_if(sentences, [&](auto& candidate) {
        return (!current.object.empty() && current.object != candidate.object) || (current.action && current.action->ID != candidate.verb)
            || !CanHeroDo(candidate);
    });
    return sentences;
}

bool NASController::ShouldClearSentence() const {
    return HasFailedTurn() && MatchingSentencesToGoal().empty()
        && std::ranges::any_of(SentencesToGoal(), [&](auto& candidate) { return CanHeroDo(candidate); });
}

bool NASController::IsGoodHint(const std::string& choice) const {
    auto index = std::size_t(mCurrentSentenceProgress);
    auto current = index < mSentences.size() ? mSentences[index] : Sentence();
    auto sentences = MatchingSentencesToGoal();
    auto leadsThere = [&](auto& candidate) {
        return choice == (current.object.empty() ? candidate.object : current.action ? candidate.target : candidate.verb);
    };
    // If no sentence leads to the goal, every choice is a good hint.
    return sentences.empty() || std::ranges::any_of(sentences, leadsThere);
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
