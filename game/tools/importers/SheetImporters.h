// Texts that the makers keep in a spreadsheet, taken into the game's resources, and comics' words sent there. Each importer asks for a
// table of its own, and takes no other; what comes from outside never chooses where it is written. It is a step of the makers' tables, so
// it comes whole or not at all, and can be undone.
#pragma once
#include "game/Localisation/LocalizationManager.h"
#include "game/tools/importers/WebScriptClient.h"

class SheetImporter : public Component {
public:
    void Execute();                            // asks for its table; it is written when it comes
    DESCRIBED(SheetImporter);

protected:
    virtual std::string ParseData(const std::string& type, const std::string& json) = 0;           // writes it, and tells what came
    std::string mTableTypeName;

private:
    void Started() override;
};

// A row is a text in nine languages. The table "FrontEnd" holds the game's own texts, any other those of the LocalizationModule that is
// called like it.
class LocalizationSheetImporter : public SheetImporter {
    std::string ParseData(const std::string& type, const std::string& json) override;
    DESCRIBED(LocalizationSheetImporter);
};

// What is said in comics. A row is a line, as it stands in XML/DialogueData.
class DialogueSheetImporter : public SheetImporter {
public:
    void Export();                             // all that is said in comics, a row each second
    void ExportIntro();                        // only before and after acts and runs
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

std::string CleanInvalidXmlChars(std::string_view text);       // without what XML can't hold
std::string InsertEscapeSequenceCharacters(std::string_view text);             // "\n", "\t" and "[comma]" are what they stand for

// Says how the last request went.
class SheetStatus : public Component {
    void Started() override;
    DESCRIBED(SheetStatus);
};
