// The design of each comic panel: how many characters and things it has, and the words by which it is found. A build of the game writes a
// table of all panels. Poses are in the panels' templates. If a panel also has its own file, this file replaces the panel's whole entry in
// the table, and its poses and faces replace those of the template:
//
//   <TheaterComicPanelDesignData><UniqueId>ComicPanel_Trip</UniqueId><CharactersInPanel>
//     <TheaterCharacter><AnimationClipName>Reach_1</AnimationClipName></TheaterCharacter> ...     PanelXML/ComicPanel_Trip_DesignerData.xml
#pragma once
#include "game/Game.h"
#include "game/VelmoTheater/ComicPanelSequence.h"
#include <memory>
#include <optional>

ENUM(TheaterCharacterType, NormalHumanoidRig)

struct TheaterCharacter {                  // default for a character slot; a strip can override it
    static constexpr auto cAnimationTriggerNamePrefix = "Trigger_";

    TheaterCharacterType CharacterRigType{};
    Text DefaultCharacter;
    Text DefaultAnimationEvent;            // "Trigger_" followed by the pose
    int SubStateId = 1;                    // variant of the pose
    Text AnimationClipName;
    List<Text> TheaterComicPanelPoseTags;
    List<BlendShapeSetting> BlendShapeSettings;

    // Sets the pose, for example "Throw_2" (variant 2 of the pose Throw), and with it DefaultAnimationEvent and SubStateId.
    void SetAnimationClipName(const Text& poseId);
    // Returns the variant of the pose. Logs an error and returns -1 if the id hasn't two parts, or -2 if the second part is no number.
    static int GetSubStateId(const std::string& poseId);
    DESCRIBED(TheaterCharacter);
};

struct TheaterPropLocation {
    List<Text> ValidResourcesList;         // the props that fit into this slot of a panel
    DESCRIBED(TheaterPropLocation);
};

// ---- older dialog records: files may contain them, but the game doesn't use them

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
    List<Text> AllowedParticalPanels;

    ParticalEffectDialog() : TheaterDialog(Tarnwick::MissionSystem::PanelDialogType::ParticalEffect) {}
    DESCRIBED(ParticalEffectDialog);
};

// ---- places on the panel

struct TheaterComicPanelDialogLocation {   // location of a speech bubble
    int UniqueId = 0, DialogSetId = 0;     // UniqueId: row of the location; DialogSetId: its column, also called its set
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
    Map<int, List<TheaterComicPanelDialogLocation>> DialogPositions;         // locations of speech bubbles, by the number of their set
    List<TheaterComicPanelCharacterPosition> CharacterPositions;
    List<TheaterComicPanelPropPosition> PropPositions;
    DESCRIBED(TheaterComicPanelDialogLocationSetup);
};

// ---- a panel, and the table of all panels

struct TheaterComicPanelDesignData {
    Text UniqueId;                                             // also the name of the panel's template
    List<TheaterCharacter> CharactersInPanel;                  // the panel's characters, in the order of the slots
    List<TheaterPropLocation> PropsInPanel;
    List<Own<TheaterDialog>> PanelDialogs;
    List<Text> TheaterComicPanelActionFlags;                   // the words by which the panel is found
    Own<TheaterComicPanelDialogLocationSetup> DialogLocationSetup;

    explicit TheaterComicPanelDesignData(Text id = {}) : UniqueId(std::move(id)) {}
    int CharacterCount() const { return int(CharactersInPanel.size()); }
    int PropsCount() const { return int(PropsInPanel.size()); }
    std::string ScreenShotLocation() const;
    // Sets TheaterComicPanelActionFlags to the pose tags of all characters, without duplicates
    void UpdateActionFlagList();
    DESCRIBED(TheaterComicPanelDesignData);
};

struct TheaterComicPanelDesignDataCollection {
    int DataVersionNuumber = 0;
    Map<std::string, std::shared_ptr<const TheaterComicPanelDesignData>> TheaterPanels;

    static std::string DataPath();
    static std::string GetIndividualDataPathRuntime(std::string_view panelId);
    DESCRIBED(TheaterComicPanelDesignDataCollection);
};

struct TheaterPanelsDataHandler {
    // Returns the table of all panels, updated with the panels' own files.
    static std::optional<TheaterComicPanelDesignDataCollection> LoadPanelsDesignerData();
};

struct TheaterComicPanel3DAssestCollection { // what writers can choose in the writers tool; written by generators/theatre.cpp
    List<Text> AvailableCharacters, AvailableProps, AvailableBackground;                               // names of their templates

    static std::string DataPath();
    DESCRIBED(TheaterComicPanel3DAssestCollection);
};

struct Theater3DAssestsDataHandler {
    static const TheaterComicPanel3DAssestCollection& Get3DAssests();          // reads the file at the first call only
    static void Set3DAssests(TheaterComicPanel3DAssestCollection);             // for tools: replaces the lists, and saves them
};
