#include "game/NAS_PickACard/Model/Runs.h"
#include <gmock/gmock.h>
#include <set>

namespace Tarnwick::NASPickACard::Model {
namespace {

using ::testing::ElementsAre;
using ::testing::IsEmpty;
using ::testing::UnorderedElementsAre;

std::shared_ptr<GenericRun> add(NASPickACardRunCollection& runs, const char* id, const char* kind = "") {
    auto run = std::make_shared<GenericRun>(id);
    run->OnBoardingRun = std::string_view(kind) == "tutorial";
    run->UniqueToAStory = std::string_view(kind) == "story";
    run->mastermindId = MastermindId::Vantor;
    runs.GenericRunCollection[id] = run;
    return run;
}

std::set<std::string> drawnRuns(auto draw) {
    std::set<std::string> all;
    for (int i = 0; i < 100; ++i) { auto run = draw(); all.insert(run ? run->RunUniqueId.str() : "none"); }
    return all;
}

// GetRandomRun() prefers the mastermind's own runs, then those that all masterminds share. It leaves out the run that was offered just
// before. If nothing is left, it returns any run except tutorials.
TEST(Runs, RandomRunBelongsToTheMastermindIfPossible) {
    NASPickACardRunCollection runs;
    add(runs, "tutorial", "tutorial");
    auto own = add(runs, "own", "story");
    auto shared = add(runs, "shared");
    auto ofStory = [&](DesignedRun offeredRun, MastermindId m = MastermindId::Vantor) {
        return drawnRuns([&, offeredRun, m] { return runs.GetRandomRun(RunType::General, m, offeredRun); });
    };
    EXPECT_THAT(ofStory(nullptr), ElementsAre("own"));
    EXPECT_THAT(ofStory(own), ElementsAre("shared"));
    EXPECT_THAT(ofStory(nullptr, MastermindId::Zorvath), ElementsAre("shared"));
    EXPECT_THAT(ofStory(shared, MastermindId::Zorvath), ElementsAre("own", "shared"))
        << "if any run is allowed, the offered run may come again";
    EXPECT_THAT(drawnRuns([&] { return runs.GetRandomRun(RunType::Emergency, MastermindId::Vantor, nullptr); }), ElementsAre("none"));
}

TEST(Runs, SeveralRandomRunsAreAllDifferent) {
    NASPickACardRunCollection runs;
    for (auto id : {"a", "b", "c"}) add(runs, id);
    add(runs, "story", "story");
    std::vector<std::string> drawn;
    for (auto& run : runs.GetNRandomRuns(RunType::General, 5)) drawn.push_back(run->RunUniqueId);
    EXPECT_THAT(drawn, UnorderedElementsAre("a", "b", "c"));
    EXPECT_EQ(runs.GetNRandomRuns(RunType::General, 2).size(), 2u);
    EXPECT_THAT(runs.GetNRandomRuns(RunType::General, 0), IsEmpty());
}

TEST(Runs, RunsAreAvailableToOtherStoriesAfterACallOfCleanStoryRuns) {
    NASPickACardRunCollection runs;
    for (auto id : {"a", "b"}) add(runs, id, "story")->UniqueStoryId = "s";
    NASPickACardStory story("s");
    for (auto id : {"a", "b", "a"}) story.AddRun(RunType::General, id);
    story.AddRun(RunType::Story, "a");
    EXPECT_EQ(story.GeneralRunsID, (List<Text>{"a", "b"}));
    story.RemoveRun(RunType::General, "b");
    story.CleanStoryRuns(runs);
    EXPECT_EQ(runs.GetFreeUserGenericRuns().size(), 1u);
    EXPECT_TRUE(runs.GetRun(RunType::General, "a")->UniqueStoryId.empty());
    EXPECT_EQ(runs.GetRun(RunType::General, "b")->UniqueStoryId, "s");
}

TEST(Runs, AStoryDoesNotOfferTheSameRunAgain) {
    NASPickACardStoryCollection stories;
    auto story = std::make_shared<NASPickACardStory>("s");
    story->Mastermind = MastermindId::Zorvath;
    story->GeneralRunsID = {"a", "b"};
    stories.StoryCollection["s"] = story;
    auto a = std::make_shared<GenericRun>("a");
    EXPECT_EQ(stories.GetRandomRunIdByRunType(RunType::General, "s", a), "b");
    EXPECT_EQ(stories.GetRandomRunIdByRunType(RunType::Mastermind, "s", a), "");
    EXPECT_EQ(stories.GetMasterMindByStory("s", MastermindId::Vantor), MastermindId::Zorvath);
    EXPECT_EQ(stories.GetMasterMindByStory("gone", MastermindId::Vantor), MastermindId::Vantor);
}

}
}
