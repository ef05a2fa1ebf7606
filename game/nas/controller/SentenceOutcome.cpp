// NASController: what comes of the sentences, and who wins.
#include "engine/core/World.h"
#include "game/MissionsEngine/HeroSettingsManager.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/nas/IStoryInPlay.h"
#include "game/nas/controller/EventStage.h"
#include "game/nas/controller/NASAchievementInterpreter.h"
#include "game/nas/controller/NASController.h"
#include "game/nas/data/NASObjectDataHandler.h"
#include "game/nas/room/NASObject.h"
#include "game/nas/room/StateBase.h"

namespace Tarnwick::NAS {

using Store = NASObjectDataHandler;

// ---- the game between a deed and what comes of it

void NASController::OnReadyToClose() {
    if (!mTheaterIsActive || mIsInWordGame || mCurrentPanelProgress >= int(mSentences.size())) return;
    mIsInWordGame = true;
    tell(&IEventCamera::DisableCameraControl);
    tell(&IEventTheater::Hold);
    auto& sentence = mSentences[std::size_t(mCurrentPanelProgress)];
    if (!StartSkillGame(sentence) && !StartWordGame(sentence)) CompleteWordGame(true);
}

// Which words mean the same?
bool NASController::StartWordGame(const Sentence& sentence) {
    auto verb = sentence.action->ID.str();
    List<std::string> words{sentence.verbSynonym.empty() ? verb : sentence.verbSynonym}, core{verb};
    if (!sentence.adverb.empty()) {
        words.push_back(sentence.adverbSynonym);
        core.push_back(sentence.adverb);
    }
    auto then = [this](bool isSuccess) {
        return engine::Action(this, [=, this] {
            if (!isSuccess) mSkill = SkillFor::EveryVerb;
            CompleteWordGame(isSuccess);
        });
    };
    if (!tell(&IWordGame::Initialise, words, core, then(true), then(false))) return false;
    OnStartWordGame();
    return true;
}

// Nobody plays a game for what comes to nothing: who lost it would think that their fingers were wrong.
const StateAction* NASController::FeatOf(const Sentence& sentence) const {
    auto* deed = mRoom.DeedOf(sentence);
    bool takesSkill = deed && (deed->UseCategoryLevel ? mSkill != SkillFor::NoVerb : mSkill == SkillFor::EveryVerb);
    return takesSkill ? deed : nullptr;
}

// The game is the one for how it is done. Quickly is another than kindly.
bool NASController::StartSkillGame(const Sentence& sentence) {
    auto games = manager<ISkillGames>();
    auto* feat = FeatOf(sentence);
    if (!feat || !games) return false;
    games->Whom.clear();
    for (auto& key : {sentence.object, sentence.target})
        if (auto* someone = mRoom.Find(key); someone && someone->data.IsCharacter) games->Whom = someone->uniqueId;
    auto story = manager<IStoryInPlay>();
    int level = ISkillGames::LevelAfter(story ? story->SkillGames : 0, int(feat->MinigameLevel));
    bool isPlayed = tell(&ISkillGames::ConfigMinigames, sentence.AdverbCategory(), level, false) && games->IsMinigameReady();
    if (isPlayed && mSkill == SkillFor::MarkedVerbs) mSkill = SkillFor::NoVerb;
    if (story) story->SkillGames += isPlayed;
    return isPlayed;
}

void NASController::CompleteWordGame(bool isSuccess) {
    if (!std::exchange(mIsInWordGame, false)) return;
    if (isSuccess && mSkill == SkillFor::EveryVerb) mSkill = SkillFor::NoVerb;
    if (AchievementInterpreter_ && mSentences[std::size_t(mCurrentPanelProgress)].usesHeroAction) AchievementInterpreter_->UseHeroAction();
    SetUpReaction(isSuccess);
    if (mPlaysComic && tell(&IEventTheater::GoOn)) return;
    if (isSuccess && mCurrentPanelProgress < int(mSentences.size())) OnReadyToClose();
    else start(FinishWithoutComic());
}

// ---- the reaction

void NASController::SetUpReaction(bool isSuccess) {
    auto sentence = mSentences[std::size_t(mCurrentPanelProgress)];
    guarded("What came of a sentence", [&] { React(sentence, isSuccess); });
    UpdateActionPanelProgress(isSuccess);
}

// Whoever has left the room meanwhile doesn't react.
void NASController::React(const Sentence& sentence, bool isSuccess) {
    auto* object = mRoom.Find(sentence.object);
    if (!object) return;
    mRoom.ForgetWhatChanged();
    auto [own, targets] = mRoom.RulesFor(sentence);
    if (own || targets) mLastWordGameWasWin = isSuccess;
    object->isGivenAway = isSuccess && (own || targets) && sentence.action->ID == "Give" && !sentence.target.empty();
    // Others may join the room by it: all are found anew
    if (own) SetReactionState(isSuccess ? own->NewState : own->NewStateFail, sentence.object);
    if (targets) SetReactionState(isSuccess ? targets->NewState : targets->NewStateFail, sentence.target);
    auto hit = GetRoomObject(mRoom.Find(sentence.target) ? sentence.target : sentence.object);
    bool isHit = isSuccess && sentence.action->IsCombatAction && hit && hit->RemoveHP();
    Threaten();
    CreateReactionPanel(sentence, isSuccess, isHit);
    if (auto audio = GameAudio(); audio && isSuccess && (own || targets)) audio->PlayPanelSting(PanelStingType::Action);
    if (auto audio = GameAudio(); audio && isHit) audio->PlayAudioData("Punch");
    if (!AchievementInterpreter_) return;
    // Also for what the sentence didn't name, but changed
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

void NASController::Threaten() {
    int before = mThreatLevel;
    for (auto& each : mRoom.Objects()) {
        auto state = each.stateBefore.empty() || !each.object ? nullptr : each.object->GetCurrentState();
        if (state) mThreatLevel += state->ThreatLevelChange();
    }
    if (mThreatLevel == before) return;
    tell(&IThreatLevel::SetThreatLevel, mThreatLevel);
    constexpr int most = 3;
    if (mThreatLevel < most || mActiveEvent->FailConditions.empty() || mRoom.FindMet(mActiveEvent->WinConditions)) return;
    for (auto& rule : mActiveEvent->FailConditions.front().WinConditionRules)
        // More may join them
        for (auto& key : RoomKeys()) if (GetObjectData(key)->ID == rule.ObjectID) SetReactionState(rule.StateID, key);
}

// ---- its panels

void NASController::CreateReactionPanel(const Sentence& sentence, bool isSuccess, bool isHit) {
    auto* object = mRoom.Find(sentence.object);
    auto* target = mRoom.Find(sentence.target);
    auto panel = PanelOf(sentence);
    panel.Success = isSuccess;
    panel.Fail = !isSuccess;
    auto rig = [&](const RoomObject& someone) { return someone.Rig(someone.ShownState()); };
    auto show = [&](const RoomObject& thing, bool withState) {
        auto& state = thing.data.CurrentState;
        panel.UsedObjects.push_back(thing.uniqueId);
        panel.Footprints.push_back(state ? state->Footprint : TheaterPropFootprint::FP_NOT_DEFINED);
        panel.Heights.push_back(state ? state->Height : TheaterPropHeight::NOT_DEFINED);
        if (withState) panel.ObjectStates.push_back(thing.ShownState());
    };
    bool isForSomebody = target && target->data.IsCharacter;
    if (object->data.IsCharacter) {
        if (isForSomebody) panel.Characters.clear();           // panels have room for two
        panel.Characters.push_back(rig(*object));
    } else {
        show(*object, !isForSomebody);
        if (target && !isForSomebody) show(*target, true);     // between two people it would hide them
        panel.IsReaction = target;
    }
    if (isForSomebody) panel.Characters.push_back(rig(*target));
    auto says = !sentence.action->IsDialogue ? nullptr
        : sentence.dialogue                  ? sentence.dialogue
                                             : Store::GetDialogueByID(sentence.action->ID);
    // Kings say "We"
    if (auto theirs = says ? Store::GetDialogueByID(sentence.action->ID.str() + " " + object->uniqueName) : nullptr) says = theirs;
    // Nobody promises help, and gives none
    bool changesSomething = mRoom.HasChangedSomething();
    panel.IsInVain = isSuccess && !changesSomething && !isHit;
    for (auto* named : {object, target})
        if (named) panel.Names.push_back((named->data.Determiner == Determiner::None ? "" : "the ") + named->uniqueName);
    if (auto own = isSuccess && !changesSomething ? mRoom.OwnAnswer(sentence) : ""; !own.empty())
        panel.Dialogue = {{.Column = 1, .RandomDialogueStrings = {own}}};
    else if (says)
        panel.Dialogue = {{.Column = 1,
            .Type = says->ResponseType,
            .RandomDialogueStrings = {isSuccess && changesSomething ? says->GetPositiveSentence(panel.AdverbCategory.str())
                                                                    : says->GetNegativeSentence(panel.AdverbCategory.str())}}};
    if (sentence.action->TargetType == TargetType::Self && isSuccess && sentence.usesHeroAction)
        panel.Hero = HeroSettingsManager::Get()->GetActiveHeroID();
    tell(&IPanelBuilder::AddPanelToActiveTheatre, panel, mRoom.OwnLinesFor(sentence));

    AddStatePanels();
    if (auto says = std::exchange(mEnvironmentPanelDialogue, ""); !says.empty())
        tell(&IPanelBuilder::AddEnvironmentChangePanel, says, mEnvironmentReactionBlendShape, panel.AdverbCategory);
}

// Also of what the sentence didn't name, but changed.
void NASController::AddStatePanels() {
    for (auto& each : mRoom.Objects()) {
        auto& state = each.data.CurrentState;
        if (!each.stateBefore.empty() && state && state->UseStatePanel && state->StateSequence)
            tell(&IEventTheater::AddPanels, *state->StateSequence);
    }
}

// ---- the turn

void NASController::UpdateActionPanelProgress(bool isSuccess) {
    ++mCurrentPanelProgress;
    if (isSuccess && mCurrentPanelProgress < int(mSentences.size())) {
        auto* next = mRoom.Find(mSentences[std::size_t(mCurrentPanelProgress)].object);
        tell(&IPanelBuilder::AddSequenceToTheater, mCurrentPanelProgress, next ? next->State() : "");
    } else {
        if (!isSuccess) {                      // the rest of the turn is dropped
            tell(&IPanelBuilder::ResetSequenceList);
            mSentences.clear();
        }
        if (mActiveEvent->UseMeanwhile) {
            if (mCurrentMeanwhileLevel < int(mActiveEvent->MeanwhilePoints.size()))
                tell(&IPanelBuilder::AddMeanwhilePanel, mCurrentMeanwhileLevel);
            ++mCurrentMeanwhileLevel;
            bool isDecided = mRoom.FindMet(mActiveEvent->WinConditions) || mRoom.FindMet(mActiveEvent->FailConditions);
            if (!isDecided) OnMeanwhileTrigger();              // what happens by itself doesn't undo what was said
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
    if (auto* won = mRoom.FindMet(mActiveEvent->WinConditions)) {
        logInfo("!!!!!!************ YOU WIN ***************!!!!!!!!!!!!");
        return End(EventExitResult::Success, outroOf(*won, mActiveEvent->OutroSuccessComicPanelSequence));
    }
    if (auto* lost = mRoom.FindMet(mActiveEvent->FailConditions)) {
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
        if (auto story = manager<IStoryInPlay>()) story->SkillGames = 0;
        tell(&IObjectives::CheckFirstObjectiveMet, true);
        tell(&IObjectives::CheckThirdObjectiveMet, mCurrentTurnCount);
    }
    auto objectives = manager<IObjectives>();
    mStoryPointReward = objectives ? objectives->GetCompletedObjectiveCount() : 0;
    bool isInCape = mActiveEvent->MissionEventType != MissionEventType::AlterEgo;              // who isn't, would be from the next panel on
    if (isInCape) Count();
}

void NASController::AddNASTurns(int) { tell(&IEventScreen::SetTurns, ++mCurrentTurnCount, mActiveEvent->TurnCount); }
void NASController::RemoveNASTurns(int) { tell(&IEventScreen::SetTurns, --mCurrentTurnCount, mActiveEvent->TurnCount); }

}
