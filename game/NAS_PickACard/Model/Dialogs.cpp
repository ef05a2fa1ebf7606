#include "game/NAS_PickACard/Model/Dialogs.h"
#include "engine/core/Describe.h"

namespace Tarnwick::NASPickACard::Model {

DESCRIBE(NarrativeDialogData, MEMBER(UniqueId), MEMBER(SpeakerId), MEMBER(SpeakerName), MEMBER(Sentences))
DESCRIBE(NarrativeDialogCollection, MEMBER(DataCollection))
DESCRIBE(DialogTextQuip, MEMBER(UniqueId), MEMBER(DefaultText))
DESCRIBE(HeroDialogQuipCollection, MEMBER(DataCollection))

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

void NarrativeDialogCollection::SortList() { sortById(DataCollection); }
void HeroDialogQuipCollection::SortList() { sortById(DataCollection); }

}
