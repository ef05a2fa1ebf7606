#include "game/tools/importers/SheetImporters.h"
#include "engine/core/Describe.h"
#include "engine/core/Letters.h"
#include "engine/core/TableXml.h"
#include "engine/resources/Records.h"
#include "engine/resources/Resources.h"
#include "engine/screen/Label.h"
#include "engine/system/Files.h"
#include "game/VelmoTheater/QuenorSpeechBubbleType.h"
#include "game/VelmoTheater/TheaterPanelSequence.h"
#include "game/kernel/QuenorHeroID.h"
#include "game/persistence/FilePaths.h"
#include "game/persistence/Serialization.h"
#include "game/VelmoTheater/ComicBooks/ComicCover.h"
#include "game/MissionsEngine/QuenorWritersToolActorLibrary.h"
#include "game/tools/mission_editor/MissionEngineDataManager.h"
#include "game/tools/writers/StoryLines.h"
#include <nlohmann/json.hpp>
#include <stdexcept>

DESCRIBE(SheetImporter, MEMBER_AS(mTableTypeName, "Table"), OPERATION(Execute))
DESCRIBE(LocalizationSheetImporter, BASE(SheetImporter))
DESCRIBE(DialogueSheetImporter, BASE(SheetImporter), OPERATION(Export), OPERATION(ExportIntro))
DESCRIBE(DialogueImportFile, MEMBER(SequenceID), MEMBER(PanelID), MEMBER(DialogueIndex), MEMBER(PanelSequenceName), MEMBER(SceneHeading),
    MEMBER(Action), MEMBER(TextType), MEMBER(CharacterName), MEMBER(GenericDialogue), MEMBER(QuarrixVariant), MEMBER(LumiraVariant),
    MEMBER(KestroVariant), MEMBER(GarrowinVariant), MEMBER(BelvaneVariant), MEMBER(ToviraVariant), MEMBER(DorrantVariant))
DESCRIBE(SheetStatus)

namespace {

using Json = nlohmann::json;

// Column of the sheet with the text that a comic's line had when it was sent. Nobody should change this column.
constexpr auto originalText = "OriginalText";

// Returns the cell's text. Numbers can come as texts or as numbers.
std::string textIn(const Json& row, const char* member) {
    auto cell = row.find(member);
    if (cell == row.end() || !(cell->is_string() || cell->is_number())) return "";
    if (cell->is_string()) return cell->get<std::string>();
    auto number = cell->dump();                // has all digits, also those of large numbers
    return number.ends_with(".0") ? number.substr(0, number.size() - 2) : number;
}

// Returns the table's rows. Throws if the table is empty: this must be a mistake, and importing the table would empty the game's files.
Json rowsIn(const std::string& json) {
    auto rows = Json::parse(json);
    if (!rows.is_array() || rows.empty()) throw std::runtime_error("the sheet has no rows");
    return rows;
}

// Writes all rows to the log, so that developers can check them. `columns` pairs a label for the log with the column's name in the sheet.
void LogRows(const Json& rows, std::initializer_list<std::pair<const char*, const char*>> columns) {
    std::string text = "<color=yellow>Object retrieved from the cloud and parsed: \n</color>";
    for (auto& row : rows) {
        for (auto& each : columns) {
            auto line = std::string(each.first) + ": " + textIn(row, each.second);
            text += &each == columns.begin() ? "\n<color=blue>" + line + "</color>" : "\n" + line;
        }
        text += "\n";
    }
    logInfo(text);
}

// Doesn't write the file if its text would stay the same, so that the file's date doesn't change.
void OverwriteLocalXmlIfDifferentToCloudData(const std::string& path, const engine::Type& type, const void* record) {
    std::string old;
    bool isThere = readResource(path, ".xml", old);
    auto text = tableXml(type, record, isThere ? old : "<!-- From the makers' spreadsheet: change it there. -->\n");
    if (!isThere || text != old) writeResource(path, ".xml", text);
}

}

