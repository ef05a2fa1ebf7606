// A sentence event without screens and comics: one component plays all parts around the rules, and remembers what was offered.
//
//   PlayedEvent played("Chimney");
//   played.say("CHIMNEY", "Surprise", "");      // false when the room doesn't offer that sentence
//   played.go();                                // "Let's go", its comic, and the game in it, which is won; or lost: go(false)
//   EXPECT_EQ(played.stage->results, ElementsAre(EventExitResult::Success));
#pragma once
#include "engine/core/Describe.h"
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
    static inline std::string actor;           // of all roles
    static inline int playedBefore = 0;        // games of skill, in rooms that were lost
    TestStage() { SkillGames = playedBefore; }

    // ---- what was offered and shown
    struct Word { std::string core, word; SynonymType type; bool isAvailable; std::string category; };     // of skill, if it takes some
    std::vector<std::string> markers;
    std::vector<Word> words;
    std::map<NASWordType, std::string> line;
    std::vector<ActionPanelVariables> panels;                  // actions and reactions
    std::vector<std::string> ownLines;                         // verbs for which a reaction's thing has its own
    std::vector<std::string> nextStates;                       // of the things in a turn's later sentences, when these are shown
    std::vector<std::string> games;                            // the words of each, "Toss=Throw"
    int points = 0, turns = 0, addedPanels = 0, toldStates = 0, metObjectives = 0, skillGames = 0, skillLevel = 0;
    std::string captions;                      // of all states that were told
    std::vector<std::string> badges;           // for which something counted
    EventObjective wish;                       // beside the goal
    bool canGo = false, takesSkill = false, matchesWords = true;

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
    void Listen(engine::Action finish, engine::Action ready) override { onFinish = finish; onReady = ready; }
    void Hold() override {}
    void GoOn() override {}
    void AddPanels(const TheaterPanelSequence& told) override {
        ++toldStates;
        for (auto& panel : told.Panels) for (auto& line : panel.Dialogue) captions += " " + line.Text.str();
    }
    void Remember(const TheaterPanelSequence&) override {}
    void Renew() override {}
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

// The rules of one event. The game around it may be used for one after the other.
class PlayedEvent {
public:
    PlayedEvent(TestGame& game, std::shared_ptr<const EventData> event, const std::string& scene = "") : game(game) {
        // The test's own takes their place
        if (auto missions = manager<IStoryInPlay>()) dynamic_cast<Component&>(*missions).object().setActive(false);
        TestStage::event = std::move(event);
        place = game.add("<object name='Event'><TestStage/>"
            "<object name='Rules'><NASController NASEventLoader='Loader' AchievementInterpreter='Badges'/></object>"
            "<object name='Badges'><NASAchievementInterpreter><Achievements>"
            "<record AchievementID='Fountain' GenericObjectID='ZORVATH' State='Sugar'/></Achievements></NASAchievementInterpreter></object>"
            "<object name='Loader'><NASEventLoader EventRoot='Room'/></object><object name='Room'>" + scene + "</object></object>");
        stage = place->get<TestStage>();
        rules = place->findBelow<NASController>();
        game.step(0.02f);
        stage->onFinish();                     // the intro
    }
    ~PlayedEvent() {
        place->destroyNow();
        TestStage::event = nullptr;
    }

    std::string key(const std::string& id) const {             // of a thing in the room
        for (auto& each : rules->RoomKeys()) if (each.substr(0, each.rfind('_')) == id) return each;
        return "";
    }
    // Says it with the first words that are offered for it.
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
        for (int sentence = 0; sentence < 2; ++sentence) {     // a turn has two at most
            auto before = stage->games.size();
            stage->onReady();
            bool isOfWords = stage->games.size() > before;
            if (isOfWords) (isGameWon && stage->matchesWords ? stage->onWon : stage->onLost)();
            else rules->CompleteWordGame(isGameWon || stage->skillLevel < 0);                  // that one can't be lost
        }
        stage->onFinish();
        for (int i = 0; i < 20 && rules->IsTheaterActive(); ++i) game.step(0.1f);          // it is seen what happened elsewhere
    }
    std::string stateOf(const std::string& id) const { return rules->GetObjectData(key(id))->CurrentState->StateID; }
    bool isOver() const { return !stage->results.empty(); }

    TestGame& game;
    Ref<Object> place;
    Ref<TestStage> stage;
    Ref<NASController> rules;
};

}
