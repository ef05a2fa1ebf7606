// Tests the workshop, in which players put words together from pieces and drag them to their meanings.
#include "engine/screen/Draggable.h"
#include "engine/system/Preferences.h"
#include "game/VelmoTheater/Playback/TheaterManager.h"
#include "game/kernel/Manager.h"
#include "game/minigames/DraggableWord.h"
#include "game/minigames/crafting/WordCraftingGame.h"
#include "game/minigames/words/MeaningPlace.h"
#include "game/nas/data/LearningManager.h"
#include "game/onboarding/Guide/Pointing.h"
#include "game/ui/VelmoUIManager.h"
#include "tests/TestGame.h"
#include <cmath>
#include <set>

namespace {

using Tarnwick::NAS::LearningManager;

ENUM(WorkshopViews, Shop)

struct Workshop : testing::Test {
    TestGame game{"05_GlobalManagers", "12_UI"};
    Ref<Object> bench;

    Workshop() {
        game.host.chance.seed(3);
        preferences().set("WorkshopWords", 1); // prevents the comic that plays before the first word
        game.write("Prefabs/UI/ShopUI.xml",
            R"(<object at="fill"><UIOverlayViewBase RootOfUi="Root" DefaultScreen="Workshop"/><object name="Root" at="fill">
            <template from="Prefabs/UI/WordGame/Workshop"/><template from="Prefabs/UI/Guide/Pointing"/><template from="Prefabs/UI/WordGame/Won"/></object></object>)");
        VelmoUIManager::Get()->OpenUIView(WorkshopViews::Shop);
        game.run(1);
        bench = game.scenes.find("Workshop");
    }
    std::vector<Ref<Object>> Pieces() { return bench->find("Pieces")->children(); }
    std::vector<Ref<Object>> Gaps() { return bench->find("Gaps")->children(); }
    static Vector2 PlaceOf(Ref<Object> o) { return o->transform.toWorld(Vector3(o->transform.rectangle().centre())).xy(); }
    static std::string At(Vector2 place) { return std::to_string(place.x) + "," + std::to_string(place.y); }
    void FollowHand() {
        auto hand = manager<Pointing>();
        if (hand->gesture == Gesture::Drag) game.drag(At(PlaceOf(hand->target)), At(PlaceOf(hand->to)));
        else if (hand->gesture == Gesture::Tap) game.tap(PlaceOf(hand->target));
    }
    std::string Word() {
        std::string word;
        for (auto& gap : Gaps()) word += gap->name;
        return word;
    }
};

TEST_F(Workshop, WordIsUnlockedAfterItWasBuiltAndDraggedToItsMeaning) {
    preferences().set("WorkshopWords", 4);
    auto word = Word();
    ASSERT_GE(Pieces().size(), 2u);
    EXPECT_NE(Pieces().front()->name, Gaps().front()->name) << "the pieces must be shuffled";
    game.picture("workshop-pieces");
    auto at = [](Ref<Object> o) { return std::to_string(PlaceOf(o).x) + "," + std::to_string(PlaceOf(o).y); };
    game.drag(at(Pieces().front()), at(Gaps().front()));
    game.run(1.2);
    EXPECT_TRUE(Gaps().front()->find("Letters")->isSwitchedOn()) << "after a mistake, the gaps must show their letters";
    game.picture("workshop-hint");
    for (auto& gap : Gaps()) for (auto& piece : Pieces()) if (piece->name == gap->name) { game.tap(PlaceOf(piece)); game.run(0.8); }
    game.run(2);
    game.picture("workshop-meaning");
    for (auto& place : bench->findAllBelow<MeaningPlace>())
        if (place->Slot() == bench->find("ConstructedWord")->get<Draggable>()->preferredSlot)
            game.drag("ConstructedWord", place->object().name);
    game.run(1.5);
    EXPECT_TRUE(game.sees("Your new word!"));
    game.picture("workshop-won");
    auto mine = LearningManager::Get()->GetAllUnlockedSynonyms();
    EXPECT_NE(std::ranges::find(mine, word), mine.end()) << word;
    game.tap(Vector2{300, 900});               // closes the message about the new word, as any touch does
    game.run(2);
    ASSERT_TRUE(TheaterManager::Get()) << "a comic must play after the fifth word";
    game.picture("workshop-end");
    TheaterManager::Get()->SkipTheater();
    game.run(1);
    EXPECT_NE(Word(), word) << "the next word must be ready";
    EXPECT_GE(Pieces().size(), 2u);
}

TEST_F(Workshop, PiecesOfLaterWordsCanBePlacedInAnyOrder) {
    game.openWindow(1440, 1080);
    for (auto* word : {"Nab", "Snatch", "Seize"}) LearningManager::Get()->UnlockSynonym(word, "Grab");
    auto tray = bench->find("Builder/Tray/Pieces");
    for (int i = 0; i < 200 && tray->children().size() < 10; ++i) bench->get<WordCraftingGame>()->Show();
    EXPECT_GE(tray->children().size(), 10u) << "words with many pieces must appear, too";
    game.run(1);
    auto lies = [&](auto& piece) { return bool(bench->find("Builder/Tray/Pieces")->find(piece)); };
    auto words = LearningManager::GetAllSynonyms();
    std::erase_if(words, [&](auto& each) { return !std::ranges::all_of(WordCraftingDataHandler::GetParticles(each), lies); });
    // Chooses the longest word, because it can contain all pieces of a shorter one, as "astonishingly" does.
    auto word = *std::ranges::max_element(words, {}, [](auto& each) { return WordCraftingDataHandler::GetParticles(each).size(); });
    auto pieces = WordCraftingDataHandler::GetParticles(word);
    auto at = [](Vector2 place) { return std::to_string(place.x) + "," + std::to_string(place.y); };
    auto strip = PlaceOf(bench->find("Builder/Strip"));
    auto lay = [&](const std::string& piece, float aside) {
        game.drag(at(PlaceOf(bench->find("Builder/Tray/Pieces")->find(piece))), at(strip + Vector2{aside, 0}));
        game.run(0.8);
    };
    game.picture("workshop-free");
    // A piece that doesn't belong to the word goes back when it is touched.
    for (auto& piece : bench->find("Builder/Tray/Pieces")->children()) {
        if (std::ranges::find(pieces, piece->name) != pieces.end()) continue;
        game.tap(PlaceOf(piece));
        game.run(0.8);
        game.tap(PlaceOf(&bench->find("Builder/Strip/Row")->child(0)));
        game.run(0.8);
        break;
    }
    for (std::size_t i = 1; i < pieces.size(); ++i) lay(pieces[i], 300);
    game.picture("workshop-free-half");
    game.drag(at(PlaceOf(bench->find("Builder/Tray/Pieces")->find(pieces.front()))), at(strip + Vector2{-300, 0}));
    game.run(0.3);
    game.picture("workshop-free-built");
    game.run(1);
    EXPECT_TRUE(game.sees("Your new word!")) << word;
    auto mine = LearningManager::Get()->GetAllUnlockedSynonyms();
    EXPECT_NE(std::ranges::find(mine, word), mine.end()) << word;
}

// The help button must lead to a word, even if the player asks again and again, and has begun with pieces that don't belong together.
TEST_F(Workshop, HelpButtonLeadsFromWrongPiecesToAWord) {
    for (auto* word : {"Nab", "Snatch", "Seize"}) LearningManager::Get()->UnlockSynonym(word, "Grab");
    bench->get<WordCraftingGame>()->Show();
    game.run(1);
    auto tray = bench->find("Builder/Tray/Pieces");
    for (std::size_t i : {4, 2}) {
        game.tap(PlaceOf(&tray->child(i)));
        game.run(1);
    }
    for (int i = 0; i < 12 && !game.sees("Your new word!"); ++i) {
        game.tap("HintButton");
        game.run(1);
        EXPECT_TRUE(manager<Pointing>()->object().find("Hand")->isActive()) << "the hand must help at once";
        FollowHand();
        game.run(2);
    }
    EXPECT_TRUE(game.sees("Your new word!"));
}

TEST_F(Workshop, FollowingThePointingHandMakesFiveWordsAndThenLeadsBack) {
    auto hand = manager<Pointing>();
    auto follow = [&] {
        if (game.sees("Your new word!")) return game.tap(Vector2{300, 900});
        if (TheaterManager::Get()) return TheaterManager::Get()->SkipTheater();
        FollowHand();
    };
    auto isLedBack = [&] { return hand->gesture == Gesture::Tap && hand->target->name == "BackButton"; };
    for (int i = 0; i < 80 && !isLedBack(); ++i) {
        follow();
        game.run(2);
    }
    EXPECT_TRUE(isLedBack());
    EXPECT_EQ(LearningManager::Get()->UnlockedWordsAtCurrentLevel().size(), 5u);
}

TEST_F(Workshop, PiecesOnATrayNeverSpellARudeWord) {
    WordCraftingDataHandler handler;
    handler.UpdateWordData();
    const std::set<std::string> rude{"arse", "semen", "poof", "hooker", "raping", "rapes", "raped"};
    int trays = 0;
    for (int i = 0; i < 3000; ++i) {
        std::vector<std::string> pieces;
        for (auto& word : handler.GetPossibleWords()) pieces.insert(pieces.end(), word.Pieces.begin(), word.Pieces.end());
        trays += !pieces.empty();
        for (auto& a : pieces) for (auto& b : pieces) EXPECT_FALSE(rude.contains(LowerFirstLetter(a + b))) << a << b;
    }
    EXPECT_GT(trays, 2900);
}

// The player may leave in the middle of a word, for the street or another page.
TEST_F(Workshop, PlacedPiecesAreKeptWhenThePlayerLeaves) {
    auto word = Word();
    auto first = Gaps().front()->name;
    for (auto& piece : Pieces()) if (piece->name == first) game.tap(PlaceOf(piece));
    game.run(1);
    bench->get<WordCraftingGame>()->Show();
    game.run(1.5);
    EXPECT_EQ(Word(), word);
    EXPECT_TRUE(Gaps().front()->find("Filled")->isSwitchedOn());
    EXPECT_FALSE(Gaps().back()->find("Filled")->isSwitchedOn());
}

TEST_F(Workshop, TurningTheWheelToTheRightShowsTheMissingLetters) {
    auto middle = PlaceOf(bench->find("Wheel"));
    auto rim = [&](float turned) { return At(middle + Vector2{std::cos(turned), std::sin(turned)} * 395); };
    auto turn = [&](float way) {
        game.hold(rim(1.2f));
        for (float turned = 0; turned < 5.2f; turned += 0.4f) game.dragTo(rim(1.2f + way * std::min(turned, 1.6f)));
        game.letGo();
    };
    for (int i = 0; i < 6; ++i) turn(1);
    EXPECT_FALSE(Gaps().front()->find("Letters")->isSwitchedOn()) << "turning the wheel to the left must have no effect";
    game.picture("workshop-turned");
    for (int i = 0; i < 6; ++i) turn(-1);
    EXPECT_TRUE(Gaps().front()->find("Letters")->isSwitchedOn());
}

// If the player left before the second comic, it plays at the next visit.
TEST_F(Workshop, ComicsPlayBeforeTheFirstWordAndAfterTheFifth) {
    for (int made : {0, 5}) {
        preferences().set("WorkshopWords", made);
        bench->get<WordCraftingGame>()->Show();
        game.run(2);
        ASSERT_TRUE(TheaterManager::Get()) << made;
        game.picture("workshop-story-" + std::to_string(made));
        for (int i = 0; i < 8 && !bench->isActive(); ++i) {
            game.tap(Vector2{960, 540});
            game.run(1.5);
        }
        EXPECT_TRUE(bench->isActive());
        EXPECT_GE(Pieces().size(), 2u);
        bench->get<WordCraftingGame>()->Show();
        game.run(2);
        EXPECT_TRUE(bench->isActive()) << "each comic must play only once";
    }
}

// All pieces must fit even on the narrowest screen, and for words with five pieces.
TEST_F(Workshop, HasRoomForAllPiecesOfAWord) {
    game.openWindow(1440, 1080);
    std::set<std::size_t> counts;
    for (int round = 0; round < 60; ++round) {
        bench->get<WordCraftingGame>()->Show();
        game.frames(24, 0.05f);
        auto pieces = Pieces();
        if (counts.insert(pieces.size()).second) game.picture("workshop-" + std::to_string(pieces.size()));
        for (auto& piece : pieces) {
            auto at = PlaceOf(piece);
            auto half = piece->transform.size() * 0.5f;
            EXPECT_TRUE(at.x - half.x > 0 && at.x + half.x < 1440 && at.y > half.y) << Word() << ": " << piece->name;
            for (auto& other : pieces) {
                auto away = PlaceOf(other) - at;
                bool isBeside = std::abs(away.x) > (half.x + other->transform.size().x / 2) - 12 || std::abs(away.y) > half.y * 2 - 12;
                EXPECT_TRUE(other == piece || isBeside) << Word() << ": " << piece->name << " covers " << other->name;
            }
        }
    }
    EXPECT_GE(counts.size(), 3u);
}

}