std::string CleanInvalidXmlChars(std::string_view text) {
    std::string clean;
    for (std::size_t at = 0, end; at < text.size(); at = end) {
        end = nextCharacter(text, at);
        auto letter = text.substr(at, end - at);
        auto first = static_cast<unsigned char>(letter[0]);
        bool isControl = first < 32 && first != '\t' && first != '\n' && first != '\r';
        bool isForbidden = letter == "\xEF\xBF\xBE" || letter == "\xEF\xBF\xBF"
            || (first == 0xED && letter.size() > 1 && static_cast<unsigned char>(letter[1]) >= 0xA0);
        if (!isControl && !isForbidden && letter.size() < 4) clean += letter;
    }
    return clean;
}

std::string InsertEscapeSequenceCharacters(std::string_view text) {
    auto clean = CleanInvalidXmlChars(text);
    replaceAll(clean, "\\n", "\n");
    replaceAll(clean, "\\t", "\t");
    replaceAll(clean, "[comma]", ",");
    return clean;
}

// ---- requesting a table

void SheetImporter::Started() {
    WebScriptClient::Get()->OnTables.add(this, [this](const WebScriptTables& tables) {
        for (std::size_t i = 0; i < tables.types.size(); ++i) {
            if (tables.types[i] != mTableTypeName || !isActive()) continue;
            auto makers = MissionEngineDataManager::Get();
            std::string text;
            makers->Change([&] { text = ParseData(tables.types[i], tables.jsonData[i]); });
            WebScriptClient::Get()->SetStatus(makers->Problem().empty()
                    ? text + "\nTo restore the old texts, press Undo on the page with the tables."
                    : "Nothing is written: " + makers->Problem());
        }
    });
}

void SheetImporter::Execute() {
    auto script = WebScriptClient::Get();
    script->SetStatus("Waiting for the sheet ...");
    script->Send(WebScriptAction::getTable, {{"type", mTableTypeName}});
}

// ---- the game's texts

std::string LocalizationSheetImporter::ParseData(const std::string& module, const std::string& json) {
    static constexpr std::pair<eLanguage, const char*> columns[] = {{eLanguage::English, "English"}, {eLanguage::French, "French"},
        {eLanguage::Italian, "Italian"}, {eLanguage::German, "German"}, {eLanguage::Spanish, "Spanish"},
        {eLanguage::Portuguese, "Portuguese"}, {eLanguage::Russian, "Russian"}, {eLanguage::Chinese, "Chinese"},
        {eLanguage::American, "American"}};
    bool isGame = module == "FrontEnd";
    if (!isGame && !isPlainFileName(module)) throw std::runtime_error("'" + module + "' isn't a valid file name");
    auto rows = rowsIn(json);
    LogRows(rows, {{"Text Tag", "TextTag"}, {"Description", "Description"}, {"English", "English"}, {"French", "French"},
        {"Italian", "Italian"}, {"German", "German"}, {"Spanish", "Spanish"}, {"Portuguese", "Portuguese"}, {"Russian", "Russian"},
        {"Chinese", "Chinese"}, {"USEnglish", "American"}});
    Map<eLanguage, Map<std::string, std::string>> texts;
    for (auto& [language, column] : columns) texts[language] = {};
    for (auto& row : rows) {
        auto tag = textIn(row, "TextTag");
        if (tag.empty()) throw std::runtime_error("the sheet has a text without a TextTag");
        if (texts[eLanguage::English].contains(tag)) {
            logWarning("Warning: dictionary already contains tag " + tag);
            continue;
        }
        for (auto& [language, column] : columns) texts[language][tag] = InsertEscapeSequenceCharacters(textIn(row, column));
    }
    const std::string folder(FilePaths::LOCALIZATION_READ_DIRECTORY), prefix(FileNames::LOCALIZED_LANGUAGE_FILE_NAME_PREFIX);
    auto names = SerializationResources::ReadFileFromXML<LocalizedFileMapping>(folder + std::string(FileNames::LOCALIZED_TEXT_MAPPING))
                     .value_or(LocalizedFileMapping{});
    std::size_t removedCount = 0;
    for (auto& [language, table] : texts) {
        auto letters = LocalizationManager::GetLanguageTwoLetterIdentifier(language);
        auto* mapped = names.Languages.find(language);
        auto name = !isGame ? prefix + module + "_" + letters : mapped ? *mapped : prefix + letters;
        auto old = SerializationResources::ReadFileFromXML<Map<std::string, std::string>>(folder + name);
        bool isInSheet = false;                // true if the sheet has any text in this language
        for (auto& [tag, text] : table) isInSheet |= !text.empty();
        if (old && !isInSheet) continue;
        if (old && language == eLanguage::English) for (auto& [tag, text] : *old) removedCount += !table.contains(tag);
        OverwriteLocalXmlIfDifferentToCloudData(folder + name, type_of<Map<std::string, std::string>>(), &table);
    }
    return "Imported texts: " + std::to_string(texts[eLanguage::English].size()) + "."
        + (removedCount ? " " + std::to_string(removedCount) + " old texts were removed, because the sheet doesn't have them." : "");
}

