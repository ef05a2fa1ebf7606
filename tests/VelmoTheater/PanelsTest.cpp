#include "engine/resources/Resources.h"
#include "engine/screen/Image.h"
#include "engine/screen/Label.h"
#include "engine/sound/Sound.h"
#include "game/NAS_PickACard/Controller/DesignerDataFiles.h"
#include "game/VelmoTheater/QuenorSpeechBubbleType.h"
#include "tests/VelmoTheater/CardPanel.h"
#include "game/VelmoTheater/Panel/ComicPage.h"
#include "game/VelmoTheater/Panel/Entrance.h"
#include "game/VelmoTheater/Panel/PanelSpot.h"
#include "game/VelmoTheater/Panel/TheaterActiveComicPanel.h"
#include "game/VelmoTheater/Panel/TheaterComicSlots.h"
#include "game/VelmoTheater/Panel/TheaterPanelSpeechBubble.h"
#include "generators/PanelPlaces.h"
#include "tests/InParts.h"
#include "tests/VelmoTheater/CastOfPanels.h"
#include "tests/VelmoTheater/ContactPrint.h"
#include "tests/VelmoTheater/PanelFaults.h"
#include "tests/engine/screen/TestScreen.h"
#include "tests/ui/Legibility.h"
#include <sstream>

namespace {

using ::testing::IsEmpty;

struct Panels : ::testing::Test {
    TestScreen world;
    Panels() { useResources(world); }

