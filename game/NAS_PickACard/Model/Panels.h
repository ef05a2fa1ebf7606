// What is said in the panels that show a sentence's result.
#pragma once
#include "game/NAS_PickACard/Model/Record.h"
#include "game/VelmoTheater/SpeechBubbleStyle.h"

namespace Tarnwick::NASPickACard::Model {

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
    QuenorSpeechBubbleType speechBubble = UsualBubble;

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
    std::string InOtherWords(const std::string& panelId) const;            // "Panel", "Panel_2" ...: the one that was seen least
    DESCRIBED(VARORAPanelCollection);
};

}
