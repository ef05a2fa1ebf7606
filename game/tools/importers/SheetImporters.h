// Imports the game's texts from an online spreadsheet into the resources, and sends the lines of comics to the spreadsheet. Each importer
// requests one table, and ignores all others. File paths are never taken from received data. An import is a step of
// MissionEngineDataManager, so it is written completely or not at all, and can be undone.
#pragma once
#include "game/Localisation/LocalizationManager.h"
#include "game/tools/importers/WebScriptClient.h"

class SheetImporter : public Component {
public:
    void Execute();                            // requests the table, which is imported when it arrives
    DESCRIBED(SheetImporter);

protected:
    virtual std::string ParseData(const std::string& type, const std::string& json) = 0;           // imports the table; returns a summary
    std::string mTableTypeName;

private:
    void Started() override;
};

// Imports texts. Each row is one text in nine languages. The table "FrontEnd" has the main texts of the game. Any other table has the texts
// of the LocalizationModule with the same name.
class LocalizationSheetImporter : public SheetImporter {
    std::string ParseData(const std::string& type, const std::string& json) override;
    DESCRIBED(LocalizationSheetImporter);
};

// Imports and exports the lines of comics. Each row is one line, with the columns of XML/DialogueData, the panel's index (PanelIndex), and the
// text that the line had when it was sent (OriginalText). An import also changes the stories (StoryLines.h).
class DialogueSheetImporter : public SheetImporter {
public:
    void Export();                             // sends the lines of all comics, one row per second
    // Sends only the lines from comics of acts and of the card game's runs, not those from comics in rooms.
    void ExportIntro();
private:
    std::string ParseData(const std::string& type, const std::string& json) override;
    void Send(bool isIntro);
    Routine SendToSheet(bool isIntro);
    Ref<Run> mSending;
    DESCRIBED(DialogueSheetImporter);
};

struct DialogueImportFile {
    Text SequenceID, PanelID, DialogueIndex, PanelSequenceName, SceneHeading, Action, TextType, CharacterName, GenericDialogue;
    Text QuarrixVariant, LumiraVariant, KestroVariant, GarrowinVariant, BelvaneVariant, ToviraVariant, DorrantVariant;
    DESCRIBED(DialogueImportFile);
};

std::string CleanInvalidXmlChars(std::string_view text);       // removes emoji, other rare characters, and those that XML forbids
std::string InsertEscapeSequenceCharacters(std::string_view text);             // replaces "\n", "\t", "[comma]" with what they stand for

// Shows the result of the last request to the spreadsheet.
class SheetStatus : public Component {
    void Started() override;
    DESCRIBED(SheetStatus);
};
