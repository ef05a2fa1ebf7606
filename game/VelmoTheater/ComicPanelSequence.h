// The data of a comic strip. Stories, rooms and card games create strips, the theater plays them, and the player's comic books and the
// saved progress of an issue contain them.
#pragma once
#include "game/Game.h"
#include "game/VelmoTheater/BlendShapeSetting.h"
#include "game/VelmoTheater/WritersToolBubbleTail.h"

enum class QuenorSpeechBubbleType : int;

namespace Tarnwick::MissionSystem {

ENUM(WeatherEffect, ClearSky, Cloudy, Rainy, Foggy)
ENUM(PartOfTheDay, Dawn, Morning, Afternoon, Evening, Dusk, Night)
ENUM(CameraTransition, LetterBox, SquarePanel, CupboardDoor, BigCenter, NoBorder)
ENUM(TransitionDirection, Left, Right, Up, Down, Center)
ENUM(PanelDialogType, SpeechBubble, ParticalEffect, ConversationSubtitle)
ENUM(SpeechPanelType, Box_Description)

// ---- dialog records of older strips. Files may contain them, but only the theater's demo shows one

struct ComicPanelDialogBase {
    int DialogUniqueId = 0;

    explicit ComicPanelDialogBase(int id = 0) : DialogUniqueId(id) {}
    virtual ~ComicPanelDialogBase() = default;
    virtual PanelDialogType GetPanelDialog() const = 0;
    DESCRIBED(ComicPanelDialogBase);
};
struct SpeechBubblePanelDialog : ComicPanelDialogBase {
    engine::Text Text;
    SpeechPanelType TypeOfSpeechPanel{};

    explicit SpeechBubblePanelDialog(int id = 0, engine::Text text = {}) : ComicPanelDialogBase(id), Text(std::move(text)) {}
    PanelDialogType GetPanelDialog() const override { return PanelDialogType::SpeechBubble; }
    DESCRIBED(SpeechBubblePanelDialog);
};
struct ConversationSubtitlePanelDialog : ComicPanelDialogBase {
    Text Speaker, ConversationText, SpeakerCharacterModel;

    explicit ConversationSubtitlePanelDialog(int id = 0, Text speaker = {}, Text text = {})
        : ComicPanelDialogBase(id), Speaker(std::move(speaker)), ConversationText(std::move(text)) {}
    PanelDialogType GetPanelDialog() const override { return PanelDialogType::ConversationSubtitle; }
    DESCRIBED(ConversationSubtitlePanelDialog);
};
struct ParticalEffectPanelDialog : ComicPanelDialogBase {
    Text ParticalEffectResoucePath;

    explicit ParticalEffectPanelDialog(Text path = {}) : ParticalEffectResoucePath(std::move(path)) {}
    PanelDialogType GetPanelDialog() const override { return PanelDialogType::ParticalEffect; }
    DESCRIBED(ParticalEffectPanelDialog);
};

// ---- a panel

struct ComicPanelDialog {                  // a speech bubble; SetId and RowId: its column and row on the panel
    int SetId = 0, RowId = 0;
    engine::Text Text;
    QuenorSpeechBubbleType Type{};
    Own<WritersToolBubbleTail> Tail;       // null: the tail points to the speaker

    ComicPanelDialog() = default;
    ComicPanelDialog(int set, int row, engine::Text text, QuenorSpeechBubbleType type, Own<WritersToolBubbleTail> tail = {})
        : SetId(set), RowId(row), Text(std::move(text)), Type(type), Tail(std::move(tail)) {}
    DESCRIBED(ComicPanelDialog);
};

struct ComicPanelTransition {
    MissionSystem::CameraTransition CameraTransition = MissionSystem::CameraTransition::LetterBox;
    MissionSystem::TransitionDirection TransitionDirection = MissionSystem::TransitionDirection::Left;
    DESCRIBED(ComicPanelTransition);
};

struct ComicPanel {
    WeatherEffect StartingWeather = WeatherEffect::ClearSky;
    PartOfTheDay TimeOfDay = PartOfTheDay::Dawn;
    Text TypeOfPanel;                                          // id of the panel's design (TheaterComicPanelDesignData)
    List<Text> AudioClip;                                      // paths of clips; the first clip that exists is played
    List<Own<ComicPanelDialogBase>> ComicPanelDialogs;
    List<ComicPanelDialog> ComicPanelDialogCollection;         // the speech bubbles, in the order in which they are read
    // How the panel appears and disappears. If EnterTransition is null, the panel appears from the centre, without a border.
    Own<ComicPanelTransition> EnterTransition, ExitTransition;
    // OverriddenBackgroundId: the place in the background. Background: an adverb, or the place if OverriddenBackgroundId is empty.
    // The place "Park:Chimney" is the park, and looks the same in all panels with this name.
    Text OverriddenBackgroundId, Background;
    // A drawing from VelmoTheater/Decals over the background, such as a crack. After a deed: its verb, which can leave a trace on the target.
    Text Decal;
    List<Text> ActorAnimationPoseEvents = NONE;
    List<Text> Characters, Props;                              // one name for each slot; an empty text leaves the slot empty
    Map<int, List<BlendShapeSetting>> FacialExpressions;               // expressions of the characters, by the number of their slot
    bool UseReadyToCloseTrigger = false; // true: if this is the last panel, the theater stays open until the caller closes it

    void InitializePropsSlots(int count);
    bool TryAssignPropAt(int slot, Text propId);               // returns false if there is no such slot
    void SetProps(List<Text> props) { Props = std::move(props); }
    void SetDialogCollection(List<ComicPanelDialog> bubbles) { ComicPanelDialogCollection = std::move(bubbles); }
    DESCRIBED(ComicPanel);
};

struct ComicPanelSequence {
    List<ComicPanel> ComicPanels;
    DESCRIBED(ComicPanelSequence);
};

}
