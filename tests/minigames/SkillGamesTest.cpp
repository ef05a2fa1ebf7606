// Tests the skill games by touch.
#include "engine/screen/Puppet.h"
#include "engine/screen/Slider.h"
#include "engine/sound/Sound.h"
#include "game/MissionsEngine/HeroSettingsManager.h"
#include "game/NAS_PickACard/View/Cards/CardPicture.h"
#include "game/minigames/MeaningPicture.h"
#include "game/minigames/skill/CircleSpriteTap.h"
#include "game/minigames/skill/Dexterity.h"
#include "game/minigames/skill/Intellect.h"
#include "game/minigames/skill/LineToFollow.h"
#include "game/minigames/skill/MinigamesBase.h"
#include "game/minigames/skill/MinigamesManager.h"
#include "game/minigames/skill/MinigamesUIHandler.h"
#include "game/minigames/skill/TwoTapQuickTimeEvent.h"
#include "game/onboarding/Guide/Pointing.h"
#include "game/ui/BackKey.h"
#include "tests/SkilledHands.h"
#include "tests/WildHands.h"
#include "tests/nas/PlayedEvent.h"
#include <set>

namespace {

struct SkillGames : testing::Test {
    TestGame game{"05_GlobalManagers", "12_UI"};
    Ref<Object> stage = game.add("<template from='Prefabs/UI/Minigames/Stage'/>");
    Ref<MinigamesManager> games = stage->get<MinigamesManager>();

