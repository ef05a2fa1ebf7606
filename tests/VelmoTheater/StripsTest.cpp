#include "engine/core/RecordXml.h"
#include "game/VelmoTheater/Assembly/PACPanelSequence.h"
#include "game/VelmoTheater/Comic.h"
#include "game/VelmoTheater/QuenorSpeechBubbleType.h"
#include "game/VelmoTheater/TheaterComicPanelDesignData.h"
#include "tests/TestGame.h"

namespace {

using namespace Tarnwick::MissionSystem;
using ::testing::ElementsAre;
using ::testing::HasSubstr;
using ::testing::Not;

TEST(Strips, NewPanelIsSavedWithoutEmptyOptionalMembers) {
    EXPECT_EQ(toXml(ComicPanel{}), R"(<ComicPanel>
  <StartingWeather>ClearSky</StartingWeather>
  <TimeOfDay>Dawn</TimeOfDay>
  <AudioClip />
  <ComicPanelDialogs />
  <ComicPanelDialogCollection />
  <Characters />
  <Props />
  <FacialExpressions />
  <UseReadyToCloseTrigger>false</UseReadyToCloseTrigger>
</ComicPanel>)");
}

TEST(Strips, PanelIsTheSameAfterSavingAndReading) {
    ComicPanel panel;
    panel.Characters = {"", "tovira_Theatre_Rig"};
    panel.ExitTransition = own<ComicPanelTransition>();
    panel.FacialExpressions[1] = {{CharacterBlendShape::Joy, 0.5f}};
    panel.ComicPanelDialogs.push_back(own<ConversationSubtitlePanelDialog>(3, "Mira", "Look up!"));
    panel.ComicPanelDialogCollection.push_back({0, 1, "Catch & run", QuenorSpeechBubbleType::Rough, own<WritersToolBubbleTail>()});
    auto text = toXml(panel);
    EXPECT_THAT(text, HasSubstr("<Rotation>\n          <x>0</x>\n          <y>0</y>\n          <z>0</z>\n          <w>0</w>"));
    auto read = fromXml<ComicPanel>(text);
    EXPECT_EQ(toXml(read), text);
    EXPECT_THAT(read.Characters, ElementsAre("", "tovira_Theatre_Rig"));
    EXPECT_EQ(read.ComicPanelDialogs[0]->GetPanelDialog(), PanelDialogType::ConversationSubtitle);
    EXPECT_FALSE(read.EnterTransition);
    EXPECT_TRUE(read.ExitTransition);
}

TEST(Strips, PropsCanOnlyBeAssignedToExistingSlots) {
    ComicPanel panel;
    panel.InitializePropsSlots(3);
    EXPECT_FALSE(panel.TryAssignPropAt(3, "Lamp"));
    EXPECT_FALSE(panel.TryAssignPropAt(-1, "Lamp"));
    EXPECT_TRUE(panel.TryAssignPropAt(2, "Lamp"));
    EXPECT_THAT(panel.Props, ElementsAre("", "", "Lamp"));
    panel.InitializePropsSlots(-1);
    EXPECT_TRUE(panel.Props.empty());
}

TEST(Strips, InvalidCardGamePanelReportsWhatIsMissing) {
    PACPanel panel;
    std::string error;
    panel.TypeOfPanel = " ";
    EXPECT_FALSE(panel.HaveValidData(error));
    EXPECT_EQ(error, "PanelId is null or empty");
    panel.TypeOfPanel = "Throw_01";
    EXPECT_FALSE(panel.HaveValidData(error));
    EXPECT_EQ(error, "Characters list is null or empty");
    panel.Characters = {""};
    EXPECT_TRUE(panel.HaveValidData(error));
}

TEST(Strips, ActionFlagsOfAPanelAreThePosesOfItsCharactersWithoutDuplicates) {
    TheaterComicPanelDesignData panel("Throw_01");
    panel.TheaterComicPanelActionFlags = {"Old"};
    for (List<Text> tags : {List<Text>{"Throw", "Run"}, List<Text>{}, List<Text>{"Run", "Fall"}})
        panel.CharactersInPanel.emplace_back().TheaterComicPanelPoseTags = tags;
    panel.UpdateActionFlagList();
    EXPECT_THAT(panel.TheaterComicPanelActionFlags, ElementsAre("Throw", "Run", "Fall"));
}

TEST(Strips, PoseIdIsSplitIntoTriggerAndVariant) {
    struct Case { const char *id, *event; int variant, answer; };
    for (auto& [id, event, variant, answer] : {Case{"Throw_2", "Trigger_Throw", 2, 2}, {"Throw", "", 1, -1}, {"Throw_2_3", "", 1, -1},
             {"Throw_far", "Trigger_Throw", 1, -2}, {"Throw_", "Trigger_Throw", 1, -2}}) {
        TheaterCharacter character;
        character.SetAnimationClipName(id);
        EXPECT_EQ(character.DefaultAnimationEvent.str(), event) << id;
        EXPECT_EQ(character.SubStateId, variant) << id;
        EXPECT_EQ(TheaterCharacter::GetSubStateId(id), answer) << id;
    }
}

TEST(Strips, ComicIsSavedWithoutItsDateAndNeedsAValidId) {
    Comic comic;
    comic.SeriesTitle = "the long  night";
    comic.SavedAt = "today";
    comic.UniqueID = *Guid::of("0F8FAD5B-d9cb-469f-a165-70867728950e");
    EXPECT_EQ(toXml(comic), R"(<Comic>
  <SeriesTitle>the long  night</SeriesTitle>
  <SeriesID>00000000-0000-0000-0000-000000000000</SeriesID>
  <IssueNumber>0</IssueNumber>
  <UniqueID>0f8fad5b-d9cb-469f-a165-70867728950e</UniqueID>
  <Sequence>
    <ComicPanels />
  </Sequence>
  <Opened>false</Opened>
</Comic>)");
    EXPECT_EQ(fromXml<Comic>(toXml(comic)).UniqueID, comic.UniqueID);
    EXPECT_THROW(fromXml<Comic>("<Comic><UniqueID>0f8fad5b</UniqueID></Comic>"), std::runtime_error);
    EXPECT_EQ(comic.GetSeriesResourceId(), "TheLongNight");
}

}
