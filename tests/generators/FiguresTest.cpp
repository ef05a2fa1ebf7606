// What somebody writes of the cast is checked when its figures are cut out: generators/figures.cpp.
#include "tests/TestFolder.h"
#include <cstdio>
#include <fstream>
#include <gmock/gmock.h>

namespace {

// What the tool says to a cast with this row in its fourth line.
std::string cutOut(const std::string& person) {
    TestFolder folder;
    auto cast = (folder.folder / "Cast.xml").string(), figure = (folder.folder / "orla.figure").string();
    std::ofstream(cast) << "<Cast>\n<people>\n\n<person id=\"orla\" name=\"Orla\" " << person << "/>\n</people>\n</Cast>\n";
    auto command = "\"" BUILD_FOLDER "/figures\" \"" + cast + "\" " SOURCE_FOLDER "/resources/Figures/parts orla \"" + figure + "\" 2>&1";
    auto* tool = popen(command.c_str(), "r");
    std::string said;
    for (int letter; (letter = std::fgetc(tool)) != EOF;) said += char(letter);
    pclose(tool);
    EXPECT_EQ(std::filesystem::exists(figure), said.empty());
    return said;
}

TEST(WrittenCast, IsToldWhatNobodyKnowsInIt) {
    EXPECT_EQ(cutOut(R"(about="Late." build="tall" pattern="sash" hairstyle="bun" extras="patch beard" clothes="plain")"), "");
    for (auto& [written, said] : std::initializer_list<std::pair<std::string, std::string>>{
             {R"(pattern="sach")", "there is no pattern 'sach'. Is it sash?"},
             {R"(pattern="dots")", "there is no pattern 'dots'. There are: collar, sash, side, yoke"},
             {R"(build="tal")", "there is no build 'tal'. Is it tall?"},
             {R"(hairstyle="bunn")", "hair-bunn.svg. Is it hair-bun?"},
             {R"(suit="green")", "'green' is no colour"},
             {R"(hairstlye="bun")", "nobody knows what 'hairstlye' of a <person> means. Others have: about, accent, back, "}})
        EXPECT_THAT(cutOut(written), testing::AllOf(testing::HasSubstr("Cast.xml:4: Orla: "), testing::HasSubstr(said)));
}

}
