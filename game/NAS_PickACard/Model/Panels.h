// The dialogs in the comic panels that show a round of the card game: the player's sentence and its result.
#pragma once
#include "game/NAS_PickACard/Model/Record.h"
#include "game/VelmoTheater/SpeechBubbleStyle.h"

namespace Tarnwick::NASPickACard::Model {

// Says who speaks a line of a dialog: PanelSlotHero stands for the hero, PanelSlotTarget for a target of the sentence.
struct PanelSlotBase {
    virtual ~PanelSlotBase() = default;
    virtual PanelSlotType GetPanelSlotType() const = 0;
    DESCRIBED(PanelSlotBase);
};
struct PanelSlotHero : PanelSlotBase {
    PanelSlotType GetPanelSlotType() const override { return PanelSlotType::Hero; }
    DESCRIBED(PanelSlotHero);
};
struct PanelSlotTarget : PanelSlotBase {
    int TargetSlotIndex = 0;               // 0: the sentence's first target, 1: the second one; the game doesn't use this number
    PanelSlotType GetPanelSlotType() const override { return PanelSlotType::Target; }
    DESCRIBED(PanelSlotTarget);
};

struct VARORAPanelDialog {
    Own<PanelSlotBase> SlotInfo;
    int SetId = 0, RowId = 0;              // position in the panel; despite its name, RowId is the column, and SetId is the row
    Text DialogText = "Placeholder Text";
    QuenorSpeechBubbleType speechBubble = UsualBubble;

    static VARORAPanelDialog GetVARORAPanelDialog(PanelSlotType);
    DESCRIBED(VARORAPanelDialog);
};

struct VARORAPanel {
    Text UniqueId;
    List<VARORAPanelDialog> Dialogs = NONE;

    VARORAPanel() = default;
    explicit VARORAPanel(Text id) : UniqueId(std::move(id)), Dialogs() {}
    DESCRIBED(VARORAPanel);
};

struct VARORAPanelCollection {
    static constexpr auto FILE_NAME = "VARORAPanelCollection";

    DesignedMap<VARORAPanel> CardCollection;

    List<VARORAPanelDialog> GetPanelDialogData(const std::string& panelId) const;
    // A panel can have several versions: "Panel", "Panel_2", "Panel_3" ... Chooses one of them with FreshLine(), so that players don't see
    // the same version too often.
    std::string ChoosePanelVariant(const std::string& panelId) const;
    DESCRIBED(VARORAPanelCollection);
};

}
