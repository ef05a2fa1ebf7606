// The games of skill, played by touch.
#include "engine/screen/Puppet.h"
#include "engine/screen/Slider.h"
#include "engine/sound/Sound.h"
#include "game/minigames/skill/CircleSpriteEnemy.h"
#include "game/minigames/skill/CircleSpriteFollowLine.h"
#include "game/minigames/skill/CircleSpriteTap.h"
#include "game/minigames/skill/Intellect.h"
#include "game/minigames/skill/LineToFollow.h"
#include "game/minigames/skill/MinigamesBase.h"
#include "game/minigames/skill/MinigamesManager.h"
#include "game/minigames/skill/MinigamesUIHandler.h"
#include "game/minigames/skill/QTEAudio.h"
#include "game/minigames/skill/TwoTapQuickTimeEvent.h"
#include "game/onboarding/Guide/Pointing.h"
#include "game/ui/BackKey.h"
#include "tests/SkilledHands.h"
#include "tests/WildHands.h"
#include "tests/nas/PlayedEvent.h"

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
    // A window that is open, or one that isn't.
    Ref<CircleSpriteTap> Window(bool isOpen) {
        for (auto& each : stage->findAllBelow<CircleSpriteTap>()) if (each->IsInteractable() == isOpen) return each;
        return nullptr;
    }
    void Touch(Vector2 place) {
        game.tap(place);
        game.run(0.3);
    }
    Vector2 PlaceOf(const Object& o) { return o.transform.toWorld(Vector3(o.transform.rectangle().centre())).xy(); }
    // Draws the first present that is still on its way to the end of its line, and takes a picture half way.
    void Trace(const std::string& picture) {
        auto present = stage->findBelow<CircleSpriteFollowLine>();
        auto points = stage->findBelow<LineToFollow>()->Points();
        auto screen = [&](Vector2 place) {
            auto at = stage->find("Screen/Board")->transform.toWorld(Vector3(place * MinigamesManager::Unit));
            return std::to_string(at.x) + "," + std::to_string(at.y);
        };
        game.hold(screen(present->Position()));
        for (std::size_t i = 0; i < points.size(); i += 5) {
            if (!picture.empty() && i / 5 == points.size() / 10) game.picture(picture);
            game.holdAt(screen(points[i]));
        }
        game.holdAt(screen(points.back()));
        game.letGo();
        game.run(0.2);
    }
    // What the hand does, as soon as it is there.
    void DoAsShown(const std::string& picture = "") {
        game.run(0.5);
        auto hand = MinigamesUIHandler::Get()->Hand();
        if (!hand->target || !hand->object().find("Hand")->isActive()) return;
        game.run(0.8);
        if (!hand->target) return;             // it is over
        if (!picture.empty()) game.picture(picture);
        auto from = PlaceOf(*hand->target), to = hand->to ? PlaceOf(*hand->to) : from;
        game.hold(std::to_string(from.x) + "," + std::to_string(from.y));
        game.holdAt(std::to_string(to.x) + "," + std::to_string(to.y));
        game.run(hand->to ? 0.8 : 0.1);
        game.letGo();
    }
    bool wasHalfway = false;
    float Points() {
        return stage->find("Screen/Info/SuccessSlider")->get<Slider>()->value() + stage->find("Screen/Balloon/Air")->get<Slider>()->value();
    }
};

