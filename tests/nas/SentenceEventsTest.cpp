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

struct Told {                                  // a sentence of a room, what it makes of the star, and what only few heroes are good at
    std::string verb, thing, target, state, needs, from;       // the star has to be in that state before
    bool loses = false;
    std::string given = {};                    // the star is in that state a turn before: the thing comes out of it, or it must be so
    std::string nearly = {};                   // what the star becomes when the game is lost; empty: nothing else
};
struct ToldRoom { std::string name, star, wins; std::vector<Told> sentences; };

bool say(PlayedEvent& played, const Told& told) { return played.say(told.thing, told.verb, told.target); }

// A whole turn with this sentence in it. Where two are asked for, the first leads to it, unless that is done, or it is said twice.
bool sayTurn(PlayedEvent& played, const ToldRoom& room, const Told& told) {
    auto leadsTo = [&](const std::string& state) {
        return std::ranges::find_if(room.sentences, [&](auto& each) { return !state.empty() && each.state == state; });
    };
    if (auto gift = leadsTo(told.given); gift != room.sentences.end()) {
        if (!say(played, *gift)) return false;
        played.go();
        played.stage->toldStates = 0;
    }
    played.stage->canGo = false;
    auto before = leadsTo(told.from);
    if (before != room.sentences.end() && played.stateOf(room.star) != told.from && !say(played, *before)) return false;
    return say(played, told) && (played.stage->canGo || say(played, told)) && played.stage->canGo;
}

void readRooms(const std::filesystem::path& path, std::vector<ToldRoom>& rooms) {
    pugi::xml_document file;
    file.load_file(path.c_str());
    for (auto& found : file.select_nodes("//room[@name]")) {
        auto room = found.node();
        auto star = room.child("thing");
        ToldRoom told{room.attribute("name").value(), star.attribute("id").value(), room.attribute("wins").value(), {}};
        if (told.wins.empty()) told.wins = star.child("state").next_sibling("state").attribute("id").value();
        for (auto state : star.children("state")) {
            std::istringstream all(state.attribute("by").value());
            for (std::string one; std::getline(all, one, ';');) {
                Told sentence{
                    "", told.star, "", state.attribute("id").value(), "", state.attribute("from").value(), bool(state.attribute("loses"))};
                std::istringstream in(one);
                in >> sentence.verb;
                for (std::string word; in >> word;) {
                    if (word == ">") sentence.target = told.star;
                    else (sentence.target.empty() ? sentence.thing : sentence.target) = word;
                }
                std::string needs = room.find_child_by_attribute("thing", "id", sentence.thing.c_str()).attribute("needs").value();
                if (needs.starts_with(sentence.verb + " ")) sentence.needs = needs.substr(sentence.verb.size() + 1);
                sentence.nearly = state.attribute("nearly").value();
                sentence.given = star.find_child_by_attribute("state", "gives", sentence.thing.c_str()).attribute("id").value();
                if (!sentence.from.empty() && !room.attribute("sentences")) sentence.given = std::exchange(sentence.from, "");
                told.sentences.push_back(sentence);
            }
        }
        rooms.push_back(told);
    }
}

std::vector<ToldRoom> toldRooms() {            // the city's, and those of the stories
    std::vector<ToldRoom> rooms;
    for (auto* folder : {"/resources/Rooms", "/resources/Stories"})
        for (auto& file : std::filesystem::directory_iterator(SOURCE_FOLDER + std::string(folder))) readRooms(file.path(), rooms);
    return rooms;
}

struct SentenceEvents : ::testing::Test {
    TestGame game{"05_GlobalManagers"};
    static void playAsWhoCan(const Told& told) {
        static const std::map<std::string, std::string> best = {{"", "lumira"}, {"Strength", "jorrun"}, {"Speed", "tovira"},
            {"Skill", "quarrix"}, {"Agility", "kestro"}, {"Charisma", "lumira"}};
        HeroSettingsManager::Get()->SetHero(best.at(told.needs));
    }
    SentenceEvents() { Store::LoadEvents(); }
    static std::shared_ptr<const EventData> eventIn(const std::string& room) {
        for (auto& event : Store::GetEvents()) if (event->SceneName == room) return event;
        return nullptr;
    }
    // With each of its goals. But for the first steps: there somebody leads through each word.
    template<class Play> static void inEachRoom(Play play) {
        int visits = 0;
        for (auto& room : toldRooms())
            for (auto event = eventIn(room.name); event; event = Store::GetEventByID(event->NextVisitID.str())) {
                if (event->ID.str().starts_with("O_001")) break;
                SCOPED_TRACE(event->ID.str() + ", " + room.name);
                play(room, event);
                ++visits;
            }
        EXPECT_GT(visits, 140);
    }
};