    Ref<TheaterActiveComicPanel> show(const std::string& panelId, const std::vector<std::string>& actors) {
        return show(cardPanel(panelId, actors));
    }
    Ref<TheaterActiveComicPanel> show(const Tarnwick::MissionSystem::ComicPanel& panel) {
        auto stage = TheaterActiveComicPanel::Load(panel, nullptr);
        stage->ShowPanel(true);
        stage->GetDialogHandler().ShowAllDialogue();
        return stage;
    }
};

TEST_F(Panels, EveryPanelOfTheCardGameHasASpeechBubbleForEachOfItsLines) {
    using namespace Tarnwick::NASPickACard;
    auto casts = castOfPanels();
    for (auto& [id, panel] : Controller::VARORAPanelCollectionController::LoadData().CardCollection) {
        auto stage = show(id, withHero("tovira", casts[id]));
        EXPECT_EQ(stage->GetDialogHandler().BubbleCount(), int(panel->Dialogs.size())) << id;
        stage->object().destroyNow();
    }
    for (auto& [id, target] : Controller::TargetCardsController::LoadData().CardCollection) {
        auto name = id.substr(id.find('_') + 1);
        EXPECT_TRUE(
            hasResource("VelmoTheater/Props/" + name, ".xml") || hasResource("VelmoTheater/Characters/" + name + "_Theatre_Rig", ".xml"))
            << "there is no character or prop for " << id;
    }
    EXPECT_THAT(world.errors(), IsEmpty());
}

struct EveryPanel : Panels, InParts<4> {};
TEST_P(EveryPanel, CanBeRead) {
    using namespace Tarnwick::NASPickACard;
    auto tables = Controller::VARORAPanelCollectionController::LoadData();
    auto casts = castOfPanels();
    for (auto letters : {"OpenDyslexic", "Andika"}) {
        setReadingFont(letters);
        for (auto& [id, panel] : partOf(tables.CardCollection)) {
            auto stage = show(id, withHero("tovira", casts[id]));
            world.frames(12, 0.05f);                           // waits until the bubbles have their full size
            for (auto& [bubble, fault] : illegible(stage->object()))
                ADD_FAILURE() << id << ", " << letters << ": " << bubble << " " << fault;
            stage->object().destroyNow();
        }
    }
}
IN_PARTS(EveryPanel);

TEST_F(Panels, TextStaysWithinTheAreaOfItsBubble) {
    auto stage = show("Panel_Thief_Chat", {"tovira", "Thief"});
    for (auto* words : {"No.", "Hullabalooooooooooooooooo!",
             "I have been looking for this shoe since Tuesday, and now that I have found it, I can't find the other one, which is a "
             "pity."}) {
        for (auto& bubble : stage->object().findAllBelow<TheaterPanelSpeechBubble>()) {
            bubble->SetText(words);
            world.frames(3);
            auto room = bubble->transform().rectangle();
            auto label = bubble->object().findBelow<Label>();
            Vector2 needed = label->naturalSize(label->transform().rectangle().size.x + 1);
            EXPECT_LE(label->transform().rectangle().size.x, room.size.x) << words;
            EXPECT_LE(std::min(needed.y, label->transform().rectangle().size.y), room.size.y) << words;
        }
    }
}

TEST_F(Panels, EntranceAnimationEndsAtThePositionInTheTemplate) {
    auto thing = world.add("<object position='10 20' scale='2 2 1'><Entrance at='0.2' from='-500 0' arc='90' scale='0' turn='180' "
                           "wobbles='0.2' shakes='9'/></object>");
    EXPECT_LT(thing->transform.position().x, -400);
    world.frames(10);
    EXPECT_EQ(thing->transform.scale().x, 0);
    world.frames(90);
    EXPECT_EQ(thing->transform.position(), Vector3(10, 20));
    EXPECT_EQ(thing->transform.scale(), Vector3(2, 2, 1));
    thing->get<Entrance>()->Play();
    EXPECT_EQ(thing->transform.scale().x, 0);
    thing->get<Entrance>()->SkipToEnd();
    EXPECT_EQ(thing->transform.position(), Vector3(10, 20));
}

TEST_F(Panels, SoundsPlayInAnimationsButNotInStillPictures) {
    auto heard = [&](const char* id) {
        auto panel = show(id, {"tovira", "Thief"});
        bool isHeard = false;
        for (int i = 0; i < 60; ++i) {
            world.frames(1);
            for (auto& sound : panel->object().findAllBelow<Sound>()) isHeard |= sound->isPlaying();
        }
        panel->object().destroyNow();
        return isHeard;
    };
    EXPECT_TRUE(heard("Panel_Throw_Fail"));
    EXPECT_TRUE(heard("Panel_CometDash"));
    auto still = show("Panel_Throw_Fail", {"tovira", "Thief"});
    still->SkipToEnd();
    world.frames(30);
    for (auto& sound : still->object().findAllBelow<Sound>()) EXPECT_FALSE(sound->isPlaying());
}

TEST_F(Panels, SuccessDecalPopsUpAndFadesOut) {
    auto decal = world.add("<object scale='0.2 0.2 1'><Image/><SucessDecal/></object>");
    world.frames(13);
    EXPECT_EQ(decal->transform.scale().x, 1);
    EXPECT_GT(decal->get<Image>()->colour.a, 0.8f);
    world.frames(12);
    EXPECT_EQ(decal->get<Image>()->colour.a, 0);
    auto still = show("ComicPanel_Hooray", {"tovira"});
    still->SkipToEnd();
    EXPECT_FALSE(still->object().find("Stage/Behind/Flash")->isActive());
}

TEST_F(Panels, ColourOfTheBackgroundShapeDependsOnThePictureNumber) {
    auto colour = [](unsigned picture) {
        auto stage = TheaterActiveComicPanel::Load(cardPanel("ComicPanel_Hooray", {"tovira"}), nullptr, false, picture);
        return stage->object().find("Stage/Behind/Bang")->get<Image>()->colour;
    };
    EXPECT_EQ(colour(7), colour(7));
    EXPECT_NE(colour(7), colour(8));
}

TEST_F(Panels, SunIsHiddenInNightBackgrounds) {
    auto panel = cardPanel("ComicPanel_Talk", {"tovira", "Thief"});
    for (auto& path : resourcesIn("VelmoTheater/Places", ".xml")) {
        if (!path.ends_with("Night")) continue;
        panel.OverriddenBackgroundId = path.substr(path.rfind('/') + 1);
        auto stage = show(panel);
        auto place = stage->object().find("Stage/Backdrop/" + panel.OverriddenBackgroundId.str());
        ASSERT_TRUE(place) << path;
        auto sun = place->find("Sun");
        EXPECT_FALSE(sun && sun->isActive()) << path;
        stage->object().destroyNow();
    }
}

TEST_F(Panels, ThingThatIsUsedInTheActionIsNotAlsoDrawnInTheBackground) {
    auto firsBehind = [](const std::string& acting) {
        int count = 0;
        for (unsigned picture = 1; picture < 30; ++picture) {
            Tarnwick::MissionSystem::ComicPanel panel;
            panel.TypeOfPanel = "ComicPanel_Star";
            panel.Props = {acting};
            panel.Background = "Park";
            auto stage = TheaterActiveComicPanel::Load(panel, nullptr, false, picture);
            count += bool(stage->object().find("Stage/Backdrop/Park/Fir"));
            stage->object().destroyNow();
        }
        return count;
    };
    EXPECT_GT(firsBehind("Umbrella"), 0);
    EXPECT_EQ(firsBehind("KEVIN_Default"), 0);
}

TEST(ComicPage, PanelsNeverOverlap) {
    for (Vector2 size : {Vector2{1920, 1080}, Vector2{1440, 1080}, Vector2{2520, 1080}})
        for (int count = 1; count <= ComicPage::MaxPanels; ++count) {
            auto places = ComicPage::PanelRectangles(count, size);
            ASSERT_EQ(int(places.size()), count);
            for (auto& a : places) {
                EXPECT_TRUE(Rectangle({0, 0}, size).contains(a.min) && Rectangle({0, 0}, size).contains(a.max()));
                for (auto& b : places) {
                    EXPECT_TRUE(&a == &b || a.max().x < b.min.x || b.max().x < a.min.x || a.max().y < b.min.y || b.max().y < a.min.y);
                }
            }
        }
}

// Rooms have large things, tall things, and pictures with several people. The picture CLASS, for example, shows Mei, with Tam behind her.
TEST_F(Panels, FacesStayVisibleBesideLargeThingsAndOtherPeople) {
    struct Case { const char* panel; std::vector<std::string> actors; const char* answer = ""; };
    for (auto& [id, actors, answer] : {Case{"ComicPanel_Doing_2+1", {"tovira", "Gus", "LAST_PAGE_Default"}},
             {"ComicPanel_Show_2+1", {"tovira", "Gus", "LAST_PAGE_Default"}},
             {"ComicPanel_Doing_2+0", {"tovira", "CLASS_Default"}, "Shh! We have our hands up."},
             {"ComicPanel_Doing_1+1", {"tovira", "LAMP_POST"}, "I saw nothing. I start at dark."},
             {"ComicPanel_Doing_1+2", {"tovira", "CARD", "KEVIN_Default"}, "Is this sand? It feels like moss."},
             {"ComicPanel_Throw_Success", {"tovira", "Zorvath", "VOTES_Default"}}})
        for (unsigned picture = 1; picture <= 3; ++picture) {
            auto panel = cardPanel(id, actors);
            if (*answer) panel.ComicPanelDialogCollection.push_back({1, 0, answer, QuenorSpeechBubbleType::Default});
            auto stage = showAtRest(world, panel, picture);
            EXPECT_THAT(faultsOf(*stage), IsEmpty()) << id << ", picture " << picture;
            stage->object().destroyNow();
        }
    EXPECT_THAT(world.errors(), IsEmpty());
}

TEST_F(Panels, StoryPanelsHaveRoomForTwoSpeakersAndAThing) {
    constexpr auto words = "I have looked for it in every street since Tuesday, Gus.";
    for (std::string kind : {"Talk", "Thanks", "Lost", "Trouble", "Quarrel", "Give", "Hooray", "Ahead", "Throw_Success"}) {
        auto panel = cardPanel("ComicPanel_" + kind, {"tovira", "Grizzle"});
        panel.Props = {"Cake"};
        if (isThingsPlaceTaken(kind, 2)) panel.Props = {"", "Cake"};
        panel.ComicPanelDialogCollection = {{0, 0, words, QuenorSpeechBubbleType::Default}, {1, 0, words, QuenorSpeechBubbleType::Default}};
        auto stage = showAtRest(world, panel);
        EXPECT_THAT(faultsOf(*stage), IsEmpty()) << kind;
        auto positionOf = [&](const char* slot) { return PanelSpot::Read(slot).Find(stage->object()).value(); };
        EXPECT_GT((positionOf("Second") - positionOf("Target")).length(), 200) << kind << ": one covers the other";
        stage->object().destroyNow();
    }
    EXPECT_THAT(world.errors(), IsEmpty());
}

TEST_F(Panels, SecondCharacterIsNeitherGivenNorThrown) {
    for (auto* kind : {"ComicPanel_Give", "ComicPanel_Ahead", "ComicPanel_Throw_Success"}) {
        auto stage = show(kind, {"tovira", "Grizzle"});
        EXPECT_TRUE(stage->object().find("Stage/Cast/Second")->isSwitchedOn()) << kind;
        EXPECT_FALSE(stage->object().find("Stage/Cast/Target")->isSwitchedOn()) << kind;
        stage->object().destroyNow();
    }
}

// These deeds are designed for one target, but stories can show a third character or thing in them.
TEST_F(Panels, ThirdCharacterStandsBesideTheTargetOfADeed) {
    for (std::string deed : {"BigLadle", "BigPicnic", "CakeExpress", "LeafLetter", "SmallSunrise", "SpringClean", "Amuse", "Build"}) {
        auto panel = cardPanel("ComicPanel_" + deed, {"tovira", "Grizzle"});
        panel.Props = {"", "Cake"};
        auto stage = showAtRest(world, panel);
        EXPECT_THAT(faultsOf(*stage), IsEmpty()) << deed;
        auto at = [&](const char* spot) { return PanelSpot::Read(spot).Find(stage->object()).value(); };
        EXPECT_LT(at("Target").x, at("Second left 0.2").x) << deed << ": one covers the other";
        stage->object().destroyNow();
    }
    EXPECT_THAT(world.errors(), IsEmpty());
}

// Somebody who sits has their legs on one side, so the middle of their upper edge isn't on their head.
TEST_F(Panels, AHatBelongsOnTheBrowOfPeopleAndOnTopOfThings) {
    for (std::string target : {"Gloop", "Umbrella"}) {
        bool isPerson = target == "Gloop";
        auto* panel = isPerson ? "Panel_Street_StickyBuns_Splat" : "Panel_Street_DeepPuddle_Splash";
        auto stage = showAtRest(world, cardPanel(panel, {"tovira", target}));
        auto& cast = stage->object().find("Stage/Cast")->transform;
        auto at = [&](const char* spot) { return cast.toLocal(PanelSpot::Read(spot).Find(stage->object()).value()); };
        EXPECT_LT((at("Target head") - at(isPerson ? "Target brow" : "Target top")).length(), 1) << target;
        EXPECT_GT((at("Target head") - at(isPerson ? "Target top" : "Target brow")).length(), 20) << target;
        stage->object().destroyNow();
    }
}

// If the tail followed small movements such as breathing, the speech bubble would be drawn again in every frame.
TEST_F(Panels, BubbleTailFollowsAMovingSpeakerButNotTheirBreathing) {
    auto page = world.add("<object at='fill'><Canvas/><object name='Speaker' position='-400 -300' size='300 600'><Puppet "
                          "figure='tovira'/></object><object name='Place' position='200 200' size='500 300'/></object>");
    auto bubble = instantiate(loadTemplate("VelmoTheater/SpeechBubbles/TheaterSpeechBubbleDefault"), page->find("Place"))
                      ->get<TheaterPanelSpeechBubble>();
    auto speaker = bubble->speaker = page->find("Speaker");
    bubble->SetText("Quack?");
    world.frames(60);                          // waits until the bubble's own animation has ended
    auto tip = bubble->FindTail().tip;
    world.frames(100);
    EXPECT_EQ(bubble->FindTail().tip, tip);
    speaker->transform.setPosition(Vector2{500, -300});
    world.frames(1);
    EXPECT_GT(bubble->FindTail().tip.x, tip.x + 100);
}

// ---- pictures for people to check, in build/pictures/

// Saves all styles of speech bubbles in build/pictures/bubbles.png.
TEST_F(Panels, AllBubbleStylesAreDrawnWithoutErrors) {
    auto page = world.add("<object at='fill'><Canvas/><Image colour='sky'/></object>");
    int i = 0;
    for (auto style : valuesOf<QuenorSpeechBubbleType>()) {
        std::string name(nameOf(style));
        auto place = world.add("<object size='300 250'/>");
        place->setParent(page);
        place->transform.setPosition(Vector2{-790.f + 316 * float(i % 6), 340.f - 330 * float(i / 6)});
        auto bubble =
            instantiate(loadTemplate("VelmoTheater/SpeechBubbles/TheaterSpeechBubble" + name), place)->get<TheaterPanelSpeechBubble>();
        bubble->SetText(style == QuenorSpeechBubbleType::Rough ? "BOING!" : "I am " + name + ".");
        bubble->alignment = {};
        ++i;
    }
    world.frames(60);
    world.picture("bubbles");
    EXPECT_THAT(world.errors(), IsEmpty());
}

// Saves the sentence "Tovira bravely throws a jelly at the thief" with success and without: sentence-well.png, sentence-badly.png
TEST_F(Panels, SuccessfulAndFailedSentencesAreDrawnWithoutErrors) {
    using Style = QuenorSpeechBubbleType;
    auto well = cardPanel("ComicPanel_Throw_Success", {"tovira", "Thief", "Jelly"}),
         badly = cardPanel("ComicPanel_Throw_Fail", {"tovira", "Thief", "Jelly"});
    well.ComicPanelDialogCollection = {
        {0, 0, "Tovira bravely throws a jelly at the thief.", Style::Caption}, {1, 0, "Cherry! My favourite.", Style::Default}};
    badly.ComicPanelDialogCollection = {
        {0, 0, "Tovira bravely throws a jelly at the thief.", Style::Caption}, {1, 0, "Nearly!", Style::Default}};
    for (auto& [name, panel] : {std::pair{"sentence-well", well}, {"sentence-badly", badly}}) {
        auto stage = show(panel);
        world.frames(120);
        world.picture(name);
        stage->object().destroyNow();
    }
    EXPECT_THAT(world.errors(), IsEmpty());
}

// Saves sheets with small pictures of 25 panels each (contact prints): panels-1.png and so on. Normally this is one sheet, with panels from
// the whole table. TARNWICK_PANELS=all saves all panels. TARNWICK_PANELS="Panel_Throw tovira Thief; ..." saves each of these panels 25
// times, with different backgrounds and details.
TEST_F(Panels, ContactPrintsWithManySmallPicturesAreSaved) {
    constexpr int perSheet = ContactPrint::perSheet;
    std::string asked = std::getenv("TARNWICK_PANELS") ? std::getenv("TARNWICK_PANELS") : "";
    const char* heroes[] = {
        "tovira", "quarrix", "belvane", "nimbrel", "dorrant", "lumira", "jorrun", "kestro", "hovrin", "pellucis", "garrowin"};
    const char* manners[] = {"", "adverb_bravely", "adverb_quickly", "adverb_kindly", "adverb_loudly", "adverb_secretly", "adverb_happily"};
    std::vector<std::vector<std::string>> wanted;
    if (asked.find(' ') != asked.npos) {
        std::istringstream all(asked);
        for (std::string one; std::getline(all, one, ';');) {
            std::istringstream words(one);
            wanted.insert(wanted.end(), perSheet, {std::istream_iterator<std::string>(words), {}});
        }
    } else {
        for (auto& [id, casts] : castOfPanels()) {
            wanted.push_back(withHero(heroes[wanted.size() % std::size(heroes)], casts));
            wanted.back().insert(wanted.back().begin(), id);
        }
        if (asked != "all") {
            Chance chance(3);
            chance.shuffle(wanted);
            wanted.resize(perSheet);
        }
    }
    ContactPrint prints(world, "panels");
    for (std::size_t i = 0; i < wanted.size(); ++i) {
        auto panel = cardPanel(wanted[i][0], {wanted[i].begin() + 1, wanted[i].end()});
        panel.Background = manners[i % std::size(manners)];
        auto stage = TheaterActiveComicPanel::Load(panel, nullptr, false, unsigned(i) + 1);
        stage->ShowPanel(true);
        stage->GetDialogHandler().ShowAllDialogue();
        world.frames(90);
        prints.Add(*stage);
        stage->object().destroyNow();
    }
    EXPECT_THAT(world.errors(), IsEmpty());
}

}
