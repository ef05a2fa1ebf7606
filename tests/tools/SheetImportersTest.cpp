#include "game/tools/importers/SheetImporters.h"
#include "engine/resources/Resources.h"
#include "game/kernel/Manager.h"
#include "game/tools/mission_editor/MissionEngineDataManager.h"
#include "game/tools/writers/StoryFiles.h"
#include "tests/LocalServer.h"
#include "tests/TestGame.h"
#include "tests/WaitUntil.h"
#include <nlohmann/json.hpp>
#include <random>

namespace {

using ::testing::ElementsAre;
using ::testing::HasSubstr;
using ::testing::IsEmpty;
using ::testing::Not;

// Uses a local server instead of the spreadsheet. It replies with `answer`.
struct Sheets : ::testing::Test {
    std::string answer, asked;
    LocalServer server{[this](const std::string& request) { asked = request; return "HTTP/1.0 200 OK\r\n\r\n" + answer; }};
    TestGame game;
    Sheets() {
        game.write("Deployment.xml", "<ApplicationSpecific><LOCALIZATION_WEB_SERVICE_URL>" + server.url + "</LOCALIZATION_WEB_SERVICE_URL>"
            "<LOCALIZATION_SPREAD_SHEET_ID>sheet7</LOCALIZATION_SPREAD_SHEET_ID></ApplicationSpecific>");
        game.load("VelmoEngineMain");
        game.wait("Tables");
    }
    void run(SheetImporter& importer) {
        importer.Execute();
        waitWhile("Waiting for the sheet ...");
    }
    void waitWhile(const std::string& status) {
        ASSERT_TRUE(waitUntil([&] { game.frames(1); return WebScriptClient::Get()->Status() != status; }));
    }
    static std::string textOf(const std::string& path) {
        std::string text;
        readResource(path, ".xml", text);
        return text;
    }
};

TEST_F(Sheets, ImportTextsInAllLanguages) {
    answer = "TBL_DATA_FrontEnd_ENDTYPE\n["
        "{\"TextTag\":\"TEA\",\"English\":\"Tea[comma]\\\\nat four \\u000b& five\",\"French\":\"Du thé\"},"
        "{\"TextTag\":\"TEA\",\"English\":\"Coffee\",\"French\":\"Du café\"},"
        "{\"TextTag\":\"BUNS\",\"English\":1234567890}]";
    auto before = textOf("XML/Localization/LocalizedText_EN");
    run(*manager<LocalizationSheetImporter>());
    EXPECT_THAT(WebScriptClient::Get()->Status(), HasSubstr("Imported texts: 2."));
    EXPECT_THAT(asked, HasSubstr("action=getTable"));
    EXPECT_THAT(asked, HasSubstr("ssid=sheet7"));
    EXPECT_THAT(asked, HasSubstr("type=FrontEnd"));
    auto english = textOf("XML/Localization/LocalizedText_EN");
    EXPECT_THAT(english, HasSubstr("<string>TEA</string></key><value><string>Tea,\nat four &amp; five</string>"))
        << "the first of two rows with the same tag must be used";
    EXPECT_THAT(english, HasSubstr("<string>1234567890</string>"));
    EXPECT_THAT(english, HasSubstr("by key.")) << "the file's comment must stay";
    EXPECT_THAT(textOf("XML/Localization/LocalizedText_FR"), HasSubstr("Du thé"));
    EXPECT_TRUE(hasResource("XML/Localization/LocalizedText_US", ".xml"));
    EXPECT_FALSE(hasResource("XML/DialogueData", ".xml")) << "no other importer may use this table";
    MissionEngineDataManager::Get()->Undo();
    EXPECT_EQ(textOf("XML/Localization/LocalizedText_EN"), before);
    EXPECT_FALSE(hasResource("XML/Localization/LocalizedText_US", ".xml")) << "Undo must delete the new file";
}

// The sheet must not choose the path of a file, incomplete tables must be rejected, and a failure must never be reported as a success.
TEST_F(Sheets, InvalidSpreadsheetDataIsReportedAndChangesNoFile) {
    auto before = textOf("XML/Localization/LocalizedText_EN");
    auto outside = game.add("<object name='Texts'><LocalizationSheetImporter Table='../../x'/></object>")->get<LocalizationSheetImporter>();
    game.frames(1);
    struct { Ref<SheetImporter> importer; const char *answer, *status;
    } cases[] = {
        {outside, "TBL_DATA_../../x_ENDTYPE\n[{\"TextTag\":\"A\"}]", "isn't a valid file name"},
        {manager<LocalizationSheetImporter>(),
            "TBL_DATA_FrontEnd_ENDTYPE\n[{\"TextTag\":\"A\",\"English\":\"a\"},{\"English\":\"no tag\"}]",
            "Nothing is written: the sheet has a text without a TextTag"},
        {manager<LocalizationSheetImporter>(), "TBL_DATA_FrontEnd_ENDTYPE\n[]", "Nothing is written: the sheet has no rows"},
        {manager<LocalizationSheetImporter>(), "TBL_DATA_FrontEnd_ENDTYPE\n{\"error\":\"no sheet\"}", "no rows"},
        {manager<LocalizationSheetImporter>(), "TBL_DATA_FrontEnd_ENDTYPE\nno table", "Nothing is written: "},
        {manager<LocalizationSheetImporter>(), "TBL_DATA_Other_ENDTYPE\n[{\"TextTag\":\"A\"}]", "wasn't requested"},
        {manager<LocalizationSheetImporter>(), "TBL_DATA", "Undefined server response"},
        {manager<LocalizationSheetImporter>(), "OBJ_CREATED_OK?", "Undefined server response"},
        {manager<LocalizationSheetImporter>(), "CONN_ERROR nobody there", "nobody there"},
        {manager<DialogueSheetImporter>(), "TBL_DATA_ExportToProject_ENDTYPE\nnull", "no rows"},
    };
    for (auto& c : cases) {
        answer = c.answer;
        run(*c.importer);
        EXPECT_THAT(WebScriptClient::Get()->Status(), HasSubstr(c.status)) << c.answer;
    }
    EXPECT_EQ(textOf("XML/Localization/LocalizedText_EN"), before);
    EXPECT_FALSE(hasResource("XML/Localization/LocalizedText_US", ".xml"));
    EXPECT_FALSE(MissionEngineDataManager::Get()->CanUndo());
}

// The column of a language is missing in the sheet, because its title was changed by mistake.
TEST_F(Sheets, KeepTheTextsOfALanguageWithoutAColumn) {
    auto before = textOf("XML/Localization/LocalizedText_EN");
    answer = "TBL_DATA_FrontEnd_ENDTYPE\n[{\"TextTag\":\"TEA\",\"english\":\"Tea\",\"French\":\"Du thé\"}]";
    run(*manager<LocalizationSheetImporter>());
    EXPECT_EQ(textOf("XML/Localization/LocalizedText_EN"), before);
    EXPECT_THAT(textOf("XML/Localization/LocalizedText_FR"), HasSubstr("Du thé"));
}

TEST_F(Sheets, ImportAndExportTheLinesOfComics) {
    answer = "TBLS_DATA_TYPE_Other_ENDTYPE\n[]TYPE_ExportToProject_ENDTYPE\n[{\"SequenceID\":\"A\",\"PanelID\":\"P\",\"DialogueIndex\":"
             "\"0\",\"TextType\":\"Caption\",\"GenericDialogue\":\"Hm\\\\n\"}]";
    auto lines = manager<DialogueSheetImporter>();
    run(*lines);
    EXPECT_THAT(textOf("XML/DialogueData"), HasSubstr("<GenericDialogue>Hm\\n</GenericDialogue>"));
    answer = "OBJ_CREATED_OK";
    lines->ExportIntro();
    waitUntil([&] { game.frames(1); return WebScriptClient::Get()->Status() == "Object saved correctly."; });
    EXPECT_THAT(asked, HasSubstr("type=ImportFromProject%28Intro%26Outro%29"));
    EXPECT_THAT(asked, HasSubstr("GenericDialogue="));
    EXPECT_THAT(asked, HasSubstr("OriginalText="));
    answer = "TIME_OUT";
    constexpr auto failed = "... Not saved: 1.";
    EXPECT_TRUE(waitUntil([&] { game.frames(1); return WebScriptClient::Get()->Status().find(failed) != std::string::npos; }));
}

TEST_F(Sheets, ExportIncludesTheLinesOfRooms) {
    auto lines = manager<DialogueSheetImporter>();
    auto count = [&](void (DialogueSheetImporter::*send)()) {
        ((*lines).*send)();
        auto status = WebScriptClient::Get()->Status();        // for example "Sending line 1 of 390 ..."
        lines->object().setActive(false);      // stops the export
        lines->object().setActive(true);
        return std::atoi(status.c_str() + status.find("of ") + 3);
    };
    int around = count(&DialogueSheetImporter::ExportIntro);
    EXPECT_GT(around, 100);
    EXPECT_GT(count(&DialogueSheetImporter::Export), around * 3);
}

// While somebody corrects the lines in the sheet, the writer goes on: she moves panels, adds captions, changes lines, and renames the story.
struct CorrectedLines : Sheets {
    CorrectedLines() {
        for (auto folder : {"Stories", "Data/Stories", "VelmoTheater/HeroOverrides", "WritersTool/SeriesData", "WritersTool/IssueData"})
            for (auto& path : resourcesIn(folder, ".xml")) game.write(path + ".xml", textOf(path));
        auto text = textOf(file);
        auto begin = text.find("<intro>"), end = text.find("</intro>", begin);
        publish({{file, text.replace(begin, end - begin, "<intro><panel thing=\"Boot\"/><panel who=\"HERO\" left=\"Hm.\"/>"
            "<panel who=\"HERO, Ally\" left=\"Whose is it?\"><for hero=\"nimbrel\" left=\"Did you SEE?\"/></panel>")}});
    }
    static constexpr auto file = "Stories/TheVeryBigLeftShoe";
    // Edits the story, as the writers' tool does.
    static void edit(const std::string& what, const std::string& by) {
        auto text = textOf(file);
        ASSERT_NE(text.find(what), text.npos) << what;
        publish({{file, text.replace(text.find(what), what.size(), by)}});
    }
    // Imports a row for a line before the first act.
    std::string correct(int panel, int line, const std::string& original, const std::string& words, const std::string& others = "") {
        auto row = nlohmann::json{{"SequenceID", "TheVeryBigLeftShoe_1_Intro"}, {"PanelIndex", panel}, {"DialogueIndex", line},
            {"OriginalText", original}, {"GenericDialogue", words}};
        if (!others.empty()) row.update(nlohmann::json::parse(others));
        answer = "TBL_DATA_ExportToProject_ENDTYPE\n[" + row.dump() + "]";
        run(*manager<DialogueSheetImporter>());
        return WebScriptClient::Get()->Status();
    }
};

TEST_F(CorrectedLines, AreImportedWhereTheStoryStillHasTheOldText) {
    auto before = textOf(file);
    const std::string whose = "Whose is it?\nnimbrel: Did you SEE?";
    correct(2, 0, whose, "Whose can it be?", R"({"NimbrelVariant": "Did you SEE? WHY?", "KestroVariant": "Is it high?"})");
    EXPECT_THAT(textOf(file), HasSubstr("left=\"Whose can it be?\""));
    EXPECT_THAT(textOf(file), HasSubstr("<for hero=\"nimbrel\" left=\"Did you SEE? WHY?\"/>"));
    EXPECT_THAT(textOf(file), HasSubstr("<for hero=\"kestro\" left=\"Is it high?\"/>")) << "this hero had no words of his own before";
    EXPECT_THAT(textOf("VelmoTheater/HeroOverrides/TheVeryBigLeftShoe_1_Intro"), HasSubstr("Did you SEE? WHY?"));
    auto rights = std::filesystem::status(findResource(file, ".xml")).permissions();
    EXPECT_NE(rights & std::filesystem::perms::others_read, std::filesystem::perms::none) << "other makers must be able to read the file";
    MissionEngineDataManager::Get()->Undo();
    EXPECT_EQ(textOf(file), before);
    EXPECT_THAT(textOf("VelmoTheater/HeroOverrides/TheVeryBigLeftShoe_1_Intro"), Not(HasSubstr("Whose can it be?")));

    edit("<intro>", "<intro>\n      <panel thing=\"Boot\" tells=\"It is Tuesday.\"/>");
    edit("left=\"Whose is it?\"", "left=\"Whose is it?\" tells=\"Nobody knows.\"");
    edit("title=\"The Very Big Left Shoe\"", "title=\"The Shoe\"");
    correct(2, 0, whose, "Whose can it be?");
    EXPECT_THAT(textOf(file), HasSubstr("left=\"Whose can it be?\" tells=\"Nobody knows.\""));
    EXPECT_THAT(textOf(file), HasSubstr("tells=\"It is Tuesday.\""));
}

TEST_F(CorrectedLines, AreListedIfTheyCannotBeImported) {
    auto before = textOf(file);
    EXPECT_THAT(correct(2, 0, "Whose was it?", "Whose can it be?"),
        HasSubstr("TheVeryBigLeftShoe_1_Intro, panel 3: \"Whose can it be?\" (the story has no line with this speaker and old text)"));
    EXPECT_THAT(correct(99, 0, "Gone", "Gone"), Not(HasSubstr("yourself"))) << "this line wasn't corrected";
    auto tooLong = std::string(60, 'o');
    EXPECT_THAT(correct(2, 0, "Whose is it?\nnimbrel: Did you SEE?", tooLong), HasSubstr("'left' has 60 letters"));
    EXPECT_THAT(correct(2, 0, "", "Whose can it be?"), HasSubstr("the sheet has no column OriginalText"));
    EXPECT_THAT(correct(2, 0, "Whose is it?\nnimbrel: Did you SEE?", ""), HasSubstr("the text \"Whose is it?\" was deleted in the sheet"));
    constexpr auto run = R"({"SequenceID": "Run_IntroRun1_Intro"})";
    EXPECT_THAT(correct(1, 0, "Why are you hopping, Pim?", "Why hop?", run), HasSubstr("rooms and the card game can't import lines"));
    EXPECT_THAT(correct(1, 0, "Why do you hop?", "Why are you hopping, Pim?", run), Not(HasSubstr("yourself")))
        << "somebody has already written this correction into the run's comic";
    EXPECT_EQ(textOf(file), before);
}

// Two people say the same. Each correction must reach its own line, or none, also if the writer has moved, added or deleted panels, or if
// rows were deleted from the sheet.
TEST_F(CorrectedLines, WithTheSameTextAreNotMixedUp) {
    auto row = [](int panel, const char* speaker, const char* original, const char* words) {
        return nlohmann::json{{"SequenceID", "TheVeryBigLeftShoe_1_Intro"}, {"PanelIndex", panel}, {"DialogueIndex", 0},
            {"CharacterName", speaker}, {"OriginalText", original}, {"GenericDialogue", words}};
    };
    constexpr auto late = "I am a little late today.";
    const nlohmann::json all{row(0, "HERO", "One.", "One."), row(1, "Mei", late, "Mei is late."), row(2, "pim", late, "Pim is late."),
        row(3, "HERO", "Four.", "Four.")}, withoutMei{all[0], all[2], all[3]};
    const std::string one = "<panel who=\"HERO\" left=\"One.\"/>", four = "<panel who=\"HERO\" left=\"Four.\"/>",
        added = "<panel thing=\"Boot\" tells=\"New.\"/>", mei = "<panel who=\"Mei\" left=\"I am a little late today.\"/>",
        meiDone = "<panel who=\"Mei\" left=\"Mei is late.\"/>", pim = "<panel who=\"pim\" left=\"I am a little late today.\"/>",
        pimDone = "<panel who=\"pim\" left=\"Pim is late.\"/>";
    const std::string changed = "Changed stories: 1.", unchanged = "Changed stories: 0.",
        another = "Mei is late.\" (the story has no line with this speaker and old text)",
        unclear = "Mei is late.\" (it isn't clear which line is meant)";
    struct { const char* what; std::string panels; nlohmann::json rows; std::string imported, status;
    } cases[] = {
        {"nothing was moved", one + mei + pim + four, all, one + meiDone + pimDone + four, changed},
        {"a panel was added", added + one + mei + pim + four, all, added + one + meiDone + pimDone + four, changed},
        {"panels were moved", one + pim + mei + four, all, one + pimDone + meiDone + four, changed},
        {"Mei's panel was deleted", one + pim + four, all, one + pimDone + four, another},
        {"Mei's row was deleted", one + pim + mei + four, withoutMei, one + pimDone + mei + four, changed},
        {"everything was imported before", one + meiDone + pimDone + four, all, one + meiDone + pimDone + four, unchanged},
        {"then panels were moved", one + pimDone + four + meiDone, all, one + pimDone + four + meiDone, unchanged},
        {"then Mei says it again", mei + one + meiDone + pimDone + four, all, mei + one + meiDone + pimDone + four, unclear},
        {"Mei says it twice", one + mei + pim + mei + four, all, one + mei + pimDone + mei + four, unclear},
    };
    auto text = textOf(file);
    auto begin = text.find("<intro>"), end = text.find("</intro>", begin);
    for (auto& c : cases) {
        auto storyWith = [&](const std::string& panels) { return std::string(text).replace(begin, end - begin, "<intro>" + panels); };
        publish({{file, storyWith(c.panels)}});
        answer = "TBL_DATA_ExportToProject_ENDTYPE\n" + c.rows.dump();
        run(*manager<DialogueSheetImporter>());
        EXPECT_EQ(textOf(file), storyWith(c.imported)) << c.what;
        EXPECT_THAT(WebScriptClient::Get()->Status(), HasSubstr(c.status + "\nTo restore")) << c.what;
    }
}

// While all lines are being corrected, the writer moves, copies, deletes and rewrites panels, and many of them look the same.
TEST_F(CorrectedLines, NeverReachAnotherLine) {
    struct Panel { int number; std::string words; };           // the number is -1 if the line wasn't sent
    std::mt19937 chance(2);
    auto below = [&](std::size_t limit) { return std::ptrdiff_t(chance() % limit); };
    auto text = textOf(file);
    auto begin = text.find("<intro>"), end = text.find("</intro>", begin);
    int reached = 0;
    for (int round = 0; round < 12; ++round) {
        std::vector<Panel> panels;
        auto rows = nlohmann::json::array();
        for (int i = 0; i < 12; ++i) {
            auto& panel = panels.emplace_back(i, below(2) ? "What only line " + std::to_string(i) + " says" : below(2) ? "Yes." : "No.");
            rows.push_back({{"SequenceID", "TheVeryBigLeftShoe_1_Intro"}, {"PanelIndex", i}, {"DialogueIndex", 0},
                {"CharacterName", "HERO"}, {"OriginalText", panel.words}, {"GenericDialogue", "New " + std::to_string(i)}});
        }
        for (int i = 0; i < 3; ++i) {
            auto at = panels.begin() + below(panels.size());
            if (int edit = int(below(4)); edit == 0) std::swap(*at, panels[std::size_t(below(panels.size()))]);
            else if (edit == 1) *at = {-1, "Something else"};
            else if (edit == 2) panels.insert(panels.begin() + below(panels.size()), Panel(*at));
            else panels.erase(at);
        }
        std::string comic = "<intro>";
        for (auto& panel : panels) comic += "<panel who=\"HERO\" left=\"" + panel.words + "\"/>";
        publish({{file, std::string(text).replace(begin, end - begin, comic)}});
        answer = "TBL_DATA_ExportToProject_ENDTYPE\n" + rows.dump();
        run(*manager<DialogueSheetImporter>());
        auto imported = textOf(file);
        auto at = imported.find("<intro>");
        for (auto& panel : panels) {
            at = imported.find("left=\"", at) + 6;
            auto words = imported.substr(at, imported.find('"', at) - at);
            if (words == panel.words) continue;
            EXPECT_EQ(words, "New " + std::to_string(panel.number)) << "in round " << round << ", instead of " << panel.words;
            ++reached;
        }
    }
    EXPECT_GT(reached, 50);
}

}