// Who lost the match of a right sentence finds the room as it was, and can say it again.
TEST_F(SentenceEvents, ALostMatchCostsATurnAndNothingElse) {
    for (auto& room : toldRooms()) {
        auto right = std::ranges::find(room.sentences, room.wins, &Told::state);
        SCOPED_TRACE(room.name + ": " + right->verb + " " + right->thing + " > " + right->target);
        playAsWhoCan(*right);
        PlayedEvent played(game, eventIn(room.name));
        auto states = [&] {
            std::map<std::string, std::string> all;
            for (auto& key : played.rules->RoomKeys()) all[key] = played.rules->GetObjectData(key)->CurrentState->StateID;
            return all;
        };
        ASSERT_TRUE(sayTurn(played, room, *right));
        auto expected = states();
        auto lost = right->from.empty() ? right : std::ranges::find(room.sentences, right->from, &Told::state);        // the turn's first
        if (!lost->nearly.empty()) expected[played.key(room.star)] = lost->nearly;
        int turns = played.stage->turns;
        EXPECT_GT(turns, 2) << "from the second match on a hand helps at once";
        played.go(false);
        EXPECT_EQ(states(), expected);
        EXPECT_EQ(played.stage->turns, turns - 1);
        EXPECT_TRUE(played.stage->panels.back().Fail);
        EXPECT_EQ(played.stage->toldStates, lost->nearly.empty() ? 0 : 1);
        ASSERT_TRUE(sayTurn(played, room, *right));
        played.go();
        EXPECT_THAT(played.stage->results, testing::ElementsAre(EventExitResult::Success));
    }
}

TEST_F(SentenceEvents, EachRoomDoesWhatItsSentencesSay) {
    int right = 0;
    for (auto& room : toldRooms()) {
        auto event = eventIn(room.name);
        ASSERT_TRUE(event) << room.name;
        for (auto& told : room.sentences) {
            SCOPED_TRACE(room.name + ": " + told.verb + " " + told.thing + " > " + told.target);
            playAsWhoCan(told);
            PlayedEvent played(game, event);
            ASSERT_TRUE(sayTurn(played, room, told));
            played.go();
            EXPECT_EQ(played.stateOf(room.star), told.state);
            EXPECT_EQ(played.isOver(), told.state == room.wins || told.loses);
            for (auto result : played.stage->results) EXPECT_EQ(result, told.loses ? EventExitResult::Fail : EventExitResult::Success);
            EXPECT_EQ(played.stage->toldStates, event->GetActionSequenceLength(0)) << "the comic tells what became of the star";
            auto panel = played.stage->panels.back();
            for (bool isWon : {true, false}) {
                panel.Success = isWon;
                panel.Fail = !isWon;
                EXPECT_NE(NASPanelBuilder::BuildPanel(panel).TypeOfPanel, NASPanelBuilder::BLANK_PANEL_ID) << (isWon ? "won" : "lost");
            }
            right += told.state == room.wins;
        }
    }
    EXPECT_GE(right, 24 * 3);
}

// Who never matches a word, but wins games of skill, comes to a good end in each room all the same, and not only by the sentence that the
// hand shows. Otherwise they wait for the bus there, turn after turn, for ten minutes.
TEST_F(SentenceEvents, SkillLeadsToTheGoalInEachRoom) {
    inEachRoom([&](auto& room, auto& event) {
        auto wins = event->WinConditions.at(0).WinConditionRules.at(0).StateID.str();
        auto fromLast = std::views::reverse(room.sentences);
        auto right = std::ranges::find_if(fromLast, [&](auto& told) { return told.state == wins && told.given.empty(); });
        ASSERT_NE(right, fromLast.end());
        playAsWhoCan(*right);
        PlayedEvent played(game, event);
        played.stage->takesSkill = true;
        played.stage->matchesWords = false;
        for (int turn = 0; turn < 2 && !played.isOver(); ++turn) {
            ASSERT_TRUE(sayTurn(played, room, *right)) << right->verb;
            played.go();
        }
        EXPECT_THAT(played.stage->results, testing::ElementsAre(EventExitResult::Success)) << right->verb;
    });
}

