// Tests deeds: panels in which a hero does what a sentence says, with any character or thing.
#include "engine/resources/Records.h"
#include "engine/resources/Resources.h"
#include "engine/screen/Puppet.h"
#include "game/MissionsEngine/HeroSettings.h"
#include "game/VelmoTheater/Assembly/PanelHandler.h"
#include "game/VelmoTheater/Panel/ButtonPicture.h"
#include "game/VelmoTheater/Panel/Deed.h"
#include "game/VelmoTheater/Panel/PanelSpot.h"
#include "game/content/ResourceContainer.h"
#include "tests/VelmoTheater/CardPanel.h"
#include "tests/VelmoTheater/PanelFaults.h"
#include <filesystem>
#include <set>

namespace {

using ::testing::IsEmpty;
using Tarnwick::MissionSystem::ComicPanel;

ComicPanel deed(const std::string& verb, const std::string& hero, const std::vector<std::string>& others) {
    ComicPanel panel;
    panel.Characters.push_back(hero + "_Theatre_Rig");
    for (auto& other : others) {
        if (hasResource("VelmoTheater/Characters/" + other + "_Theatre_Rig", ".xml")) panel.Characters.push_back(other + "_Theatre_Rig");
        else panel.Props.push_back(other);
    }
    panel.TypeOfPanel = "ComicPanel_" + verb + "_" + std::to_string(panel.Characters.size()) + "+" + std::to_string(panel.Props.size());
    panel.ComicPanelDialogCollection.push_back({0, 0, "I'll respectfully, courteously and thoughtfully do it in the rain.", {}});
    return panel;
}

struct Deeds : ::testing::Test {
    TestScreen world;
    Deeds() { useResources(world); }
    static std::vector<std::string> Verbs() {
        std::vector<std::string> verbs;
        for (auto& entry : std::filesystem::directory_iterator(SOURCE_FOLDER "/resources/VelmoTheater/Deeds"))
            if (cardPanel("Panel_" + entry.path().filename().string(), {}).ComicPanelDialogCollection.empty())
                verbs.push_back(entry.path().filename());
        return verbs;
    }
};

TEST_F(Deeds, EachVerbShowsEveryFaceWithVeryDifferentHeroesAndTargets) {
    const std::vector<std::vector<std::string>> casts{{"tovira", "Bus"}, {"nimbrel", "Comma"}, {"dorrant", "RainCloud"},
        {"belvane", "Snail"},
        {"jorrun", "Grizzle"}, {"lumira", "KingMordrake"}, {"sarnel", "Duck", "Bath"}, {"hovrin", "Cake", "Grizzle"}};
    ASSERT_FALSE(Verbs().empty());
    for (auto& verb : Verbs())
        for (auto& cast : casts) {
            if (cast.size() > 2 && !Deed(verb).Has("Second")) continue;
            auto panel = showAtRest(world, deed(verb, cast[0], {cast.begin() + 1, cast.end()}));
            EXPECT_THAT(faultsOf(*panel), IsEmpty()) << verb << " " << cast[0] << " " << cast[1];
            panel->object().destroyNow();
        }
    EXPECT_THAT(world.errors(), IsEmpty());
}

TEST_F(Deeds, PicturesOnButtonsContainTheFacesOfTheHeroAndTheTarget) {
    const std::vector<std::string> heroes{"tovira", "dorrant", "nimbrel", "jorrun", "kestro"};
    std::size_t count = 0;
    for (auto& verb : Verbs()) {
        auto panel = ButtonPicture::LoadPanel(verb, heroes[count++ % heroes.size()], nullptr);
        ASSERT_TRUE(panel) << verb;
        rest(world, *panel);
        auto picture = panel->object().get<ButtonPicture>();
        Vector2 half{picture->size / 2, picture->size / 2};
        for (std::string spot : {"Hero face", "Target face"}) {
            auto face = PanelSpot::Read(spot).Find(panel->object());
            ASSERT_TRUE(face) << verb;
            Vector2 at = panel->object().find("Stage/Cast")->transform.toLocal(*face).xy();
            EXPECT_TRUE(Rectangle(picture->middle - half * 0.9f, half * 1.8f).contains(at)) << verb << ": " << spot << " is cut off";
        }
        panel->object().destroyNow();
    }
    EXPECT_THAT(world.errors(), IsEmpty());
}

TEST_F(Deeds, ASentenceFindsThePanelOfItsVerb) {
    PanelHandler::Footprints footprints;
    PanelHandler::Heights heights;
    for (auto& verb : Verbs()) EXPECT_EQ(PanelHandler::FindPanelID({verb}, 1, 2, footprints, heights), "ComicPanel_" + verb + "_2+1");
}

TEST_F(Deeds, HandsTouchTheTargetWhateverItsSize) {
    for (std::string target : {"Bus", "Comma", "Lighthouse"}) {
        auto panel = showAtRest(world, deed("Push", "nimbrel", {target}));
        auto wanted = PanelSpot::Read("Target left 0.65").Find(panel->object());
        auto hand = PanelSpot::Read("Hero farHand").Find(panel->object());
        ASSERT_TRUE(wanted && hand);
        EXPECT_LT((*wanted - *hand).length(), 15) << target;
        panel->object().destroyNow();
    }
}

// In "give the cake to Grizzle", the cake is the target. In "put Brevok on the cake", Brevok counts as a thing, too, and comes first.
TEST_F(Deeds, ThingsFillTheSlotsBeforeCharacters) {
    auto panel = showAtRest(world, deed("Push", "tovira", {"Cake", "Grizzle"}));
    EXPECT_EQ(ShownInPanel(panel->object(), "Target")->name, "Cake");
    EXPECT_TRUE(PersonIn(*ShownInPanel(panel->object(), "Second")));
    auto sentence = deed("Push", "tovira", {"Cake"});
    sentence.Props = {"Brevok", "Cake"};
    panel = showAtRest(world, sentence);
    EXPECT_TRUE(PersonIn(*ShownInPanel(panel->object(), "Target")));
    EXPECT_EQ(ShownInPanel(panel->object(), "Second")->name, "Cake");
}

// Two people talk, and the cake stands between them.
TEST_F(Deeds, EmptyTextInsteadOfAThingLeavesItsSlotToACharacter) {
    ComicPanel talk;
    talk.TypeOfPanel = "ComicPanel_Talk";
    talk.Characters = {"tovira_Theatre_Rig", "Grizzle_Theatre_Rig"};
    talk.Props = {"", "Cake"};
    auto panel = showAtRest(world, talk);
    EXPECT_TRUE(PersonIn(*ShownInPanel(panel->object(), "Target")));
    EXPECT_EQ(ShownInPanel(panel->object(), "Second")->name, "Cake");
    EXPECT_THAT(faultsOf(*panel), IsEmpty());
}

ComicPanel outcome(const std::string& thing, const std::string& hero) {
    ComicPanel panel;
    panel.TypeOfPanel = "ComicPanel_Outcome";
    panel.Characters = {hero + "_Theatre_Rig"};
    panel.Props = {thing};
    panel.Background = "Park:Chimney";
    return panel;
}

// After "copy the bus", the picture of the bus already contains the hero.
TEST_F(Deeds, HeroIsInThePictureOnce) {
    for (std::string thing : {"PASSING_BUS_Two", "PASSING_BUS_Stopped"}) {
        auto panel = showAtRest(world, outcome(thing, "lumira"));
        int heroes = 0;
        for (auto& puppet : panel->object().findAllBelow<Puppet>()) heroes += puppet->figure == "lumira";
        EXPECT_EQ(heroes, 1) << thing;
        panel->object().destroyNow();
    }
}

// The player can be any hero, and the hero's alter ego. If another person in the panel was one of them, players would see themselves twice.
TEST_F(Deeds, OnlyTheHeroIsSomebodyWhomThePlayerCanBe) {
    std::set<std::string> playable;
    for (auto& path : resourcesIn("Data/Hero/", ".xml")) {
        auto hero = sharedRecord<HeroSettings>(path);
        playable.insert(hero->HeroID.str());
        if (auto alterEgo = hero->CharacterAlterEgoModel()) playable.insert(alterEgo->name);
    }
    ASSERT_TRUE(playable.contains("umber"));
    for (auto& verb : Verbs())
        for (std::string target : {"Bus", "Female_01Pedestrian"}) {
            auto panel = showAtRest(world, deed(verb, "tovira", {target}));
            for (auto& figure : panel->object().findAllBelow<Puppet>())
                EXPECT_TRUE(figure->figure == "tovira" || !playable.contains(figure->figure)) << verb << " " << figure->object().path();
            panel->object().destroyNow();
        }
}

TEST_F(Deeds, TraceOfADeedStaysOnItsTarget) {
    auto panel = outcome("Bus", "lumira");
    panel.Decal = "Mend";
    auto shown = showAtRest(world, panel);
    EXPECT_TRUE(ShownInPanel(shown->object(), "Plaster1"));
    EXPECT_THAT(faultsOf(*shown), IsEmpty());
    for (auto& verb : Verbs()) {
        if (!Deed(verb).Has("Trace")) continue;
        panel.Decal = verb;
        showAtRest(world, panel)->object().destroyNow();
    }
    EXPECT_THAT(world.errors(), IsEmpty());
}

TEST_F(Deeds, PlaceWithANameLooksTheSameInAllPanels) {
    auto skyIn = [&](const std::string& thing, const std::string& place) {
        auto panel = outcome(thing, "lumira");
        panel.Background = place;
        return showAtRest(world, panel)->object().find("Stage/Backdrop/Park/Sun")->transform.position();
    };
    EXPECT_EQ(skyIn("Bus", "Park:Chimney"), skyIn("Duck", "Park:Chimney"));
    EXPECT_NE(skyIn("Bus", "Park:Chimney"), skyIn("Bus", "Park:Pond"));
}

// Players keep their comics for ever, also if a later version of the game has no such verb.
TEST_F(Deeds, PanelThatNoLongerExistsIsReplacedByAGeneralOne) {
    auto panel = showAtRest(world, deed("Yodel", "tovira", {"Bus"}));
    EXPECT_TRUE(ShownInPanel(panel->object(), "Hero"));
    EXPECT_EQ(ShownInPanel(panel->object(), "Target")->name, "Bus");
    EXPECT_THAT(faultsOf(*panel), IsEmpty());
}

TEST_F(Deeds, SpotsAreReadFromShortTexts) {
    auto spot = PanelSpot::Read("Target left 0.6 -10 20");
    EXPECT_EQ(spot.name + " " + spot.part, "Target left");
    EXPECT_FLOAT_EQ(spot.along, 0.6f);
    EXPECT_EQ(spot.offset, Vector2(-10, 20));
    EXPECT_EQ(PanelSpot::Read("Hero face 5 6").offset, Vector2(5, 6));
    EXPECT_EQ(PanelSpot::Read("-120 40").offset, Vector2(-120, 40));
    EXPECT_FALSE(PanelSpot::Read("").isSet());
    EXPECT_ANY_THROW(PanelSpot::Read("Target nose"));
    EXPECT_ANY_THROW(PanelSpot::Read("Target face 5"));
}

}
