#include "engine/core/Describe.h"
#include "engine/core/RecordXml.h"
#include <gmock/gmock.h>

namespace engine {
namespace {

struct Pupil {
    std::string Name;
    List<int> Marks;
    Map<std::string, bool> Likes;
    DESCRIBED(Pupil);
};
DESCRIBE(Pupil, MEMBER(Name), MEMBER(Marks), MEMBER(Likes))

// Mistakes in tables that designers write by hand, and their error messages. In save files, some of these mistakes are only skipped.
TEST(HandwrittenRecords, MistakesAreReportedWithTheirLine) {
    struct { const char* body; const char* error; bool isSkippedInSaves;
    } cases[] = {
        {"<Name>Mia</Name>\n<Nickname>M</Nickname>", "line 3: Pupil has no member 'Nickname'", true},
        {"<Marks>\n<int>1</int>\n<float>2</float></Marks>", "line 4: there is <float> instead of <int>", true},
        {"<Marks>\n<int>one</int></Marks>", "line 3: 'one' is no int", false},
        {"<Likes>\n<item><key><string>tea</string></key><value><boolean>true</boolean></value></item>\n"
         "<item><key><string>tea</string></key><value><boolean>false</boolean></value></item></Likes>",
            "line 4: this key occurs twice", true},
        {"\n\n<Name>Mia</Nam>", "line 4: <Name> has no end tag before </Nam>", false},
    };
    for (auto& c : cases) {
        std::string text = std::string("<Pupil>\n") + c.body + "</Pupil>";
        try { fromXml<Pupil>(text, Written::ByHand); ADD_FAILURE() << text; }
        catch (const std::exception& e) { EXPECT_STREQ(e.what(), c.error); }
        if (c.isSkippedInSaves) { EXPECT_NO_THROW(fromXml<Pupil>(text)) << text; }
        else { EXPECT_ANY_THROW(fromXml<Pupil>(text)) << text; }
    }
}

}
}
