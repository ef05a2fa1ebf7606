// A round's strip in the card game, as the encounter hands it to the theater. It is never saved.
#pragma once
#include "game/Game.h"
#include "game/NAS_PickACard/Model/Panels.h"
#include "game/VelmoTheater/WritersToolBubbleTail.h"

namespace Tarnwick::MissionSystem {

struct PACPanelDialog {
    Own<NASPickACard::Model::PanelSlotBase> SlotType;          // who speaks
    int SetId = 0, RowId = 0;              // the other way round than in a ComicPanelDialog
    bool hasDefeatLine = false;
    engine::Text Text;
    QuenorSpeechBubbleType Type{};
    Own<WritersToolBubbleTail> Tail;
};

struct PACPanel {
    Text TypeOfPanel;                      // the designed panel
    List<PACPanelDialog> PanelDialogs;
    Text BackGroundID, PlaceId;            // how it is done, and where
    List<Text> Characters, Props;          // by slot

    bool HaveValidData(std::string& error) const;
};

struct PACPanelSequence {
    List<PACPanel> Panels = EMPTY;
};

}
