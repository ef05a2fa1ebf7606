#include "engine/core/Letters.h"
#include "game/MissionsEngine/HeroSettingsManager.h"
#include "game/nas/mode/NASPanelBuilder.h"
#include "game/nas/room/NASObject.h"
#include "game/nas/room/RoomThing.h"
#include "tests/InParts.h"
#include "tests/nas/PlayedEvent.h"
#include <pugixml.hpp>
#include <iostream>
#include <map>
#include <ranges>
#include <set>
#include <sstream>

namespace Tarnwick::NAS {

DESCRIBE(TestStage)

namespace {

using Store = NASObjectDataHandler;

struct RoomSentence {                          // a sentence that changes the room's main thing
    // The main thing changes from the state `from` to `state`; if `from` is empty, it can be in any state before. `needs` is the attribute
    // that the hero must be best at.
    std::string verb, thing, target, state, needs, from;
    bool loses = false;
    std::string earlierState = {};             // state that the main thing must reach one turn earlier, for example so that `thing` appears
    std::string stateIfLost = {};              // state of the main thing if the game is lost; empty: it doesn't change
};
struct RoomRecord { std::string name, mainThing, wins; std::vector<RoomSentence> sentences; };

bool say(PlayedEvent& played, const RoomSentence& sentence) { return played.say(sentence.thing, sentence.verb, sentence.target); }

// Forms all sentences of a turn, so that `sentence` has its effect. Returns false if one of them isn't offered.
// If the main thing has to be in the state `from`, the turn begins with a sentence that leads to this state. Otherwise, if the turn needs
// two sentences, `sentence` is said twice. If there is an `earlierState`, a whole turn that leads to it is played before.
bool sayTurn(PlayedEvent& played, const RoomRecord& room, const RoomSentence& sentence) {
    auto leadsTo = [&](const std::string& state) {
        return std::ranges::find_if(room.sentences, [&](auto& each) { return !state.empty() && each.state == state; });
    };
    if (auto gift = leadsTo(sentence.earlierState); gift != room.sentences.end()) {
        if (!say(played, *gift)) return false;
        played.go();
        played.stage->statePanels = 0;
    }
    played.stage->canGo = false;
    auto before = leadsTo(sentence.from);
    if (before != room.sentences.end() && played.stateOf(room.mainThing) != sentence.from && !say(played, *before)) return false;
    return say(played, sentence) && (played.stage->canGo || say(played, sentence)) && played.stage->canGo;
}

void readRooms(const std::filesystem::path& path, std::vector<RoomRecord>& rooms) {
    pugi::xml_document file;
    file.load_file(path.c_str());
    for (auto& found : file.select_nodes("//room[@name]")) {
        auto room = found.node();
        auto mainThing = room.child("thing");
        RoomRecord record{room.attribute("name").value(), mainThing.attribute("id").value(), room.attribute("wins").value(), {}};
        if (record.wins.empty()) record.wins = mainThing.child("state").next_sibling("state").attribute("id").value();
        for (auto state : mainThing.children("state")) {
            std::istringstream all(state.attribute("by").value());
            for (std::string one; std::getline(all, one, ';');) {
                RoomSentence sentence{
                    "", record.mainThing, "", state.attribute("id").value(), "", state.attribute("from").value(),
                    bool(state.attribute("loses"))};
                std::istringstream in(one);
                in >> sentence.verb;
                for (std::string word; in >> word;) {
                    if (word == ">") sentence.target = record.mainThing;
                    else (sentence.target.empty() ? sentence.thing : sentence.target) = word;
                }
                std::string needs = room.find_child_by_attribute("thing", "id", sentence.thing.c_str()).attribute("needs").value();
                if (needs.starts_with(sentence.verb + " ")) sentence.needs = needs.substr(sentence.verb.size() + 1);
                sentence.stateIfLost = state.attribute("nearly").value();
                auto giver = mainThing.find_child_by_attribute("state", "gives", sentence.thing.c_str());
                sentence.earlierState = giver.attribute("id").value();
                if (!sentence.from.empty() && !room.attribute("sentences")) sentence.earlierState = std::exchange(sentence.from, "");
                record.sentences.push_back(sentence);
            }
        }
        rooms.push_back(record);
    }
}

std::vector<RoomRecord> allRooms() {           // rooms of the city and of the stories
    std::vector<RoomRecord> rooms;
    for (auto* folder : {"/resources/Rooms", "/resources/Stories"})
        for (auto& file : std::filesystem::directory_iterator(SOURCE_FOLDER + std::string(folder))) readRooms(file.path(), rooms);
    return rooms;
}

struct SentenceEvents : ::testing::Test {
    TestGame game{"05_GlobalManagers"};
    static void chooseSuitableHero(const RoomSentence& sentence) {
        static const std::map<std::string, std::string> best = {{"", "lumira"}, {"Strength", "jorrun"}, {"Speed", "tovira"},
            {"Skill", "quarrix"}, {"Agility", "kestro"}, {"Charisma", "lumira"}};
        HeroSettingsManager::Get()->SetHero(best.at(sentence.needs));
    }
    SentenceEvents() { Store::LoadEvents(); }
    static std::shared_ptr<const EventData> eventIn(const std::string& room) {
        for (auto& event : Store::GetEvents()) if (event->SceneName == room) return event;
        return nullptr;
    }
    // Plays each room with each of its goals. Leaves out the first steps of the tutorial, because they prescribe every word.
    template<class Play> static void forEachVisit(Play play) {
        int visits = 0;
        for (auto& room : allRooms())
            for (auto event = eventIn(room.name); event; event = Store::GetEventByID(event->NextVisitID.str())) {
                if (event->ID.str().starts_with("O_001")) break;
                SCOPED_TRACE(event->ID.str() + ", " + room.name);
                play(room, event);
                ++visits;
            }
        EXPECT_GT(visits, 140);
    }
};

// After a lost matching game, the player can form the same sentence again. Usually the room is as it was before, but in some rooms, the
// main thing changes to another state (`stateIfLost`).
TEST_F(SentenceEvents, AfterALostMatchingGameTheSameSentenceCanStillWin) {
    for (auto& room : allRooms()) {
        auto right = std::ranges::find(room.sentences, room.wins, &RoomSentence::state);
        SCOPED_TRACE(room.name + ": " + right->verb + " " + right->thing + " > " + right->target);
        chooseSuitableHero(*right);
        PlayedEvent played(game, eventIn(room.name));
        auto states = [&] {
            std::map<std::string, std::string> all;
            for (auto& key : played.rules->RoomKeys()) all[key] = played.rules->GetObjectData(key)->CurrentState->StateID;
            return all;
        };
        ASSERT_TRUE(sayTurn(played, room, *right));
        auto expected = states();
        // If a turn has two sentences, the game of the first one is lost.
        auto lost = right->from.empty() ? right : std::ranges::find(room.sentences, right->from, &RoomSentence::state);
        if (!lost->stateIfLost.empty()) expected[played.key(room.mainThing)] = lost->stateIfLost;
        int turns = played.stage->turns;
        EXPECT_GT(turns, 2) << "players need a spare turn, because only after a lost matching game, the next one helps at once";
        played.go(false);
        EXPECT_EQ(states(), expected);
        EXPECT_EQ(played.stage->turns, turns - 1);
        EXPECT_TRUE(played.stage->panels.back().Fail);
        EXPECT_EQ(played.stage->statePanels, lost->stateIfLost.empty() ? 0 : 1);
        ASSERT_TRUE(sayTurn(played, room, *right));
        played.go();
        EXPECT_THAT(played.stage->results, testing::ElementsAre(EventExitResult::Success));
    }
}

TEST_F(SentenceEvents, EachSentenceLeadsToTheStateInTheRoomsFile) {
    int right = 0;
    for (auto& room : allRooms()) {
        auto event = eventIn(room.name);
        ASSERT_TRUE(event) << room.name;
        for (auto& sentence : room.sentences) {
            SCOPED_TRACE(room.name + ": " + sentence.verb + " " + sentence.thing + " > " + sentence.target);
            chooseSuitableHero(sentence);
            PlayedEvent played(game, event);
            ASSERT_TRUE(sayTurn(played, room, sentence));
            played.go();
            EXPECT_EQ(played.stateOf(room.mainThing), sentence.state);
            EXPECT_EQ(played.isOver(), sentence.state == room.wins || sentence.loses);
            for (auto result : played.stage->results) EXPECT_EQ(result, sentence.loses ? EventExitResult::Fail : EventExitResult::Success);
            EXPECT_EQ(played.stage->statePanels, event->GetActionSequenceLength(0))
                << "the comic must show the new state after each sentence";
            auto panel = played.stage->panels.back();
            std::set<std::string> looks;
            for (bool isWon : {true, false}) {
                panel.Success = isWon;
                panel.Fail = !isWon;
                EXPECT_NE(NASPanelBuilder::BuildPanel(panel).TypeOfPanel, NASPanelBuilder::BLANK_PANEL_ID) << (isWon ? "won" : "lost");
                looks.insert(NASPanelBuilder::BuildPanel(panel).TypeOfPanel.str());
            }
            EXPECT_EQ(looks.size(), 2u) << "children must see whether the deed has worked";
            right += sentence.state == room.wins;
        }
    }
    EXPECT_GE(right, 24 * 3);
}

// Forms the sentence that the pointing hand shows, word by word.
bool sayAsShown(PlayedEvent& played) {
    auto isShown = [&](auto& id) { return played.rules->IsGoodHint(id); };
    auto thing = std::ranges::find_if(played.stage->markers, isShown);
    if (thing == played.stage->markers.end()) return false;
    played.rules->InteractWithObject(std::string(*thing));
    auto verb = std::ranges::find_if(played.stage->words, [&](auto& word) { return word.isAvailable && isShown(word.core); });
    if (verb == played.stage->words.end()) return false;
    auto taken = *verb;
    played.rules->InteractWithAction(taken.core, taken.word);
    auto how = played.stage->words.front();
    played.rules->InteractWithAdverb(how.core, how.word);
    if (Store::GetActionByID(taken.core)->TargetType != TargetType::All) return true;
    auto target = std::ranges::find_if(played.stage->markers, isShown);
    if (target == played.stage->markers.end()) return false;
    played.rules->InteractWithTargetObject(std::string(*target));
    return true;
}

// Covers every visit to a room, because each visit has a different goal.
TEST_F(SentenceEvents, FollowingThePointingHandWinsInTheFewestTurns) {
    for (auto& room : allRooms()) {
        if (!room.sentences.front().from.empty()) continue;    // leaves out rooms that need two sentences
        for (auto event = eventIn(room.name); event; event = Store::GetEventByID(event->NextVisitID.str())) {
            SCOPED_TRACE(room.name + ": " + event->EventExpositionText.str());
            PlayedEvent played(game, event);
            bool takesTwo = event->EventExpositionText == "Help the helper home!";             // the helper must fall asleep first
            for (int turn = 0; turn <= takesTwo; ++turn) {
                while (!played.stage->canGo) ASSERT_TRUE(sayAsShown(played));
                played.go();
            }
            EXPECT_THAT(played.stage->results, testing::ElementsAre(EventExitResult::Success));
        }
    }
}

// Even a player who loses every game that can be lost reaches the goal by following the pointing hand, with at least two turns to spare.
TEST_F(SentenceEvents, FollowingThePointingHandWinsEvenIfEveryGameIsLost) {
    forEachVisit([&](auto& room, auto& event) {
        PlayedEvent played(game, event);
        played.stage->takesSkill = true;
        while (!played.isOver()) {
            while (!played.stage->canGo) ASSERT_TRUE(sayAsShown(played));
            played.go(false);
        }
        EXPECT_THAT(played.stage->results, testing::ElementsAre(EventExitResult::Success));
        EXPECT_GE(played.stage->turns, room.sentences.front().from.empty() ? 3 : 2);
    });
}

// On later visits, one of the room's optional goals becomes the main goal, and the first main goal becomes optional.
TEST_F(SentenceEvents, GoalOfEachLaterVisitIsReachedByOneSentence) {
    int visits = 0;
    for (auto& room : allRooms()) {
        auto first = eventIn(room.name);
        for (auto event = Store::GetEventByID(first->NextVisitID.str()); event;
             event = Store::GetEventByID(event->NextVisitID.str()), ++visits) {
            SCOPED_TRACE(event->ID.str() + ": " + event->EventExpositionText.str());
            auto wins = event->WinConditions.at(0).WinConditionRules.at(0).StateID.str();
            auto sentence = std::ranges::find(room.sentences, wins, &RoomSentence::state);
            ASSERT_NE(sentence, room.sentences.end());
            EXPECT_EQ(sentence->needs, "") << "every hero must be able to say this sentence";
            PlayedEvent played(game, event);
            ASSERT_TRUE(played.say(sentence->thing, sentence->verb, sentence->target));
            played.go();
            EXPECT_THAT(played.stage->results, testing::ElementsAre(EventExitResult::Success));
            EXPECT_TRUE(std::ranges::any_of(event->Objectives, [&](auto& wish) { return wish.Text == first->EventExpositionText; }));
        }
    }
    EXPECT_GE(visits, 60);
}

// If a goal begins with a verb, such as "Cheer up the soup!", and the room has sentences with this verb, one of them must reach the goal.
// "Make" is an exception: the verb is for building, not for "Make the king laugh!"
TEST_F(SentenceEvents, SentenceWithTheVerbOfTheGoalReachesIt) {
    int taken = 0;
    for (auto& room : allRooms()) {
        for (auto event = eventIn(room.name); event; event = Store::GetEventByID(event->NextVisitID.str())) {
            auto goal = event->EventExpositionText.str();
            auto word = Store::GetSynonymByID(goal.substr(0, goal.find(' ')));
            if (!word || word->Type != SynonymType::Verb || word->SynonymID == "Make") continue;
            std::set<std::string> verbs, leadsTo;
            for (auto& verb : Store::GetCoreOfVerbsSynonym(*word, true)) verbs.insert(verb->ID.str());
            for (auto& sentence : room.sentences) if (verbs.contains(sentence.verb)) leadsTo.insert(sentence.state);
            if (leadsTo.empty()) continue;
            auto wins = event->WinConditions.at(0).WinConditionRules.at(0).StateID.str();
            EXPECT_THAT(leadsTo, testing::Contains(wins)) << room.name << ": " << goal;
            ++taken;
        }
    }
    EXPECT_GT(taken, 30);
}

TEST_F(SentenceEvents, PointingHandShowsOnlyWordsThatHelp) {
    PlayedEvent played(game, eventIn("Chimney"));
    auto isShown = [&](const std::string& word) { return played.rules->IsGoodHint(word); };
    for (int miss = 0; miss < 3; ++miss) {
        ASSERT_TRUE(played.say("CHIMNEY", "Ask", ""));
        played.go();
        auto answer = played.stage->panels.back().Dialogue.at(0).RandomDialogueStrings.at(0);
        if (miss == 0) {
            EXPECT_EQ(answer, "HIC! Pardon? HIC!") << "the first answer must be the chimney's own";
            continue;
        }
        auto& refusals = Store::GetDialogueByID("Ask")->NegativeSentences;
        EXPECT_TRUE(std::ranges::any_of(refusals, [&](auto& each) { return each.Sentence == answer; })) << answer.str();
    }
    EXPECT_FALSE(isShown(played.key("TOAST")));
    EXPECT_TRUE(isShown(played.key("WATER")));
    played.rules->InteractWithObject(played.key("WATER"));
    EXPECT_FALSE(isShown("Drink"));
    EXPECT_TRUE(isShown("Pour"));
    EXPECT_FALSE(played.rules->ShouldClearSentence());
    played.rules->InteractWithAction("Drink", "drink");
    EXPECT_TRUE(played.rules->ShouldClearSentence()) << "the sentence doesn't help, so the hand must show how to clear it";
}

TEST_F(SentenceEvents, TargetAnswersWhenASentenceChangesNothing) {
    PlayedEvent played(game, eventIn("Bakery"));
    auto answerTo = [&](const char* thing, const char* verb, const char* target) {
        EXPECT_TRUE(played.say(thing, verb, target));
        played.go();
        return played.stage->panels.back();
    };
    auto oven = answerTo("SUGAR", "Give", "OVEN");
    EXPECT_EQ(oven.Dialogue.at(0).RandomDialogueStrings.at(0), "I am ready. Mr Osman does my door. Where is the dough?");
    auto again = answerTo("SUGAR", "Give", "OVEN");
    EXPECT_TRUE(again.Dialogue.empty()) << "after a repeated sentence, the panel must use the verb's lines";
    EXPECT_TRUE(again.IsInVain);
    EXPECT_THAT(again.Names, testing::ElementsAre("the sugar", "the oven"));
    EXPECT_FALSE(answerTo("SUGAR", "Give", "DOUGH").IsInVain);
}

TEST_F(SentenceEvents, AchievementIsReportedWhenAThingChangesEvenIfTheSentenceDidNotNameIt) {
    dynamic_cast<Component&>(*manager<IAchievements>()).object().setActive(false);
    PlayedEvent played(game, eventIn("TeaTent"));
    for (auto& [thing, verb, target] : {std::array{"TEA", "Pour", "FOUNTAIN"}, {"ZORVATH", "Hug", ""}}) {
        ASSERT_TRUE(played.say(thing, verb, target));
        played.go();
        EXPECT_EQ(std::ranges::count(played.stage->badges, "Fountain"), 1) << verb;
    }
}

TEST_F(SentenceEvents, FogHornEventEndsAfterTheThirdBump) {
    PlayedEvent played(game, eventIn("FogHorn"));
    for (auto* says : {"Pip-b... Was that a B?", "Pip-bo... Nearly!"}) {
        ASSERT_TRUE(played.say("FOGHORN", "Bump", ""));
        played.go();
        EXPECT_EQ(played.stage->panels.back().Dialogue.at(0).RandomDialogueStrings.at(0), says);
        EXPECT_FALSE(played.isOver());
    }
    ASSERT_TRUE(played.say("FOGHORN", "Bump", ""));
    played.go();
    EXPECT_EQ(played.stage->statePanels, 1);
    EXPECT_TRUE(played.isOver());
}

TEST_F(SentenceEvents, CatMovesAlongWithTheBus) {
    PlayedEvent played(game, eventIn("HungryBus"));
    auto placeOf = [&](const char* id) { return played.rules->GetRoomObject(played.key(id))->transform().worldPosition(); };
    auto bus = placeOf("HUNGRY_BUS"), cat = placeOf("BUS_CAT");
    ASSERT_TRUE(played.say("HUNGRY_BUS", "Follow", ""));
    played.go();
    for (int i = 0; i < 20; ++i) game.step(0.1f);              // until the bus has driven off
    auto way = placeOf("HUNGRY_BUS") - bus;
    EXPECT_GT(way.length(), 1);
    EXPECT_LT((placeOf("BUS_CAT") - cat - way).length(), 0.01f);
}

TEST_F(SentenceEvents, ThingIsHiddenForAMomentAfterItWasGivenAway) {
    PlayedEvent played(game, eventIn("MindThePlug"));
    ASSERT_TRUE(played.say("SOAP", "Give", "BATH_TAM"));
    played.go();
    auto soap = played.rules->GetRoomObject(played.key("SOAP"))->object().get<RoomThing>();
    EXPECT_FALSE(soap->IsShown());
    game.run(5);
    EXPECT_TRUE(soap->IsShown()) << "the soap must come back, because later sentences may need it";
}

// These verbs can be used with people, so "it" in their lines would be a person.
TEST_F(SentenceEvents, HeroesNeverCallAPersonIt) {
    std::set<std::string> verbs;
    for (auto& object : Store::LoadGenericObjects())
        for (auto& state : object->States)
            if (object->IsCharacter) for (auto& action : state.StateActions) verbs.insert(action.Action.str());
    int checked = 0;
    for (auto& lines : Store::LoadDefaultActionDialogue()) {
        if (!verbs.contains(lines->ActionID.str())) continue;
        ++checked;
        for (auto* all : {&lines->SuccessDialogueStrings, &lines->FailDialogueStrings, &lines->VainDialogueStrings})
            for (auto& bubble : *all) for (auto& line : bubble.RandomDialogueStrings) {
                std::string words = line.str();
                std::ranges::replace_if(words, [](char letter) { return !std::isalpha(static_cast<unsigned char>(letter)); }, ' ');
                EXPECT_EQ((" " + lowerCase(words) + " ").find(" it "), words.npos) << lines->ActionID.str() << ": " << line.str();
            }
    }
    EXPECT_GE(checked, 15);
}

TEST_F(SentenceEvents, NumberBoardShowsTheNextNumberAfterThreeTurns) {
    PlayedEvent played(game, eventIn("TakeANumber"));
    for (int turn = 0; turn < 3; ++turn) {
        EXPECT_EQ(played.stateOf("NUMBER_BOARD"), "Default");
        ASSERT_TRUE(played.say("Grandma", "Greet", ""));
        played.go();
    }
    EXPECT_EQ(played.stateOf("NUMBER_BOARD"), "Ten");
}

TEST_F(SentenceEvents, OptionalGoalsNeedNoSkillThatOnlyFewHeroesHave) {
    std::set<std::string> wishes;
    for (int i = 0; i < 40; ++i) wishes.insert(PlayedEvent(game, eventIn("ShyWave")).stage->wish.StateID.str());
    EXPECT_THAT(wishes, testing::AllOf(testing::SizeIs(testing::Ge(2u)), testing::Not(testing::Contains("Bath"))));
}

// Some things change by themselves after a turn. This must not undo the effect of the turn's sentence.
TEST_F(SentenceEvents, RightSentenceWinsInAnyTurn) {
    int said = 0;
    for (auto& room : allRooms()) {
        auto event = eventIn(room.name);
        if (!event->UseMeanwhile) continue;
        for (auto& right : room.sentences) for (int idle = 1; idle < event->TurnCount && right.state == room.wins; ++idle, ++said) {
            SCOPED_TRACE(room.name + ": " + right.verb + " " + right.thing + " after " + std::to_string(idle) + " turns");
            chooseSuitableHero(right);
            PlayedEvent played(game, event);
            for (int turn = 0; turn < idle; ++turn) {
                auto keys = played.rules->RoomKeys();
                auto person = std::ranges::find_if(keys, [&](auto& key) { return played.rules->GetObjectData(key)->IsCharacter; });
                ASSERT_TRUE(played.say(person->substr(0, person->rfind('_')), "Greet", ""));
                played.go();
                ASSERT_FALSE(played.isOver());
            }
            ASSERT_TRUE(say(played, right));
            played.go();
            EXPECT_THAT(played.stage->results, testing::ElementsAre(EventExitResult::Success));
        }
    }
    EXPECT_GT(said, 30);
}

TEST_F(SentenceEvents, VisitorOfTheRoomIsTheMastermindOfTheStory) {
    TestStage::actor = "Zorvath";
    PlayedEvent played(game, eventIn("Queue"));
    TestStage::actor.clear();
    ASSERT_TRUE(played.say("VISITOR", "Greet", ""));
    EXPECT_EQ(played.stage->panels.back().Characters.back(), "VISITOR_Zorvath_Theatre_Rig");
}

// Returns the answer to a sentence: lines of the object or target, or else the usual lines of the verb.
std::string answerTo(const ActionPanelVariables& panel) {
    static const auto usual = [] {
        std::map<std::string, std::shared_ptr<const DefaultDialogueData>> all;
        for (auto& lines : Store::LoadDefaultActionDialogue()) all.emplace(lines->ActionID.str(), lines);
        return all;
    }();
    auto lines = panel.Dialogue;
    auto verb = panel.Action.str();
    if (lines.empty() && usual.contains(verb))
        lines = panel.IsInVain ? usual.at(verb)->VainDialogueStrings : usual.at(verb)->SuccessDialogueStrings;
    std::string all;
    for (auto& line : lines)
        all += (all.empty() ? "" : " / ")
            + line.GetRandomString(panel.Names.empty() ? "" : panel.Names[0].str(), panel.Names.size() < 2 ? "" : panel.Names[1].str());
    return all;
}

// TARNWICK_ANSWERS=400 prints about 400 sentences with their answers; TARNWICK_ANSWERS="400 7" also sets the random seed.
TEST_F(SentenceEvents, RandomSentencesGetManyDifferentAnswers) {
    auto& chance = game.host.chance;
    auto any = [&](auto& list) { return list.at(std::size_t(chance.between(0, int(list.size())))); };
    auto rooms = allRooms();
    auto* asked = std::getenv("TARNWICK_ANSWERS");
    std::istringstream wanted(asked ? asked : "100");
    int most = 0;
    unsigned seed = 0;
    if (wanted >> most >> seed) chance.seed(seed);
    std::map<std::string, int> answers;
    for (int said = 0; said < most;) {
        auto& room = rooms.at(std::size_t(chance.between(0, int(rooms.size()))));
        auto event = eventIn(room.name);
        if (event->GetActionSequenceLength(0) > 1) continue;
        PlayedEvent played(game, event);
        for (int turn = 0; turn < 4 && !played.isOver(); ++turn, ++said) {
            auto object = any(played.stage->markers);
            played.rules->InteractWithObject(object);
            std::erase_if(played.stage->words, [](auto& word) { return !word.isAvailable; });
            if (played.stage->words.empty()) break;
            auto verb = any(played.stage->words);
            played.rules->InteractWithAction(verb.core, verb.word);
            auto adverb = any(played.stage->words);
            played.rules->InteractWithAdverb(adverb.core, adverb.word);
            if (Store::GetActionByID(verb.core)->TargetType == TargetType::All)
                played.rules->InteractWithTargetObject(any(played.stage->markers));
            auto& line = played.stage->line;
            auto sentence = line[NASWordType::Adverb] + " " + line[NASWordType::Verb] + " " + line[NASWordType::Noun_Object] + " > "
                + line[NASWordType::Noun_Subject];
            played.stage->captions.clear();
            played.go();
            auto& panel = played.stage->panels.back();
            auto answer = answerTo(panel);
            ++answers[answer];
            auto& captions = played.stage->captions;
            if (asked)
                std::cout << room.name << ": " << sentence << (panel.IsInVain ? " (in vain)" : "") << "\n        " << answer << "\n       "
                          << captions << "\n";
        }
    }
    for (auto& [answer, count] : answers) EXPECT_LE(count, std::max(5, most / 20)) << answer;
}

// Any sentence ends its turn, and the event ends after six turns at most. Until then, the room can still be won.
struct EverySentence : SentenceEvents, InParts<4> {};
TEST_P(EverySentence, EndsItsTurnAndTheEventEndsWithinSixTurns) {
    auto& chance = game.host.chance;
    std::set<std::string> spoken;
    for (auto& room : partOf(allRooms())) {
        auto event = eventIn(room.name);
        for (int round = 0; round < 6; ++round) {
            PlayedEvent played(game, event);
            int turns = 0;
            for (; !played.isOver() && turns < 7; ++turns) {
                auto any = [&](auto& list) { return list.at(std::size_t(chance.between(0, int(list.size())))); };
                SCOPED_TRACE(room.name + " " + std::to_string(turns));
                for (int sentence = event->GetActionSequenceLength(turns); sentence > 0; --sentence) {
                    auto object = any(played.stage->markers);
                    played.rules->InteractWithObject(object);
                    ASSERT_FALSE(played.stage->words.empty()) << object;
                    auto verb = any(played.stage->words);
                    played.rules->InteractWithAction(verb.core, verb.word);
                    ASSERT_FALSE(played.stage->words.empty()) << verb.core;
                    auto adverb = any(played.stage->words);
                    played.rules->InteractWithAdverb(adverb.core, adverb.word);
                    if (Store::GetActionByID(verb.core)->TargetType == TargetType::All)
                        played.rules->InteractWithTargetObject(any(played.stage->markers));
                    EXPECT_EQ(played.stage->canGo, sentence == 1) << object << " " << verb.core;
                    spoken.insert(verb.core);
                }
                played.go(chance.between(0, 4) > 0);
            }
            EXPECT_LE(turns, 6) << room.name;
            EXPECT_EQ(played.stage->results.size(), 1u) << room.name;
        }
        for (auto& funny : room.sentences) {                   // after a wrong sentence, every right one must still work
            if (funny.state == room.wins || funny.loses) continue;
            for (auto& right : room.sentences) {
                if (right.state != room.wins) continue;
                chooseSuitableHero(funny);
                PlayedEvent played(game, event);
                ASSERT_TRUE(sayTurn(played, room, funny)) << room.name << ": " << funny.verb << " " << funny.thing;
                played.go();
                EXPECT_EQ(played.stateOf(room.mainThing), funny.state);
                ASSERT_TRUE(sayTurn(played, room, right)) << room.name << ": " << funny.state << ", then " << right.verb;
                played.go();
                EXPECT_TRUE(played.isOver()) << room.name << ": " << funny.state << ", then " << right.verb;
            }
        }
    }
    EXPECT_GT(spoken.size(), 45u);
}

// Example: after the hero has eaten from the bun, a bite is missing, but the ducks can still get the bun.
TEST_P(EverySentence, MayChangeThingsButTheGoalOfTheRoomStaysReachable) {
    int left = 0;
    for (auto& room : partOf(allRooms())) {
        auto event = eventIn(room.name);
        if (event->GetActionSequenceLength(0) > 1) continue;
        std::set<std::pair<std::string, std::string>> deeds;
        PlayedEvent empty(game, event);
        for (auto& key : empty.rules->RoomKeys())
            for (auto& offered : List(empty.rules->GetObjectData(key)->CurrentState->StateActions))
                for (auto* verb : {"Eat", "Drink", "Find", "Wash", "Mend"})
                    if (offered.Action == verb) deeds.emplace(key.substr(0, key.rfind('_')), verb);
        for (auto& [thing, verb] : deeds) for (auto& right : room.sentences) {
                if (right.state != room.wins || !right.earlierState.empty()) continue;
                SCOPED_TRACE(room.name + ": " + verb + " " + thing + ", then " + right.verb + " " + right.thing + " > " + right.target);
                chooseSuitableHero(right);
                PlayedEvent played(game, event);
                auto before = played.stateOf(thing);
                ASSERT_TRUE(played.say(thing, verb, ""));
                played.go();
                EXPECT_FALSE(played.stage->panels.back().IsInVain);
                left += played.stateOf(thing) != before;
                if (played.isOver()) continue;
                ASSERT_TRUE(sayTurn(played, room, right));
                played.go();
                EXPECT_THAT(played.stage->results, testing::ElementsAre(EventExitResult::Success));
            }
    }
    EXPECT_GT(left, 200 / parts);
}

// Tries every thing with every verb and every target. Each sentence ends its turn, and its comic shows the verb, the thing and the target.
TEST_P(EverySentence, IsShownWithItsVerbThingAndTarget) {
    auto shows = [](const ActionPanelVariables& panel, const std::string& id) {
        auto isId = [&](auto& text) { return text == id || text == id + "_Theatre_Rig" || text.str().starts_with(id + "_"); };
        return std::ranges::any_of(panel.UsedObjects, isId) || std::ranges::any_of(panel.Characters, isId);
    };
    int said = 0;
    for (auto& room : partOf(allRooms())) {
        auto endless = *eventIn(room.name);
        endless.TurnCount = 0;
        endless.MeanwhilePoints = {};          // each turn has only one sentence
        endless.FailConditions = {};
        auto event = std::make_shared<const EventData>(endless);
        auto played = std::make_unique<PlayedEvent>(game, event);
        std::vector<std::array<std::string, 3>> sentences;
        auto idOf = [](const std::string& key) { return key.substr(0, key.rfind('_')); };
        for (auto& key : played->rules->RoomKeys())
            for (auto& offered : List(played->rules->GetObjectData(key)->CurrentState->StateActions)) {
                if (!HeroSettingsManager::Get()->CheckActionThreshold(offered)) continue;
                bool hasTarget = Store::GetActionByID(offered.Action)->TargetType == TargetType::All;
                for (auto& target : played->rules->RoomKeys()) {
                    if (hasTarget == (target == key)) continue;
                    sentences.push_back({idOf(key), offered.Action, hasTarget ? idOf(target) : ""});
                    if (!hasTarget) break;
                }
            }
        for (auto& [thing, verb, target] : sentences) {
            SCOPED_TRACE(room.name + ": " + verb + " " + thing + " > " + target);
            if (played->isOver()) {
                played = nullptr;
                played = std::make_unique<PlayedEvent>(game, event);
            }
            int turns = played->stage->turns;
            if (!played->say(thing, verb, target)) {           // the room doesn't offer it, as in "squeeze the bun into the duck"
                EXPECT_FALSE(played->stage->markers.empty() && played->stage->words.empty())
                    << "the player must still have things or words to choose from";
                played->rules->RemoveLastSentence();
                played->rules->ResetOptions();
                continue;
            }
            played->go();
            EXPECT_EQ(played->stage->turns, played->isOver() ? turns : turns - 1);
            auto& panels = played->stage->panels;
            ASSERT_GE(panels.size(), 2u);
            auto &deed = panels[panels.size() - 2], &result = panels.back();
            EXPECT_EQ(deed.Action, verb);
            EXPECT_EQ(result.Action, verb);
            EXPECT_TRUE(shows(deed, thing) && (target.empty() || shows(deed, target)));
            // In its new state, one of the two can contain the other one: the letterbox has the umbrella on top.
            EXPECT_TRUE(shows(result, thing) || (!target.empty() && shows(result, target)));
            EXPECT_GE(result.ObjectStates.size(), result.UsedObjects.size()) << "without its state, a sack of oats could become a bowl";
            ++said;
        }
    }
    EXPECT_GT(said, 700 / parts);
}
IN_PARTS(EverySentence);

}

}