// Says what the hand shows, word by word.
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

// On each visit: the goal is another one then.
TEST_F(SentenceEvents, WhoDoesWhatTheHandShowsIsThereAtOnce) {
    for (auto& room : toldRooms()) {
        if (!room.sentences.front().from.empty()) continue;    // it takes two
        for (auto event = eventIn(room.name); event; event = Store::GetEventByID(event->NextVisitID.str())) {
            SCOPED_TRACE(room.name + ": " + event->EventExpositionText.str());
            PlayedEvent played(game, event);
            bool takesTwo = event->EventExpositionText == "Take the helper home!";             // he has to sleep first
            for (int turn = 0; turn <= takesTwo; ++turn) {
                while (!played.stage->canGo) ASSERT_TRUE(sayAsShown(played));
                played.go();
            }
            EXPECT_THAT(played.stage->results, testing::ElementsAre(EventExitResult::Success));
        }
    }
}

// Who lost a match, and does what the hand shows, comes there without matching a word.
TEST_F(SentenceEvents, AfterALostMatchTheHandLeadsToSkill) {
    inEachRoom([&](auto&, auto& event) {
        PlayedEvent played(game, event);
        played.stage->matchesWords = false;
        for (int turn = 0; turn < 4 && !played.isOver(); ++turn) {             // some need another sentence first
            played.stage->takesSkill = turn > 0;
            while (!played.stage->canGo) ASSERT_TRUE(sayAsShown(played));
            played.go();
        }
        EXPECT_THAT(played.stage->results, testing::ElementsAre(EventExitResult::Success));
    });
}

