#include "engine/resources/Records.h"
#include "engine/screen/Puppet.h"
#include "game/NAS_PickACard/Controller/PickACardDesignerDataManager.h"
#include "game/NAS_PickACard/GamePlay/RoundResult.h"
#include "engine/screen/Label.h"
#include "game/VelmoTheater/Assembly/HeroQuipFormatter.h"
#include "game/VelmoTheater/Assembly/PanelHandler.h"
#include "game/VelmoTheater/Assembly/SequenceCreator.h"
#include "game/tools/demo/ComicBookBuilder.h"
#include "game/VelmoTheater/Panel/TheaterActiveComicPanel.h"
#include "game/kernel/QuenorHeroID.h"
#include "game/nas/Words.h"
#include "tests/TestGame.h"

namespace {

using namespace Tarnwick::MissionSystem;
using namespace Tarnwick::NASPickACard;
using enum TheaterPropFootprint;
using ::testing::ElementsAre;

struct Assembly : ::testing::Test {
    TestGame game{Build::Development};
};

// ---- comics from the designers' files

TEST_F(Assembly, BubblesAreSortedByRowAndHaveTheHerosOwnTexts) {
    TheaterPanelSequence designed;
    auto& panel = designed.Panels.emplace_back();
    panel.PanelID = "ComicPanel_Talk";
    auto say = [&](int column, int row, const char* words) {
        auto& line = panel.Dialogue.emplace_back();
        line.Column = column;
        line.Row = row;
        line.Text = words;
        return &line;
    };
    say(0, 1, "third");
    say(1, 0, "second");
    auto first = say(0, 0, "first");
    first->overriderTexts = {{QuenorHeroID::tovira, "First!"}, {QuenorHeroID::quarrix, "One."}, {QuenorHeroID::tovira, "Whoosh!"}};
    say(0, 0, "the place is taken");
    say(0, 4, "too low");
    say(1, 1, "")->overriderTexts = {{QuenorHeroID::tovira, "nobody says this"}};
    auto strip = SequenceCreator::GetSequenceFromTheaterPanelSequence(designed);
    std::vector<std::string> words;
    for (auto& bubble : strip.ComicPanels[0].ComicPanelDialogCollection) words.push_back(bubble.Text);
    EXPECT_THAT(words, ElementsAre("Whoosh!", "second", "third"));
}

TEST_F(Assembly, UnknownCharactersGetAPlaceholderFigureAndUnknownPropsAreLeftOut) {
    EXPECT_THAT(SequenceCreator::AddCharacters({"", "Hero", "Thief", "Mordrake_Theatre_Rig", "Nobody"}),
        ElementsAre("Dummy_Character_Rig", "tovira_Theatre_Rig", "Thief_Theatre_Rig", "Mordrake_Theatre_Rig", "Dummy_Character_Rig"));
    EXPECT_THAT(SequenceCreator::AddProps({"Target_Cake", "Nothing", "", "macGuffin"}), ElementsAre("Cake", "", "", "macGuffin"));
}

// A series can have scenes for all heroes, as well as scenes for single heroes.
TEST_F(Assembly, ScenesOfASeriesCanBePlayed) {
    game.load("10_VelmoTheatre");
    Series series("Ducks");
    auto& panel = series.Scenes[WritersToolSceneType::Issue1Intro].ScenePanels[0];
    panel.TheatrePanelID = "Panel_Street_LeftShoes_Friend";
    panel.Characters = {"Hero", "Thief"};
    panel.SpeechBubbles = {{.ColumnID = 0, .RowID = 0, .BubbleText = "Quack?"}};
    for (auto [kind, thing] : {std::pair{"Cup", "Cake"}, {"Cake", ""}, {"macGuffin", ""}})
        panel.Props.emplace_back(own<WritersToolProp>(WritersToolProp{kind, thing}));
    auto strip = SequenceCreator::GetSequence(series, WritersToolSceneType::Issue1Intro);
    ASSERT_EQ(strip.ComicPanels.size(), 1u);
    EXPECT_THAT(strip.ComicPanels[0].Props, ElementsAre("Cake", "", "macGuffin"))
        << "a prop with a GenericObjectID but no UniqueObjectID must be left out";
    EXPECT_THAT(strip.ComicPanels[0].Characters, ElementsAre("tovira_Theatre_Rig", "Thief_Theatre_Rig"));
    auto stage = TheaterActiveComicPanel::Load(strip.ComicPanels[0], nullptr);
    stage->ShowPanel(true);
    stage->GetDialogHandler().ShowAllDialogue();
    game.run(1.5);
    EXPECT_TRUE(game.sees("Quack?"));
    EXPECT_TRUE(SequenceCreator::GetSequence(series, WritersToolSceneType::Outro).ComicPanels.empty());
    EXPECT_THAT(game.errors(), ::testing::IsEmpty());
}

// ---- rounds of the card game

TEST_F(Assembly, TargetsOfARoundBecomeCharactersOrPropsAndAreNamedInTexts) {
    using enum Model::TargetCardType;
    game.add("<object><PickACardDesignerDataManager/></object>");
    GamePlay::EventRoundResultPanel panel(
        "Panel_Throw_Fail", {{"Target_Thief", Enemy_NPC}, {"Target_Cake", Inanimate_Object_Small}}, QuenorHeroID::tovira);
    panel.AdverbId = "adverb_bravely";
    panel.PlaceId = "Park";
    panel.EventId = "Event_RoyalQueue";
    panel.Dialogs = {Model::VARORAPanelDialog::GetVARORAPanelDialog(Model::PanelSlotType::Hero),
        Model::VARORAPanelDialog::GetVARORAPanelDialog(Model::PanelSlotType::Target)};
    panel.Dialogs[0].DialogText = "[HeroName] throws the [SecondaryTargetName] at the [PrimaryTargetName]. [Cheer]";
    panel.Dialogs[1].DialogText = "[Cheer]";
    auto round = SequenceCreator::GetPACSequence({panel});
    auto& made = round.Panels.at(0);
    EXPECT_THAT(made.Characters, ElementsAre("tovira_Theatre_Rig", "Thief_Theatre_Rig"));
    EXPECT_THAT(made.Props, ElementsAre("Cake"));
    EXPECT_EQ(made.PlaceId, "Park:Event_RoyalQueue") << "all panels of an encounter have the same sky";
    EXPECT_EQ(made.PanelDialogs[0].Text, "Tovira throws the Cake at the Thief. [Cheer]");

    HeroQuipFormatter::FormatWithHeroQuips(round, "of nobody");
    EXPECT_EQ(made.PanelDialogs[1].Text, "[Cheer]");
    auto deck = Controller::PickACardDesignerDataManager::Get()->HeroDecksCollection.GetNoneFTUHeroDeck(QuenorHeroID::tovira);
    HeroQuipFormatter::FormatWithHeroQuips(round, deck->UniqueDeckId);
    EXPECT_EQ(made.PanelDialogs[0].Text.str().find('['), std::string::npos) << made.PanelDialogs[0].Text.str();
    EXPECT_EQ(made.PanelDialogs[1].Text, "[Cheer]") << "only the hero's lines have quips";
}

TEST_F(Assembly, ThingCanHaveADifferentLookInOneEncounter) {
    for (auto& [event, id, shown] : {std::tuple{"Event_RoyalQueue", "Panel_Say_Talk", "Statue_RoyalQueue"},
             {"Event_RoyalQueue", "Panel_Street_RoyalQueue_Ask", "Statue_RoyalQueue"},
             {"Event_RoyalQueue", "Panel_Street_RoyalQueue_Idea", "Statue_RoyalQueue_Idea"},
             {"Event_TickledStatue", "Panel_Say_Talk", "Statue"}, {"", "Panel_Say_Talk", "Statue"}}) {
        GamePlay::EventRoundResultPanel panel(id, {{"Target_Statue", Model::TargetCardType::Inanimate_Object_Large}}, QuenorHeroID::tovira);
        panel.EventId = event;
        EXPECT_THAT(SequenceCreator::GetPACSequence({panel}).Panels.at(0).Props, ElementsAre(shown)) << event << " " << id;
    }
}

TEST_F(Assembly, PlaceholderThatIsRepeatedInALineGetsTheSameTextEachTime) {
    Model::HeroDialogQuipCollection defaults;
    defaults.DataCollection["[A]"] = std::make_shared<const Model::DialogTextQuip>("[A]", "hm");
    defaults.DataCollection["[B]"] = std::make_shared<const Model::DialogTextQuip>("[B]", "oh");
    HeroQuipFormatter::HeroQuips own;
    own["[A]"] = {"one", "two", "three"};
    for (int i = 0; i < 9; ++i) {
        auto said = HeroQuipFormatter::FormatPanelDialog("[A][A] [B] [C]", defaults, own);
        EXPECT_THAT(said, ::testing::AnyOf("oneone oh [C]", "twotwo oh [C]", "threethree oh [C]"));
    }
}

// ---- panels for sentences

TEST_F(Assembly, EveryVerbHasAPanelForSuccessAndForFailure) {
    for (auto& verb : recordsIn<Tarnwick::NAS::Action>("SerialisedData/Actions"))
        for (auto* result : {"Success", "Fail"})
            for (auto [things, people] : {std::pair{1, 1}, {2, 1}, {0, 2}, {1, 2}}) {
                PanelHandler::Footprints footprints;
                PanelHandler::Heights heights;
                EXPECT_NE(PanelHandler::FindPanelID({verb->ID, result}, things, people, footprints, heights), "")
                    << verb->ID.str() << " " << result << " " << things << "+" << people;
            }
}

TEST_F(Assembly, FindPanelIDTriesLargerPropSizesUntilAPanelFits) {
    game.write("VelmoTheater/CommicPanelDesignerData.xml", R"(<TheaterComicPanelDesignDataCollection><TheaterPanels>
        <item><key><string>Large</string></key><value><TheaterComicPanelDesignData><UniqueId>Large</UniqueId><CharactersInPanel><TheaterCharacter/></CharactersInPanel><PropsInPanel><TheaterPropLocation/></PropsInPanel>
        <TheaterComicPanelActionFlags><string>Throw</string><string>FP_Medium</string></TheaterComicPanelActionFlags></TheaterComicPanelDesignData></value></item></TheaterPanels></TheaterComicPanelDesignDataCollection>)");
    PanelHandler::Footprints footprints = {FP_XS};
    PanelHandler::Heights heights = {TheaterPropHeight::NOT_DEFINED};
    EXPECT_EQ(PanelHandler::FindPanelID({"Throw"}, 1, 1, footprints, heights), "Large");
    EXPECT_THAT(footprints, ElementsAre(FP_Medium));
    EXPECT_EQ(PanelHandler::FindPanelID({"Sing"}, 1, 1, footprints, heights), "");

    footprints = {FP_XS};
    heights = {TheaterPropHeight::Small};
    std::string grown;
    for (int i = 0; i < 7; ++i) {
        PanelHandler::IncreaseSmallestTag(footprints, heights);
        grown += std::to_string(int(footprints[0])) + std::to_string(int(heights[0])) + " ";
    }
    EXPECT_EQ(grown, "21 22 32 33 43 40 00 ");
}

TEST_F(Assembly, SentenceProvidesThePropsTextsAndBackgroundOfItsPanel) {
    Tarnwick::NAS::ActionPanelVariables sentence;
    sentence.Action = "Throw";
    sentence.UsedObjects = {"Cake", "Lamp", "Kettle"};
    sentence.ObjectStates = {"Squashed"};
    sentence.Characters = {"tovira_Theatre_Rig"};
    sentence.Dialogue.emplace_back().RandomDialogueStrings = {"A {OBJECT}!"};
    sentence.Dialogue.emplace_back();
    sentence.AdverbCategory = "Speed";
    sentence.Success = true;
    auto panel = PanelHandler::BuildNewComicPanel("ComicPanel_Doing_1+2", sentence);
    ASSERT_TRUE(panel);
    EXPECT_THAT(panel->Props, ElementsAre("Cake", "Lamp"))
        << "the panel has places for two props, and there is no drawing of a squashed cake";
    EXPECT_EQ(panel->ComicPanelDialogCollection.size(), 1u);
    EXPECT_EQ(panel->Background, "Speed_Success");
    EXPECT_FALSE(PanelHandler::BuildNewComicPanel("OfNobody", sentence));
}

TEST_F(Assembly, ComicBookBuilderPlaysActionsAsAComicAndShowsTheirSentence) {
    game.load("10_VelmoTheatre");
    auto builder =
        game.add("<object><ComicBookBuilder mText='Words'/><object name='Words'><Label/></object></object>")->get<ComicBookBuilder>();
    builder->AddActionToTheatre({"Cake"}, {"tovira_Theatre_Rig"}, "Grab", {}, "Large");
    builder->AddActionToTheatre({"Cake"}, {"tovira_Theatre_Rig"}, "Sneeze");
    builder->AddBlankPanel();
    builder->StartTheatre();
    EXPECT_EQ(TheaterManager::Get()->LoadedPanels(), 2u) << "there is no panel for the action Sneeze";
    EXPECT_EQ(TheaterManager::Get()->ActivePanelID(), "ComicPanel_Grab_1+1");
    for (auto* words : {"Tovira", "grabs", "the cake", "."}) builder->PrintText(words);
    game.run(2);
    EXPECT_EQ(builder->object().findBelow<Label>()->text, " Tovira grabs the cake.");
}

}