TEST_F(SkillGames, PresentsFollowTheirLineAndCheerSomebodyUp) {
    for (int action : {0, 2, 3}) {
        Start("Charisma", action);
        game.picture("skill-lines-" + std::to_string(action));
        EXPECT_EQ(stage->findAllBelow<CircleSpriteFollowLine>().size(), 3u);
        bool showsWay = action == 0;           // the first present goes by itself
        if (showsWay) game.run(2.5);
        for (int i = showsWay; i < 3; ++i) {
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

TEST_F(SkillGames, WhoLooksOutIsWavedAt) {
    games->ConfigMinigames("Speed", 2, true);
    game.run(1.3);
    game.picture("skill-intro");
    game.run(1.4);
    game.picture("skill-go");
    game.run(1.6);
    auto windows = stage->findAllBelow<CircleSpriteTap>();
    EXPECT_EQ(windows.size(), 6u);
    EXPECT_EQ(std::ranges::count_if(windows, [](auto& each) { return each->IsInteractable(); }), 1) << "nobody looks out of the others";
    for (int i = 0; i < 3; ++i) Touch(PlaceOf(Window(true)->object()));
    EXPECT_EQ(Points(), 3);
    Touch(PlaceOf(Window(false)->object()));
    EXPECT_EQ(Points(), 2) << "who knocks at shut windows loses a point";
    for (int i = 0; i < 5; ++i) Touch(PlaceOf(Window(true)->object()));
    game.picture("skill-speed");
    for (int i = 0; i < 5; ++i) Touch(PlaceOf(Window(true)->object()));
    game.run(0.7);
    EXPECT_TRUE(game.sees("AWESOME"));
    game.picture("skill-won");
}

TEST(QuickFingers, PlayATuneUpToItsLastNote) {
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

// Its time runs from the start on, and is long enough for who reads first.
TEST_F(SkillGames, TheBalloonIsLostWhenTimeIsUp) {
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

TEST_F(SkillGames, TwoThumbsPumpTheBalloonUpToo) {
    input().allowsSeveralTouches = false;
    Start("Balloon", 0);
    auto balloon = stage->find("Screen/Balloon");
    auto send = [&](InputEvent::Kind kind, int thumb) {
        auto& pedal = *balloon->find(thumb == 1 ? "LeftButton" : "RightButton");
        input().take({.kind = kind, .pointer = thumb, .position = PlaceOf(pedal)});
        game.run(0.1);
    };
    send(InputEvent::Press, 2);
    for (int thumb : {1, 2, 1, 2, 1, 2, 1, 2, 1, 2, 1}) {      // each is there before the other one has gone
        send(InputEvent::Press, thumb);
        send(InputEvent::Release, 3 - thumb);
    }
    game.run(0.5);
    EXPECT_TRUE(game.sees("AWESOME"));
}

TEST_F(SkillGames, EndOnceAndOnlyOnceWhenTimeIsUp) {
    Start("Speed", 0);
    games->GetMinigame()->TimeLeft = 0.1f;
    game.run(1);
    EXPECT_TRUE(game.sees("ALMOST"));
    EXPECT_FALSE(MinigamesUIHandler::Get()->Hand()->target) << "there is nothing left to touch";
    game.picture("skill-lost");
    games->GetMinigame()->CompleteSucceed();   // something still flew, and hit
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

// Each game on each level, by hands that know it. PICTURES=1440 takes some on the way, so wide; with HESITATES=600 they are a child's;
// and ROUNDS=20 tells how often such a child wins.
struct SkillGamesPlayed : SkillGames, testing::WithParamInterface<const char*> {};
INSTANTIATE_TEST_SUITE_P(, SkillGamesPlayed, testing::Values("Speed", "Charisma", "Strength", "Intellect", "Skill", "Agility", "Balloon"),
    [](auto& info) { return std::string(info.param); });

TEST_P(SkillGamesPlayed, AreWonByWhoeverKnowsThem) {
    int won = 0, rounds = settingOr("ROUNDS", 1), width = settingOr("PICTURES", 0);
    if (width) game.openWindow(width, 1080);
    for (int round = 0; round < 4 * rounds; ++round) {
        int action = round % 4;
        Start(GetParam(), action);
        SkilledHands hands(game);
        hands.hesitates = float(settingOr("HESITATES", 0)) / 1000;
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

// "Gently warm the dough" takes charm, and no matching of words. Who wins it has a coin besides.
TEST_F(SkillGames, ComeWithSentencesThatTakeSkill) {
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
        game.run(1);
        EXPECT_EQ(stage->find("Screen/Outro/Root/Coin")->isActive(), isWon);
        if (isWon) game.picture("skill-coin");
        game.run(5);
        EXPECT_EQ(played.stateOf("DOUGH"), isWon ? "Baked" : "Default");
    }
}

// Whom the sentence is about stands there, if they are of the cast.
TEST_F(SkillGames, ArePlayedForWhomTheSentenceIsAbout) {
    games->Whom = "THIEF_ONBOARDING";
    Start("Charisma", 0);
    EXPECT_EQ(games->GetMinigame()->object().find("Grump")->findBelow<Puppet>()->figure, "Thief");
}

TEST_P(SkillGamesPlayed, LetGoOfWhoeverTouchesAnything) {
    float points = 0;
    for (int round = 0; round < 3; ++round) {
        games->ConfigMinigames(GetParam(), round + 1, true);
        ASSERT_TRUE(games->GetMinigame()) << round;
        // Or they are out at once
        if (round < 2) for (auto& way : stage->findAllBelow<BackKey>(Find::All)) way->object().setActive(false);
        WildHands hands(game, unsigned(round + settingOr("SEED", 1)), 30);
        for (int i = 0; i < 20; ++i) {
            hands.play(1);
            points = std::max(points, Points());
            bool isRunning = games->GetMinigame() && games->GetMinigame()->IsRunning();
            // Few take a present to its end by chance
            if (isRunning && GetParam() == std::string("Charisma")) points = 1;
        }
        game.run(48);
        EXPECT_FALSE(games->GetMinigame()) << round;
        EXPECT_FALSE(stage->find("Screen")->isSwitchedOn()) << round;
    }
    EXPECT_GT(points, 0) << "they never played";
}

// For who has lost two of them. Then the hand shows all of it.
TEST_P(SkillGamesPlayed, WaitForWhoNeedsTime) {
    int won = 0, lost = 0;
    games->OnComplete.add(&*games, [&](bool isWon) { ++(isWon ? won : lost); });
    games->ConfigMinigames(GetParam(), -1, false);
    game.run(90);
    EXPECT_EQ(lost, 0);
    for (double end = game.host.clock.now() + 180; !won && game.host.clock.now() < end;) DoAsShown();
    EXPECT_EQ(won, 1);
}

// The hand is enough, for as long as it may take: nobody needs a memory, or sees where a line leads, or has to touch only once. For ducks
// and eggs see above.
struct SkillGamesByHand : SkillGames, testing::WithParamInterface<const char*> {};
INSTANTIATE_TEST_SUITE_P(, SkillGamesByHand, testing::Values("Speed", "Charisma", "Strength", "Intellect", "Balloon"),
    [](auto& info) { return std::string(info.param); });

TEST_P(SkillGamesByHand, AreWon) {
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

// By the page's own way back, before the curtain is shut, while it is played, or as it ends.
TEST_P(SkillGamesPlayed, LeftInTheMiddleCanBeginAgain) {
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

// Whoever is bumped into has a chick.
TEST_F(SkillGames, AnEggThatIsBumpedIntoHatches) {
    Start("Agility", 3);
    auto spoon = stage->find("Screen/Board/Dexterity/Way/Spoon");
    auto pigeon = stage->findBelow<CircleSpriteEnemy>();
    ASSERT_TRUE(spoon && pigeon);
    EXPECT_FALSE(spoon->find("Chick")->isSwitchedOn());
    Touch({960, 500});
    spoon->transform.setPosition(pigeon->transform().position());
    game.run(0.3);
    game.picture("skill-chick");
    EXPECT_TRUE(spoon->find("Chick")->isSwitchedOn());
    game.run(1);
    EXPECT_TRUE(game.sees("ALMOST"));
}

// Somebody who does what the hand does, and nothing else.
TEST_F(SkillGames, TheHandCarriesTheEggToWhereItIsSafe) {
    int won = 0;
    for (int round = 0; round < 6; ++round) {
        Start("Agility", 0);
        for (int step = 0; step < 60 && games->GetMinigame() && games->GetMinigame()->IsRunning(); ++step)
            DoAsShown(round ? "" : "skill-egg-hand");
        game.run(1);
        won += game.sees("AWESOME");
        game.run(7);
    }
    EXPECT_GE(won, 5);
}

// So does a child of usual quickness who touches the duck whenever the hand does.
TEST_F(SkillGames, TheHandTouchesTheDuckWhenAPillowWouldReachIt) {
    int hits = 0, throws = 0;
    for (float reaction : {0.3f, 0.4f, 0.5f, 0.6f}) for (int level : {0, 1}) {
        Start("Skill", level);
        auto hand = MinigamesUIHandler::Get()->Hand();
        for (int frame = 0; frame < 900 && Points() == 0; ++frame) {
            game.frames(1);
            if (!hand->target || !hand->object().find("Hand")->isActive()) continue;
            auto duck = hand->target;
            game.run(reaction);
            game.tap(PlaceOf(*duck));
            game.run(2);
            ++throws;
        }
        hits += Points() > 0;
        games->LoseMinigame();
        game.run(7);
    }
    EXPECT_EQ(hits, 8);
    EXPECT_LE(throws, 12);
}

TEST_F(SkillGames, NoPigeonComesNearAnEggWhileSomebodyReads) {
    for (int level : {0, 1, 2, 3, 1, 2, 3}) {
        Start("Agility", level);
        game.run(7);
        EXPECT_TRUE(games->GetMinigame() && games->GetMinigame()->IsRunning()) << "level " << level + 1;
        games->LoseMinigame();
        game.run(7);
    }
}

// A second finger that rests on the screen doesn't draw it away.
TEST_F(SkillGames, AnEggGoesWithTheFingerThatCarriesIt) {
    Start("Agility", 0);
    auto spoon = stage->find("Screen/Board/Dexterity/Way/Spoon");
    game.run(6);
    ASSERT_TRUE(games->GetMinigame()->IsRunning());
    input().take({.kind = InputEvent::Press, .pointer = 1, .position = {100, 1000}});          // a thumb, on the way back
    input().take({.kind = InputEvent::Press, .pointer = 2, .position = {1200, 500}});
    game.run(1);
    EXPECT_GT(spoon->transform.position().x, 100);
}

TEST_F(SkillGames, AnEggThatIsHeldStillIsntTakenByAPalm) {
    input().allowsSeveralTouches = false;
    Start("Agility", 0);
    auto spoon = stage->find("Screen/Board/Dexterity/Way/Spoon");
    game.run(6);
    ASSERT_TRUE(games->GetMinigame()->IsRunning());
    input().take({.kind = InputEvent::Press, .pointer = 1, .position = {900, 500}});
    game.run(2.5);
    input().take({.kind = InputEvent::Press, .pointer = 2, .position = {100, 1000}});
    input().take({.kind = InputEvent::Move, .pointer = 1, .position = {1200, 500}});
    game.run(1);
    EXPECT_GT(spoon->transform.position().x, 100);
}

// Wrong lights are all shown again; a window that was touched twice at once isn't wrong, but one that is lit already is.
TEST_F(SkillGames, LightsAreShownAgainAfterAMistake) {
    Start("Intellect", 0);
    game.run(5);
    auto lights = dynamic_cast<Intellect*>(&*games->GetMinigame());
    auto first = lights->Next();
    ASSERT_TRUE(first);
    Touch(PlaceOf(first->object()));
    Touch(PlaceOf(first->object()));
    EXPECT_EQ(Points(), 1);
    for (auto& other : stage->findAllBelow<CircleSpriteTap>())
        if (other != lights->Next() && other->IsInteractable()) {
            Touch(PlaceOf(other->object()));
            break;
        }
    EXPECT_EQ(Points(), 0);
    EXPECT_FALSE(lights->Next()) << "one looks on again";
    EXPECT_TRUE(game.sees("WATCH"));
    game.run(5);
    EXPECT_EQ(lights->Next(), first);
    Touch(PlaceOf(first->object()));
    game.run(0.5);
    Touch(PlaceOf(first->object()));
    EXPECT_EQ(Points(), 0);
}

// A sentence without an adverb: "I'll warm the dough."
TEST_F(SkillGames, WhatHasNoGameOfItsOwnIsDecidedByTheBalloon) {
    std::vector<bool> heard;
    games->OnComplete.add(&*games, [&](bool isWon) { heard.push_back(isWon); });
    for (bool isWon : {true, false}) {
        games->ConfigMinigames("", 0, false);
        ASSERT_TRUE(games->IsMinigameReady());
        isWon ? games->WinMinigame() : games->LoseMinigame();
        game.run(0.6);
        if (isWon) game.picture("skill-balloon-won");
        game.run(3);
        EXPECT_FALSE(games->GetMinigame());
    }
    EXPECT_THAT(heard, testing::ElementsAre(true, false));
    games->ConfigMinigames("Speed", 0, false);
    games->ConfigMinigames("", 0, false);
    EXPECT_FALSE(games->IsMinigameReady()) << "one is played already";
}

}
