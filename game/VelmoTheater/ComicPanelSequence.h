// A comic strip as data: every story mode makes one, the theater plays it, the player's comic books and the issue progress
// keep it.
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

// ---- what older strips said. Nothing writes these any more, but files may hold them.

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

struct ComicPanelDialog {                  // a speech bubble, at the anchor RowId of the panel's set SetId
    int SetId = 0, RowId = 0;
    engine::Text Text;
    QuenorSpeechBubbleType Type{};
    Own<WritersToolBubbleTail> Tail;       // none: as designed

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
    Text TypeOfPanel;                                          // the designed panel
    List<Text> AudioClip = EMPTY;                              // paths, the best first
    List<Own<ComicPanelDialogBase>> ComicPanelDialogs = EMPTY;
    List<ComicPanelDialog> ComicPanelDialogCollection = EMPTY; // the speech bubbles, in the order in which they are read
    Own<ComicPanelTransition> EnterTransition, ExitTransition; // none: without a border, from the centre and to the left
    Text OverriddenBackgroundId, Background;                   // where it happens; how, or where
    Text Decal;                                                // lies over it: a crack, a puddle (VelmoTheater/Decals)
    List<Text> ActorAnimationPoseEvents;
    List<Text> Characters = EMPTY, Props = EMPTY;              // by slot; an empty text leaves the slot empty
    Map<int, List<BlendShapeSetting>> FacialExpressions = EMPTY;       // by character slot
    int Picture = 0;                                           // which of all that show the same; 0, as in older files: by its words
    bool UseReadyToCloseTrigger = false;                       // as the last panel, it waits for its owner to close the theater

    void InitializePropsSlots(int count);
    bool TryAssignPropAt(int slot, Text propId);               // false when there is no such slot
    void SetProps(List<Text> props) { Props = std::move(props); }
    void SetDialogCollection(List<ComicPanelDialog> bubbles) { ComicPanelDialogCollection = std::move(bubbles); }
    DESCRIBED(ComicPanel);
};

struct ComicPanelSequence {
    List<ComicPanel> ComicPanels = EMPTY;
    DESCRIBED(ComicPanelSequence);
};

}
