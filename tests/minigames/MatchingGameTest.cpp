// Tests the matching game, "Which words mean nearly the same?", by touch.
#include "engine/core/Letters.h"
#include "engine/screen/Draggable.h"
#include "engine/screen/Label.h"
#include "engine/screen/Screen.h"
#include "engine/screen/Slider.h"
#include "engine/system/Preferences.h"
#include "game/NAS_PickACard/Controller/DesignerDataFiles.h"
#include "game/frontend/achievements/AchievementManager.h"
#include "game/kernel/ListExtensions.h"
#include "game/minigames/CoreWords.h"
#include "game/minigames/synonyms/WordMiniGameManager.h"
#include "game/minigames/synonyms/WordMiniGameUI.h"
#include "game/nas/data/NASObjectDataHandler.h"
#include "game/onboarding/Guide/Pointing.h"
#include "game/onboarding/OnboardingManager.h"
#include "game/ui/VelmoUIManager.h"
#include "tests/TestGame.h"
#include <set>

namespace {

using namespace Tarnwick::NASPickACard::Controller;
using Tarnwick::NAS::SynonymType;
using ::testing::IsEmpty;

ENUM(PondViews, Pond)

struct MatchingGame : testing::Test, Target {
    TestGame game{"05_GlobalManagers", "12_UI"};
    Ref<WordMiniGameManager> match =
        game.add("<object><WordMiniGameManager/><WordGameAnalyticsTimer/></object>")->get<WordMiniGameManager>();
    int won = 0, lost = 0;