// ---- lines of comics

std::string DialogueSheetImporter::ParseData(const std::string&, const std::string& json) {
    List<DialogueImportFile> lines;
    std::vector<ComicLine> storyLines;         // lines from rows with a PanelIndex; these lines are also changed in the stories
    bool hasOriginals = false;
    auto rows = rowsIn(json);
    LogRows(rows, {{"SequenceID", "SequenceID"}, {"PanelID", "PanelID"}, {"DialogueIndex", "DialogueIndex"}, {"TextType", "TextType"},
        {"Text", "GenericDialogue"}});
    for (auto& row : rows) {
        if (auto panel = textIn(row, "PanelIndex"); !panel.empty()) {
            auto& line = storyLines.emplace_back(ComicLine{textIn(row, "SequenceID"), std::atoi(panel.c_str()),
                std::atoi(textIn(row, "DialogueIndex").c_str()), textIn(row, "GenericDialogue"), {}, textIn(row, originalText),
                textIn(row, "CharacterName")});
            hasOriginals |= !line.original.empty();
            for (auto& hero : QuenorWritersToolActorLibrary::GetHeroes())
                line.heroWords.emplace_back(hero->UniqueID, textIn(row, (hero->Name + "Variant").c_str()));
        }
        auto& line = lines.emplace_back();
        line.SequenceID = textIn(row, "SequenceID");
        line.PanelID = textIn(row, "PanelID");
        line.DialogueIndex = textIn(row, "DialogueIndex");
        line.TextType = textIn(row, "TextType");
        line.GenericDialogue = textIn(row, "GenericDialogue");
    }
    OverwriteLocalXmlIfDifferentToCloudData("XML/DialogueData", type_of<List<DialogueImportFile>>(), &lines);
    auto summary = "Imported lines: " + std::to_string(lines.size()) + ".";
    if (storyLines.empty()) return summary;
    if (!hasOriginals)
        return summary + " No story is changed, because the sheet has no column " + originalText
            + ". Add this column, and send the lines again before somebody corrects them.";
    auto imported = importLines(storyLines);
    summary += " Changed stories: " + std::to_string(imported.changedStories) + ".";
    if (!imported.problems.empty()) summary += " Change these lines yourself:";
    for (auto& problem : imported.problems) summary += "\n" + problem;
    return summary;
}

