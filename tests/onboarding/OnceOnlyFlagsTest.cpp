#include "engine/core/Describe.h"
#include "game/onboarding/flags/OnBoardingManagerPAC.h"
#include "game/persistence/Serialization.h"
#include "tests/TestGame.h"

namespace {

using Flag = OnBoardingEventUniqueId;
using ::testing::HasSubstr;

struct Flags : ::testing::Test {
    TestGame game;
    Ref<Object> object;
    OnBoardingManagerPAC& start() {
        if (object) object->destroyNow();
        object = game.add("<object><OnBoardingManagerPAC/></object>");
        return *object->get<OnBoardingManagerPAC>();
    }
};

TEST_F(Flags, AllFlagsAreInTheFileAndCompletedOnesStayCompleted) {
    start();
    auto stored = Serialization::ReadFileFromXML<OnBoadingUserSaveData>(OnBoardingManagerPAC::FilePath);
    std::vector<Flag> order;
    for (auto& [flag, isDone] : stored.OnBoadingProgress) { order.push_back(flag); EXPECT_FALSE(isDone); }
    auto all = valuesOf<Flag>();
    EXPECT_EQ(order, std::vector<Flag>(all.begin(), all.end()));
    EXPECT_EQ(int(Flag::FirstCollectable), 16);
    start().MarkEventDone(Flag::CoreGamePlay);
    EXPECT_TRUE(start().IsCoreGamePlayDone());
    start().RestAllEvents();
    EXPECT_TRUE(start().IsCoreGamePlayDone()) << "the reset isn't saved, so the file must still contain the flag";
}

TEST_F(Flags, FlagsMissingInTheFileArentSetAndADamagedFileIsRenamed) {
    Serialization::WriteAllBytes(OnBoardingManagerPAC::FilePath,
        "<OnBoadingUserSaveData><OnBoadingProgress><item><key><OnBoardingEventUniqueId>FirstGeneralRun</OnBoardingEventUniqueId></key>"
        "<value><boolean>true</boolean></value></item></OnBoadingProgress></OnBoadingUserSaveData>");
    auto& flags = start();
    EXPECT_TRUE(flags.GetOnboadingEventStatus(Flag::FirstGeneralRun));
    EXPECT_FALSE(flags.GetOnboadingEventStatus(Flag::FirstSession));
    Serialization::WriteAllBytes(OnBoardingManagerPAC::FilePath, "nonsense");
    EXPECT_FALSE(start().GetOnboadingEventStatus(Flag::FirstGeneralRun));
    EXPECT_THAT(game.errors().back(), HasSubstr("VARORA_UserOnBoarding.xml.damaged"));
}

}
