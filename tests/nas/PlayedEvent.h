// Plays an event in a room by its rules alone, without screens and comics. The component TestStage replaces the story, the screens, the
// comics and the games, and records what the rules told them to show.
//
//   PlayedEvent played(game, event);
//   played.say("CHIMNEY", "Surprise", "");      // false if the room doesn't offer this sentence
//   played.go();                                // plays the turn, and wins its skill game or matching game; go(false) loses that game
//   EXPECT_THAT(played.stage->results, ElementsAre(EventExitResult::Success));
#pragma once
#include "engine/core/Describe.h"
#include "game/MissionsEngine/IMissions.h"
#include "game/kernel/IAchievements.h"
#include "game/nas/controller/EventStage.h"
#include "game/nas/controller/NASController.h"
#include "game/nas/data/NASObjectDataHandler.h"
#include "tests/TestGame.h"
#include "tests/nas/StoryInPlay.h"
#include <algorithm>

namespace Tarnwick::NAS {

struct TestStage : Component, StoryInPlay, IEventScreen, ISentenceLine, IPanelBuilder, IWordGame, IEventTheater, IObjectives, ISkillGames,
                   IAchievements {
    static inline std::shared_ptr<const EventData> event;
    static inline std::string actor;           // actor who has every role in the story

    // ---- what the rules offered and showed to the player
    struct Word { std::string core, word; SynonymType type; bool isAvailable; std::string category; };
    std::vector<std::string> markers;
    std::vector<Word> words;
    std::map<NASWordType, std::string> line;
    std::vector<ActionPanelVariables> panels;                  // panels of the comics, for actions and reactions
    std::vector<std::string> ownLines;                         // verbs for which the reacting object has lines of its own
    std::vector<std::string> nextStates;                       // for each sentence of a turn after the first: state of its object by then
    std::vector<std::string> games;                            // words of each matching game, such as "Toss=Throw"
    int points = 0, turns = 0;                 // story points at the end of the event; number of turns left
    int addedPanels = 0, statePanels = 0;      // number of panels with the effect of a sentence; number of comics about new states
    int metObjectives = 0, skillGames = 0;
    int skillLevel = 0;                        // difficulty of the last skill game
    std::string captions;                      // captions of the panels that show new states of objects
    std::vector<std::string> badges;           // ids of achievements that made progress; an id can occur several times
    EventObjective wish;                       // the optional objective, besides the event's goal
    bool canGo = false;                        // true: the button "Let's go" is visible

    // ---- how the player plays
    bool takesSkill = false;                   // false: there are no skill games, so all sentences lead to matching games

    std::shared_ptr<const EventData> ActiveEvent() const override { return event; }
    void CompleteActiveEvent(EventExitResult result, int storyPoints) override { results.push_back(result); points = storyPoints; }

    Ref<ISentenceLine> SentenceLine() override { return this; }
    void ShowView() override {}
    void HideView() override {}
    void SetObjectiveText(const std::string&) override {}
    void SetTurns(int left, int) override { turns = left; }
    void HideTurnsCounter() override {}
    void SpawnObjectMarker(Ref<Object>, Vector3, const std::string& id, const std::string&, bool, bool) override { markers.push_back(id); }
    void SpawnHeroActionButton(
        const std::string& name, const std::string& id, bool isAvailable, int, const std::string& category, int) override {
        words.push_back({id, name, SynonymType::Verb, isAvailable, category});
    }
    void SpawnSynonymButton(const std::string&, const std::string& id, const std::string& word, SynonymType type, bool isAvailable,
        const std::string& category, int) override {
        words.push_back({id, word, type, isAvailable, category});
    }
    void ResetButtons() override { markers.clear(); words.clear(); }
    void ShowActionUI() override {}
    void HideActionUI() override {}
    void SetSelectedObject(Ref<Object>) override {}
    void ShowStartTheaterScreen() override { canGo = true; }

    void SetWord(const std::string& word, NASWordType gap) override { line[gap] = word; }
    void StartNewSentence() override {}
    void ResetSentences() override { line.clear(); }
    void ShowTargetingBlock(bool) override {}
    void SetCurrentFocus(NASWordType) override {}

    void Initialise() override {}
    void PlayIntroTheatre() override {}
    void AddToReplacementDictionary(const std::string&, const std::string&) override {}
    void StartNewSequence() override {}
    void ResetSequenceList() override {}
    void StartTheatre() override {}
    void AddActionToTheatre(const ActionPanelVariables& panel, const DefaultDialogueData*) override { panels.push_back(panel); }
    void AddPanelToActiveTheatre(const ActionPanelVariables& panel, const DefaultDialogueData* own) override {
        panels.push_back(panel);
        ++addedPanels;
        if (own) ownLines.push_back(own->ActionID.str());
    }
    void AddEnvironmentChangePanel(const std::string&, CharacterBlendShape, const std::string&) override {}
    void AddSequenceToTheater(int, const std::string& objectState) override { nextStates.push_back(objectState); }
    void AddMeanwhilePanel(int) override {}
    void AddOutroPanels(bool, DesignedSequence) override {}

    engine::Action onFinish, onReady, onWon, onLost;
    void Initialise(
        const List<std::string>& synonyms, const List<std::string>& coreWords, engine::Action won, engine::Action lost) override {
        for (std::size_t i = 0; i < synonyms.size(); ++i) games.push_back(synonyms[i] + "=" + coreWords[i]);
        onWon = won;
        onLost = lost;
    }
    void ConfigMinigames(const std::string&, int level, bool) override { ++skillGames; skillLevel = level; }
    bool IsMinigameReady() const override { return takesSkill; }
    void SetCallbacks(engine::Action finish, engine::Action ready) override { onFinish = finish; onReady = ready; }
    void Pause() override {}
    void Resume() override {}
    void AddPanels(const TheaterPanelSequence& told) override {
        ++statePanels;
        for (auto& panel : told.Panels) for (auto& line : panel.Dialogue) captions += " " + line.Text.str();
    }
    void AddToComicBook(const TheaterPanelSequence&) override {}
    void Reload() override {}
    std::string ActorOf(QuenorWritersToolTag) const override { return actor; }

    void SetUpObjectives(const EventObjective& drawn, const std::string&, const std::string&, int) override { wish = drawn; }
    void CheckFirstObjectiveMet(bool) override { ++metObjectives; }
    void CheckSecondObjectiveMet(const std::string&, const std::string&) override {}
    void CheckThirdObjectiveMet(int) override {}
    void CheckObjectiveQueue() override {}
    int GetCompletedObjectiveCount() const override { return metObjectives; }
    void MakeProgress(const std::string& id, int) override { badges.push_back(id); }
    DESCRIBED(TestStage);
};

// Plays one event. The same TestGame can be used for several events, one after the other.
class PlayedEvent {
public:
    PlayedEvent(TestGame& game, std::shared_ptr<const EventData> event, const std::string& scene = "") : game(game) {
        // Switches off the game's own IMissions, because TestStage replaces it.
        if (auto missions = manager<IMissions>()) dynamic_cast<Component&>(*missions).object().setActive(false);
        TestStage::event = std::move(event);
        place = game.add("<object name='Event'><TestStage/>"
            "<object name='Rules'><NASController NASEventLoader='Loader' AchievementInterpreter='Badges'/></object>"
            "<object name='Badges'><NASAchievementInterpreter><Achievements>"
            "<record AchievementID='Fountain' GenericObjectID='ZORVATH' State='Sugar'/></Achievements></NASAchievementInterpreter></object>"
            "<object name='Loader'><NASEventLoader EventRoot='Room'/></object><object name='Room'>" + scene + "</object></object>");
        stage = place->get<TestStage>();
        rules = place->findBelow<NASController>();
        game.step(0.02f);
        stage->onFinish();                     // ends the intro
    }
    ~PlayedEvent() {
        place->destroyNow();
        TestStage::event = nullptr;
    }

