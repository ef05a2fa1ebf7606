// What designers say of each comic panel: who stands in it and how, where its props and bubbles go, and by which words it is
// found. All panels are one table, which the build writes; a panel may have a file of its own, which counts more. There it is enough to
// name the poses:
//
//   <TheaterComicPanelDesignData><UniqueId>ComicPanel_Trip</UniqueId><CharactersInPanel>
//     <TheaterCharacter><AnimationClipName>Reach_1</AnimationClipName></TheaterCharacter> ...     PanelXML/ComicPanel_Trip_DesignerData.xml
#pragma once
#include "game/Game.h"
#include "game/VelmoTheater/ComicPanelSequence.h"
#include <memory>
#include <optional>

ENUM(TheaterCharacterType, NormalHumanoidRig)

struct TheaterCharacter {                  // in a character slot, unless the strip says otherwise
    static constexpr auto cAnimationTriggerNamePrefix = "Trigger_";

    TheaterCharacterType CharacterRigType{};
    Text DefaultCharacter;
    Text DefaultAnimationEvent;            // "Trigger_" and the pose
    int SubStateId = 1;                    // the pose's variant
    Text AnimationClipName;
    List<Text> TheaterComicPanelPoseTags = EMPTY;
    List<BlendShapeSetting> BlendShapeSettings = EMPTY;

    void SetAnimationClipName(const Text& poseId);             // "Throw_2": the pose and its variant, which the rest follows from
    static int GetSubStateId(const std::string& poseId);       // an error and -1: it isn't in two parts; -2: the second isn't a number
    DESCRIBED(TheaterCharacter);
};

struct TheaterPropLocation {
    List<Text> ValidResourcesList = EMPTY; // the props that fit here
    DESCRIBED(TheaterPropLocation);
};

// ---- older dialog records, kept in the table

struct TheaterDialog {
    int UniqueSequenceId = 0;
    Tarnwick::MissionSystem::PanelDialogType DialogType{};

    explicit TheaterDialog(Tarnwick::MissionSystem::PanelDialogType type = {}) : DialogType(type) {}
    virtual ~TheaterDialog() = default;
    DESCRIBED(TheaterDialog);
};
struct TextDialog : TheaterDialog {
    TextDialog() : TheaterDialog(Tarnwick::MissionSystem::PanelDialogType::SpeechBubble) {}
    DESCRIBED(TextDialog);
};
struct ParticalEffectDialog : TheaterDialog {
    List<Text> AllowedParticalPanels = EMPTY;

    ParticalEffectDialog() : TheaterDialog(Tarnwick::MissionSystem::PanelDialogType::ParticalEffect) {}
    DESCRIBED(ParticalEffectDialog);
};

// ---- places on the panel

struct TheaterComicPanelDialogLocation {   // a bubble's anchor
    int UniqueId = 0, DialogSetId = 0;     // its row and its set
    Vector3 AnchordPositionInPanel;
    Vector2 AnchordMin, AnchordMax, PivotPosition;
    float Width = 0, Height = 0;
    DESCRIBED(TheaterComicPanelDialogLocation);
};
struct TheaterComicPanelCharacterPosition {
    int CharacterSlotId = 0;
    Vector3 AnchordPositionInPanel;
    Vector2 AnchordMin, AnchordMax, PivotPosition;
    DESCRIBED(TheaterComicPanelCharacterPosition);
};
struct TheaterComicPanelPropPosition {
    int PropSlotId = 0;
    Vector3 AnchordPositionInPanel;
    Vector2 AnchordMin, AnchordMax, PivotPosition;
    DESCRIBED(TheaterComicPanelPropPosition);
};
struct TheaterComicPanelDialogLocationSetup {
    Map<int, List<TheaterComicPanelDialogLocation>> DialogPositions = EMPTY;       // by set
    List<TheaterComicPanelCharacterPosition> CharacterPositions = EMPTY;
    List<TheaterComicPanelPropPosition> PropPositions = EMPTY;
    DESCRIBED(TheaterComicPanelDialogLocationSetup);
};

// ---- a panel, and all of them

struct TheaterComicPanelDesignData {
    Text UniqueId;                                             // also the name of the panel's template
    List<TheaterCharacter> CharactersInPanel = EMPTY;          // by slot
    List<TheaterPropLocation> PropsInPanel = EMPTY;
    List<Own<TheaterDialog>> PanelDialogs = EMPTY;
    List<Text> TheaterComicPanelActionFlags = EMPTY;           // the words by which the panel is found
    Own<TheaterComicPanelDialogLocationSetup> DialogLocationSetup;

    explicit TheaterComicPanelDesignData(Text id = {}) : UniqueId(std::move(id)) {}
    int CharacterCount() const { return int(CharactersInPanel.size()); }
    int PropsCount() const { return int(PropsInPanel.size()); }
    std::string ScreenShotLocation() const;
    void UpdateActionFlagList();                               // all pose tags of its characters, each once
    DESCRIBED(TheaterComicPanelDesignData);
};

struct TheaterComicPanelDesignDataCollection {
    int DataVersionNuumber = 0;
    Map<std::string, std::shared_ptr<const TheaterComicPanelDesignData>> TheaterPanels = EMPTY;

    static std::string DataPath();
    static std::string GetIndividualDataPathRuntime(std::string_view panelId);
    DESCRIBED(TheaterComicPanelDesignDataCollection);
};

struct TheaterPanelsDataHandler {
    static std::optional<TheaterComicPanelDesignDataCollection> LoadPanelsDesignerData();      // the table, with the panels' own files
};

struct TheaterComicPanel3DAssestCollection {                   // what the writers tool offers; generators/theatre.cpp lists it
    List<Text> AvailableCharacters = EMPTY, AvailableProps = EMPTY, AvailableBackground = EMPTY;       // by their templates' names

    static std::string DataPath();
    DESCRIBED(TheaterComicPanel3DAssestCollection);
};

struct Theater3DAssestsDataHandler {
    static const TheaterComicPanel3DAssestCollection& Get3DAssests();          // read once
    static void Set3DAssests(TheaterComicPanel3DAssestCollection);             // for tools: from now on, and after the next start
};
