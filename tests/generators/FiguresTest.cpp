// Tests that the generator of the figures (generators/figures.cpp) reports mistakes in the file of the cast.
#include "tests/TestFolder.h"
#include "tests/generators/Program.h"
#include <fstream>
#include <gmock/gmock.h>

namespace {

// Runs the generator with a cast that has this row in line 4, and returns its messages.
std::string outputFor(const std::string& person) {
    TestFolder folder;
    auto cast = (folder.folder / "Cast.xml").string(), figure = (folder.folder / "orla.figure").string();
    std::ofstream(cast) << "<Cast>\n<people>\n\n<person id=\"orla\" name=\"Orla\" " << person << "/>\n</people>\n</Cast>\n";
    auto command = "\"" BUILD_FOLDER "/figures\" \"" + cast + "\" " SOURCE_FOLDER "/resources/Figures/parts orla \"" + figure + "\"";
    auto output = outputOf(command);
    EXPECT_EQ(std::filesystem::exists(figure), output.empty());
    return output;
}

TEST(WrittenCast, UnknownNamesAreReportedWithTheirLineAndSuggestions) {
    EXPECT_EQ(outputFor(R"(about="Late." build="tall" pattern="sash" hairstyle="bun" extras="patch beard" clothes="plain")"), "");
    for (auto& [written, expected] : std::initializer_list<std::pair<std::string, std::string>>{
             {R"(pattern="sach")", "there is no pattern 'sach'. Is it sash?"},
             {R"(pattern="dots")", "there is no pattern 'dots'. There are: collar, sash, side, yoke"},
             {R"(build="tal")", "there is no build 'tal'. Is it tall?"},
             {R"(hairstyle="bunn")", "hair-bunn.svg. Is it hair-bun?"},
             {R"(suit="green")", "'green' is no colour"},
             {R"(hairstlye="bun")", "<person> has no setting 'hairstlye'. Is it hairstyle?"}})
        EXPECT_THAT(outputFor(written), testing::AllOf(testing::HasSubstr("Cast.xml:4: Orla: "), testing::HasSubstr(expected)));
}

}
