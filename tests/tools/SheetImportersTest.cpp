#include "game/tools/sheets/SheetImporters.h"
#include "engine/resources/Resources.h"
#include "game/kernel/Manager.h"
#include "tests/LocalServer.h"
#include "tests/TestGame.h"

namespace {

using ::testing::ElementsAre;
using ::testing::HasSubstr;
using ::testing::IsEmpty;
using ::testing::Not;

// With a spreadsheet of its own, which answers whatever `answer` says.
struct Sheets : ::testing::Test {
    std::string answer, asked;
    LocalServer server{[this](const std::string& request) { asked = request; return "HTTP/1.0 200 OK\r\n\r\n" + answer; }};
    TestGame game;
    Sheets() {
        game.write("Deployment.xml", "<ApplicationSpecific><LOCALIZATION_WEB_SERVICE_URL>" + server.url + "</LOCALIZATION_WEB_SERVICE_URL>"
            "<LOCALIZATION_SPREAD_SHEET_ID>sheet7</LOCALIZATION_SPREAD_SHEET_ID></ApplicationSpecific>");
        game.add("<object name='Script'><WebScriptClient/></object>");
        game.add("<object name='Lines'><DialogueSheetImporter Table='ExportToProject'/></object>");
    }
    Ref<LocalizationSheetImporter> texts(const std::string& table) {
        auto importer = game.add("<object name='Texts'><LocalizationSheetImporter Table='" + table + "'/></object>")->get<LocalizationSheetImporter>();
        game.frames(1);
        return importer;
    }
    void run(SheetImporter& importer) {
        Counter answers(WebScriptClient::Get()->OnStatus);
        importer.Execute();
        for (int i = 0; i < 500 && !answers; ++i) game.frames(1), std::this_thread::sleep_for(std::chrono::milliseconds(4));
        ASSERT_GT(answers, 0);
    }
    static std::string textOf(const std::string& path) {
        std::string text;
        readResource(path, ".xml", text);
        return text;
    }
};

TEST_F(Sheets, BringTextsInAllLanguages) {
    answer = "TBL_DATA_FrontEnd_ENDTYPE\n[{\"TextTag\":\"TEA\",\"English\":\"Tea[comma]\\\\nat four \\u000b& five\",\"French\":\"Du thé\"},"
        "{\"TextTag\":\"TEA\",\"English\":\"Coffee\",\"French\":\"Du café\"}]";
    run(*texts("FrontEnd"));
    EXPECT_THAT(asked, HasSubstr("action=getTable"));
    EXPECT_THAT(asked, HasSubstr("ssid=sheet7"));
    EXPECT_THAT(asked, HasSubstr("type=FrontEnd"));
    auto english = textOf("XML/Localization/LocalizedText_EN");
    EXPECT_THAT(english, HasSubstr("<string>TEA</string></key><value><string>Tea,\nat four &amp; five</string>")) << "and the first row counts";
    EXPECT_THAT(english, HasSubstr("by key.")) << "its comment stays";
    EXPECT_THAT(textOf("XML/Localization/LocalizedText_FR"), HasSubstr("Du thé"));
    EXPECT_TRUE(hasResource("XML/Localization/LocalizedText_US", ".xml"));
    EXPECT_FALSE(hasResource("XML/DialogueData", ".xml")) << "nobody else takes this table";
}

// What comes from outside never chooses where it is written, and half a table is none.
TEST_F(Sheets, WriteNothingOfABadAnswer) {
    auto before = textOf("XML/Localization/LocalizedText_EN");
    answer = "TBL_DATA_../../x_ENDTYPE\n[{\"TextTag\":\"A\"}]";
    run(*texts("../../x"));
    EXPECT_THAT(game.errors(), ElementsAre(HasSubstr("no name for a file")));
    auto importer = texts("FrontEnd");
    for (auto* bad : {"TBL_DATA_FrontEnd_ENDTYPE\n[{\"English\":\"no tag\"}]", "TBL_DATA_FrontEnd_ENDTYPE\nno table", "TBL_DATA", "TBLS_DATA", "OBJ_CREATED_OK?", "CONN_ERROR nobody there"}) {
        answer = bad;
        run(*importer);
    }
    EXPECT_EQ(WebScriptClient::Get()->Status(), "nobody there");
    EXPECT_EQ(textOf("XML/Localization/LocalizedText_EN"), before);
}

TEST_F(Sheets, BringAndTakeWhatIsSaidInComics) {
    answer = "TBLS_DATA_TYPE_Other_ENDTYPE\n[]TYPE_ExportToProject_ENDTYPE\n[{\"SequenceID\":\"A\",\"PanelID\":\"P\",\"DialogueIndex\":\"0\",\"TextType\":\"Caption\",\"GenericDialogue\":\"Hm\\\\n\"}]";
    auto lines = manager<DialogueSheetImporter>();
    game.frames(1);
    run(*lines);
    EXPECT_THAT(textOf("XML/DialogueData"), HasSubstr("<GenericDialogue>Hm\\n</GenericDialogue>"));
    answer = "OBJ_CREATED_OK";
    lines->ExportIntro();
    for (int i = 0; i < 500 && WebScriptClient::Get()->Status() != "Object saved correctly."; ++i) game.frames(1), std::this_thread::sleep_for(std::chrono::milliseconds(4));
    EXPECT_THAT(asked, HasSubstr("type=ImportFromProject%28Intro%26Outro%29"));
    EXPECT_THAT(asked, HasSubstr("GenericDialogue="));
}

}
