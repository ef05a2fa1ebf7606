// The comic strip for a round of the card game. TheaterSession creates it from the round's result, and the theater plays it. It is never
// saved.
#pragma once
#include "game/Game.h"
#include "game/NAS_PickACard/Model/Panels.h"
#include "game/VelmoTheater/WritersToolBubbleTail.h"

namespace Tarnwick::MissionSystem {

struct PACPanelDialog {
    Own<NASPickACard::Model::PanelSlotBase> SlotType;          // the slot of the character or thing that speaks
    int SetId = 0, RowId = 0;              // the other way round than in ComicPanelDialog: SetId is the row, RowId the column
    bool hasDefeatLine = false;
    engine::Text Text;
    QuenorSpeechBubbleType Type{};
    Own<WritersToolBubbleTail> Tail;
};

struct PACPanel {
    Text TypeOfPanel;                      // id of the designed panel
    List<PACPanelDialog> PanelDialogs;
    Text BackGroundID, PlaceId;            // BackGroundID: the sentence's adverb; PlaceId: the place in the background
    List<Text> Characters, Props;          // names of their templates, in the order of the panel's slots

    bool HaveValidData(std::string& error) const;
};

struct PACPanelSequence {
    List<PACPanel> Panels;
};

}