    std::string key(const std::string& id) const { // returns the key of a thing in this room, such as GUARD_2; empty if there is none
        for (auto& each : rules->RoomKeys()) if (each.substr(0, each.rfind('_')) == id) return each;
        return "";
    }
    // Forms a sentence with the first synonym that is offered for the verb, and the first adverb that is offered. Returns false if one of
    // the words isn't offered.
    bool say(const std::string& object, const std::string& verb, const std::string& target) {
        auto offered = [&](const std::string& id) { return std::ranges::find(stage->markers, key(id)) != stage->markers.end(); };
        if (!offered(object)) return false;
        rules->InteractWithObject(key(object));
        auto word = std::ranges::find(stage->words, verb, &TestStage::Word::core);
        if (word == stage->words.end() || !word->isAvailable) return false;
        rules->InteractWithAction(verb, std::string(word->word));
        if (stage->words.empty()) return false;
        auto how = stage->words.front();
        rules->InteractWithAdverb(how.core, how.word);
        if (target.empty()) return true;
        if (!offered(target)) return false;
        rules->InteractWithTargetObject(key(target));
        return true;
    }
    void go(bool isGameWon = true) {
        stage->canGo = false;
        rules->BeginTheater();
        for (int sentence = 0; sentence < 2; ++sentence) {     // a turn has at most two sentences
            auto before = stage->games.size();
            stage->onReady();
            bool isOfWords = stage->games.size() > before;
            if (isOfWords) (isGameWon || !stage->CanBeLost ? stage->onWon : stage->onLost)();
            else rules->CompleteWordGame(isGameWon || stage->skillLevel < 0);                  // a game of level -1 can't be lost
        }
        stage->onFinish();
        for (int i = 0; i < 20 && rules->IsTheaterActive(); ++i) game.step(0.1f); // waits until the room has shown what happens elsewhere
    }
    std::string stateOf(const std::string& id) const { return rules->GetObjectData(key(id))->CurrentState->StateID; }
    bool isOver() const { return !stage->results.empty(); }

    TestGame& game;
    Ref<Object> place;
    Ref<TestStage> stage;
    Ref<NASController> rules;
};

}
