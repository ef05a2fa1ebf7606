#include "game/MissionsEngine/LocationHandler.h"
#include "engine/screen/Puppet.h"
#include "game/VelmoTheater/Panel/HeroInPicture.h"
#include "game/VelmoTheater/Panel/TheaterActiveComicPanel.h"
#include "game/VelmoTheater/Playback/TheaterManager.h"
#include "game/nas/mode/NASPanelBuilder.h"
#include "tests/TestGame.h"

namespace Tarnwick::NAS {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct PanelBuilder : testing::Test {
    TestGame game{"03_Audio", "12_UI", "05_GlobalManagers", "10_VelmoTheatre"};
    Ref<NASPanelBuilder> builder = game.add("<object><NASPanelBuilder/></object>")->get<NASPanelBuilder>();
    PanelBuilder() { builder->Initialise(); }

    static TheaterPanelSequence designed(List<Text> characters, Text background) {
        TheaterPanelSequence sequence;
        auto& panel = sequence.Panels.emplace_back();
        panel.PanelID = "ComicPanel_Talk";
        panel.Characters = panel.Props = std::move(characters);
        panel.Background = std::move(background);
        return sequence;
    }
};

TEST_F(PanelBuilder, EventWithoutAnIntroContinuesAtOnce) {
    Counter finished(TheaterManager::Get()->OnFinishEvents);
    builder->PlayIntroTheatre();
    game.run(0.2);
    EXPECT_EQ(finished, 1);
}

TEST_F(PanelBuilder, SentenceWithoutAPanelGetsABlankOneThatReportsWhenItCanClose) {
    ActionPanelVariables sentence;
    sentence.Action = "Sneeze";
    sentence.Characters = {"tovira_Theatre_Rig"};
    sentence.UseReadyToCloseTrigger = true;
    auto panel = NASPanelBuilder::BuildPanel(sentence);
    EXPECT_EQ(panel.TypeOfPanel, NASPanelBuilder::BLANK_PANEL_ID);
    Counter ready(TheaterManager::Get()->OnReadyToCloseEvent);
    builder->StartNewSequence();
    builder->AddActionToTheatre(sentence);
    builder->StartTheatre();
    for (int i = 0; i < 3; ++i) {
        game.run(2);
        TheaterManager::Get()->OnUserClick();
    }
    EXPECT_GE(ready, 1);
}

TEST_F(PanelBuilder, TextsOfAThingReplaceTheDefaultTextsOfTheVerb) {
    ActionPanelVariables sentence;
    sentence.Action = "Hug";
    sentence.Characters = {"tovira_Theatre_Rig", "Grandma_Theatre_Rig"};
    DefaultDialogueData own("Hug");
    own.RandomDialogueStrings = {{.RandomDialogueStrings = {"Mind my wool."}}};
    for (bool hasOwn : {true, false}) {
        builder->ResetSequenceList();
        builder->StartNewSequence();
        builder->AddActionToTheatre(sentence, hasOwn ? &own : nullptr);
        builder->StartTheatre();
        game.run(2);
        EXPECT_EQ(game.sees("Mind my wool."), hasOwn);
    }
}

TEST_F(PanelBuilder, SecondSentenceOfATurnShowsTheNewStateOfItsCharacter) {
    ActionPanelVariables sentence;
    sentence.Action = "Ask";
    sentence.Characters = {"tovira_Theatre_Rig", "BATH_TAM_Default_Theatre_Rig"};
    sentence.ObjectStates = {"Default"};
    for (int i = 0; i < 2; ++i) {
        builder->StartNewSequence();
        builder->AddActionToTheatre(sentence);
    }
    builder->StartTheatre();
    builder->AddSequenceToTheater(1, "Choir");
    std::set<std::string> seen;
    for (int i = 0; i < 9; ++i) {
        if (auto panel = TheaterManager::Get()->ActivePanel()) seen.insert(panel->PanelData().Characters.at(1).str());
        game.run(1);
        TheaterManager::Get()->OnUserClick();
        game.run(1);
    }
    EXPECT_THAT(seen, ElementsAre("BATH_TAM_Choir_Theatre_Rig", "BATH_TAM_Default_Theatre_Rig"));
}

// A saved panel keeps its hero: "You get room nine" was said to Lumira, even if the player has chosen Tovira since then.
TEST_F(PanelBuilder, SavedComicKeepsItsHeroAfterThePlayerHasChosenAnotherOne) {
    NASPanelBuilder::ComicPanel saved;
    saved.TypeOfPanel = "ComicPanel_Star";
    saved.Props = {"CHEESE_Guest"};
    for (std::string hero : {"", "lumira"}) {
        if (!hero.empty()) saved.Characters = {hero + "_Theatre_Rig"};
        auto panel = TheaterActiveComicPanel::Load(saved, nullptr);
        panel->ShowPanel(true);
        EXPECT_EQ(panel->object().findBelow<HeroInPicture>()->object().get<Puppet>()->figure, hero.empty() ? "tovira" : hero);
        panel->object().destroyNow();
    }
}

TEST_F(PanelBuilder, PlaceholdersInDesignedComicsBecomeTheRoomsCharacters) {
    NASPanelBuilder::Replacements replacements;
    replacements["Guard{Scared}"] = "Thug_02";
    replacements["Guard"] = "Thug_02";
    auto made = NASPanelBuilder::GetSequenceWithReplacements(designed({"Guard{Scared}", "Guard", "Guards"}, "Park"), replacements, true);
    EXPECT_THAT(made.Panels[0].Characters, ElementsAre("Thug_02_Scared", "Thug_02", "Guards"));
    EXPECT_THAT(made.Panels[0].Props, ElementsAre("Thug_02_Scared", "Thug_02", "Guards"));
    builder->AddToReplacementDictionary("Guard", "Thug_01");
    EXPECT_THAT(game.errors(), IsEmpty());
    builder->AddToReplacementDictionary("Guard", "Thug_03");
    EXPECT_EQ(game.errors().size(), 1u) << "a second replacement for the same name must be reported";
}

TEST_F(PanelBuilder, BackgroundFitsThePlaceAndTheTimeOfDay) {
    auto city = LocationHandler::Get();
    ASSERT_TRUE(city);
    city->SetCurrentSubLocation("Alley");
    struct Case { const char *time, *there, *designed, *shown; };
    const Case cases[] = {
        {"Day", "Park_Pond_Alley_01_Wide", "Street_Alley_01_Wide", "Park_Pond_Alley_01_Wide"},
        {"Day", "Park_Pond_Alley_Wide", "Street_Alley_12_Wide", "Park_Pond_Alley_Wide"},
        {"Night", "Park_Pond_Alley_01_Night_Wide", "Street_Alley_01_Wide", "Park_Pond_Alley_01_Night_Wide"},
        {"Night", "Park_Pond_Alley_Night_Near", "Street_Alley_01_Near", "Park_Pond_Alley_Night_Near"},
        {"Day", "", "Street_Alley_07_Near", "Street_Alley_07_Near"},
        {"Day", "", "Street", "Street"},
        {"Night", "", "Street", "StreetNight"},
        {"Winter", "", "Park", "ParkWinter"},
        {"Night", "", "Park:Chimney", "ParkNight:Chimney"},
        {"Night", "", "ParkNight", "ParkNight"},
    };
    for (auto& c : cases) {
        if (*c.there) game.write("VelmoTheater/Places/" + std::string(c.there) + ".xml", "<object/>");
        city->SetCurrentRegion("Park", "Pond", std::string_view(c.time));
        EXPECT_EQ(NASPanelBuilder::GetBackground(c.designed), c.shown) << c.time;
    }
}

}
}