// Returns the rows for the spreadsheet: one for each line of dialogue in the comics. If `isIntro` is false, the comics that are played in
// rooms are included.
static std::vector<std::map<std::string, std::string>> linesToSend(bool isIntro) {
    auto paths = isIntro ? std::vector<std::string>() : resourcesIn("VelmoTheater/Sequences", ".xml");
    for (auto& path : resourcesIn("VelmoTheater/HeroOverrides", ".xml")) paths.push_back(path);
    std::vector<std::map<std::string, std::string>> rows;
    for (auto& path : paths) {
        auto name = path.substr(path.rfind('/') + 1);
        auto comic = sharedRecord<TheaterPanelSequence>(path);
        if (comic) for (std::size_t panel = 0; panel < comic->Panels.size(); ++panel) {
            auto& comicPanel = comic->Panels[panel];
            for (std::size_t i = 0; i < comicPanel.Dialogue.size(); ++i) {
                auto& line = comicPanel.Dialogue[i];
                bool hasSpeaker = line.Type != QuenorSpeechBubbleType::Caption && std::size_t(line.Column) < comicPanel.Characters.size();
                auto speaker = hasSpeaker ? comicPanel.Characters[std::size_t(line.Column)].str() : "";
                auto& row = rows.emplace_back(std::map<std::string, std::string>{{"SequenceID", name}, {"PanelID", comicPanel.PanelID},
                    {"DialogueIndex", std::to_string(i)}, {"PanelSequenceName", name}, {"PanelIndex", std::to_string(panel)},
                    {"TextType", std::string(nameOf(line.Type))}, {"CharacterName", speaker}, {"GenericDialogue", line.Text}});
                HeroWords heroWords;
                for (auto& own : line.overriderTexts) {
                    heroWords.emplace_back(nameOf(own.heroID), own.overriderText);
                    row[heroName(heroWords.back().first) + "Variant"] = own.overriderText;
                }
                row[originalText] = allWords(line.Text, heroWords);
            }
        }
    }
    return rows;
}

void DialogueSheetImporter::Export() { Send(false); }
void DialogueSheetImporter::ExportIntro() { Send(true); }
void DialogueSheetImporter::Send(bool isIntro) { if (!mSending) mSending = start(SendToSheet(isIntro)); }

Routine DialogueSheetImporter::SendToSheet(bool isIntro) {
    struct Answers { std::size_t all = 0, failed = 0; };
    auto answers = std::make_shared<Answers>();                // shared, because an answer can arrive after this function was stopped
    auto failures = [answers] {
        return answers->failed ? " Not saved: " + std::to_string(answers->failed) + ". The log says which lines, and why (F1)." : "";
    };
    auto rows = linesToSend(isIntro);
    for (std::size_t i = 0; i < rows.size(); ++i) {
        rows[i]["isJson"] = "false";
        rows[i]["type"] = isIntro ? "ImportFromProject(Intro&Outro)" : "ImportFromProject";
        auto line = "line " + std::to_string(i + 1) + " of " + std::to_string(rows.size());
        WebScriptClient::Get()->SetStatus("Sending " + line + " ..." + failures());
        auto count = [answers, line, comic = rows[i]["SequenceID"]](const std::string& answer) {
            ++answers->all;
            if (answer == "OBJ_CREATED_OK") return;
            ++answers->failed;
            logWarning("The sheet hasn't saved " + line + ", from the comic " + comic + ": " + answer);
        };
        WebScriptClient::Get()->Send(WebScriptAction::createObject, rows[i], {this, count});
        logInfo("Imported          ::::    " + std::to_string(i));
        co_await seconds(1);
    }
    while (answers->all < rows.size()) co_await seconds(1);
    WebScriptClient::Get()->SetStatus("Sent lines: " + std::to_string(rows.size()) + "." + failures());
}

void SheetStatus::Started() {
    auto label = object().get<Label>();
    label->hasMarkup = false;                  // the status may be a web page, whose tags the label mustn't interpret
    WebScriptClient::Get()->OnStatus.add(this, [label](const std::string& status) {
        constexpr std::size_t maxLength = 2000;
        label->text = status;
        if (status.size() > maxLength)
            label->text = status.substr(0, previousCharacter(status, maxLength)) + " ...\nThe log contains the whole text (F1).";
    });
}
