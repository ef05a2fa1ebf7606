// Tests the events of the street in the real city: they are won, lost, left and visited again.
#include "engine/core/Letters.h"
#include "engine/screen/Draggable.h"
#include "engine/screen/Input.h"
#include "engine/screen/Label.h"
#include "engine/screen/Puppet.h"
#include "engine/screen/Screen.h"
#include "engine/screen/Specks.h"
#include "game/MissionsEngine/Play/MissionController.h"
#include "game/VelmoTheater/Panel/TheaterPanelSpeechBubble.h"
#include "game/VelmoTheater/Playback/TheaterSession.h"
#include "game/content/ResourceContainer.h"
#include "game/frontend/achievements/AchievementManager.h"
#include "game/frontend/story/StoryStart.h"
#include "game/minigames/skill/MinigamesManager.h"
#include "game/nas/data/NASObjectDataHandler.h"
#include "game/nas/room/RoomThing.h"
#include "game/nas/ui/NASWordButtons.h"
#include "game/nas/ui/ObjectMarkers.h"
#include "game/nas/ui/SynonymStack.h"
#include "game/nas_1_5/street/NASDialogue.h"
#include "game/nas_1_5/street/NASEvent.h"
#include "game/nas_1_5/street/NASInteractableStateController.h"
#include "game/nas_1_5/street/NASManager.h"
#include "game/nas_1_5/street/NASParticleEffectsHandler.h"
#include "game/nas_1_5/street/NASPlayerManager.h"
#include "game/nas_1_5/street/StreetBubble.h"
#include "game/nas_1_5/street/VelmoNASEnvironmentScreen.h"
#include "game/onboarding/Guide/Pointing.h"
#include "game/ui/UIPopupCollection.h"
#include "game/world/TraversalUIView.h"
#include "game/world/collectables/CollectableManager.h"
#include "game/world/player/VelmoPlayerController.h"
#include "game/world/tokens/TokenManager.h"
#include "tests/Child.h"
#include "tests/SkilledHands.h"
#include "tests/WildHands.h"
#include "tests/world/CityWalk.h"
#include <random>
#include <set>
#include <sstream>

namespace Tarnwick::NAS_1_5 {

using MissionSystem::MissionController;

struct StreetEvent : CityWalk {
    StreetEvent() : StreetEvent("G_111") {}
    explicit StreetEvent(const std::string& event) {
        // Without this, a lesson begins when the hero passes a coin, and the street waits for it.
        UserSaveDataManager::Get()->ActiveProfile().FirstTokenCollected = true;
        MissionController::Get()->TryEvent(event);
        game.run(0.1);
        visitEvent();
    }
    Ref<NASManager> street() { return NASManager::Get(); }
    void visitEvent() {
        game.findAll<NASEvent>().at(0)->Visit();
        game.run(1.5);
        for (int i = 0; i < 8 && TheaterSession::Get()->IsPlaying(); ++i) {    // skips the comic that comes first
            game.tap(Vector2{960, 540});
            game.run(2);
        }
    }
    void leaveEvent() {
        PlayerController::VelmoPlayerController::Get()->Teleport(
            game.findAll<NASEvent>().at(0)->transform().worldPosition() + Vector3(14, 0, 0));
        game.run(2);
    }
    NASInteractableObject& thing(const char* id) { return *street()->LiveDataHandler()->GetInteractableObject(id); }
    static TraitRecord traitFor(const NASInteractableObject& thing, const std::string& verb) {
        auto traits = thing.Traits();
        return *std::ranges::find_if(traits, [&](auto& each) { return std::ranges::count(each->ActionIds, Text(verb)) > 0; });
    }
    bool isEventThere() { return !game.findAll<NASEvent>().empty(); }
    bool isGoingOn() { return isEventThere() || TheaterSession::Get()->IsPlaying(); }

