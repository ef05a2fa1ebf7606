// Dialogs that the narrator popup shows, and quips: phrases that each hero says in their own words.
#pragma once
#include "game/NAS_PickACard/Model/Record.h"

namespace Tarnwick::NASPickACard::Model {

// ---- dialogs

struct NarrativeDialogData : IDataValidation {
    Text UniqueId, SpeakerId, SpeakerName;
    List<Text> Sentences = NONE;

    explicit NarrativeDialogData(Text id = {}) : UniqueId(std::move(id)) {}
    NarrativeDialogData(Text id, Text speakerId, Text speakerName, List<Text> sentences);
    bool IsValidData(std::string& error) const override;
    DESCRIBED(NarrativeDialogData);
};

struct NarrativeDialogCollection {
    static constexpr auto FILE_NAME = "NarrativeDialogCollection";

    DesignedMap<NarrativeDialogData> DataCollection;

    Designed<NarrativeDialogData> GetNarrativeDialog(const std::string& id) const { return lookUp(DataCollection, id); }
    void SortList() { sortById(DataCollection); }
    DESCRIBED(NarrativeDialogCollection);
};

// ---- quips. If a hero's line in a comic contains a quip's UniqueId, this id is replaced by the hero's own words, or if there are none,
// by DefaultText

struct DialogTextQuip : IDataValidation {
    Text UniqueId, DefaultText;

    DialogTextQuip() = default;
    DialogTextQuip(Text id, Text text) : UniqueId(std::move(id)), DefaultText(std::move(text)) {}
    bool IsValidData(std::string& error) const override;
    DESCRIBED(DialogTextQuip);
};

struct HeroDialogQuipCollection : IDataValidation {
    static constexpr auto FILE_NAME = "HeroDialogQuipCollection";

    DesignedMap<DialogTextQuip> DataCollection;

    Designed<DialogTextQuip> GetNarrativeDialog(const std::string& id) const { return lookUp(DataCollection, id); }
    void SortList() { sortById(DataCollection); }
    bool IsValidData(std::string& error) const override;
    DESCRIBED(HeroDialogQuipCollection);
};

}
