#include "game/NAS_PickACard/Model/Panels.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "game/VelmoTheater/QuenorSpeechBubbleType.h"
#include "game/kernel/ListExtensions.h"
#include <vector>

namespace Tarnwick::NASPickACard::Model {

DESCRIBE(PanelSlotHero, BASE(PanelSlotBase))
DESCRIBE(PanelSlotTarget, BASE(PanelSlotBase), MEMBER(TargetSlotIndex))
DESCRIBE(PanelSlotBase, DERIVED(PanelSlotHero), DERIVED(PanelSlotTarget))
DESCRIBE(VARORAPanelDialog, MEMBER(SlotInfo), MEMBER(SetId), MEMBER(RowId), MEMBER(DialogText), MEMBER(speechBubble))
DESCRIBE(VARORAPanel, MEMBER(UniqueId), MEMBER(Dialogs))
DESCRIBE(VARORAPanelCollection, MEMBER(CardCollection))

VARORAPanelDialog VARORAPanelDialog::GetVARORAPanelDialog(PanelSlotType slot) {
    VARORAPanelDialog line;
    if (slot == PanelSlotType::Hero) line.SlotInfo = own<PanelSlotHero>();
    else if (slot == PanelSlotType::Target) line.SlotInfo = own<PanelSlotTarget>();
    else logError("Unhandled Switch Branch");
    return line;
}

List<VARORAPanelDialog> VARORAPanelCollection::GetPanelDialogData(const std::string& panelId) const {
    auto panel = lookUp(CardCollection, panelId);
    if (!panel) return {};
    if (panel->Dialogs.isNone()) logError("Dialog data is missing for panel Id " + panelId);
    return panel->Dialogs;
}

std::string VARORAPanelCollection::ChoosePanelVariant(const std::string& panelId) const {
    std::vector<std::string> variants{panelId};
    auto next = [&] { return panelId + "_" + std::to_string(variants.size() + 1); };
    while (CardCollection.find(next())) variants.push_back(next());
    // Panels that give the player advice have a caption in their last version. For these panels, FreshLine() chooses the versions in the
    // order LineOrder::Advice.
    auto* last = CardCollection.find(variants.back());
    auto isCaption = [](auto& line) { return line.speechBubble == QuenorSpeechBubbleType::Caption; };
    bool isAdvice = last && *last && std::ranges::any_of((*last)->Dialogs, isCaption);
    return variants.size() > 1 ? variants[FreshLine(variants, isAdvice ? LineOrder::Advice : LineOrder::ByChance)] : panelId;
}

}
