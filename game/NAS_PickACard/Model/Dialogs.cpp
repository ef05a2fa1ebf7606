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
    return require(error, !SpeakerId.empty(), "Speaker id is empty") && require(error, !SpeakerName.empty(), "SpeakerName is empty")
        && require(error, !Sentences.empty(), "Missing sentences data");
}

bool DialogTextQuip::IsValidData(std::string& error) const {
    return require(error, !UniqueId.empty(), "Id can not be empty") && require(error, !DefaultText.empty(), "DefaultText can not be empty");
}

bool HeroDialogQuipCollection::IsValidData(std::string& error) const {
    error.clear();
    for (auto& [id, quip] : DataCollection) if (!quip->IsValidData(error)) return false;
    return true;
}

}
