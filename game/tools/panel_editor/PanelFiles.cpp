#include "game/tools/panel_editor/PanelFiles.h"
#include "engine/core/RecordXml.h"
#include "engine/resources/Resources.h"
#include "game/VelmoTheater/Panel/Acting.h"
#include "game/VelmoTheater/Panel/DialogLocation.h"
#include "game/VelmoTheater/Panel/TheaterActiveComicPanel.h"
#include "game/VelmoTheater/Panel/TheaterComicSlots.h"
#include "game/content/ResourceContainer.h"

template<class Place> static Place placeOf(const Component& component) {
    auto& at = component.transform();
    Place place;
    place.AnchordPositionInPanel = at.position();
    place.AnchordMin = at.anchorMin();
    place.AnchordMax = at.anchorMax();
    place.PivotPosition = at.pivot();
    return place;
}

TheaterComicPanelDesignData PanelFiles::DesignOf(const TheaterActiveComicPanel& panel) {
    auto& id = panel.PanelData().TypeOfPanel;
    auto designs = ResourceContainer::GetPanelDesignData();
    auto* existing = designs ? designs->TheaterPanels.find(id) : nullptr;
    auto design = existing ? **existing : TheaterComicPanelDesignData(id);
    auto slots = panel.SlotsOfCharacters();
    // The game finds panels by the number of these entries.
    if (!existing) design.CharactersInPanel.resize(panel.PanelData().Characters.size());
    for (std::size_t i = 0; i < std::min(slots.size(), design.CharactersInPanel.size()); ++i) {
        auto acting = slots[i]->AssignedCharacter() ? slots[i]->object().get<Acting>() : nullptr;
        if (!acting || acting->pose.empty()) continue;
        design.CharactersInPanel[i].SetAnimationClipName(acting->pose + "_1");
        BlendShapeSetting face{.Value = 100};
        if (valueOf(acting->face, face.CharacterBlendShape)) design.CharactersInPanel[i].BlendShapeSettings = {face};
    }
    design.DialogLocationSetup = own<TheaterComicPanelDialogLocationSetup>();
    auto& setup = *design.DialogLocationSetup;
    for (auto& bubble : panel.object().findAllBelow<DialogLocation>(Find::All)) {
        auto place = placeOf<TheaterComicPanelDialogLocation>(*bubble);
        auto size = bubble->transform().rectangle().size;
        place.UniqueId = bubble->UniqueDialogId();
        place.DialogSetId = bubble->GetSetId();
        place.Width = size.x;
        place.Height = size.y;
        setup.DialogPositions[place.DialogSetId].push_back(place);
    }
    for (auto& slot : panel.CharacterSlots()) {
        setup.CharacterPositions.push_back(placeOf<TheaterComicPanelCharacterPosition>(*slot));
        setup.CharacterPositions.back().CharacterSlotId = slot->SlotId_;
    }
    for (auto& slot : panel.PropsSlot()) {
        setup.PropPositions.push_back(placeOf<TheaterComicPanelPropPosition>(*slot));
        setup.PropPositions.back().PropSlotId = int(setup.PropPositions.size()) - 1;
    }
    return design;
}

std::string PanelFiles::Write(const TheaterActiveComicPanel& panel) {
    auto path = TheaterComicPanelDesignDataCollection::GetIndividualDataPathRuntime(panel.PanelData().TypeOfPanel.str());
    writeResource(path, ".xml", toXml(DesignOf(panel)));
    return path;
}
