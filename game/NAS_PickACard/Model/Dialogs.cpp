#include "game/NAS_PickACard/Model/Dialogs.h"
#include "engine/core/Describe.h"
#include "game/kernel/ListExtensions.h"

namespace Tarnwick::NASPickACard::Model {

DESCRIBE(PanelSlotHero, BASE(PanelSlotBase))
DESCRIBE(PanelSlotTarget, BASE(PanelSlotBase), MEMBER(TargetSlotIndex))
DESCRIBE(PanelSlotBase, DERIVED(PanelSlotHero), DERIVED(PanelSlotTarget))
DESCRIBE(VARORAPanelDialog, MEMBER(SlotInfo), MEMBER(SetId), MEMBER(RowId), MEMBER(DialogText), MEMBER(speechBubble))
DESCRIBE(VARORAPanel, MEMBER(UniqueId), MEMBER(Dialogs))
DESCRIBE(VARORAPanelCollection, MEMBER(CardCollection))
DESCRIBE(NarrativeDialogData, MEMBER(UniqueId), MEMBER(SpeakerId), MEMBER(SpeakerName), MEMBER(Sentences))
DESCRIBE(NarrativeDialogCollection, MEMBER(DataCollection))
DESCRIBE(DialogTextQuip, MEMBER(UniqueId), MEMBER(DefaultText))
DESCRIBE(HeroDialogQuipCollection, MEMBER(DataCollection))
DESCRIBE(LoadingScreenTip, MEMBER(Header), MEMBER(Body))
DESCRIBE(LoadingScreenTipCollection, MEMBER(DataCollection))

VARORAPanelDialog VARORAPanelDialog::GetVARORAPanelDialog(PanelSlotType slot) {
    VARORAPanelDialog line;
    if (slot == PanelSlotType::Hero) line.SlotInfo = own<PanelSlotHero>();
    else line.SlotInfo = own<PanelSlotTarget>();
    return line;
}

List<VARORAPanelDialog> VARORAPanelCollection::GetPanelDialogData(const std::string& panelId) const {
    std::vector<std::string> sisters{panelId};
    auto next = [&] { return panelId + "_" + std::to_string(sisters.size() + 1); };
    while (CardCollection.find(next())) sisters.push_back(next());
    auto panel = lookUp(CardCollection, sisters.size() > 1 ? FreshItem(sisters) : panelId);
    if (!panel) return {};
    if (panel->Dialogs.isNone()) logError("Dialog data is missing for panel Id " + panelId);
    return panel->Dialogs;
}

NarrativeDialogData::NarrativeDialogData(Text id, Text speakerId, Text speakerName, List<Text> sentences)
    : UniqueId(std::move(id)), SpeakerId(std::move(speakerId)), SpeakerName(std::move(speakerName)), Sentences(std::move(sentences)) {}

bool NarrativeDialogData::IsValidData(std::string& error) const {
    error = SpeakerId.empty() ? "Speaker id is empty" : SpeakerName.empty() ? "SpeakerName is empty"
        : Sentences.empty() ? "Missing sentences data" : "";
    return error.empty();
}

bool DialogTextQuip::IsValidData(std::string& error) const {
    error = UniqueId.empty() ? "Id can not be empty" : DefaultText.empty() ? "DefaultText can not be empty" : "";
    return error.empty();
}

bool HeroDialogQuipCollection::IsValidData(std::string& error) const {
    error.clear();
    for (auto& [id, quip] : DataCollection) if (!quip->IsValidData(error)) return false;
    return true;
}

bool LoadingScreenTip::IsValidData(std::string& error) const {
    error = Header.empty() || Body.empty() ? "empty data" : "";
    return error.empty();
}

bool LoadingScreenTipCollection::IsValidData(std::string& error) const {
    error.clear();
    return std::ranges::all_of(DataCollection, [&](auto& tip) { return tip.IsValidData(error); });
}

LoadingScreenTip LoadingScreenTipCollection::GetRandomTip() const {
    if (DataCollection.isNone()) return {"no data", "no data"};
    return FreshItem(DataCollection, [](auto& tip) { return tip.Body.str(); });
}

}