    void begin(const std::string& thing, const std::string& verb) {
        street()->OnInteractableSelected(thing);
        street()->OnActionSelected(verb);
        game.frames(1);                        // the next words are offered in this frame
    }
    // Taps the words of a sentence, then an adverb that suits it, or one that doesn't if `isWell` is false.
    void say(std::vector<std::string> words, bool isWell) {
        for (auto& word : words) {
            game.tap('"' + word + '"');
            game.run(1.6);
        }
        auto live = street()->LiveDataHandler();
        for (auto& each : NAS::NASObjectDataHandler::GetAdverbs()) {
            auto& adverb = each->AdverbID.str();
            if ((live->DegreeOf(adverb) == TrackDegreeOfSuccess::Fail) == isWell || !game.Player::find('"' + lowerCase(adverb) + '"'))
                continue;
            game.tap('"' + lowerCase(adverb) + '"');
            game.run(8);
            return;
        }
        FAIL() << "no word was offered that is " << (isWell ? "good" : "bad");
    }
};

TEST_F(StreetEvent, ExaminingTheHeapRevealsTheBallThatWinsTheEvent) {
    EXPECT_FALSE(thing("BALL").object().isActive());
    say({"heap", "examine"}, true);
    EXPECT_TRUE(thing("BALL").object().isActive());
    say({"ball", "throw", "balloon"}, true);
    EXPECT_TRUE(game.sees("Down it comes."));
    for (int i = 0; i < 8 && isGoingOn(); ++i) {
        game.tap(Vector2{960, 540});
        game.run(2);
    }
    EXPECT_FALSE(isEventThere());
    EXPECT_FALSE(street()->IsPlaying());
    EXPECT_TRUE(PlayerController::VelmoPlayerController::Get()->IsControlsEnabled());
    EXPECT_THAT(game.errors(), testing::IsEmpty());
}

TEST_F(StreetEvent, TestersCanWinIt) {
    game.load("DeveloperTools");
    game.run(0.1);
    game.press("F3");
    game.run(0.1);
    game.tap("WinEvent");
    game.run(0.1);
    EXPECT_EQ(NASStateController::Get()->GetActiveStateId(), NASStates::EventComplete);
    EXPECT_THAT(MissionController::Get()->EventController().EventsOnMap(), testing::IsEmpty());
}

TEST_F(StreetEvent, TestersCanLeaveIt) {
    game.load("DeveloperTools");
    game.run(0.1);
    game.press("F3");
    game.run(0.1);
    game.tap("SkipEvent");
    game.run(4);
    EXPECT_FALSE(street()->IsPlaying());
    EXPECT_TRUE(isEventThere());
}

TEST_F(StreetEvent, VerbDecidesWhichAdjectiveOfATargetCounts) {
    auto live = street()->LiveDataHandler();
    thing("Mei").LiveData().ActiveAdjectives = {"sad", "hopeful"};
    Trait hug, toss;
    hug.AdjectiveIds = {"sad"};
    toss.AdjectiveIds = {"salty", "hopeful"};
    EXPECT_EQ(live->GetAdjective(hug, "Mei")->Id, "sad");
    EXPECT_EQ(live->GetAdjective(toss, "Mei")->Id, "hopeful");
    EXPECT_TRUE(thing("SHOES").HidesSomething());
    EXPECT_FALSE(thing("Mei").HidesSomething());
}

// Some things offer six verbs.
TEST_F(StreetEvent, SixVerbsFitBetweenTheSentenceAndTheTopOfEachScreen) {
    street()->OnInteractableSelected("Mei");
    auto page = VelmoNASEnvironmentScreen::Current();
    page->ShowActions({"Ask", "Hug", "Calm", "Pat", "Push", "Pull"});
    auto boxOf = [](const Object& object) {
        auto area = object.transform.rectangle();
        Vector2 low = object.transform.toWorld(Vector3(area.min)).xy(), high = object.transform.toWorld(Vector3(area.max())).xy();
        return Rectangle{low, high - low};
    };
    for (int width : {1920, 1440, 2520}) {
        screen().setPixels(width, 1080);
        game.run(1);
        auto verbs = game.findAll<NAS::NASWordButton>();
        ASSERT_EQ(verbs.size(), 6u);
        auto goal = boxOf(*page->object().find("SideBar/Quest")), back = boxOf(*game.Player::find("BtnBackWidgets"));
        EXPECT_GT(goal.min.x, back.max().x) << width;
        for (auto& verb : verbs) {
            auto box = boxOf(verb->object());
            EXPECT_LT(box.max().y, 1080) << width;
            EXPECT_GT(box.min.y, boxOf(*page->object().find("SentenceBubble")).max().y) << width;
            EXPECT_GT(box.min.x, goal.max().x) << width;
        }
    }
}

// If the best word always had the same position, children would learn the position, and not the word.
TEST_F(StreetEvent, BestWordIsOfferedAtRandomPositions) {
    std::set<std::size_t> places;
    for (int i = 0; i < 8; ++i) {
        begin("Mei", "Hug");
        game.frames(2);
        auto offered = game.findAll<SynonymStack>();
        auto isBest = [&](auto& stack) {
            return std::ranges::any_of(NAS::NASObjectDataHandler::GetAdverbs(), [&](auto& each) {
                auto& adverb = each->AdverbID.str();
                return std::ranges::count(stack->Words, lowerCase(adverb)) > 0
                    && street()->LiveDataHandler()->DegreeOf(adverb) == TrackDegreeOfSuccess::Perfect_Success;
            });
        };
        places.insert(std::size_t(std::ranges::find_if(offered, isBest) - offered.begin()));
        street()->OnCancelInteraction();
        game.frames(2);
    }
    EXPECT_EQ(places.size(), 3u);
}

// Players who can't read yet have no help but the pointing hand, and a wrong word can cost a heart.
TEST_F(StreetEvent, PointingHandShowsOnlySuitableWords) {
    int shown = 0;
    for (int i = 0; i < 12; ++i) {
        begin("Mei", "Hug");
        game.frames(2);
        std::string word;
        for (auto& hand : game.findAll<Pointing>())
            if (hand->gesture == Gesture::Drag) word = hand->target->findBelow<Label>()->plainText();
        for (auto& each : NAS::NASObjectDataHandler::GetAdverbs()) {
            if (lowerCase(each->AdverbID.str()) != word) continue;
            EXPECT_NE(street()->LiveDataHandler()->DegreeOf(each->AdverbID.str()), TrackDegreeOfSuccess::Fail) << word;
            ++shown;
        }
        street()->OnCancelInteraction();
        game.frames(2);
    }
    EXPECT_EQ(shown, 12);
}

TEST_F(StreetEvent, AnAnswerStaysUntilTheNextWordIsChosen) {
    say({"girl", "ask"}, true);
    game.run(30);                              // time for a slow reader
    EXPECT_EQ(game.findAll<StreetBubble>().size(), 1u);
    game.tap("\"heap\"");
    game.run(1);
    EXPECT_TRUE(game.findAll<StreetBubble>().empty());
}

// A heap of shoes speaks here. If its speech bubble didn't reach down to it, the character beside the heap would seem to speak.
TEST_F(StreetEvent, SpeechBubblePointsAtItsSpeaker) {
    thing("SHOES").Say("Mind my laces.");
    game.run(1);
    auto bubble = game.findAll<StreetBubble>().back()->object().get<TheaterPanelSpeechBubble>();
    auto tip = bubble->transform().toWorld(Vector3(bubble->FindTail().tip));
    auto heap = thing("SHOES").Thing().Box();
    EXPECT_NEAR(tip.x, heap.centre().x, 5);
    EXPECT_NEAR(tip.y, heap.max().y, 5);
}

TEST_F(StreetEvent, IsLostWithTheThirdUnsuitableWord) {
    for (int hearts = 3; hearts > 0; --hearts) {
        EXPECT_EQ(NASPlayerManager::Get()->GetPlayerHP(), hearts);
        say({"girl", "hug"}, false);
        EXPECT_EQ(PlayerController::VelmoPlayerController::Get()->IsControlsEnabled(), hearts > 1)
            << "the hero must be free to move until the last heart is lost";
    }
    EXPECT_TRUE(game.sees("Those were my words for today."));
}

TEST_F(StreetEvent, KeepsItsStateWhenTheHeroLeavesAndReturns) {
    say({"heap", "examine"}, true);
    say({"girl", "hug"}, false);
    for (bool isSure : {false, true}) {
        game.press("Escape");                  // the hero has said something here, so leaving needs a confirmation
        game.run(4);
        EXPECT_TRUE(game.sees("LEAVE?"));
        EXPECT_FALSE(PlayerController::VelmoPlayerController::Get()->IsControlsEnabled()) << "the hero must wait for the player's answer";
        if (!isSure) game.picture("street-leave");
        game.tap(isSure ? "\"Yes\"" : "\"No\"");
        game.run(2);
        EXPECT_FALSE(game.sees("LEAVE?"));
        EXPECT_EQ(street()->IsPlaying(), !isSure);
    }
    EXPECT_TRUE(game.Player::find("TokenButton"));
    visitEvent();
    EXPECT_TRUE(thing("BALL").object().isActive());
    EXPECT_EQ(NASPlayerManager::Get()->GetPlayerHP(), 2);
    say({"girl", "hug"}, true);
    EXPECT_EQ(NASPlayerManager::Get()->GetPlayerHP(), 3) << "a successful sentence must restore a heart";
    EXPECT_THAT(street()->Event()->Sentences->ComicPanels, testing::SizeIs(3)) << "the comic must show all three sentences";
}

TEST_F(StreetEvent, StartsOnlyAfterAnOpenPopupIsClosed) {
    game.press("Escape");
    game.run(4);
    auto popup = FindPopup(TraversalViewPopups::ProgressOnboarding);
    popup->Show();
    EXPECT_FALSE(PlayerController::VelmoPlayerController::Get()->IsControlsEnabled()) << "the hero must not move while the popup is open";
    for (bool stays : {false, true}) {
        visitEvent();
        EXPECT_FALSE(street()->IsPlaying()) << "the event must not start behind the popup";
        if (!stays) leaveEvent();
    }
    popup->Hide();
    game.run(0.5);
    EXPECT_TRUE(street()->IsPlaying());
}

TEST_F(StreetEvent, StoryEventStartsAgainAfterALossAndIsSavedAfterAWin) {
    GameContextManager::Get()->ChangeContext(GameContextId::FrontEnd);
    arrive(GameContextId::FrontEnd);
    UserSaveDataManager::Get()->ActiveProfile().hasUserCompletedNASTutorial = true;
    StartStoryWithoutIntro(ResourceContainer::GetSeriesByName("The Very Big Left Shoe")->UniqueID, 0, "lumira");
    arrive(GameContextId::Explore);
    visitEvent();
    auto act = UserSaveDataManager::Get()->ActiveUserActData();
    auto waits = [&] { return std::ranges::count(act->ActiveGeneralEvents, "G_111"); };
    auto readComic = [this] {
        for (int i = 0; i < 12 && (i < 2 || TheaterSession::Get()->IsPlaying()); ++i) {
            game.run(2);
            if (TheaterSession::Get()->IsPlaying()) game.tap(Vector2{960, 540});
        }
        game.run(1.5);
    };
    for (int hearts = 3; hearts > 0; --hearts) say({"girl", "hug"}, false);
    readComic();
    EXPECT_EQ(waits(), 1);
    ASSERT_TRUE(street()->IsPlaying()) << "the event must start again at once, because the hero is still there";
    EXPECT_EQ(game.findAll<NASEvent>().size(), 1u);
    EXPECT_EQ(NASPlayerManager::Get()->GetPlayerHP(), 3);
    EXPECT_FALSE(thing("BALL").object().isActive());

    say({"heap", "examine"}, true);
    begin("BALL", "Throw");
    street()->OnTargetSelected("BALLOON");
    street()->OnAdverbSelected(street()->LiveDataHandler()->GetActiveAdverbDeck().at(1));
    for (int i = 0; i < 90 && NASStateController::Get()->GetActiveStateId() != NASStates::EventComplete; ++i) game.run(0.1);
    EXPECT_EQ(waits(), 0);
    EXPECT_EQ(act->StoryPoint, 3);
    EXPECT_EQ(act->ComicProgress.size(), 3u) << "the comic must contain the beginning, the sentences and the end";
    game.run(1);
    EXPECT_TRUE(thing("Mei").object().isActive()) << "Mei must stay to cheer";
    game.picture("street-cheer");
    for (int i = 0; i < 100 && !TheaterSession::Get()->IsPlaying(); ++i) game.frames(1);
    readComic();
    EXPECT_FALSE(isEventThere());
    EXPECT_GE(game.findAll<MissionSystem::EventMarker>().size(), 3u) << "the markers of the other events must be back";
    game.picture("street-won");
    EXPECT_THAT(game.errors(), testing::IsEmpty());
}

// The hero walks away while a sentence still takes effect, and returns before the end.
TEST_F(StreetEvent, ContinuesIfTheHeroReturnsBeforeASentenceEnds) {
    auto hero = PlayerController::VelmoPlayerController::Get();
    auto here = hero->GetPosition();
    begin("Mei", "Ask");
    street()->OnAdverbSelected(street()->LiveDataHandler()->GetActiveAdverbDeck().front());
    ASSERT_EQ(NASStateController::Get()->GetActiveStateId(), NASStates::Behaviour);
    for (float way : {12.f, 0.f}) {
        hero->Teleport(here + Vector3(way, 0, 0));
        game.run(0.2);
        EXPECT_TRUE(street()->IsPlaying());
    }
    game.run(8);
    EXPECT_TRUE(street()->IsPlaying());
    EXPECT_EQ(NASStateController::Get()->GetActiveStateId(), NASStates::Interactable);
    EXPECT_TRUE(game.Player::find("\"girl\""));
}

struct BathtubEvent : StreetEvent { BathtubEvent() : StreetEvent("G_721") {} };
TEST_F(BathtubEvent, HeroPushesTheBathtubFromBehindAndThenBack) {
    auto x = [this] { return thing("BATHTUB").transform().worldPosition().x; };
    auto hero = PlayerController::VelmoPlayerController::Get();
    float firstX = x();
    for (auto* state : {"Rolling", "Default"}) {
        float from = x();
        say({"bathtub", "push"}, true);
        EXPECT_EQ(thing("BATHTUB").Thing().state, state);
        EXPECT_GT(std::abs(x() - from), 1);
        EXPECT_EQ(hero->GetPosition().x < x(), from < x()) << "the hero must be behind the bathtub";
        EXPECT_NEAR(hero->GetPosition().x, x(), 1.2) << "the hero must go with the bathtub";
    }
    EXPECT_NEAR(x(), firstX, 0.01);
    EXPECT_THAT(game.errors(), testing::IsEmpty());
}

TEST_F(StreetEvent, MissedThrowHitsAnotherThingNearby) {
    auto here = thing("BALLOON").transform().worldPosition();
    EXPECT_EQ(thing("BALLOON").FailTarget(here)->name, "SHOES");
    EXPECT_EQ(thing("Mei").FailTarget(here)->name, "Beside");
    thing("BALLOON").FailTargets_ = {"SHOES", "Mei", "BALL"};  // BALL doesn't count, because it is hidden
    EXPECT_EQ(thing("BALLOON").FailTarget(thing("Mei").transform().worldPosition())->name, "Mei");
    EXPECT_EQ(thing("BALLOON").FailTarget(here + Vector3(200, 0, 0))->name, "BALLOON") << "targets that are too far away must be ignored";
}

TEST_F(StreetEvent, PutsALiftedThingBackWhenTheSentenceIsCleared) {
    say({"heap", "examine"}, true);
    auto place = thing("BALL").transform().worldPosition();
    for (auto word : {"\"ball\"", "\"throw\""}) {
        game.tap(word);
        game.run(1.6);
    }
    EXPECT_GT(thing("BALL").transform().worldPosition().y, 1.5f);
    game.tap("ClearButton");
    game.run(0.5);
    EXPECT_EQ(thing("BALL").transform().worldPosition(), place);
    EXPECT_TRUE(game.sees("girl"));
}

// If a touch on the ground moved the hero during a sentence, the hero would walk away from Mei and then hug nobody.
TEST_F(StreetEvent, TouchingTheGroundDoesNotMoveTheHeroDuringASentence) {
    auto hero = PlayerController::VelmoPlayerController::Get();
    auto walkedDistance = [&] {
        auto from = hero->GetPosition();
        auto ground = *screen().toScreen(hero->object(), from + Vector3(2.6f, 0, -0.6f));
        input().take({.kind = InputEvent::Press, .position = ground});
        game.run(0.6);
        input().take({.kind = InputEvent::Release, .position = ground});
        game.run(0.3);
        return (hero->GetPosition() - from).length();
    };
    game.run(2);
    begin("Mei", "Hug");
    game.run(2);
    EXPECT_LT(walkedDistance(), 0.1f);
    street()->OnCancelInteraction();
    game.run(0.5);
    EXPECT_GT(walkedDistance(), 1);
}

struct StreetEventWithIntroComic : StreetEvent { StreetEventWithIntroComic() : StreetEvent("G_831") {} };
TEST_F(StreetEventWithIntroComic, PlaysItsIntroComicOnEachVisit) {
    EXPECT_TRUE(game.sees("Four hundred shoes")) << "the host must speak after the intro comic";
    game.press("Escape");
    game.run(4);
    EXPECT_FALSE(street()->IsPlaying());
    game.findAll<NASEvent>().at(0)->Visit();
    game.run(1.5);
    EXPECT_TRUE(TheaterSession::Get()->IsPlaying());
    EXPECT_TRUE(street()->IsPlaying());
}

TEST_F(StreetEventWithIntroComic, OffersVerbsThatSuitPeople) {
    game.tap("\"thief\"");
    game.run(1.6);
    std::vector<std::string> offered;
    for (auto& stack : game.findAll<SynonymStack>()) offered.insert(offered.end(), stack->Words.begin(), stack->Words.end());
    EXPECT_THAT(offered, testing::Contains("clap"));
}

TEST_F(StreetEvent, AnEmptyComicIsOverAtOnce) {
    bool isOver = false;
    TheaterSession::Get()->Play(
        {.strip = std::make_shared<MissionSystem::ComicPanelSequence>(), .pausesHero = true}, {&*street(), [&] { isOver = true; }});
    game.run(3);
    EXPECT_TRUE(isOver);
    EXPECT_FALSE(TheaterSession::Get()->IsPlaying());
}

TEST_F(StreetEvent, UnsuitableWordInAQuestionCostsNoHeart) {
    say({"girl", "ask"}, false);
    EXPECT_EQ(NASPlayerManager::Get()->GetPlayerHP(), 3);
}

TEST_F(StreetEvent, TappingTheCharacterWhoCallsBringsTheHeroToTheEvent) {
    auto hero = PlayerController::VelmoPlayerController::Get();
    auto here = game.findAll<NASEvent>().at(0)->transform().worldPosition();
    hero->Teleport(here + Vector3(-3, 0, 4.6f));
    game.run(5);
    ASSERT_FALSE(street()->LiveDataHandler());
    game.tap("Mei");
    game.run(3);
    EXPECT_TRUE(street()->LiveDataHandler());
}

TEST_F(StreetEvent, HeldFingerDoesNotCarryTheHeroThroughTheEvent) {
    leaveEvent();
    auto hero = PlayerController::VelmoPlayerController::Get();
    float start = hero->GetPosition().x;
    game.hold("60,700");
    game.run(4);
    EXPECT_LT(hero->GetPosition().x, start - 5);
    EXPECT_TRUE(street()->LiveDataHandler());
    game.letGo();
}

TEST_F(StreetEvent, NoOtherEventIsOfferedAfterTheHeroWalksAway) {
    leaveEvent();
    auto missions = MissionController::Get();
    // Activates an event, as its marker does when the hero runs past.
    missions->SetActiveEvent(game.findAll<NASEvent>().at(0)->InstanceId());
    game.run(1);
    EXPECT_TRUE(game.sees("Let's go"));
    missions->ClearActiveEvent();
    visitEvent();
    leaveEvent();
    EXPECT_FALSE(game.sees("Let's go"));
    EXPECT_FALSE(missions->ActiveEvent());
}

struct StreetEventWithAnOven : StreetEvent { StreetEventWithAnOven() : StreetEvent("G_521") {} };
TEST_F(StreetEventWithAnOven, OvenSmokesWhenItIsLitDuringPlayButNotIfItWasLitFromTheStart) {
    auto effects = [] { return NASParticleEffectsHandler::Get()->object().findAllBelow<Specks>(Find::All).size(); };
    auto before = effects();
    auto& states = thing("OVEN").StateController();
    states.ChangeState("Lit", true);
    EXPECT_EQ(effects(), before);
    states.ChangeState("Lit");
    EXPECT_GT(effects(), before);
    EXPECT_EQ(thing("OVEN").Thing().state, "Lit");
}

struct StreetEventWithAHummingBin : StreetEvent { StreetEventWithAHummingBin() : StreetEvent("G_962") {} };
TEST_F(StreetEventWithAHummingBin, HeroDoesNotSayThatNothingWasFoundIfTheSearchSolvesTheProblem) {
    begin("HUMMING_BIN", "Examine");
    auto live = street()->LiveDataHandler();
    auto offer = live->GetActiveAdverbDeck();
    street()->OnAdverbSelected(*std::ranges::max_element(offer, {}, [&](auto& word) { return live->DegreeOf(word); }));
    for (int i = 0; i < 100 && !TheaterSession::Get()->IsPlaying(); ++i) {
        game.run(0.1);
        ASSERT_FALSE(game.sees("Nothing else."));
    }
    game.run(1);
    EXPECT_TRUE(game.sees("It is the bin."));
}

struct StreetEventWithSkillGame : StreetEvent {
    StreetEventWithSkillGame() : StreetEvent("G_221") {}
    void throwSpoon() {
        begin("SPOON", "Throw");
        street()->OnTargetSelected("KETTLE");
        street()->OnAdverbSelected("Loudly");
    }
};
TEST_F(StreetEventWithSkillGame, SentenceFailsIfItsSkillGameIsLostButCostsNoHeart) {
    auto play = [this] {
        for (int i = 0; i < 40 && !(MinigamesManager::Get() && MinigamesManager::Get()->GetMinigame()); ++i) game.run(0.25);
        game.run(6);
        ASSERT_TRUE(MinigamesManager::Get());
    };
    throwSpoon();
    play();
    MinigamesManager::Get()->LoseMinigame();
    game.run(12);
    EXPECT_EQ(NASStateController::Get()->GetActiveStateId(), NASStates::Interactable);
    EXPECT_EQ(thing("KETTLE").LiveData().ActiveBaseState, "Default");
    EXPECT_EQ(NASPlayerManager::Get()->GetPlayerHP(), 3);
    EXPECT_FALSE(MinigamesManager::Get()) << "the stage of the skill game must be removed";
    throwSpoon();
    play();
    MinigamesManager::Get()->WinMinigame();
    for (int i = 0; i < 24 && thing("KETTLE").LiveData().ActiveBaseState == "Default"; ++i) game.run(0.5);
    EXPECT_NE(thing("KETTLE").LiveData().ActiveBaseState, "Default");
}

TEST_F(StreetEventWithSkillGame, PassButtonForDevelopersCompletesASentenceWithoutItsSkillGame) {
    throwSpoon();
    game.run(0.3);
    game.picture("street-tracks");
    game.tap("\"Pass\"");
    game.run(5);
    EXPECT_NE(thing("KETTLE").LiveData().ActiveBaseState, "Default");
    EXPECT_FALSE(MinigamesManager::Get()) << "no skill game may follow";
}

// If a hero lacked one of these adverbs, players would also be offered adverbs of other heroes.
TEST(StreetWords, EachHeroHasGoodMediumAndBadAdverbsForEveryAdjective) {
    TestGame game;
    for (auto& hero : NASDataHandler::GetObjectList<NASHeroData>())
        for (auto& deck : NASDataHandler::GetObjectList<AdjectiveDeck>())
            for (auto* part : {&deck->MissAdverbs, &deck->PerfectAdverbs, &deck->PassAdverbs})
                EXPECT_THAT(NASLiveDataHandler::GetRandomAdverb(hero->AdverbIds, *part, 1), testing::SizeIs(1))
                    << hero->Id.str() << ", " << deck->Id.str();
    EXPECT_THAT(NASLiveDataHandler::GetRandomAdverb({"Kindly", "Loudly"}, {"Quickly", "Kindly"}, 3),
        testing::ElementsAre("Kindly", "Kindly", "Kindly"));
}

TEST(StreetPlayground, PlaysAStreetEventWithoutAStory) {
    TestGame game("05_GlobalManagers", "EventTryout");
    game.run(4);
    game.findAll<NASEvent>().at(0)->Visit();
    game.run(2);
    EXPECT_TRUE(game.Player::find("\"girl\""));
    game.picture("street-tryout");
    EXPECT_THAT(game.errors(), testing::IsEmpty());
}

// The zone of a street event must have no coins or pieces of comics, no other events, and no solid things where the hero has to stand.
TEST(StreetEventPlaces, HaveNoObstaclesFindsOrOtherEvents) {
    for (std::string name : {"HighStreet", "HighStreet_Night", "Market", "Pond", "Playground", "Harbour"}) {
        TestGame game;
        auto place = instantiate(loadTemplate("Prefabs/Places/" + name.substr(0, name.find('_'))));
        auto slots = instantiate(loadTemplate("Prefabs/EventGroup/" + name));
        constexpr float heroWidth = 0.8f;          // the hero touches the zone before their centre is in it
        auto zone = loadTemplate("EventMarkers/Street")->get<Collider>()->size + Vector3(heroWidth, 0, heroWidth);
        int count = 0;
        for (auto& slot : slots->findAllBelow<MissionSystem::EventObjectiveMarker>(Find::All)) {
            if (slot->Location() != EventLocation::Street_Wide) continue;
            ++count;
            auto isFree = [&](Vector3 at, Vector2 size) {
                auto way = at - slot->transform().worldPosition();
                return std::abs(way.x) > (zone.x + size.x) / 2 || std::abs(way.z) > (zone.z + size.y) / 2;
            };
            for (auto& coin : place->findAllBelow<TokenLocation>(Find::All))
                EXPECT_TRUE(isFree(coin->transform().worldPosition(), {})) << name << ", a coin";
            for (auto& piece : place->findAllBelow<CollectableSpawnLocation>(Find::All))
                EXPECT_TRUE(isFree(piece->transform().worldPosition(), {})) << name << ", a piece of a comic";
            for (auto& other : slots->findAllBelow<MissionSystem::EventObjectiveMarker>(Find::All))
                EXPECT_TRUE(other == slot || isFree(other->transform().worldPosition(), {3, 3})) << name << ", " << other->object().name;
            for (auto& solid : place->findAllBelow<Collider>(Find::All))
                EXPECT_TRUE(solid->kind != ColliderKind::Solid
                    || isFree(solid->transform().worldPosition(), {solid->box().size.x, solid->box().size.z}))
                    << name << ", " << solid->object().name;
        }
        EXPECT_EQ(count, name == "HighStreet_Night" ? 2 : 1) << name;
    }
}

// Children who can't read see from a distance what the trouble is. So the caller's speech bubble must not cover it, such as a gull on a hat.
TEST(StreetEventCalls, HideNoThing) {
    TestGame game;
    game.add("<object position='0 2.6 -9.8' rotation='7.5 0 0'><Camera fieldOfView='36' nearest='0.5' farthest='200'/></object>");
    int count = 0;
    for (auto& path : resourcesIn("EventMarkers", ".xml")) {
        auto event = instantiate(loadTemplate(path));
        auto call = event->findBelow<NASInteractableDialogueContainer>(Find::All);
        if (!call) continue;
        call->object().setActive(true);
        game.frames(30);
        auto bubble = call->object().findBelow<TheaterPanelSpeechBubble>();
        auto at = [&](Vector2 point) {
            return screen().toScreen(*event, bubble->transform().toWorld(Vector3(point))).value_or(Vector2{});
        };
        Rectangle body{at(bubble->Body().min), at(bubble->Body().max()) - at(bubble->Body().min)};
        for (auto& thing : event->findAllBelow<NASInteractableObject>()) {
            if (&thing->object() == call->object().parent().get()) continue;
            auto picture = thing->Thing().Box();
            EXPECT_LT(sharedArea(body, picture) / (picture.size.x * picture.size.y), 0.1f) << path << ": the call hides " << thing->Name();
        }
        ++count;
        event->destroyNow();
    }
    EXPECT_GE(count, 24);
}

// While players build a sentence, the hero stands beside the chosen thing, and must not hide another one that the sentence may need.
TEST(StreetEventHero, HidesNoThingWhileAnotherIsChosen) {
    TestGame game;
    game.add("<object position='2.2 2.7 -11.2' rotation='7.5 0 0'><Camera fieldOfView='36' nearest='0.5' farthest='200'/></object>");
    int count = 0;
    for (auto& path : resourcesIn("EventMarkers", ".xml")) {
        auto event = instantiate(loadTemplate(path));
        auto things = event->findAllBelow<NASInteractableObject>();
        game.frames(2);
        auto at = [&](Vector3 place) { return screen().toScreen(*event, place).value_or(Vector2{}); };
        for (auto& chosen : things) for (float start : {-3.f, 3.f}) {
            auto place = chosen->PlayerPosition({start, 0, -0.6f});
            Rectangle hero{at(place - Vector3(0.35f, 0, 0)), at(place + Vector3(0.35f, 1.9f, 0)) - at(place - Vector3(0.35f, 0, 0))};
            for (auto& thing : things) {
                if (thing->transform().worldPosition().z <= place.z) continue;
                auto picture = thing->Thing().Box();
                EXPECT_LT(sharedArea(hero, picture) / (picture.size.x * picture.size.y), 0.3f)
                    << path << ": the hero hides " << thing->Name() << " when " << chosen->Name() << " is chosen";
            }
            ++count;
        }
        event->destroyNow();
    }
    EXPECT_GE(count, 150);
}

// Slow readers must be able to see each name, the thing that it belongs to, and the hero beside them.
struct StreetEventNames : testing::TestWithParam<int> {};
TEST_P(StreetEventNames, HideNeitherEachOtherNorThingsNorTheHero) {
    TestGame game;
    screen().setPixels(GetParam(), 1080);
    game.add("<object position='0 2.6 -9.8' rotation='7.5 0 0'><Camera fieldOfView='36' nearest='0.5' farthest='200'/></object>");
    auto markers = game.add("<object at='fill'><Canvas order='10'/><object at='fill'><ObjectMarkers "
                            "Marker='@Prefabs/UI/NAS/ObjectMarker' Top='470'/></object></object>")
                       ->findBelow<ObjectMarkers>();
    auto boxOf = [](const Object& o) {
        return Rectangle{o.transform.worldPosition().xy() - o.transform.size() * 0.5f, o.transform.size()};
    };
    int count = 0;
    for (auto& path : resourcesIn("EventMarkers", ".xml")) {
        auto event = instantiate(loadTemplate(path));
        auto things = event->findAllBelow<NASInteractableObject>();
        game.frames(2);
        markers->Clear();
        auto at = [&](Vector3 place) { return screen().toScreen(*event, place).value_or(Vector2{}); };
        markers->Character = {at({-3.2f, 0.7f, -0.6f}), at({-2.4f, 1.8f, -0.6f}) - at({-3.2f, 0.7f, -0.6f})};        // without legs
        std::vector<Ref<Object>> names;
        for (auto& thing : things) names.push_back(&markers->Add(&thing->Thing(), thing->Name())->object());
        game.frames(120);
        for (std::size_t i = 0; i < names.size(); ++i) {
            auto name = boxOf(*names[i]);
            auto area = name.size.x * name.size.y;
            EXPECT_LT(sharedArea(name, markers->Character) / area, 0.15f) << path << ": " << things[i]->Name() << " hides the hero";
            EXPECT_LT(name.max().y, 700) << path << ": " << things[i]->Name() << " is covered by speech bubbles";
            for (std::size_t other = i + 1; other < names.size(); ++other)
                EXPECT_LT(sharedArea(name, boxOf(*names[other])) / area, 0.15f)
                    << path << ": " << things[i]->Name() << " and " << things[other]->Name();
            for (auto& thing : things) {
                auto picture = thing->Thing().Box();
                float hidden = thing == things[i] ? 0 : sharedArea(name, picture) / (picture.size.x * picture.size.y);
                EXPECT_LT(hidden, 0.7f)
                    << path << ": " << things[i]->Name() << " hides " << thing->Name();
            }
        }
        count += !names.empty();
        event->destroyNow();
    }
    EXPECT_GE(count, 24);
}
INSTANTIATE_TEST_SUITE_P(, StreetEventNames, testing::Values(1440, 1920, 2520));

// ---- all street events, won in different ways

// An event, and sentences that win it, such as "SHOES Examine; BALL Throw BALLOON": thing, verb and target.
struct Way { const char *event, *sentences; };
void PrintTo(const Way& way, std::ostream* out) { *out << way.event << ": " << way.sentences; }

struct StreetEvents : StreetEvent, testing::WithParamInterface<Way> {
    StreetEvents() : StreetEvent(GetParam().event) {}

