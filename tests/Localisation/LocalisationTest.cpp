#include "engine/screen/Label.h"
#include "engine/system/Files.h"
#include "game/Localisation/LocalizationManager.h"
#include "game/Localisation/LocalizationModule.h"
#include "game/Localisation/LocalizedLabel.h"
#include "tests/TestGame.h"
#include <set>

namespace {

using ::testing::ElementsAre;
using ::testing::HasSubstr;
using ::testing::Not;

std::string table(std::initializer_list<std::pair<const char*, const char*>> texts) {
    std::string xml = "<dictionary>";
    for (auto& [key, text] : texts)
        xml += std::string("<item><key><string>") + key + "</string></key><value><string>" + text + "</string></value></item>";
    return xml + "</dictionary>";
}

struct Localisation : testing::Test {
    TestGame game;
    void SetUp() override {
        game.write("XML/Localization/LocalizedText_EN.xml", table({{"PLAY", R"(Play\nnow\tor \\never)"}, {R"(a\nb)", "kept"}, {"HI1", "Hi"}, {"HI2", "Hello"}, {"MEET", "{0}, meet {1}! {0}?"}}));
        game.write("XML/Localization/Profanity/LocalizedProfanityText_EN.txt", "Drat\r\n\r\nfiddle\n");
    }
    Ref<LocalizationManager> manager() { return game.add("<object><LocalizationManager/></object>")->get<LocalizationManager>(); }
    std::string shown(const std::string& label) {
        auto text = game.add("<object name='Title'><Label text='own'/><LocalizedLabel " + label + "/></object>")->get<Label>();
        game.frames();
        return text->text;
    }
};

TEST_F(Localisation, TextsAreFoundByTheirExactKey) {
    auto texts = manager();
    EXPECT_EQ(texts->RequestText("PLAY"), "Play\nnow    or \\\never");
    EXPECT_EQ(texts->RequestText(R"(a\nb)"), "kept");
    EXPECT_EQ(texts->RequestText("Play"), "[NOTXT: Play]");
    EXPECT_EQ(texts->RequestText(""), "[NOTXT: ]");
    texts->TestCoverage = true;
    EXPECT_EQ(texts->RequestText("Play"), "XXXXXXXXXXXX");
}

TEST_F(Localisation, EachLanguageHasATwoLetterIdentifier) {
    std::string all;
    for (int i : {0, 1, 2, 3, 4, 5, 6, 7, 8, 9, -1}) all += LocalizationManager::GetLanguageTwoLetterIdentifier(eLanguage(i));
    EXPECT_EQ(all, "ENFRITDEESPORUCHUSUSUS");
}

TEST_F(Localisation, ALanguageWithoutATableUsesEnglishTexts) {
    auto texts = manager();
    texts->SetUpLanguage(eLanguage::French);
    EXPECT_EQ(texts->AppLanguage(), eLanguage::French);
    EXPECT_EQ(texts->RequestText("HI1"), "Hi");
    EXPECT_FALSE(texts->IsAnAcceptableWord("drat")) << "the list of forbidden words must stay";
}

TEST_F(Localisation, MissingTextsShowAPlaceholderWhenTheTableIsBroken) {
    game.write("XML/Localization/LocalizedText_EN.xml", "<dictionary><item>");
    auto texts = manager();
    EXPECT_EQ(texts->RequestText("PLAY"), "[NOTXT: PLAY]");
    EXPECT_FALSE(texts->IsAnAcceptableWord("drat"));
    EXPECT_THAT(game.errors(), ElementsAre(HasSubstr("LocalizedText_EN.xml"), "TextManager.LoadText - failed to deserialise"));
}

TEST_F(Localisation, ForbiddenWordsAreAlsoFoundWithinLongerWords) {
    auto texts = manager();
    for (auto word : {"drat", "DRAT!", "hydrated", "Fiddlesticks"}) EXPECT_FALSE(texts->IsAnAcceptableWord(word)) << word;
    for (auto word : {"", "dra t", "kite"}) EXPECT_TRUE(texts->IsAnAcceptableWord(word)) << word;
}

TEST_F(Localisation, LabelsShowTheTextOfTheirIdOrOneOfItsVariations) {
    EXPECT_EQ(shown("TextID='HI1'"), "own") << "without a manager, the label must keep its own text";
    EXPECT_THAT(game.log, Contains(HasSubstr("LocalizationManager is not been initialised.")));
    manager();
    EXPECT_EQ(shown("TextID='HI1'"), "Hi");
    EXPECT_EQ(shown("TextID='HI' mVariations='1'"), "[NOTXT: HI]");
    EXPECT_EQ(shown("TextID='HI1' mIsLocalized='false'"), "own");
    std::set<std::string> drawn;
    for (int i = 0; i < 40; ++i) drawn.insert(shown("TextID='HI' mVariations='2'"));
    EXPECT_THAT(drawn, ElementsAre("Hello", "Hi"));
}

TEST_F(Localisation, ALabelKeepsATextThatWasSetWhileItWasInactive) {
    manager();
    auto hidden = game.add("<object active='false'><Label text='own'/><LocalizedLabel TextID='HI' mVariations='2'/></object>");
    hidden->get<LocalizedLabel>()->SetText("MEET", {"Pim", "Biscuit"});
    hidden->setActive(true);
    auto copy = instantiate(hidden);
    game.frames();
    for (auto& label : {hidden, copy}) EXPECT_EQ(label->get<Label>()->text, "Pim, meet Biscuit! Pim?");
}

TEST_F(Localisation, TextsOfAModuleAreReadFromItsOwnTable) {
    game.write("XML/Localization/LocalizedText_Zoo_EN.xml", table({{"LION", R"(Roar\n)"}}));
    auto module = [&] { return game.add("<object><LocalizationModule mUniqueModuleName='Zoo'/></object>")->get<LocalizationModule>(); };
    EXPECT_FALSE(module()->ContainKey("LION")) << "without a manager, there must be no texts";
    auto texts = manager();
    texts->SetUpLanguage(eLanguage::German);
    EXPECT_EQ(module()->GetLocalizationText("LION"), "Roar\n");
    EXPECT_EQ(module()->GetLocalizationText("HI1"), "");
    EXPECT_EQ(texts->RequestText("LION"), "[NOTXT: LION]");
}

// Compares the game's real text table with all scenes and templates.
TEST(LocalisationTable, HasAllTextsThatScenesAndTemplatesUse) {
    TestGame game;
    auto texts = game.add("<object><LocalizationManager/></object>")->get<LocalizationManager>();
    std::string_view use = "TextID=\"", several = "\" mVariations=\"";
    int count = 0;
    for (auto& file : std::filesystem::recursive_directory_iterator(SOURCE_FOLDER "/resources")) {
        if (file.path().extension() != ".xml") continue;
        auto xml = readFile(file.path());
        for (std::size_t at = 0; (at = xml.find(use, at)) != xml.npos; ++count) {
            at += use.size();
            auto end = xml.find('"', at);
            auto key = xml.substr(at, end - at);
            int variations = xml.compare(end, several.size(), several) == 0 ? std::stoi(xml.substr(end + several.size())) : 0;
            for (int i = 1; i <= std::max(variations, 1); ++i)
                EXPECT_THAT(texts->RequestText(variations < 2 ? key : key + std::to_string(i)), Not(HasSubstr("[NOTXT"))) << file.path();
        }
    }
    EXPECT_GT(count, 20);
    EXPECT_FALSE(texts->IsAnAcceptableWord("bullshit"));
}

}
