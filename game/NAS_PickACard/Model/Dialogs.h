// The words of the card game: lines of result panels, the narrator's and the heroes' dialogs, quips and loading-screen tips.
#pragma once
#include "game/NAS_PickACard/Model/Record.h"
#include "game/VelmoTheater/QuenorSpeechBubbleType.h"

namespace Tarnwick::NASPickACard::Model {

// ---- panels

struct PanelSlotBase {                     // who speaks
    virtual ~PanelSlotBase() = default;
    virtual PanelSlotType GetPanelSlotType() const = 0;
    DESCRIBED(PanelSlotBase);
};
struct PanelSlotHero : PanelSlotBase {
    PanelSlotType GetPanelSlotType() const override { return PanelSlotType::Hero; }
    DESCRIBED(PanelSlotHero);
};
struct PanelSlotTarget : PanelSlotBase {
    int TargetSlotIndex = 0;               // which of the event's targets
    PanelSlotType GetPanelSlotType() const override { return PanelSlotType::Target; }
    DESCRIBED(PanelSlotTarget);
};

struct VARORAPanelDialog {
    Own<PanelSlotBase> SlotInfo;
    int SetId = 0, RowId = 0;              // where in the panel
    Text DialogText = "Placeholder Text";
    QuenorSpeechBubbleType speechBubble = QuenorSpeechBubbleType::CaptionThought;

    static VARORAPanelDialog GetVARORAPanelDialog(PanelSlotType);
    DESCRIBED(VARORAPanelDialog);
};

struct VARORAPanel {
    Text UniqueId;
    List<VARORAPanelDialog> Dialogs;

    VARORAPanel() = default;
    explicit VARORAPanel(Text id) : UniqueId(std::move(id)), Dialogs(EMPTY) {}
    DESCRIBED(VARORAPanel);
};

struct VARORAPanelCollection {
    static constexpr auto FILE_NAME = "VARORAPanelCollection";

    DesignedMap<VARORAPanel> CardCollection = EMPTY;

    List<VARORAPanelDialog> GetPanelDialogData(const std::string& panelId) const;
    DESCRIBED(VARORAPanelCollection);
};

// ---- dialogs

struct NarrativeDialogData : IDataValidation {
    Text UniqueId, SpeakerId, SpeakerName;
    List<Text> Sentences;

    explicit NarrativeDialogData(Text id = {}) : UniqueId(std::move(id)) {}
    NarrativeDialogData(Text id, Text speakerId, Text speakerName, List<Text> sentences);
    bool IsValidData(std::string& error) const override;
    DESCRIBED(NarrativeDialogData);
};

struct NarrativeDialogCollection {
    static constexpr auto FILE_NAME = "NarrativeDialogCollection";

    DesignedMap<NarrativeDialogData> DataCollection = EMPTY;

    Designed<NarrativeDialogData> GetNarrativeDialog(const std::string& id) const { return lookUp(DataCollection, id); }
    DESCRIBED(NarrativeDialogCollection);
};

// ---- quips: wherever a panel's text holds UniqueId, the hero's own words stand instead, or the default ones

struct DialogTextQuip : IDataValidation {
    Text UniqueId, DefaultText;

    DialogTextQuip() = default;
    DialogTextQuip(Text id, Text text) : UniqueId(std::move(id)), DefaultText(std::move(text)) {}
    bool IsValidData(std::string& error) const override;
    DESCRIBED(DialogTextQuip);
};

struct HeroDialogQuipCollection : IDataValidation {
    static constexpr auto FILE_NAME = "HeroDialogQuipCollection";

    DesignedMap<DialogTextQuip> DataCollection = EMPTY;

    Designed<DialogTextQuip> GetNarrativeDialog(const std::string& id) const { return lookUp(DataCollection, id); }
    void SortList() { sortById(DataCollection); }
    bool IsValidData(std::string& error) const override;
    DESCRIBED(HeroDialogQuipCollection);
};

// ---- tips

struct LoadingScreenTip : IDataValidation {
    Text Header, Body;

    LoadingScreenTip() = default;
    LoadingScreenTip(Text header, Text body) : Header(std::move(header)), Body(std::move(body)) {}
    bool IsValidData(std::string& error) const override;
    DESCRIBED(LoadingScreenTip);
};

struct LoadingScreenTipCollection : IDataValidation {
    static constexpr auto FILE_NAME = "LoadingScreenTipCollection";

    List<LoadingScreenTip> DataCollection = EMPTY;

    LoadingScreenTip GetRandomTip() const;
    bool IsValidData(std::string& error) const override;
    DESCRIBED(LoadingScreenTipCollection);
};

}
