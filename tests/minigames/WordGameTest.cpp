// Tests the word game, in which players buy words with tokens.
#include "engine/resources/Resources.h"
#include "engine/screen/Label.h"
#include "engine/screen/Puppet.h"
#include "engine/system/Preferences.h"
#include "game/MissionsEngine/UserSaveDataManager.h"
#include "game/kernel/IAnalytics.h"
#include "game/kernel/Manager.h"
#include "game/kernel/StringExtensions.h"
#include "game/minigames/words/WordDemo.h"
#include "game/minigames/words/WordGameManager.h"
#include "game/nas/data/LearningManager.h"
#include "game/nas/data/NASObjectDataHandler.h"
#include "game/onboarding/Guide/Pointing.h"
#include "game/onboarding/OnboardingManager.h"
#include "game/persistence/Serialization.h"
#include "game/world/tokens/TokenManager.h"
#include "tests/WildHands.h"
#include "tests/world/CityWalk.h"
#include <set>

namespace {

using Tarnwick::NAS::LearningManager;
using Tarnwick::NAS::SynonymType;
using Store = Tarnwick::NAS::NASObjectDataHandler;
using ::testing::Contains;
using ::testing::ElementsAre;
using ::testing::HasSubstr;
using ::testing::IsEmpty;

PlayerProfile stored() { return Serialization::ReadFileFromXML<SaveData>("UserSaveData/GeneralSaveData.xml").Slot.at(0); }

struct WordGame : CityWalk {
    WordGame() {
        UserSaveDataManager::Get()->DisableOnboarding = true;
        TokenManager::Get()->AddToken();
        game.tap("DictionaryButton");
        arrive(GameContextId::WordGame);
        game.run(1);
    }
    void pick(const std::string& category, const std::string& word) {
        game.tap(category);
        game.run(0.6);
        game.hold(word);
        game.run(0.6);
    }
    // Returns the name of the place that shows this core word (the easiest word with this meaning). Players drag words with the same
    // meaning there.
    std::string placeOf(const std::string& core) {
        for (std::string place : {"Place1", "Place2", "Place3"})
            if (auto shown = game.Player::find(place); shown && shown->find("CoreWord")->get<Label>()->text == core) return place;
        return "no place shows " + core;
    }
    void bring(const std::string& place) {
        game.dragTo(place);
        game.letGo();
        game.run(3);
    }
    PlayerProfile& profile() { return UserSaveDataManager::Get()->ActiveProfile(); }
};

TEST_F(WordGame, TokenBuysAWordThatWasDraggedToItsMeaning) {
    ASSERT_TRUE(IsIn(GameContextId::WordGame));
    game.picture("words-1-new");
    pick("Strength", "Nab");
    game.picture("words-2-picked");
    bring(placeOf("grab"));
    game.picture("words-3-shown");
    EXPECT_TRUE(game.sees("nab"));
    game.tap("Confirm");
    game.run(1);
    game.picture("words-4-won");
    EXPECT_TRUE(game.sees("Your new word!"));
    EXPECT_THAT(stored().UnlockedSynonyms, ElementsAre("Nab"));
    EXPECT_EQ(stored().CollectedTokens, 0);
    game.tap("Continue");
    game.run(1);
    EXPECT_FALSE(game.Player::find("Nab")) << "it is no longer for sale";

    game.tap("MyPowerWordsButton");
    game.run(2);
    game.picture("words-5-mine");
    EXPECT_TRUE(game.Player::find("Nab"));
    game.hold("Nab");
    game.run(0.5);
    bring("Place");
    game.picture("words-6-in-use");
    EXPECT_TRUE(game.sees("I'll nab"));
    game.run(1);
    for (int i = 0; i < 4 && game.sees("I'll nab"); ++i) { game.tap(Vector2{960, 700}); game.run(0.8); }
    EXPECT_TRUE(game.sees("My words"));
    game.tap("ToShop");
    game.run(0.8);
    EXPECT_TRUE(game.sees("New words"));
    game.tap("MyPowerWordsButton");
    game.run(0.8);
    game.tap("BackButton");
    arrive(GameContextId::Explore);
    EXPECT_TRUE(IsIn(GameContextId::Explore));
    EXPECT_THAT(game.errors(), IsEmpty());
}

TEST_F(WordGame, DictionaryShowsAllWordsButOnlyOwnOnesCanBeUsed) {
    LearningManager::Get()->UnlockSynonym("Cart", "Carry");
    game.tap("MyPowerWordsButton");
    game.run(2);
    EXPECT_TRUE(game.Player::find("Cart"));
    EXPECT_FALSE(game.Player::find("Caution"));
    game.tap("\"A to Z\"");
    game.run(2);
    game.picture("words-a-to-z");
    auto hero = game.scenes.find("WordGameDictionaryUI")->find("Stage/Character/Figure")->get<Puppet>();
    game.drag("\"bundle\"", "960,600");
    game.run(1);
    EXPECT_NE(hero->colour, Colour{}) << "the hero must be a shadow while a word is shown that the player doesn't own";
    ASSERT_TRUE(manager<Pointing>()->target);
    EXPECT_EQ(manager<Pointing>()->target->name, "ToShop");
    EXPECT_FALSE(game.sees("I'll"));
    for (int i = 0; i < 3; ++i) game.tap("\"bundle\"");
    game.tap("\"Mine\"");
    game.run(0.5);
    EXPECT_EQ(hero->colour, Colour{});
    EXPECT_FALSE(game.Player::find("\"bundle\""));
    EXPECT_THAT(game.errors(), IsEmpty());
}

TEST_F(WordGame, TouchedWordStaysChosenEvenIfTheListWasStillScrolling) {
    game.tap("MyPowerWordsButton");
    game.run(2);
    game.tap("\"A to Z\"");
    game.run(1);
    game.tap("\"D\"");
    game.run(0.3);
    game.tap(Vector2{380, 420});               // the fourth word on the screen
    game.run(1.5);
    auto dictionary = game.scenes.find("WordGameDictionaryUI");
    bool isShadow = dictionary->find("Stage/Character/Figure")->get<Puppet>()->colour != Colour{};
    EXPECT_TRUE(isShadow || dictionary->find("Stage/Place")->isActive());
}

TEST_F(WordGame, WordMovesFromAWrongMeaningToTheRightOne) {
    pick("Strength", "Nab");
    auto right = placeOf("grab");
    bring(right == "Place3" ? "Place1" : "Place3");
    game.run(1);
    EXPECT_TRUE(game.sees("I'll nab"));
    game.tap("Cancel");
    game.run(1);
    EXPECT_TRUE(game.Player::find("Nab"));
    EXPECT_EQ(TokenManager::Get()->GetTokenCount(), 1);
    EXPECT_THAT(profile().UnlockedSynonyms, IsEmpty());
}

TEST_F(WordGame, TapsOnAWordAndOnItsMeaningAreEnough) {
    game.tap("Strength");
    game.run(0.6);
    game.tap("Nab");
    game.run(0.8);
    game.tap(placeOf("grab"));
    game.run(1);
    game.press("Escape");                      // while the comic moves in, and no button is visible yet
    game.run(1);
    EXPECT_FALSE(game.sees("I'll nab"));
    game.tap("Nab");
    game.run(0.8);
    game.tap(placeOf("grab"));
    game.run(3);
    EXPECT_TRUE(game.sees("I'll nab"));
    game.tap("Confirm");
    game.run(1);
    EXPECT_THAT(profile().UnlockedSynonyms, ElementsAre("Nab"));
    game.tap("Continue");
    game.run(1);
    game.tap("MyPowerWordsButton");
    game.run(2);
    game.tap("Nab");
    game.run(0.8);
    game.tap("Place");
    game.run(2);
    EXPECT_TRUE(game.sees("I'll nab"));
}

// Reads the save file whenever the game sends something to the analytics service. This shows what would be left if the game were killed at
// this moment of a purchase.
struct Witness : Component, IAnalytics {
    void SetScreenName(std::string_view, std::string_view) override {}
    void LogAnalyticsEvent(std::string_view) override { look(); }
    void LogAnalyticsEvent(std::string_view, std::vector<AnalyticsParameter>) override { look(); }
    void look() { found.emplace_back(stored().CollectedTokens, stored().UnlockedSynonyms.size()); }
    std::vector<std::pair<int, std::size_t>> found;
};

TEST_F(WordGame, KillingTheGameDuringAPurchaseLosesNeitherTokenNorWord) {
    pick("Strength", "Nab");
    bring(placeOf("grab"));
    game.scenes.find("Services")->destroyNow();
    auto object = game.add("<object/>");
    auto witness = object->add<Witness>();
    witness->look();
    WordGameManager::Get()->ConfirmWordPurchase();
    witness->look();
    ASSERT_GE(witness->found.size(), 4u);
    for (auto [tokens, words] : witness->found) EXPECT_EQ(std::size_t(tokens) + words, 1u);
    EXPECT_EQ(witness->found.back().second, 1u);
}

TEST_F(WordGame, ConfirmingTwiceBuysOnlyTheShownWord) {
    TokenManager::Get()->AddToken();
    pick("Strength", "Nab");
    game.dragTo(placeOf("grab"));
    game.letGo();
    game.run(0.9);
    WordGameManager::Get()->OnClickWord("Seize");              // as if a second finger touched another word
    game.run(2.5);
    EXPECT_TRUE(game.sees("I'll nab"));
    game.tap("Confirm");
    WordGameManager::Get()->ConfirmWordPurchase();
    EXPECT_THAT(profile().UnlockedSynonyms, ElementsAre("Nab"));
    EXPECT_EQ(TokenManager::Get()->GetTokenCount(), 1);
}

TEST_F(WordGame, WithoutATokenNothingIsBought) {
    TokenManager::Get()->SpendToken(1);
    auto hand = manager<Pointing>();
    game.tap("Strength");
    game.run(0.1);
    game.picture("words-no-token-hand");
    EXPECT_EQ(hand->target->name, "BackButton") << "the hand must lead back to the city, where the tokens are";
    pick("Strength", "Nab");
    bring(placeOf("grab"));
    EXPECT_EQ(hand->target->name, "Cancel");
    game.tap("Confirm");
    game.run(1);
    game.picture("words-no-token");
    EXPECT_TRUE(game.sees("No coin left!"));
    EXPECT_THAT(profile().UnlockedSynonyms, IsEmpty());
    game.tap("ToCity");
    arrive(GameContextId::Explore);
    EXPECT_TRUE(IsIn(GameContextId::Explore));
}

// The pointing hand must stay however long the player hesitates.
TEST_F(WordGame, PointingHandKeepsShowingWhereToDragThePickedWord) {
    pick("Strength", "Nab");
    game.letGo();
    for (int i = 0; i < 60; ++i) {
        game.run(1);
        EXPECT_EQ(manager<Pointing>()->gesture, Gesture::Drag);
    }
}

TEST_F(WordGame, MessageAppearsWhenAllWordsOfACategoryAreOwned) {
    for (auto& word : LearningManager::Get()->GetLockedSynonymsInCategories({"Skill"})) profile().UnlockedSynonyms.push_back(word);
    game.tap("Skill");
    game.run(0.6);
    EXPECT_TRUE(game.sees("You have all of these!"));
    EXPECT_EQ(manager<Pointing>()->target->name, "Agility") << "the hand must show a category that still has words";
    game.picture("words-all");
    for (auto* kind : {"Speed", "Agility", "Intellect", "Charisma", "Strength"})
        for (auto& word : LearningManager::Get()->GetLockedSynonymsInCategories({kind})) profile().UnlockedSynonyms.push_back(word);
    game.tap("Speed");
    game.run(0.6);
    EXPECT_EQ(manager<Pointing>()->target->name, "BackButton") << "if there are no more words, the hand must show the way back";
}

// Words of the same category often have the same meaning, so after each purchase the pointing hand leads to another category.
TEST_F(WordGame, PointingHandSuggestsAWordFromAnotherCategoryAfterEachPurchase) {
    for (int i = 0; i < 6; ++i) TokenManager::Get()->AddToken();
    WordGameManager::Get()->Reset();           // as if the player had entered the word game with these tokens
    std::set<std::string> meanings;
    for (auto* category : {"Speed", "Skill", "Agility", "Intellect", "Charisma"}) {
        if (!meanings.empty()) {
            EXPECT_EQ(manager<Pointing>()->target->name, category);
            game.tap(category);
            game.run(0.6);
        }
        auto word = manager<Pointing>()->target->name;
        meanings.insert(GetCoreWord(word)->ID);
        game.hold(word);
        game.run(0.6);
        bring(placeOf(LowerFirstLetter(GetCoreWord(word)->ID)));
        game.tap("Confirm");
        game.run(1);
        game.tap("Continue");
        game.run(1);
    }
    EXPECT_EQ(meanings.size(), 5u);
    EXPECT_EQ(manager<Pointing>()->target->name, "BackButton") << "the hand must lead back, so that the player can use the new words";
}

// The pointing hand must suggest different meanings even if the player comes with only one coin each time.
TEST_F(WordGame, PointingHandSuggestsAWordWithANewMeaningAtEachVisit) {
    auto win = [](const std::string& word) { LearningManager::Get()->UnlockSynonym(word, GetCoreWord(word)->ID); };
    auto comeAgain = [&] {
        for (auto mode : {GameContextId::Explore, GameContextId::WordGame}) {
            GameContextManager::Get()->ChangeContext(mode);
            arrive(mode);
        }
        game.run(1);
        return manager<Pointing>()->target->name;
    };
    EXPECT_EQ(manager<Pointing>()->target->name, "Fling");
    win("Fling");
    EXPECT_EQ(comeAgain(), "Skill") << "the player already has a word from the first category";
    for (auto* category : {"Skill", "Agility", "Intellect", "Charisma", "Strength"})
        win(LearningManager::Get()->GetLockedSynonymsInCategories({category}).front());
    auto next = GetCoreWord(comeAgain());
    ASSERT_TRUE(next);
    EXPECT_NE(next->ID, "Throw") << "the player already has a word with this meaning";
}

TEST_F(WordGame, ChosenCategoryIsStillOpenAfterAVisitToTheWorkshop) {
    preferences().set("WorkshopWords", 1);     // prevents the comic that plays before the first word
    EXPECT_FALSE(game.Player::find("Nab"));
    game.tap("Strength");
    game.run(0.6);
    game.tap("WorkshopButton");
    game.run(1);
    ASSERT_FALSE(game.Player::find("WorkshopButton"));
    game.press("Escape");
    game.run(1);
    ASSERT_TRUE(game.Player::find("WorkshopButton"));
    EXPECT_TRUE(game.Player::find("Nab"));
}

TEST_F(WordGame, BackButtonIsVisibleIfNoWordTutorialIsRunning) {
    UserSaveDataManager::Get()->DisableOnboarding = false;
    Onboarding::OnboardingManager::Get()->SetWordUnlockOnboardingState(Onboarding::OnboardingWordUnlockState::AbilitySelect);
    game.run(0.5);
    EXPECT_TRUE(game.Player::find("BackButton"));
}

TEST_F(WordGame, ScrollingTheListPicksNoWord) {
    game.tap("Strength");
    game.run(0.6);
    game.drag("340,300", "340,700");
    game.run(1);
    EXPECT_FALSE(game.Player::find("Place1")) << "places must appear only for a picked word";
}

TEST_F(WordGame, OwnWordsCantBeOpenedWhileAComicShowsAWord) {
    pick("Strength", "Nab");
    game.dragTo(placeOf("grab"));
    game.letGo();
    for (int i = 0; i < 60 && !WordGameManager::Get()->IsShowingWord(); ++i) game.frames(1, 0.02f);
    game.tap("MyPowerWordsButton");
    game.run(2.5);
    EXPECT_FALSE(game.sees("My words"));
    EXPECT_TRUE(game.sees("I'll nab"));
}

// The narrator says "Here it lives now" about the newest word, and covers the lower half of the page meanwhile.
TEST_F(WordGame, NewestWordIsntCoveredByTheNarrator) {
    LearningManager::Get()->UnlockSynonym("Cram", "Squeeze");  // other words with a C come before this one
    game.tap("MyPowerWordsButton");
    game.run(3);
    auto word = game.Player::find("Cram");
    ASSERT_TRUE(word);
    EXPECT_GT(screen().toScreen(*word, word->transform.worldPosition())->y, 0.5f * screen().size().y);
}

TEST_F(WordGame, DictionaryShowsTheSameWordAgainAfterItsExampleComic) {
    LearningManager::Get()->UnlockSynonym("Seize", "Grab");
    game.tap("MyPowerWordsButton");
    game.run(2);
    EXPECT_TRUE(game.Player::find("Seize")) << "the list must open at the newest word";
    game.tap("R");
    game.run(2);
    game.hold("Raise");
    game.run(0.5);
    bring("Place");
    EXPECT_TRUE(game.sees("I'll raise"));
    for (int i = 0; i < 4 && game.sees("I'll raise"); ++i) { game.press("Escape"); game.run(0.8); }
    game.run(1);
    EXPECT_TRUE(game.Player::find("Raise")) << testing::PrintToString(game.texts());
}

// Random touches may buy any word, but each word must cost exactly one token, and the player must always be able to leave.
struct WildWordGame : WordGame, testing::WithParamInterface<int> {};
TEST_P(WildWordGame, EachWordCostsOneToken) {
    auto tokens = TokenManager::Get();
    int seed = settingOr("SEED", GetParam()), bought = 0;
    for (int round = 0; round < settingOr("ROUNDS", 12); ++round) {
        if (auto makers = game.scenes.find("DebugScreen")) makers->destroyNow();
        for (int i = 0; i < 3; ++i) tokens->AddToken();
        game.tap("Strength");
        game.run(0.5);
        game.drag(LearningManager::Get()->GetLockedSynonymsInCategories({"Strength"}).front(), "Place1");
        auto made = [] { return preferences().number("WorkshopWords"); };      // words that were made in the workshop are free
        auto owned = [&] { return tokens->GetTokenCount() + int(profile().UnlockedSynonyms.size()) - made(); };
        auto before = owned();
        WildHands hands(game, unsigned(seed * 100 + round), GetParam());
        for (int i = 0; i < 20 && IsIn(GameContextId::WordGame); ++i) {
            hands.play(1);
            if (!IsIn(GameContextId::WordGame)) break;
            ASSERT_EQ(owned(), before) << "seed " << seed << ", round " << round;
        }
        bought += int(profile().UnlockedSynonyms.size()) > bought;
        std::set<std::string> words(profile().UnlockedSynonyms.begin(), profile().UnlockedSynonyms.end());
        EXPECT_EQ(words.size(), profile().UnlockedSynonyms.size());
        EXPECT_THAT(game.errors(), IsEmpty()) << "seed " << seed << ", round " << round;
        for (int i = 0; i < 8 && IsIn(GameContextId::WordGame); ++i) {
            game.press("Escape");
            game.run(2);
        }
        arrive(GameContextId::Explore);
        ASSERT_TRUE(IsIn(GameContextId::Explore)) << "seed " << seed << ", round " << round << ": " << currentMode() << " "
                                                  << testing::PrintToString(game.texts()) << testing::PrintToString(hands.last);
        GameContextManager::Get()->ChangeContext(GameContextId::WordGame);
        arrive(GameContextId::WordGame);
    }
    EXPECT_GT(bought, 0);
}
INSTANTIATE_TEST_SUITE_P(
    , WildWordGame, testing::Values(60, 5), [](auto& info) { return "At" + std::to_string(info.param) + "FramesASecond"; });

TEST(WordDemos, EachWordHasAnExampleSentenceAndAPicture) {
    TestGame game("05_GlobalManagers");
    Store::LoadGenericObjects();
    Store::LoadUniqueObjects();
    for (auto& word : LearningManager::GetAllSynonyms()) {
        auto demo = MakeWordDemo(word, *GetCoreWord(word));
        EXPECT_THAT(demo.Sentence, HasSubstr(LowerFirstLetter(word)));
        EXPECT_THAT(demo.Sentence, testing::Not(HasSubstr(" it."))) << word << ": the sentence must name an object";
        // An adverb is followed by a verb: "I'll bravely throw the hat". A verb isn't: "I'll hurl the hat".
        auto next = demo.Sentence.substr(demo.Sentence.find("</size> ") + 8);
        auto known = Store::GetActionByID(StringExtensions::ToPascalCase(next.substr(0, next.find(' '))));
        EXPECT_EQ(bool(known), GetCoreWord(word)->Type == SynonymType::Adverb) << demo.Sentence;
        EXPECT_NE(demo.Panel.TypeOfPanel, "ComicPanel_Blank_Panel") << word;
        for (auto& thing : demo.Panel.Props)
            EXPECT_TRUE(thing.empty() || hasResource("VelmoTheater/Props/" + thing.str(), ".xml")) << demo.Sentence << " " << thing.str();
        for (auto& character : demo.Panel.Characters)
            EXPECT_TRUE(hasResource("VelmoTheater/Characters/" + character.str(), ".xml")) << demo.Sentence << " " << character.str();
    }
}

TEST(WordDemos, PictureShowsTheSecondObjectOfTheSentence) {
    TestGame game("05_GlobalManagers");
    Store::LoadGenericObjects();
    Store::LoadUniqueObjects();
    auto shown = [](auto& list) { return std::ranges::count_if(list, [](auto& each) { return !each.empty(); }); };
    for (std::string word : {"Hurl", "Donate", "Drape", "Conceal"})
        for (int i = 0; i < 10; ++i) {
            auto demo = MakeWordDemo(word, *GetCoreWord(word));
            auto people = shown(demo.Panel.Characters);
            EXPECT_EQ(shown(demo.Panel.Props) + people, 3) << demo.Sentence;         // the hero and both objects
            EXPECT_TRUE(word != "Hurl" || people == 1) << demo.Sentence << " Nothing is thrown at people.";
        }
}

}