// Who loses each game that can be lost comes there, too, and has two turns left for ideas of their own.
TEST_F(SentenceEvents, NobodyLosesForEver) {
    inEachRoom([&](auto& room, auto& event) {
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

// A room that comes again has a wish as its goal, and what was the goal before is a wish.
TEST_F(SentenceEvents, EachVisitHasAGoalThatASentenceReaches) {
    int visits = 0;
    for (auto& room : toldRooms()) {
        auto first = eventIn(room.name);
        for (auto event = Store::GetEventByID(first->NextVisitID.str()); event;
             event = Store::GetEventByID(event->NextVisitID.str()), ++visits) {
            SCOPED_TRACE(event->ID.str() + ": " + event->EventExpositionText.str());
            auto wins = event->WinConditions.at(0).WinConditionRules.at(0).StateID.str();
            auto told = std::ranges::find(room.sentences, wins, &Told::state);
            ASSERT_NE(told, room.sentences.end());
            EXPECT_EQ(told->needs, "") << "every hero can reach it";
            PlayedEvent played(game, event);
            ASSERT_TRUE(played.say(told->thing, told->verb, told->target));
            played.go();
            EXPECT_THAT(played.stage->results, testing::ElementsAre(EventExitResult::Success));
            EXPECT_TRUE(std::ranges::any_of(event->Objectives, [&](auto& wish) { return wish.Text == first->EventExpositionText; }));
        }
    }
    EXPECT_GE(visits, 60);
}

// "Cheer up the soup!" is no goal where to cheer it only makes it laugh. Whoever makes a king laugh builds nothing, though.
TEST_F(SentenceEvents, AGoalCanBeTakenAtItsWord) {
    int taken = 0;
    for (auto& room : toldRooms()) {
        for (auto event = eventIn(room.name); event; event = Store::GetEventByID(event->NextVisitID.str())) {
            auto goal = event->EventExpositionText.str();
            auto word = Store::GetSynonymByID(goal.substr(0, goal.find(' ')));
            if (!word || word->Type != SynonymType::Verb || word->SynonymID == "Make") continue;
            std::set<std::string> verbs, leadsTo;
            for (auto& verb : Store::GetCoreOfVerbsSynonym(*word, true)) verbs.insert(verb->ID.str());
            for (auto& told : room.sentences) if (verbs.contains(told.verb)) leadsTo.insert(told.state);
            if (leadsTo.empty()) continue;
            auto wins = event->WinConditions.at(0).WinConditionRules.at(0).StateID.str();
            EXPECT_THAT(leadsTo, testing::Contains(wins)) << room.name << ": " << goal;
            ++taken;
        }
    }
    EXPECT_GT(taken, 30);
}

TEST_F(SentenceEvents, WhoIsStuckIsShownTheWayAndPromisedNothing) {
    PlayedEvent played(game, eventIn("Chimney"));
    auto isShown = [&](const std::string& word) { return played.rules->IsGoodHint(word); };
    for (int miss = 0; miss < 3; ++miss) {
        ASSERT_TRUE(played.say("CHIMNEY", "Ask", ""));
        played.go();
        auto answer = played.stage->panels.back().Dialogue.at(0).RandomDialogueStrings.at(0);
        if (miss == 0) {
            EXPECT_EQ(answer, "HIC! Pardon? HIC!") << "first it says what only a chimney says";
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
    EXPECT_FALSE(played.rules->LeadsAstray());
    played.rules->InteractWithAction("Drink", "drink");
    EXPECT_TRUE(played.rules->LeadsAstray()) << "and the hand clears the sentence";
}

TEST_F(SentenceEvents, WhatComesToNothingIsAnsweredByWhoeverItWasFor) {
    PlayedEvent played(game, eventIn("Bakery"));
    auto answerTo = [&](const char* thing, const char* verb, const char* target) {
        EXPECT_TRUE(played.say(thing, verb, target));
        played.go();
        return played.stage->panels.back();
    };
    EXPECT_EQ(answerTo("SUGAR", "Give", "OVEN").Dialogue.at(0).RandomDialogueStrings.at(0), "I am hot. I am ready. Where is the dough?");
    auto again = answerTo("SUGAR", "Give", "OVEN");
    EXPECT_TRUE(again.Dialogue.empty()) << "the verb has lines for it";
    EXPECT_TRUE(again.IsInVain);
    EXPECT_THAT(again.Names, testing::ElementsAre("the sugar", "the oven"));
    EXPECT_FALSE(answerTo("SUGAR", "Give", "DOUGH").IsInVain);
}

TEST_F(SentenceEvents, ABadgeIsForWhatCameAboutWhateverWasNamed) {
    dynamic_cast<Component&>(*manager<IAchievements>()).object().setActive(false);
    PlayedEvent played(game, eventIn("TeaTent"));
    for (auto& [thing, verb, target] : {std::array{"TEA", "Pour", "FOUNTAIN"}, {"ZORVATH", "Hug", ""}}) {
        ASSERT_TRUE(played.say(thing, verb, target));
        played.go();
        EXPECT_EQ(std::ranges::count(played.stage->badges, "Fountain"), 1) << verb;
    }
}

TEST_F(SentenceEvents, AThingTakesSoManyBumps) {
    PlayedEvent played(game, eventIn("FogHorn"));
    for (auto* says : {"Pip-b... Was that a B?", "Pip-bo... Nearly!"}) {
        ASSERT_TRUE(played.say("FOGHORN", "Bump", ""));
        played.go();
        EXPECT_EQ(played.stage->panels.back().Dialogue.at(0).RandomDialogueStrings.at(0), says);
        EXPECT_FALSE(played.isOver());
    }
    ASSERT_TRUE(played.say("FOGHORN", "Bump", ""));
    played.go();
    EXPECT_EQ(played.stage->toldStates, 1);
    EXPECT_TRUE(played.isOver());
}

TEST_F(SentenceEvents, TheBusDrivesOffWithTheCatOnIt) {
    PlayedEvent played(game, eventIn("HungryBus"));
    auto placeOf = [&](const char* id) { return played.rules->GetRoomObject(played.key(id))->transform().worldPosition(); };
    auto bus = placeOf("HUNGRY_BUS"), cat = placeOf("BUS_CAT");
    ASSERT_TRUE(played.say("HUNGRY_BUS", "Follow", ""));
    played.go();
    for (int i = 0; i < 20; ++i) game.step(0.1f);              // it can be seen to go
    auto way = placeOf("HUNGRY_BUS") - bus;
    EXPECT_GT(way.length(), 1);
    EXPECT_LT((placeOf("BUS_CAT") - cat - way).length(), 0.01f);
}

TEST_F(SentenceEvents, WhatWasGivenAwayIsGoneForAMoment) {
    PlayedEvent played(game, eventIn("MindThePlug"));
    ASSERT_TRUE(played.say("SOAP", "Give", "BATH_TAM"));
    played.go();
    auto soap = played.rules->GetRoomObject(played.key("SOAP"))->object().get<RoomThing>();
    EXPECT_FALSE(soap->IsShown());
    game.run(5);
    EXPECT_TRUE(soap->IsShown()) << "later sentences may need it";
}

TEST_F(SentenceEvents, TheThirdWarningIsTheLast) {
    PlayedEvent played(game, eventIn("MindThePlug"));
    for (auto& [thing, verb, target] :
        {std::array{"BATH_TAM", "Surprise", ""}, {"SOAP", "Give", "BATH_TAM"}, {"SONG", "Sing", "BATH_TAM"}}) {
        EXPECT_FALSE(played.isOver());
        ASSERT_TRUE(played.say(thing, verb, target));
        played.go();
    }
    EXPECT_THAT(played.stage->results, testing::ElementsAre(EventExitResult::Fail));
}

TEST_F(SentenceEvents, SomeThingsComeByThemselves) {
    PlayedEvent played(game, eventIn("TakeANumber"));
    for (int turn = 0; turn < 3; ++turn) {
        EXPECT_EQ(played.stateOf("NUMBER_BOARD"), "Default");
        ASSERT_TRUE(played.say("Grandma", "Greet", ""));
        played.go();
    }
    EXPECT_EQ(played.stateOf("NUMBER_BOARD"), "Ten");
}

TEST_F(SentenceEvents, NobodyIsAskedForWhatOnlyFewCanDo) {
    std::set<std::string> wishes;
    for (int i = 0; i < 40; ++i) wishes.insert(PlayedEvent(game, eventIn("ShyWave")).stage->wish.StateID.str());
    EXPECT_THAT(wishes, testing::AllOf(testing::SizeIs(testing::Ge(2u)), testing::Not(testing::Contains("Bath"))));
}

// What happens by itself after a turn doesn't undo what was said in it.
TEST_F(SentenceEvents, ARightSentenceWinsInWhateverTurnItIsSaid) {
    int said = 0;
    for (auto& room : toldRooms()) {
        auto event = eventIn(room.name);
        if (!event->UseMeanwhile) continue;
        for (auto& right : room.sentences) for (int idle = 1; idle < event->TurnCount && right.state == room.wins; ++idle, ++said) {
            SCOPED_TRACE(room.name + ": " + right.verb + " " + right.thing + " after " + std::to_string(idle) + " turns");
            playAsWhoCan(right);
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

TEST_F(SentenceEvents, WhoeverIsBehindTheStoryMayTurnUp) {
    TestStage::actor = "Zorvath";
    PlayedEvent played(game, eventIn("Queue"));
    TestStage::actor.clear();
    ASSERT_TRUE(played.say("VISITOR", "Greet", ""));
    EXPECT_EQ(played.stage->panels.back().Characters.back(), "VISITOR_Zorvath_Theatre_Rig");
}

// What is said to a sentence: by whoever was asked, or else the hero.
std::string answerTo(const ActionPanelVariables& panel) {
    static const auto usual = [] {
        std::map<std::string, std::shared_ptr<const DefaultDialogueData>> all;
        for (auto& lines : Store::LoadDefaultActionDialogue()) all.emplace(lines->ActionID.str(), lines);
        return all;
    }();
    auto lines = panel.Dialogue;
    auto verb = usual.contains(panel.Action.str()) ? panel.Action.str() : Store::LikeOf(panel.Action.str());
    if (lines.empty() && usual.contains(verb))
        lines = panel.IsInVain ? usual.at(verb)->VainDialogueStrings : usual.at(verb)->SuccessDialogueStrings;
    std::string all;
    for (auto& line : lines)
        all += (all.empty() ? "" : " / ")
            + line.GetRandomString(panel.Names.empty() ? "" : panel.Names[0].str(), panel.Names.size() < 2 ? "" : panel.Names[1].str());
    return all;
}

// With TARNWICK_ANSWERS=400 so many are printed, to be read; with TARNWICK_ANSWERS="400 7" by another chance.
TEST_F(SentenceEvents, AHundredSentencesByChanceAreAnsweredInManyWays) {
    auto& chance = game.host.chance;
    auto any = [&](auto& list) { return list.at(std::size_t(chance.between(0, int(list.size())))); };
    auto rooms = toldRooms();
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
            auto& told = played.stage->captions;
            if (asked)
                std::cout << room.name << ": " << sentence << (panel.IsInVain ? " (in vain)" : "") << "\n        " << answer << "\n       "
                          << told << "\n";
        }
    }
    for (auto& [answer, count] : answers) EXPECT_LE(count, std::max(5, most / 20)) << answer;
}

// Whatever a child says, each sentence ends its turn, six turns end the event, and until then the room can still be won.
struct EverySentence : SentenceEvents, InParts<4> {};
TEST_P(EverySentence, EndsItsTurnAndTheLastOneTheEvent) {
    auto& chance = game.host.chance;
    std::set<std::string> spoken;
    for (auto& room : mine(toldRooms())) {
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
        for (auto& funny : room.sentences) {                   // a wrong sentence leaves every right one
            if (funny.state == room.wins || funny.loses) continue;
            for (auto& right : room.sentences) {
                if (right.state != room.wins) continue;
                playAsWhoCan(funny);
                PlayedEvent played(game, event);
                ASSERT_TRUE(sayTurn(played, room, funny)) << room.name << ": " << funny.verb << " " << funny.thing;
                played.go();
                EXPECT_EQ(played.stateOf(room.star), funny.state);
                ASSERT_TRUE(sayTurn(played, room, right)) << room.name << ": " << funny.state << ", then " << right.verb;
                played.go();
                EXPECT_TRUE(played.isOver()) << room.name << ": " << funny.state << ", then " << right.verb;
            }
        }
    }
    EXPECT_GT(spoken.size(), 45u);
}

// Who eats the bun sees that a bite is missing, and can still give it to the ducks.
TEST_P(EverySentence, LeavesItsTraceAndNoDeadEnd) {
    int left = 0;
    for (auto& room : mine(toldRooms())) {
        auto event = eventIn(room.name);
        if (event->GetActionSequenceLength(0) > 1) continue;
        std::set<std::pair<std::string, std::string>> deeds;
        PlayedEvent empty(game, event);
        for (auto& key : empty.rules->RoomKeys())
            for (auto& offered : List(empty.rules->GetObjectData(key)->CurrentState->StateActions))
                for (auto* verb : {"Eat", "Drink", "Find", "Wash", "Mend"})
                    if (offered.Action == verb) deeds.emplace(key.substr(0, key.rfind('_')), verb);
        for (auto& [thing, verb] : deeds) for (auto& right : room.sentences) {
                if (right.state != room.wins || !right.given.empty()) continue;
                SCOPED_TRACE(room.name + ": " + verb + " " + thing + ", then " + right.verb + " " + right.thing + " > " + right.target);
                playAsWhoCan(right);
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

// Every thing with every verb and every target: each sentence ends its turn, and its comic shows the verb, the thing and the target.
TEST_P(EverySentence, IsShown) {
    auto shows = [](const ActionPanelVariables& panel, const std::string& id) {
        auto isId = [&](auto& text) { return text == id || text == id + "_Theatre_Rig" || text.str().starts_with(id + "_"); };
        return std::ranges::any_of(panel.UsedObjects, isId) || std::ranges::any_of(panel.Characters, isId);
    };
    int said = 0;
    for (auto& room : mine(toldRooms())) {
        auto endless = *eventIn(room.name);
        endless.TurnCount = 0;
        endless.MeanwhilePoints = {};          // one sentence a turn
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
            if (!played->say(thing, verb, target)) {           // "squeeze the bun into the duck"
                EXPECT_FALSE(played->stage->markers.empty() && played->stage->words.empty()) << "there is nothing to go on with";
                played->rules->RemoveLastSentence();
                played->rules->ResetOptions();
                continue;
            }
            played->go();
            EXPECT_EQ(played->stage->turns, played->isOver() ? turns : turns - 1);
            auto& panels = played->stage->panels;
            ASSERT_GE(panels.size(), 2u);
            for (auto* panel : {&panels[panels.size() - 2], &panels.back()}) {
                EXPECT_EQ(panel->Action, verb);
                EXPECT_TRUE(shows(*panel, thing));
            }
            bool isPerson = played->rules->GetObjectData(played->key(thing))->IsCharacter;
            EXPECT_TRUE(target.empty() || shows(panels[panels.size() - 2], target)) << "what the hero says";
            EXPECT_TRUE(target.empty() || isPerson || shows(panels.back(), target));
            ++said;
        }
    }
    EXPECT_GT(said, 700 / parts);
}
IN_PARTS(EverySentence);

}

}