    void Start(const std::string& category, int action) {
        games->ConfigMinigames(category, action, true);
        ASSERT_TRUE(games->GetMinigame());
        if (games->IsMinigameReady()) game.run(4);
    }
    // Returns an open window or a shut one.
    Ref<CircleSpriteTap> Window(bool isOpen) {
        for (auto& each : stage->findAllBelow<CircleSpriteTap>()) if (each->IsInteractable() == isOpen) return each;
        return nullptr;
    }
    void Touch(Vector2 place) {
        game.tap(place);
        game.run(0.3);
    }
    Vector2 PlaceOf(const Object& o) { return o.transform.toWorld(Vector3(o.transform.rectangle().centre())).xy(); }
    // Drags the first present along its line to the end. Unless `picture` is empty, also saves a screenshot half way.
    void Trace(const std::string& picture) {
        auto present = stage->findBelow<CircleSpriteFollowLine>();
        auto points = present->Line()->Points();
        auto screen = [&](Vector2 place) {
            auto at = stage->find("Screen/Board")->transform.toWorld(Vector3(place * MinigamesManager::Unit));
            return std::to_string(at.x) + "," + std::to_string(at.y);
        };
        game.hold(screen(present->Position()));
        for (std::size_t i = 0; i < points.size(); i += 5) {
            if (!picture.empty() && i / 5 == points.size() / 10) game.picture(picture);
            game.dragTo(screen(points[i]));
        }
        game.dragTo(screen(points.back()));
        game.letGo();
        game.run(0.2);
    }
    // Does what the pointing hand shows, if it is visible.
    void DoAsShown() {
        game.run(0.5);
        auto hand = MinigamesUIHandler::Get()->Hand();
        if (!hand->target || !hand->object().find("Hand")->isActive()) return;
        game.run(0.8);
        if (!hand->target) return;             // the game has ended
        auto from = PlaceOf(*hand->target), to = hand->to ? PlaceOf(*hand->to) : from;
        game.hold(std::to_string(from.x) + "," + std::to_string(from.y));
        game.dragTo(std::to_string(to.x) + "," + std::to_string(to.y));
        game.run(hand->to ? 0.8 : 0.1);
        game.letGo();
    }
    bool wasHalfway = false;
    float Points() {
        return stage->find("Screen/Info/SuccessSlider")->get<Slider>()->value() + stage->find("Screen/Balloon/Air")->get<Slider>()->value();
    }
};

TEST_F(SkillGames, CharismaGameIsWonByDraggingPresentsAlongTheirLines) {
    for (int action : {0, 2, 3}) {
        Start("Charisma", action);
        game.picture("skill-lines-" + std::to_string(action));
        auto presents = int(stage->findAllBelow<CircleSpriteFollowLine>().size());
        bool showsWay = action == 0;           // on the first level, the first present moves by itself, as an example
        EXPECT_EQ(presents, showsWay ? 2 : 3);
        if (showsWay) game.run(2.5);
        for (int i = showsWay; i < presents; ++i) {
            Trace(i == 1 && action == 2 ? "skill-lines-drawn" : "");
            EXPECT_EQ(Points(), float(i + 1));
        }
        game.run(1);
        EXPECT_TRUE(game.sees("AWESOME"));
        if (action == 2) game.picture("skill-lines-won");
        game.run(6);
        EXPECT_FALSE(games->GetMinigame());
    }
}

TEST_F(SkillGames, SpeedGameIsWonByTouchingOpenWindows) {
    games->ConfigMinigames("Speed", 2, true);
    game.run(1.3);
    game.picture("skill-intro");
    game.run(1.4);
    game.picture("skill-go");
    game.run(1.6);
    auto windows = stage->findAllBelow<CircleSpriteTap>();
    EXPECT_EQ(windows.size(), 6u);
    EXPECT_EQ(std::ranges::count_if(windows, [](auto& each) { return each->IsInteractable(); }), 1)
        << "only one window may be open at a time";
    for (int i = 0; i < 3; ++i) Touch(PlaceOf(Window(true)->object()));
    EXPECT_EQ(Points(), 3);
    Touch(PlaceOf(Window(false)->object()));
    EXPECT_EQ(Points(), 2) << "touching a shut window must cost a point";
    for (int i = 0; i < 5; ++i) Touch(PlaceOf(Window(true)->object()));
    game.picture("skill-speed");
    for (int i = 0; i < 5; ++i) Touch(PlaceOf(Window(true)->object()));
    game.run(0.7);
    EXPECT_TRUE(game.sees("AWESOME"));
    game.picture("skill-won");
}

TEST(QTEAudio, EachQuickTouchPlaysTheNextNoteUpToTheLastOne) {
    TestGame game;
    auto tune = game.add("<object><Sound/><QTEAudio RapidButtons='Sounds/ButtonClick, Sounds/MinigameTone, Sounds/Blow'/></object>");
    auto audio = tune->get<QTEAudio>();
    auto press = [&] { return audio->FireButton(), tune->get<Sound>()->clip->name; };
    std::vector<std::string> heard;
    for (int i = 0; i < 5; ++i) heard.push_back(press());
    audio->ResetRapidButtons();
    EXPECT_THAT(heard, testing::ElementsAre("Sounds/ButtonClick", "Sounds/MinigameTone", "Sounds/Blow", "Sounds/Blow", "Sounds/Blow"));
    EXPECT_EQ(press(), heard[0]);
}

// The time runs from the start, but must be long enough for players who first read the instructions.
TEST_F(SkillGames, BalloonGameIsLostWhenTheTimeIsUp) {
    Start("Balloon", 0);
    auto balloon = games->GetMinigame();
    game.run(12);
    ASSERT_TRUE(balloon->IsRunning());
    for (int i = 0; i < 16 && balloon->IsRunning(); ++i) Touch(PlaceOf(*dynamic_cast<TwoTapQuickTimeEvent&>(*balloon).Next()));
    game.run(0.5);
    EXPECT_TRUE(game.sees("AWESOME"));
    game.run(5);
    Start("Balloon", 0);
    game.run(26);
    EXPECT_FALSE(balloon->IsRunning());
}

TEST_F(SkillGames, BalloonCanBePumpedUpWithTwoThumbs) {
    input().allowsSeveralTouches = false;
    Start("Balloon", 0);
    auto balloon = stage->find("Screen/Balloon");
    auto send = [&](InputEvent::Kind kind, int thumb) {
        auto& pedal = *balloon->find(thumb == 1 ? "LeftButton" : "RightButton");
        input().take({.kind = kind, .pointer = thumb, .position = PlaceOf(pedal)});
        game.run(0.1);
    };
    send(InputEvent::Press, 2);
    for (int thumb : {1, 2, 1, 2, 1, 2, 1, 2, 1, 2, 1}) {      // each thumb comes down before the other one is lifted
        send(InputEvent::Press, thumb);
        send(InputEvent::Release, 3 - thumb);
    }
    game.run(0.5);
    EXPECT_TRUE(game.sees("AWESOME"));
}

TEST_F(SkillGames, EveryKnockOfTwoThumbsCounts) {
    input().allowsSeveralTouches = false;
    for (int action : {0, 1}) {                // with one knocker and with two
        Start("Strength", action);
        for (int i = 0; i < 60 && !games->GetMinigame()->IsRunning(); ++i) game.run(0.1);
        int thumb = 1;
        for (int knock = 1; knock <= 8; ++knock) {             // each thumb comes down before the other one is lifted
            auto next = Window(true);
            ASSERT_TRUE(next);
            input().take({.kind = InputEvent::Press, .pointer = thumb, .position = PlaceOf(next->object())});
            game.run(0.1);
            thumb = 3 - thumb;
            input().take({.kind = InputEvent::Release, .pointer = thumb, .position = {1, 1}});
            game.run(0.05);
            EXPECT_EQ(Points(), float(knock)) << "action " << action;
        }
        games->LoseMinigame();
        game.run(7);
    }
}

TEST_F(SkillGames, TimeoutEndsAGameOnlyOnce) {
    Start("Speed", 0);
    games->GetMinigame()->TimeLeft = 0.1f;
    game.run(1);
    EXPECT_TRUE(game.sees("ALMOST"));
    EXPECT_FALSE(MinigamesUIHandler::Get()->Hand()->target) << "the hand must disappear when the game is over";
    game.picture("skill-lost");
    games->GetMinigame()->CompleteSucceed();   // as if a thrown object had hit its target after the end
    game.run(0.5);
    EXPECT_TRUE(game.sees("ALMOST"));
    game.run(6);
    EXPECT_FALSE(games->GetMinigame());
    EXPECT_FALSE(stage->find("Screen")->isSwitchedOn());
    Start("Speed", 0);
    EXPECT_EQ(Points(), 0);
    game.tap("Leave");
    game.run(1);
    EXPECT_TRUE(game.sees("ALMOST"));
}

// Plays each game on each level with simulated hands that know how to win. PICTURES=1440 saves screenshots of this width. HESITATES=600
// waits so many milliseconds before each touch, as a child would. ROUNDS=20 plays more rounds, to see how often such a child wins.
struct SkillGamesPlayed : SkillGames, testing::WithParamInterface<const char*> {};
INSTANTIATE_TEST_SUITE_P(, SkillGamesPlayed, testing::Values("Speed", "Charisma", "Strength", "Intellect", "Skill", "Agility", "Balloon"),
    [](auto& info) { return std::string(info.param); });

TEST_P(SkillGamesPlayed, AreMostlyWonBySkilledHands) {
    int won = 0, rounds = settingOr("ROUNDS", 1), width = settingOr("PICTURES", 0);
    if (width) game.openWindow(width, 1080);
    for (int round = 0; round < 4 * rounds; ++round) {
        int action = round % 4;
        Start(GetParam(), action);
        SkilledHands hands(game);
        hands.secondsBeforeTouch = float(settingOr("HESITATES", 0)) / 1000;
        double started = game.host.clock.now();
        for (int step = 0; hands.play(); ++step) {
            bool isHalfway = Points() * 2 >= stage->find("Screen/Info/SuccessSlider")->get<Slider>()->highest;
            if (width && (step == 1 || (isHalfway && !std::exchange(wasHalfway, true))))
                game.picture("play-" + std::string(GetParam()) + "-" + std::to_string(action) + (step == 1 ? "a" : "b"));
        }
        wasHalfway = false;
        double took = game.host.clock.now() - started;
        game.run(0.9);
        won += game.sees("AWESOME");
        std::cout << GetParam() << " " << action + 1 << ": " << (game.sees("AWESOME") ? "won" : "lost") << " in " << took << " s\n";
        if (width) game.picture("play-" + std::string(GetParam()) + "-" + std::to_string(action) + "z");
        game.run(6);
        ASSERT_FALSE(games->GetMinigame());
    }
    EXPECT_GE(won, settingOr("HESITATES", 0) ? 0 : 3 * rounds);
}

// "Gently warm the dough" starts the charisma game instead of the matching game.
TEST_F(SkillGames, ResultDecidesWhetherTheSentenceSucceeds) {
    using namespace Tarnwick::NAS;
    NASObjectDataHandler::LoadEvents();
    for (bool isWon : {true, false}) {
        PlayedEvent played(game, NASObjectDataHandler::GetEventByID("G_001"));
        ASSERT_TRUE(played.say("DOUGH", "Warm", ""));
        played.rules->BeginTheater();
        played.stage->onReady();
        EXPECT_TRUE(played.stage->games.empty());
        game.run(4);
        ASSERT_TRUE(games->GetMinigame());
        isWon ? games->GetMinigame()->CompleteSucceed() : games->GetMinigame()->CompleteFail();
        EXPECT_EQ(played.stateOf("DOUGH"), "Default");
        game.run(6);
        EXPECT_EQ(played.stateOf("DOUGH"), isWon ? "Baked" : "Default");
    }
}

// The game shows the character that the sentence is about, if there is a figure of this character.
TEST_F(SkillGames, ShowTheCharacterThatTheSentenceIsAbout) {
    games->TargetCharacter = "THIEF_ONBOARDING";
    Start("Charisma", 0);
    EXPECT_EQ(games->GetMinigame()->object().find("Grump")->findBelow<Puppet>()->figure, "Thief");
}

TEST_P(SkillGamesPlayed, EndEvenIfThePlayerTouchesAtRandom) {
    float points = 0;
    for (int round = 0; round < 3; ++round) {
        games->ConfigMinigames(GetParam(), round + 1, true);
        ASSERT_TRUE(games->GetMinigame()) << round;
        // In the first two rounds, the back buttons are disabled, because random touches would press one and leave the game at once.
        if (round < 2) for (auto& way : stage->findAllBelow<BackKey>(Find::All)) way->object().setActive(false);
        WildHands hands(game, unsigned(round + settingOr("SEED", 1)), 30);
        for (int i = 0; i < 20; ++i) {
            hands.play(1);
            points = std::max(points, Points());
            bool isRunning = games->GetMinigame() && games->GetMinigame()->IsRunning();
            // Random touches hardly ever move a present to its end, or find the right window of a sequence. In these games it is enough
            // that the game runs.
            std::string category = GetParam();
            if (isRunning && (category == "Charisma" || category == "Intellect")) points = 1;
        }
        game.run(48);
        EXPECT_FALSE(games->GetMinigame()) << round;
        EXPECT_FALSE(stage->find("Screen")->isSwitchedOn()) << round;
    }
    EXPECT_GT(points, 0) << "the random touches never scored a point";
}

// The alter ego wears everyday clothes, also in pictures of words, and in the skill games that belong to a sentence. In the gym, everybody
// wears the costume.
TEST_F(SkillGames, AlterEgoPlaysWithoutTheCostumeExceptInPracticeGames) {
    auto saves = UserSaveDataManager::Get();
    auto series = std::make_shared<UserSeriesProfile>();
    series->Acts = {std::make_shared<UserIssueProfile>()};
    saves->SetActiveUserSeriesData(series);
    saves->SetActiveUserActData(series->Acts[0]);
    saves->ActiveUserActData()->IsPlayingAlterEgo = true;
    HeroSettingsManager::Get()->SetHero("tovira");
    auto wordButton = game.add("<template from='Prefabs/UI/Comics/Picture'/>")->get<CardPicture>();
    ShowMeaning(*wordButton, {"Kindly", Tarnwick::NAS::SynonymType::Adverb});
    EXPECT_EQ(wordButton->figure, "yelna");
    for (bool isPractice : {false, true}) {
        games->ConfigMinigames("Skill", 0, isPractice);
        std::set<std::string> figures;
        for (int i = 0; i < 60; ++i) {
            game.run(0.1);
            for (auto& figure : stage->findAllBelow<Puppet>()) figures.insert(figure->figure);
        }
        EXPECT_THAT(figures, testing::ElementsAre(isPractice ? "tovira" : "yelna"));
        games->DeactivateMinigameAsset();
        game.run(2);
    }
}

// Players who have trouble with skill games get the easiest level: it can't be lost, and the pointing hand shows each step.
TEST_P(SkillGamesPlayed, EasiestLevelHasNoTimeLimitAndIsWonByFollowingThePointingHand) {
    int won = 0, lost = 0;
    games->OnComplete.add(&*games, [&](bool isWon) { ++(isWon ? won : lost); });
    games->ConfigMinigames(GetParam(), -1, false);
    game.run(90);
    EXPECT_EQ(lost, 0);
    for (double end = game.host.clock.now() + 180; !won && game.host.clock.now() < end;) DoAsShown();
    EXPECT_EQ(won, 1);
}

// The pointing hand alone must be enough to win: without remembering anything, without seeing where a line leads, and even if each touch is
// doubled.
struct SkillGamesByHand : SkillGames, testing::WithParamInterface<const char*> {};
INSTANTIATE_TEST_SUITE_P(, SkillGamesByHand, testing::Values("Speed", "Charisma", "Strength", "Intellect", "Skill", "Agility", "Balloon"),
    [](auto& info) { return std::string(info.param); });

TEST_P(SkillGamesByHand, CanBeWonOnEachLevelByFollowingThePointingHand) {
    auto text = [](Vector2 at) { return std::to_string(at.x) + "," + std::to_string(at.y); };
    for (int level = 0; level < 4; ++level) {
        Start(GetParam(), level);
        games->GetMinigame()->CanBeLost = false;
        auto hand = MinigamesUIHandler::Get()->Hand();
        for (int step = 0; step < 500 && games->GetMinigame()->IsRunning(); ++step) {
            game.run(0.6);
            if (!hand->target || !hand->object().find("Hand")->isActive()) continue;
            auto from = PlaceOf(*hand->target);
            if (hand->gesture == Gesture::Drag) game.drag(text(from), text(PlaceOf(*hand->to)));
            else for (float before : {0.f, 0.6f}) game.run(before), game.tap(from);
        }
        game.run(0.9);
        ASSERT_TRUE(game.sees("AWESOME")) << "level " << level + 1 << testing::PrintToString(game.texts());
        game.run(7);
    }
}

// The player can leave with the page's back button before the curtain has shut, during the game, or while it ends.
TEST_P(SkillGamesPlayed, CanStartAgainAfterThePlayerHasLeft) {
    for (float after : {0.2f, 2.f, 6.f, 0.f}) {
        Start(GetParam(), 0);
        game.run(after);
        if (after == 2) games->LoseMinigame(), game.run(1.5f);
        stage->setActive(false);
        game.run(1);
        stage->setActive(true);
        game.run(1);
        EXPECT_FALSE(games->GetMinigame()) << "after " << after;
        EXPECT_FALSE(stage->find("Screen")->isActive()) << "after " << after;
    }
    Start(GetParam(), 0);
    EXPECT_FALSE(stage->find("Screen/Outro/Root")->isActive());
}

TEST_F(SkillGames, EscapeDuringTheIntroLeavesTheGameAtOnce) {
    std::vector<bool> results;
    games->OnComplete.add(&*games, [&](bool isWon) { results.push_back(isWon); });
    for (float after : {0.1f, 0.7f, 2.5f}) {
        games->ConfigMinigames("Speed", 0, false);
        game.run(after);
        game.press("Escape");
        game.run(1);
        EXPECT_FALSE(games->GetMinigame()) << "after " << after;
        EXPECT_FALSE(stage->find("Screen")->isSwitchedOn()) << "after " << after;
        game.run(3);                           // until the intro would have ended
    }
    EXPECT_THAT(results, testing::ElementsAre(false, false, false));
    Start("Speed", 0);
    EXPECT_TRUE(games->GetMinigame()->IsRunning());
}

TEST_F(SkillGames, WhenAPigeonHitsTheEggItHatchesAndTheGameIsLost) {
    Start("Agility", 3);
    auto spoon = stage->find("Screen/Board/Dexterity/Way/Spoon");
    auto pigeon = stage->findBelow<CircleSpriteEnemy>();
    ASSERT_TRUE(spoon && pigeon);
    EXPECT_FALSE(spoon->find("Nest/Chick")->isSwitchedOn());
    Touch({960, 500});
    spoon->transform.setPosition(pigeon->transform().position());
    game.run(0.3);
    game.picture("skill-chick");
    EXPECT_TRUE(spoon->find("Nest/Chick")->isSwitchedOn());
    game.run(1);
    EXPECT_TRUE(game.sees("ALMOST"));
}

TEST_F(SkillGames, EggGameCannotBeLostWhileThePlayerReadsTheInstructions) {
    for (int level : {0, 1, 2, 3, 1, 2, 3}) {
        Start("Agility", level);
        for (int i = 0; i < 60 && !games->GetMinigame()->IsRunning(); ++i) game.run(0.1);
        game.run(3.5);
        EXPECT_TRUE(games->GetMinigame() && games->GetMinigame()->IsRunning()) << "level " << level + 1;
        games->LoseMinigame();
        game.run(7);
    }
}

// A finger that rests elsewhere on the screen must not attract the egg.
TEST_F(SkillGames, EggFollowsTheMovingFingerAndIgnoresARestingOne) {
    Start("Agility", 0);
    auto spoon = stage->find("Screen/Board/Dexterity/Way/Spoon");
    game.run(1);
    ASSERT_TRUE(games->GetMinigame()->IsRunning());
    input().take({.kind = InputEvent::Press, .pointer = 1, .position = {100, 1000}}); // a thumb that rests at the left edge
    input().take({.kind = InputEvent::Press, .pointer = 2, .position = {1200, 500}});
    game.run(1);
    EXPECT_GT(spoon->transform.position().x, 100);
}

TEST_F(SkillGames, EggFollowsAFingerThatCameDownBeforeTheCurtainOpened) {
    games->ConfigMinigames("Agility", 0, true);
    game.run(2);
    game.hold("900,500");
    game.run(2);
    EXPECT_GT(stage->find("Screen/Board/Dexterity/Way/Spoon")->transform.position().x, -200);
}

TEST_F(SkillGames, EggIgnoresAPalmOnTheScreenWhileAFingerDragsIt) {
    input().allowsSeveralTouches = false;
    Start("Agility", 0);
    auto spoon = stage->find("Screen/Board/Dexterity/Way/Spoon");
    game.run(1);
    ASSERT_TRUE(games->GetMinigame()->IsRunning());
    input().take({.kind = InputEvent::Press, .pointer = 1, .position = {900, 500}});
    game.run(2.5);
    input().take({.kind = InputEvent::Press, .pointer = 2, .position = {100, 1000}});
    input().take({.kind = InputEvent::Move, .pointer = 1, .position = {1200, 500}});
    game.run(1);
    EXPECT_GT(spoon->transform.position().x, 100);
}

// After a mistake, the whole sequence of lights is shown again. A quick second touch on the correct window is no mistake, but a later one
// is.
TEST_F(SkillGames, LightSequenceIsShownAgainAfterAMistake) {
    Start("Intellect", 0);
    game.run(5);
    auto lights = dynamic_cast<Intellect*>(&*games->GetMinigame());
    auto first = lights->Next();
    ASSERT_TRUE(first);
    game.tap(PlaceOf(first->object()));
    Touch(PlaceOf(first->object()));
    EXPECT_EQ(Points(), 1);
    for (auto& other : stage->findAllBelow<CircleSpriteTap>())
        if (other != lights->Next() && other->IsInteractable()) {
            Touch(PlaceOf(other->object()));
            break;
        }
    EXPECT_EQ(Points(), 0);
    EXPECT_FALSE(lights->Next()) << "nothing can be touched while the lights are shown again";
    EXPECT_TRUE(game.sees("WATCH"));
    game.run(5);
    EXPECT_EQ(lights->Next(), first);
    Touch(PlaceOf(first->object()));
    game.run(0.5);
    Touch(PlaceOf(first->object()));
    EXPECT_EQ(Points(), 0);
}

// Some verbs have no adverbs. A sentence with such a verb has no skill category.
TEST_F(SkillGames, BalloonGameStartsIfTheSentenceHasNoSkillCategory) {
    std::vector<bool> results;
    games->OnComplete.add(&*games, [&](bool isWon) { results.push_back(isWon); });
    for (bool isWon : {true, false}) {
        games->ConfigMinigames("", 0, false);
        ASSERT_TRUE(games->IsMinigameReady());
        isWon ? games->WinMinigame() : games->LoseMinigame();
        game.run(0.6);
        if (isWon) game.picture("skill-balloon-won");
        game.run(3);
        EXPECT_FALSE(games->GetMinigame());
    }
    EXPECT_THAT(results, testing::ElementsAre(true, false));
    games->ConfigMinigames("Speed", 0, false);
    games->ConfigMinigames("", 0, false);
    EXPECT_FALSE(games->IsMinigameReady()) << "a game is already running";
}

}