    // Says this sentence with the best adverb that is offered, and waits until it has taken effect.
    void say(const std::string& sentence) {
        auto states = NASStateController::Get();
        std::istringstream in(sentence);
        std::string thing, verb, target;
        in >> thing >> verb >> target;
        ASSERT_EQ(states->GetActiveStateId(), NASStates::Interactable) << "before " << sentence;
        auto verbs = this->thing(thing.c_str()).ActionIds();
        ASSERT_THAT(verbs, testing::Contains(verb)) << sentence;
        begin(thing, verb);
        if (!target.empty()) street()->OnTargetSelected(target);
        ASSERT_EQ(states->GetActiveStateId(), NASStates::Adverb) << sentence;
        auto offer = street()->LiveDataHandler()->GetActiveAdverbDeck();
        ASSERT_EQ(offer.size(), 3u) << sentence;
        auto degree = [&](auto& word) { return street()->LiveDataHandler()->DegreeOf(word); };
        street()->OnAdverbSelected(*std::ranges::max_element(offer, {}, degree));
        SkilledHands hands(game);
        for (int i = 0; i < 60 && states->GetActiveStateId() == NASStates::Tracks; ++i) {
            while (hands.play()) {}
            game.run(0.5);
        }
        for (int i = 0; i < 60 && states->GetActiveStateId() == NASStates::Behaviour; ++i) {
            bool isTalking = NASDialogueHandler::Get()->IsTalking();
            if (isTalking && settingOr("PICTURES", 0)) game.picture(std::string("street-") + GetParam().event + "-talk");
            if (isTalking) game.tap(Vector2{960, 540});
            game.run(isTalking ? 1.5 : 0.5);
        }
    }
};

TEST_P(StreetEvents, CanBeWonInEachListedWay) {
    if (settingOr("PICTURES", 0)) game.picture(std::string("street-") + GetParam().event);
    std::istringstream sentences(GetParam().sentences);
    for (std::string each; std::getline(sentences, each, ';');) {
        say(each);
        if (HasFatalFailure()) return;
    }
    EXPECT_EQ(NASStateController::Get()->GetActiveStateId(), NASStates::EventComplete);
    EXPECT_THAT(MissionController::Get()->EventController().EventsOnMap(), testing::IsEmpty())
        << "the event must already count as won, in case the game is closed now";
    for (int i = 0; i < 10; ++i) {
        game.run(0.1);
        std::vector<std::string> people;
        for (auto& person : street()->Event()->object().findAllBelow<Puppet>()) people.push_back(person->figure);
        for (auto& person : people) ASSERT_EQ(std::ranges::count(people, person), 1) << person << " is visible twice";
    }
    EXPECT_TRUE(thing(street()->Event()->Host_.str().c_str()).object().isActive()) << "the host must stay to cheer";
    if (settingOr("PICTURES", 0)) game.picture(std::string("street-") + GetParam().event + "-won");
    for (int i = 0; i < 12 && isGoingOn(); ++i) {
        game.run(2);
        if (i == 1 && settingOr("PICTURES", 0)) game.picture(std::string("street-") + GetParam().event + "-told");
        game.tap(Vector2{960, 540});
    }
    EXPECT_FALSE(isEventThere());
    EXPECT_TRUE(PlayerController::VelmoPlayerController::Get()->IsControlsEnabled());
    EXPECT_THAT(game.errors(), testing::IsEmpty());
}
INSTANTIATE_TEST_SUITE_P(Ways, StreetEvents,
    testing::Values(Way{"G_111", "SHOES Examine; BALL Throw BALLOON"}, Way{"G_111", "Mei Hug; SHOES Examine; BALL Throw Mei"},
        Way{"G_121", "OATS Give DUCK"}, Way{"G_121", "Gus Ask; DUCK Amuse; LANTERN Point DUCK"},
        Way{"G_131", "Thief Hug; LOST_BOOT Give Grizzle"}, Way{"G_131", "CRATE Bump; CRATE Examine; Grizzle Persuade"},
        Way{"G_211", "WOOL Spin; WOOL Pull"}, Way{"G_211", "KITTEN Wake; BALL Give KITTEN"}, Way{"G_221", "SPOON Throw KETTLE"},
        Way{"G_221", "OVEN Persuade"}, Way{"G_231", "BUCKET Bump; PIGEON Copy"}, Way{"G_231", "Grandma Ask; OATS Give PIGEON"},
        Way{"G_311", "BALL Throw BUBBLE; PILLOW Throw BUBBLE"}, Way{"G_311", "BUBBLE Amuse"}, Way{"G_321", "KETTLE Amuse"},
        Way{"G_321", "BUN Warm"}, Way{"G_331", "Gloop Pull; BUCKET Pour Gloop"}, Way{"G_331", "SOAP Give Gloop"},
        Way{"G_411", "UMBRELLA Give SUN_CLOCK"}, Way{"G_411", "Tam Ask; Tam Persuade"}, Way{"G_421", "ICE_CREAM Give DECKCHAIR"},
        Way{"G_421", "TORCH Point DECKCHAIR"}, Way{"G_421", "Grizzle Ask; Grizzle Calm"}, Way{"G_431", "LANTERN Point DOOR"},
        Way{"G_431", "DOOR Open"}, Way{"G_431", "Osman Trick"}, Way{"G_511", "SNOWBALL Throw pim; SNOWBALL Give Mei"},
        Way{"G_511", "pim Amuse; DAISY Give pim"},
        Way{"G_511", "DAISY Give Mei; pim Amuse; Mei Amuse"},       // Mei already has a daisy, so this one returns to its place
        Way{"G_521", "OVEN Warm"}, Way{"G_521", "SCARF Give SOUP"}, Way{"G_531", "INK Pour DUCK; INK Pour SNOW"},
        Way{"G_531", "SNOW Examine; BLUE_SCARF Give DUCK"}, Way{"G_611", "BUCKET Push; RAIN Amuse"},
        Way{"G_611", "UMBRELLA Shake; UMBRELLA Praise"}, Way{"G_621", "SNAIL_HOUSE Greet; LETTUCE Give SNAIL_HOUSE"},
        Way{"G_621", "SKATEBOARD Give SNAIL_HOUSE"}, Way{"G_631", "TREE Hug"}, Way{"G_631", "SIGN Clean"},
        Way{"G_711", "CRATE Examine; CHIP Give GULL"}, Way{"G_711", "GULL Praise; Grizzle Amuse"}, Way{"G_721", "BUCKET Pour BATHTUB"},
        Way{"G_721", "BUCKET Pour Gus; Gus Hug; BUCKET Pour BATHTUB"}, Way{"G_721", "BATHTUB Push; TICKET Give BATHTUB"},
        Way{"G_731", "LANTERN Point FOG"}, Way{"G_731", "LANTERN Clean; LANTERN Point FOG"}, Way{"G_731", "TROMBONE Play"},
        Way{"G_731", "SOUP Warm"}, Way{"G_811", "PIGEON Praise; BASKET Open; OATS Give PIGEON"}, Way{"G_811", "PIGEON Trick"},
        Way{"G_821", "Brevok Ask; Brevok Pat"}, Way{"G_821", "FEATHER Throw Brevok"},
        Way{"G_821", "FEATHER Throw POSTER; HONEY Pour POSTER"}, Way{"G_831", "Thief Praise"},
        Way{"G_831", "SHOES Push; LACE Give SHOES"}, Way{"G_961", "BLANKET Give LAMP_AWAKE"}, Way{"G_961", "LAMP_AWAKE Calm"},
        Way{"G_962", "HUMMING_BIN Examine"}, Way{"G_962", "HUMMING_BIN Praise"}, Way{"G_963", "WOOL Give BENCH_KITTEN"},
        Way{"G_963", "BENCH_KITTEN Pat"}, Way{"G_964", "TOWEL Give DOUGH"}, Way{"G_964", "DOUGH Pat"}, Way{"G_965", "MIRROR Give OWL"},
        Way{"G_965", "OWL Greet"}, Way{"G_966", "DOOR Praise"}, Way{"G_966", "HONEY Pour DOOR"}));

// After an unsuitable adverb, somebody says how to do better. TARNWICK_ANSWERS=40 prints up to 40 sentences of each event with everything
// that is said in answer; TARNWICK_ANSWERS="40 7" also sets the random seed.
struct StreetEventByChance : StreetEvent, testing::WithParamInterface<const char*> {
    StreetEventByChance() : StreetEvent(GetParam()) {}
    std::set<std::string> heard() {
        auto texts = game.texts();
        return {texts.begin(), texts.end()};
    }
    // Returns the new texts that appear until the next word can be chosen or the event is over. Leaves out single words.
    std::string listen() {
        auto before = heard();
        std::string all;
        SkilledHands hands(game);
        for (int i = 0; i < 80; ++i) {
            while (hands.play()) {}
            game.run(0.4);
            for (auto& text : heard()) if (text.find(' ') != text.npos && before.insert(text).second) all += "\n        " + text;
            if (TheaterSession::Get()->IsPlaying() || !isEventThere() || !street()->IsPlaying()) break;
            if (NASStateController::Get()->GetActiveStateId() == NASStates::Interactable && i > 4) break;
            if (NASDialogueHandler::Get()->IsTalking()) game.tap(Vector2{960, 540});
        }
        return all;
    }
};
TEST_P(StreetEventByChance, ShowsAnAnswerAfterAnUnsuitableWord) {
    auto* asked = std::getenv("TARNWICK_ANSWERS");
    std::istringstream wanted(asked ? asked : "2");
    int most = 0;
    unsigned seed = 1;
    wanted >> most >> seed;
    std::mt19937 random(seed);
    auto any = [&](auto& list) { return list.at(random() % list.size()); };
    for (int said = 0; said < most; ++said) {
        if (!isEventThere() || TheaterSession::Get()->IsPlaying()) break;
        if (!street()->IsPlaying()) visitEvent();
        auto live = street()->LiveDataHandler();
        auto things = live->InteractableObjects();
        std::erase_if(things, [](auto& each) { return each->ActionIds().empty(); });
        auto thing = any(things);
        auto verbs = thing->ActionIds();
        begin(thing->InstanceId(), any(verbs));
        if (live->NeedsTarget()) {
            auto targets = live->TargetsOf(*thing, *live->GetActiveTraitData());
            if (targets.empty()) {
                street()->OnCancelInteraction();
                continue;
            }
            street()->OnTargetSelected(any(targets)->InstanceId());
        }
        auto offer = live->GetActiveAdverbDeck();
        auto adverb = any(offer);
        auto degree = live->DegreeOf(adverb);
        auto sentence = adverb + " " + live->GetActiveInteraction().ActionId + " " + live->GetActiveInteraction().InstanceId + " > "
            + live->GetActiveInteraction().TargetInstanceId;
        street()->OnAdverbSelected(adverb);
        auto answer = listen();
        if (asked) std::cout << GetParam() << ": " << sentence << " (" << nameOf(degree) << ")" << answer << "\n";
        if (degree != TrackDegreeOfSuccess::Fail) continue;
        EXPECT_FALSE(game.findAll<StreetBubble>().empty()) << sentence;
    }
}
INSTANTIATE_TEST_SUITE_P(Events, StreetEventByChance,
    testing::Values("G_111", "G_121", "G_131", "G_211", "G_221", "G_231", "G_311", "G_321", "G_331", "G_411", "G_421", "G_431", "G_511",
        "G_521", "G_531", "G_611", "G_621", "G_631", "G_711", "G_721", "G_731", "G_811", "G_821", "G_831"));

// The event can still be won after any sentences with suitable words: things that are needed for it are never eaten, given away or out of
// reach.
struct AnyStreetEvent : StreetEvents {};
TEST_P(AnyStreetEvent, CanBeWonAfterAnySuitableSentences) {
    std::mt19937 random{unsigned(settingOr("SEED", 1))};
    std::string story;
    for (int i = 0; i < 70 && NASStateController::Get()->GetActiveStateId() == NASStates::Interactable; ++i) {
        std::vector<std::string> sentences;
        auto live = street()->LiveDataHandler();
        for (auto& thing : live->InteractableObjects()) {
            for (auto& verb : thing->ActionIds()) {
                auto action = NASDataHandler::GetObjectByID<Action>(verb);
                auto sentence = thing->InstanceId() + " " + verb;
                bool isForItself = action->TargetingType == NASActionTargetingType::None;
                if (isForItself) sentences.push_back(sentence);
                else
                    for (auto& to : live->TargetsOf(*thing, *traitFor(*thing, verb)))
                        sentences.push_back(sentence + " " + to->InstanceId());
            }
        }
        ASSERT_FALSE(sentences.empty()) << story;
        auto& next = sentences[random() % sentences.size()];
        story += next + "; ";
        StreetEvents::say(next);
        if (HasFatalFailure()) FAIL() << story;
    }
    EXPECT_EQ(NASStateController::Get()->GetActiveStateId(), NASStates::EventComplete) << story;
    EXPECT_THAT(game.errors(), testing::IsEmpty()) << story;
}
INSTANTIATE_TEST_SUITE_P(Events, AnyStreetEvent,
    testing::Values(Way{"G_111", ""}, Way{"G_121", ""}, Way{"G_131", ""}, Way{"G_211", ""}, Way{"G_221", ""}, Way{"G_231", ""},
        Way{"G_311", ""}, Way{"G_321", ""}, Way{"G_331", ""}, Way{"G_411", ""}, Way{"G_421", ""}, Way{"G_431", ""}, Way{"G_511", ""},
        Way{"G_521", ""}, Way{"G_531", ""}, Way{"G_611", ""}, Way{"G_621", ""}, Way{"G_631", ""}, Way{"G_711", ""}, Way{"G_721", ""},
        Way{"G_731", ""}, Way{"G_811", ""}, Way{"G_821", ""}, Way{"G_831", ""}));

// After random touches in any order, the event can still be won. Touches on the whole screen would leave the city within seconds, so most
// of these go to the event's words and things, sometimes with two fingers. Some cancel the sentence.
struct StreetEventInAStorm : StreetEvent, testing::WithParamInterface<int> {
    static constexpr const char* events[] = {
        "G_111", "G_111", "G_221", "G_331", "G_511", "G_621", "G_131", "G_731", "G_721", "G_211", "G_321", "G_821"};
    StreetEventInAStorm() : StreetEvent(events[std::size_t(GetParam()) % std::size(events)]) {}
};
TEST_P(StreetEventInAStorm, CanStillBeWonAfterRandomTouches) {
    std::mt19937 random{unsigned(settingOr("SEED", GetParam()))};
    auto any = [&](std::size_t end) { return std::size_t(random() % end); };
    float frame = GetParam() % 2 ? 1 / 60.f : 0.2f;
    int deeds = 0;
    auto last = NASStates::None;
    for (int i = 0; i < 400 && isEventThere(); ++i) {
        if (!street()->IsPlaying()) visitEvent();
        if (!street()->IsPlaying()) break;     // the event is over, and its comic plays
        std::vector<Vector2> places{{float(any(1920)), float(any(1080))}};
        for (auto& word : game.findAll<NAS::NASWordButton>()) places.push_back(word->transform().worldPosition().xy());
        for (auto& each : street()->LiveDataHandler()->InteractableObjects())
            if (auto at = screen().toScreen(each->object(), each->Middle())) places.push_back(*at);
        std::erase_if(places, [](Vector2 at) { return at.y > 900; });          // leaves out the back button
        for (int finger = 1; finger <= (any(4) == 0 ? 2 : 1); ++finger) {
            auto at = places[any(places.size())];
            input().take({.kind = InputEvent::Press, .pointer = finger, .position = at});
            input().take({.kind = InputEvent::Release, .pointer = finger, .position = at});
        }
        if (any(12) == 0 && street()->LiveDataHandler()->GetActiveInteraction().InstanceId != "")
            VelmoNASEnvironmentScreen::Current()->Back();
        for (std::size_t frames = 1 + any(frame < 0.1f ? 50 : 5); frames > 0; --frames) {
            game.frames(1, frame);
            auto now = NASStateController::Get()->GetActiveStateId();
            deeds += now == NASStates::Behaviour && last != now;
            last = now;
        }
    }
    EXPECT_GE(deeds, TheaterSession::Get()->IsPlaying() || !isEventThere() ? 1 : 2)
        << "the random touches hardly had an effect on the event";
    EXPECT_THAT(game.errors(), testing::IsEmpty());
    game.run(12);
    bool isOver = !isEventThere() || TheaterSession::Get()->IsPlaying();
    if (isOver) return;
    if (!street()->IsPlaying()) visitEvent();
    ASSERT_TRUE(street()->IsPlaying());
    Child clever(game, game, 1);
    for (int i = 0; i < 90 && !TheaterSession::Get()->IsPlaying(); ++i) clever.playStreetEvent();
    EXPECT_TRUE(TheaterSession::Get()->IsPlaying()) << "in state " << nameOf(NASStateController::Get()->GetActiveStateId());
}
INSTANTIATE_TEST_SUITE_P(Seeds, StreetEventInAStorm, testing::Range(1, 13));

}