    MatchingGame() {
        game.write("Prefabs/UI/PondUI.xml",
            R"(<object at="fill"><UIOverlayViewBase RootOfUi="Root" DefaultScreen="Shore"/><object name="Root" at="fill">
            <object name="Shore" at="fill"><UIOverlayScreenBase/></object><template from="Prefabs/UI/NAS/WordGameScreen"/>
            <template from="Prefabs/UI/Guide/Pointing"/></object></object>)");
        VelmoUIManager::Get()->OpenUIView(PondViews::Pond);
        game.run(0.5);
    }
    void Begin() {
        match->Initialise({"Hand", "Caringly"}, {"Give", "Kindly"}, {this, [this] { ++won; }}, {this, [this] { ++lost; }});
        game.run(0.1);
    }
    void Bring(const std::string& word, const std::string& meaning) {
        game.drag("\"" + word + "\"", "\"" + meaning + "\"");
        game.run(0.8);
    }
    float Time() { return game.scenes.find("TimeSlider")->get<Slider>()->value(); }
    bool IsSeen() { return game.sees("Which words mean nearly the same?"); }
};

TEST_F(MatchingGame, IsWonWhenEachWordWasDraggedToItsMeaning) {
    Begin();
    EXPECT_EQ(game.texts().size(), 7u) << "a question, two words, and four meanings to choose from";
    Bring("caringly", "kindly");
    EXPECT_EQ(won, 0);
    game.picture("match-one");
    Bring("hand", "give");
    EXPECT_TRUE(game.Player::find("SuccessPanel/Text"));
    game.picture("match-won");
    game.run(1);
    EXPECT_EQ(won, 1);
    EXPECT_FALSE(IsSeen());
    EXPECT_EQ(preferences().number("Hand_Known"), 1);
    EXPECT_EQ(preferences().number("Caringly_Known"), 1);
    EXPECT_EQ(lost, 0);
}

TEST_F(MatchingGame, WordReturnsFromAWrongMeaningAndCountsAsNotKnown) {
    Begin();
    Bring("hand", "kindly");
    EXPECT_EQ(preferences().number("Hand_Known"), -1);
    EXPECT_EQ(preferences().number("Caringly_Known"), 0);
    game.run(1);
    Bring("hand", "give");                     // the word can be dragged again
    Bring("caringly", "kindly");
    game.run(1.2);
    EXPECT_EQ(won, 1);
}

// The timeout must end a game only once, and must not shorten the next one.
TEST_F(MatchingGame, TimeoutEndsTheGameOnceAndTheNextGameHasItsFullTime) {
    Begin();
    game.run(2.4);
    EXPECT_NEAR(Time(), 0.75, 0.01);
    game.run(7.6);
    EXPECT_TRUE(game.Player::find("TimeUpPanel/Text"));
    game.picture("match-lost");
    WordMiniGameButtonDrag::OnWordDragStart();                 // as if a finger still dragged a word
    game.run(15);
    EXPECT_EQ(lost, 1);
    EXPECT_EQ(won, 0);
    Begin();
    EXPECT_GT(Time(), 0.98);
    match->OnDragCorrect();
    match->OnDragCorrect();
    match->OnDragCorrect();                    // ignored, because both words were already matched
    game.run(1.2);
    EXPECT_EQ(won, 1);
    EXPECT_EQ(lost, 1);
}

// Slow readers must be able to continue the story. If a player needs the pointing hand for one word, it also shows the next one. If the
// game is lost, the hand appears at the start of the next game.
TEST_F(MatchingGame, IsWonByWaitingForThePointingHandAndFollowingIt) {
    preferences().set("HasMatchedWords", 1);
    match->object().destroyNow();
    match = game.add("<object><WordMiniGameManager TimeLimit='40'/></object>")->get<WordMiniGameManager>();
    auto hand = manager<Pointing>();
    auto shown = [&] {
        auto textOf = [](const Ref<Object>& o) { return o ? o->findBelow<Label>()->text : ""; };
        return textOf(hand->target) + " > " + textOf(hand->to);
    };
    for (bool wasLost : {false, true}) {
        Begin();
        EXPECT_EQ(shown(), wasLost ? "hand > give" : " > ");
        game.run(wasLost ? 1 : 9);
        EXPECT_EQ(shown(), wasLost ? "hand > give" : " > ");
        game.run(3);
        EXPECT_EQ(shown(), "hand > give");
        game.picture("match-shown");
        game.drag("\"hand\"", "960,1000");     // drops the word half way
        game.run(1);
        EXPECT_EQ(shown(), "hand > give");
        if (wasLost) break;
        game.run(40);
        EXPECT_EQ(lost, 1);
    }
    Bring("hand", "give");
    EXPECT_EQ(shown(), "caringly > kindly");
    Bring("caringly", "kindly");
    game.run(1.2);
    EXPECT_EQ(won, 1);
    Begin();
    EXPECT_EQ(shown(), " > ") << "after a win, the hand must wait again, so that the player can try alone";
}

TEST_F(MatchingGame, WordThatIsDroppedAfterTheTimeoutDoesntCount) {
    Begin();
    game.hold("\"hand\"");
    game.dragTo("\"give\"");
    game.run(10.5);
    game.letGo();
    game.run(3);
    EXPECT_EQ(lost, 1);
    EXPECT_EQ(preferences().number("Hand_Known"), 0);
}

TEST_F(MatchingGame, TimerWaitsInTheTutorialUntilAWordIsDragged) {
    Onboarding::OnboardingManager::Get()->ResetOnboarding();
    Begin();
    Onboarding::OnboardingManager::OnOnboardingWordGameStart();
    game.run(30);
    EXPECT_GT(Time(), 0.98);
    EXPECT_EQ(game.scenes.find("Duck1")->findBelow<Label>()->text, "give");
    EXPECT_EQ(game.scenes.find("Duck3")->findBelow<Label>()->text, "kindly");
    Bring("hand", "give");
    EXPECT_LT(Time(), 0.98);
}

TEST_F(MatchingGame, NoticeOfAPrizeCoversNoWord) {
    game.openWindow(1440, 1080);
    Begin();
    Achievements::AchievementManager::Get()->MakeProgress(AchievementIDS::USE_HERO_ACTION, 100);
    game.run(1);
    game.picture("match-prize");
    auto corner = [](const Object& o, int number) { return *screen().toScreen(o, o.transform.worldCorners()[std::size_t(number)]); };
    auto notice = game.findAll<Achievements::AchievementPopup>().at(0);
    ASSERT_TRUE(notice->object().find("Root")->isActive());
    float left = corner(notice->object(), 0).x, bottom = corner(notice->object(), 0).y, top = corner(notice->object(), 2).y;
    for (auto& label : game.findAll<Label>()) {
        if (label->text.empty() || label->object().findAbove<Achievements::AchievementPopup>()) continue;
        auto low = corner(label->object(), 0), high = corner(label->object(), 2);
        EXPECT_TRUE(high.x < left || high.y < bottom || low.y > top) << label->text;
    }
}

TEST_F(MatchingGame, EndsEvenWithoutWordsOrWithAFailingCallback) {
    match->Initialise({}, {}, {this, [this] { ++won; }}, nullptr);
    EXPECT_EQ(won, 1);
    match->Initialise({"Hand"}, {"Give"}, {this, [] { throw std::runtime_error("the room is gone"); }}, nullptr);
    game.run(0.1);
    Bring("hand", "give");
    game.run(1.2);
    EXPECT_FALSE(IsSeen());
}

TEST_F(MatchingGame, CoreWordsAreMatchedWithTheirSynonyms) {
    match->Initialise({"Give", "Kindly"}, {"Give", "Kindly"}, {this, [this] { ++won; }}, nullptr);
    game.run(0.1);
    Bring("give", "hand");
    Bring("kindly", "caringly");
    game.run(1.2);
    EXPECT_EQ(won, 1);
    match->Initialise({"Give"}, {"Give"}, nullptr, nullptr);
    EXPECT_TRUE(game.sees("pass")) << "the second game must have a new word";
}

// In their sentences, players who buy no words use only core words, such as "give". The game must still show them all words.
TEST_F(MatchingGame, AThousandGamesHaveAllWordsAndFewRepetitions) {
    using Store = Tarnwick::NAS::NASObjectDataHandler;
    std::set<std::string> words;
    std::set<std::vector<std::string>> games;
    game.host.chance.seed(1);
    for (int i = 0; i < 1000; ++i) {
        auto verb = RandomItem(Store::GetActions());
        List<std::string> said{verb->ID, RandomItem(verb->Adverbs)};
        match->Initialise(said, said, nullptr, nullptr);
        std::vector<std::string> pairs;
        for (auto& word : game.findAll<DraggableWord>()) {
            pairs.push_back(word->Word());
            pairs.push_back(word->RightPlace()->object().parent()->findBelow<Label>()->text);
        }
        for (auto& word : pairs) words.insert(lowerCase(word));
        games.insert(pairs);
    }
    EXPECT_EQ(words.size(), Store::GetSynonyms().size());
    EXPECT_GT(games.size(), 900u);
}

TEST_F(MatchingGame, WrongAnswersAreNeverSynonyms) {
    EXPECT_EQ(GetCoreWord("Seize")->ID, "Grab");
    EXPECT_EQ(GetCoreWord("Caringly")->Type, SynonymType::Adverb);
    EXPECT_FALSE(GetCoreWord("Nonsense"));
    auto adverbs = Tarnwick::NAS::NASObjectDataHandler::GetAdverbIds();
    EXPECT_THAT(GetRandomCoreWord(adverbs, SynonymType::Adverb), IsEmpty());
    std::erase(adverbs, "Loudly");             // no other adverb is similar
    EXPECT_EQ(GetRandomCoreWord(adverbs, SynonymType::Adverb), "Loudly");
    for (auto& [word, adverb] : {std::pair("Calm", "Calmly"), {"Warm", "Warmly"}, {"Play", "Playfully"}, {"Amaze", "Amazingly"}})
        for (int i = 0; i < 200; ++i) EXPECT_NE(GetRandomCoreWord({word}, SynonymType::Adverb), adverb);
    // Returns the word for a card: "Kindly" for "adverb_kindly".
    auto capital = [](const Text& card) { return char(std::toupper(card.str()[7])) + card.str().substr(8); };
    auto cards = AdverbMultipilerCardsController::LoadData().CardCollection;
    EXPECT_FALSE(cards.empty());
    for (auto& [id, card] : cards) {
        auto core = GetCoreWord(capital(id));
        if (!core) continue;                   // the adverb exists only in the card game
        for (auto& [type, chain] : card->ChainInfo)
            for (auto& synonym : chain->ChainedUpAdverbIds)
                for (int i = 0; i < 20 && type == AdverbChainType::Synonym; ++i)
                    EXPECT_NE(GetRandomCoreWord({core->ID}, SynonymType::Adverb), capital(synonym))
                        << "the card game counts this word as a synonym of " << id;
    }
}

}
