// Checks the style of the texts in stories, rooms and encounters: British English, short enough for their speech bubbles, and in many texts
// no short forms, because beginners learn "it is" before "it's".
#pragma GCC diagnostic ignored "-Wmaybe-uninitialized"     // a false warning of g++ 12 in std::regex, with sanitizers
#include <gmock/gmock.h>
#include <filesystem>
#include <fstream>
#include <regex>
#include <set>

namespace {

// A text breaks the rule if it matches `broken`, or if it is longer than `longest` characters (0: no limit). `in`: names of the XML
// attributes to which the rule applies; if this is empty, it applies to all.
struct Rule { const char* name; std::regex broken; std::set<std::string> in; std::size_t longest = 0; };

std::string plain(std::string text) {
    for (auto [mark, letter] : {std::pair{"&quot;", "\""}, {"&gt;", ">"}, {"&amp;", "&"}})
        for (std::size_t at = 0; (at = text.find(mark, at)) != text.npos; ++at) text.replace(at, std::string(mark).size(), letter);
    return text;
}

TEST(Voice, TextsOfStoriesRoomsAndEncountersFollowTheStyleRules) {
    constexpr auto words = std::regex::icase | std::regex::optimize;
    const std::set<std::string> withoutShortForms{
        "asks", "thanks", "comforts", "trouble", "tells", "mumbles", "declines", "calls", "end", "before", "target", "wonders", "answered"},
        inBubbles{"asks", "thanks", "comforts", "answer", "left", "right"};
    const Rule rules[] = {
        {"wrong article", std::regex(R"(\ba (a|e(?!u)|i|o(?!ne|nce)\w)\w*|\ban [bcdfgjklmnpqrstvwxyz]\w+)", words), {}},
        {"repeated word", std::regex(R"(\b(a|an|the|to|of|in|it|is|and|he|she|they|you) \1\b)", words), {}},
        {"American English", std::regex(R"(\b(color|gray|favorite|mom|neighbor|sidewalk|soccer|cookie|trash|learned|spelled|smelled|gotten)s?\b)", words), {}},
        {"dash, semicolon or repeated punctuation", std::regex(R"( - |;|!!|\?\?|\.\.\.\.)"), {}},
        {"short form", std::regex(R"(\b(I'm|it's|that's|let's|there's|what's|who's|he's|she's|we're|you're|they're|I've|I'll)(?![^"]*"$))", words), withoutShortForms},
        {"too long for a bubble", {}, inBubbles, 55},
        {"too long for a caption", {}, {"tells", "trouble"}, 75},
    };
    const std::regex attribute(R"rx( (\w+)="([^"]* [^"]*)")rx");
    int texts = 0;
    for (auto* folder : {"Stories", "Rooms", "Encounters", "SerialisedData/Dialogue"})
        for (auto& file : std::filesystem::recursive_directory_iterator(SOURCE_FOLDER "/resources/" + std::string(folder))) {
            std::ifstream in(file.path());
            int number = 0;
            for (std::string line; std::getline(in, line);) {
                ++number;
                bool isAnswer = line.find("<PositiveSentences>") != line.npos || line.find("<NegativeSentences>") != line.npos;
                for (std::sregex_iterator each(line.begin(), line.end(), attribute), end; each != end; ++each) {
                    auto name = (*each)[1].str(), text = plain((*each)[2]);
                    if (name == "Sentence" && isAnswer) name = "answered";
                    // These attributes contain no text for players.
                    if (name == "by" || name == "over" || name == "d" || !std::isupper(static_cast<unsigned char>(text[0]))) continue;
                    ++texts;
                    for (auto& rule : rules) {
                        if (!rule.in.empty() && !rule.in.contains(name)) continue;
                        bool isBroken = rule.longest > 0 ? text.size() > rule.longest : std::regex_search(text, rule.broken);
                        EXPECT_FALSE(isBroken) << rule.name << ": " << file.path().filename().string() << ":" << number << " " << name
                                               << "=\"" << text << '"';
                    }
                }
            }
        }
    EXPECT_GT(texts, 3000);
}

// In each act of this story, a word is missing until the act's last event. It must not appear in the street before.
TEST(Voice, NobodySaysTheMissingWordsInTheStreet) {
    std::ifstream in(SOURCE_FOLDER "/resources/Stories/TheWordThatGotAway.xml");
    const std::regex missing[] = {std::regex(R"(\bplease\b)", std::regex::icase), std::regex(R"(\bsorry\b)", std::regex::icase),
        std::regex(R"(\bthank\b)", std::regex::icase)};
    int act = -1, lines = 0;
    bool isInStreet = false;
    for (std::string line; std::getline(in, line);) {
        act += line.find("<act ") != line.npos;
        isInStreet |= line.find("<street ") != line.npos;
        if (isInStreet) {
            ++lines;
            EXPECT_FALSE(std::regex_search(line, missing[act])) << line;
        }
        isInStreet &= line.find("</street>") == line.npos;
    }
    EXPECT_EQ(act, 2);
    EXPECT_GT(lines, 30);
}

}
