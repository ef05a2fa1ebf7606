// NASController: plays the games of the sentences, applies their effects, and decides whether the event is won.
#include "game/MissionsEngine/HeroSettingsManager.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/nas/controller/EventStage.h"
#include "game/nas/controller/NASAchievementInterpreter.h"
#include "game/nas/controller/NASController.h"
#include "game/nas/data/NASObjectDataHandler.h"
#include "game/nas/room/NASObject.h"
#include "game/nas/room/RoomThing.h"
#include "game/nas/room/StateBase.h"

namespace Tarnwick::NAS {

using Store = NASObjectDataHandler;

// ---- the game between a sentence and its effects

void NASController::OnReadyToClose() {
    if (!mTheaterIsActive || mIsInWordGame || mCurrentPanelProgress >= int(mSentences.size())) return;
    mIsInWordGame = true;
    tell(&IEventCamera::DisableCameraControl);
    tell(&IEventTheater::Pause);
    auto& sentence = mSentences[std::size_t(mCurrentPanelProgress)];
    if (!StartSkillGame(sentence) && !StartWordGame(sentence)) CompleteWordGame(true);
}

// Starts the game in which the player matches words that mean the same.
bool NASController::StartWordGame(const Sentence& sentence) {
    auto verb = sentence.action->ID.str();
    // A hero's own word, such as "comet", has its meaning only for this hero. So the game asks about the usual verb instead.
    bool isUsualWord = !sentence.usesHeroAction && !sentence.verbSynonym.empty();
    List<std::string> words{isUsualWord ? sentence.verbSynonym : verb}, core{verb};
    if (!sentence.adverb.empty()) {
        words.push_back(sentence.adverbSynonym);
        core.push_back(sentence.adverb);
    }
    if (auto game = manager<IWordGame>()) game->CanBeLost = CanLoseGame();
    auto resultCallback = [this](bool isSuccess) { return engine::Action(this, [=, this] { CompleteWordGame(isSuccess); }); };
    if (!tell(&IWordGame::Initialise, words, core, resultCallback(true), resultCallback(false))) return false;
    OnStartWordGame();
    return true;
}

// A sentence that changes nothing leads to no skill game. Otherwise, players who lose the game would think that the sentence changed
// nothing because they lost.
const StateAction* NASController::SkillGameActionFor(const Sentence& sentence) const {
    auto* action = mRoom.StateActionFor(sentence);
    return action && action->UseCategoryLevel ? action : nullptr;
}

// The adverb decides which skill game starts: "quickly" has a different one from "kindly".
bool NASController::StartSkillGame(const Sentence& sentence) {
    auto games = manager<ISkillGames>();
    auto* action = SkillGameActionFor(sentence);
    if (!action || !games) return false;
    games->TargetCharacter.clear();
    for (auto& key : {sentence.object, sentence.target})
        if (auto* someone = mRoom.Find(key); someone && someone->data.IsCharacter) games->TargetCharacter = someone->uniqueId;
    int level = CanLoseGame() ? int(action->MinigameLevel) : -1;
    return tell(&ISkillGames::ConfigMinigames, sentence.AdverbCategory(), level, false) && games->IsMinigameReady();
}

void NASController::CompleteWordGame(bool isSuccess) {
    if (!std::exchange(mIsInWordGame, false)) return;
    mLostGames += !isSuccess;
    if (AchievementInterpreter_ && mSentences[std::size_t(mCurrentPanelProgress)].usesHeroAction) AchievementInterpreter_->UseHeroAction();
    SetUpReaction(isSuccess);
    if (mPlaysComic && tell(&IEventTheater::Resume)) return;
    if (isSuccess && mCurrentPanelProgress < int(mSentences.size())) OnReadyToClose();
    else start(FinishWithoutComic());
}

// ---- how the room reacts to a sentence

void NASController::SetUpReaction(bool isSuccess) {
    auto sentence = mSentences[std::size_t(mCurrentPanelProgress)];
    guarded("The effect of a sentence", [&] { React(sentence, isSuccess); });
    UpdateActionPanelProgress(isSuccess);
}

// Does nothing if the sentence's object is no longer in the room.
void NASController::React(const Sentence& sentence, bool isSuccess) {
    auto* object = mRoom.Find(sentence.object);
    if (!object) return;
    mRoom.ClearChanges();
    auto [objectRule, targetRule] = mRoom.RulesFor(sentence);
    bool hasRule = objectRule || targetRule;
    if (hasRule) mLastWordGameWasWin = isSuccess;
    object->isGivenAway = isSuccess && hasRule && sentence.action->ID == "Give" && !sentence.target.empty();
    // A new state can add objects to the room, which invalidates pointers. So the lines below find each object again by its key.
    for (auto& [rule, key] : {std::pair(objectRule, sentence.object), {targetRule, sentence.target}})
        if (auto* changed = rule ? mRoom.ChangedBy(*rule, key) : nullptr)
            SetReactionState(isSuccess ? rule->NewState : rule->NewStateFail, changed->key);
    auto opponent = GetRoomObject(mRoom.Find(sentence.target) ? sentence.target : sentence.object);
    bool isHit = isSuccess && sentence.action->IsCombatAction && opponent && opponent->RemoveHP();
    CreateReactionPanel(sentence, isSuccess, isHit);
    if (auto audio = GameAudio(); audio && isSuccess && hasRule) audio->PlayPanelSting(PanelStingType::Action);
    if (auto audio = GameAudio(); audio && isHit) audio->PlayAudioData("Punch");
    if (!AchievementInterpreter_) return;
    // Checks all objects that the sentence has changed, also those that it doesn't name.
    for (auto& each : mRoom.Objects())
        if (!each.stateBefore.empty()) AchievementInterpreter_->CheckForAchievement(each.data.ID, each.State());
    AchievementInterpreter_->CheckForAlliteration(sentence.adverbSynonym, sentence.verbSynonym);
    if (sentence.action->ID == "Throw" && mRoom.HasChangedSomething()) AchievementInterpreter_->ThrowObject();
}

void NASController::EnvironmentTrigger(const std::string& dialogue, CharacterBlendShape face) {
    if (dialogue.empty()) return;
    mEnvironmentPanelDialogue = dialogue;
    mEnvironmentReactionBlendShape = face;
}

void NASController::CheckReaction(const std::string& state, const std::string& genericObjectId) {
    tell(&IObjectives::CheckSecondObjectiveMet, genericObjectId, state);
}

// ---- panels of the reaction

// True if the picture of `other` in its new state contains this thing: the letterbox now has the umbrella on top.
static bool isPartOf(const EventRoom::RoomObject& thing, const EventRoom::RoomObject& other) {
    auto picture = other.stateBefore.empty() ? nullptr : other.PictureIn(other.State());
    auto reaction = picture ? picture->get<RoomReaction>() : nullptr;
    return reaction && std::ranges::count(reaction->hides, thing.data.ID.str());
}

void NASController::CreateReactionPanel(const Sentence& sentence, bool isSuccess, bool isHit) {
    auto* object = mRoom.Find(sentence.object);
    auto* target = mRoom.Find(sentence.target);
    auto panel = PanelOf(sentence);
    panel.Success = isSuccess;
    panel.Fail = !isSuccess;
    panel.IsReaction = target && !object->data.IsCharacter;
    panel.LeavesTrace = isSuccess && object->KeepsTrace();
    // If one of the two is already in the new picture of the other one, it isn't shown twice.
    if (!target || !isPartOf(*object, *target)) panel.Add(object->InPanel(), target != nullptr);
    if (target && !isPartOf(*target, *object)) panel.Add(target->InPanel());
    panel.IsInVain = isSuccess && !mRoom.HasChangedSomething() && !isHit;
    for (auto* named : {object, target})
        if (named) panel.Names.push_back((named->data.Determiner == Determiner::None ? "" : "the ") + named->uniqueName);
    panel.Dialogue = AnswerTo(sentence, isSuccess);
    if (sentence.action->TargetType == TargetType::Self && isSuccess && sentence.usesHeroAction)
        panel.Hero = HeroSettingsManager::Get()->GetActiveHeroID();
    tell(&IPanelBuilder::AddPanelToActiveTheatre, panel, mRoom.OwnLinesFor(sentence));

    if (auto comment = std::exchange(mEnvironmentPanelDialogue, ""); !comment.empty())
        tell(&IPanelBuilder::AddEnvironmentChangePanel, comment, mEnvironmentReactionBlendShape, panel.AdverbCategory);
    AddStatePanels(sentence);
}

List<ActionPanelDialogue> NASController::AnswerTo(const Sentence& sentence, bool isSuccess) {
    constexpr int answerColumn = 1;            // the hero's lines are in column 0
    bool changesSomething = mRoom.HasChangedSomething();
    if (auto own = isSuccess && !changesSomething ? mRoom.OwnAnswer(sentence) : ""; !own.empty())
        return {{.Column = answerColumn, .RandomDialogueStrings = {own}}};
    if (!sentence.action->IsDialogue) return {};
    auto& verb = sentence.action->ID.str();
    auto dialogue = sentence.dialogue ? sentence.dialogue : Store::GetDialogueByID(verb);
    if (!dialogue) return {};
    // Some characters have their own answers to a verb: kings say "We".
    if (auto ownDialogue = Store::GetDialogueByID(verb + " " + mRoom.Find(sentence.object)->uniqueName)) dialogue = ownDialogue;
    // The answer is positive only if the sentence had an effect. Otherwise a character would promise to help, and then do nothing.
    auto category = sentence.AdverbCategory();
    auto answer = isSuccess && changesSomething ? dialogue->GetPositiveSentence(category) : dialogue->GetNegativeSentence(category);
    return {{.Column = answerColumn, .Type = dialogue->ResponseType, .RandomDialogueStrings = {answer}}};
}

// Some states have panels of their own. Adds the panels of all new states, also for objects that the sentence doesn't name.
void NASController::AddStatePanels(const Sentence& sentence) {
    auto* object = mRoom.Find(sentence.object);
    for (auto& each : mRoom.Objects()) {
        auto& state = each.data.CurrentState;
        if (each.stateBefore.empty() || !state || !state->UseStatePanel || !state->StateSequence) continue;
        auto panels = *state->StateSequence;
        if (&each == object && each.KeepsTrace()) for (auto& panel : panels.Panels) panel.Decal = sentence.action->ID;
        tell(&IPanelBuilder::AddPanels, panels);
    }
}

// ---- progress and end of the turn

void NASController::UpdateActionPanelProgress(bool isSuccess) {
    ++mCurrentPanelProgress;
    if (isSuccess && mCurrentPanelProgress < int(mSentences.size())) {
        auto* next = mRoom.Find(mSentences[std::size_t(mCurrentPanelProgress)].object);
        tell(&IPanelBuilder::AddSequenceToTheater, mCurrentPanelProgress, next ? next->State() : "");
    } else {
        if (!isSuccess) {                      // the remaining sentences of this turn aren't played
            tell(&IPanelBuilder::ResetSequenceList);
            mSentences.clear();
        }
        if (mActiveEvent->UseMeanwhile) {
            // After the event is won or lost, the comic mustn't tell that the problem goes on. And a listener of OnMeanwhileTrigger mustn't
            // change an object, because that could undo the result before SuccessCheck sees it.
            bool isDecided = mRoom.FindMetCondition(mActiveEvent->WinConditions) || mRoom.FindMetCondition(mActiveEvent->FailConditions);
            if (!isDecided && mCurrentMeanwhileLevel < int(mActiveEvent->MeanwhilePoints.size()))
                tell(&IPanelBuilder::AddMeanwhilePanel, mCurrentMeanwhileLevel);
            ++mCurrentMeanwhileLevel;
            if (!isDecided) OnMeanwhileTrigger();
        }
        SuccessCheck();
    }
    tell(&IObjectives::CheckObjectiveQueue);
}

void NASController::SuccessCheck() {
    --mCurrentTurnCount;
    auto outroOf = [](const EventWinCondition& met, const DesignedSequence& usual) {
        return met.OutroComicPanelSequence ? met.OutroComicPanelSequence : usual;
    };
    if (auto* won = mRoom.FindMetCondition(mActiveEvent->WinConditions)) {
        logInfo("!!!!!!************ YOU WIN ***************!!!!!!!!!!!!");
        return End(EventExitResult::Success, outroOf(*won, mActiveEvent->OutroSuccessComicPanelSequence));
    }
    if (auto* lost = mRoom.FindMetCondition(mActiveEvent->FailConditions)) {
        logInfo("!!!!!!************ YOU LOSE ***************!!!!!!!!!!!!");
        return End(EventExitResult::Fail, outroOf(*lost, mActiveEvent->OutroFailComicPanelSequence));
    }
    auto tips = manager<ITips>();
    if (tips && mCurrentTurnCount < tips->GetTipValue(NASTipID::RunningOutOfMoves))
        tell(&ITips::SendTipCall, NASTipID::RunningOutOfMoves, false);
    tell(&IEventScreen::SetTurns, mCurrentTurnCount, mActiveEvent->TurnCount);
    if (mActiveEvent->TurnCount == 0 || mCurrentTurnCount > 0) return;
    logInfo("!!!!!!************ TURN COUNT ENDED: YOU FAIL ***************!!!!!!!!!!!!");
    End(EventExitResult::Fail, mActiveEvent->OutroFailComicPanelSequence);
}

void NASController::End(EventExitResult result, DesignedSequence outro) {
    bool isWon = result == EventExitResult::Success;
    if (outro) tell(&IPanelBuilder::AddOutroPanels, true, outro);
    tell(&IEventScreen::HideTurnsCounter);
    if (auto audio = GameAudio()) audio->PlayResolutionLayer(isWon);
    mCurrentState = NASState::Complete;
    mIsEventSuccess = result;
    OnSuccessCondition(isWon ? 1 : 0);
    if (isWon) {
        tell(&IObjectives::CheckFirstObjectiveMet, true);
        tell(&IObjectives::CheckThirdObjectiveMet, mCurrentTurnCount);
    }
    auto objectives = manager<IObjectives>();
    mStoryPointReward = objectives ? objectives->GetCompletedObjectiveCount() : 0;
    // After an alter ego event is saved, the hero appears in costume. The last panels of this event must still show the hero without it, so
    // the result is saved after the comic.
    bool isHeroInCostume = mActiveEvent->MissionEventType != MissionEventType::AlterEgo;
    if (isHeroInCostume) SaveResult();
}

void NASController::AddNASTurns(int) { tell(&IEventScreen::SetTurns, ++mCurrentTurnCount, mActiveEvent->TurnCount); }
void NASController::RemoveNASTurns(int) { tell(&IEventScreen::SetTurns, --mCurrentTurnCount, mActiveEvent->TurnCount); }

}
