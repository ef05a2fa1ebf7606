#include "game/kernel/ApplicationSpecific.h"
#include "tests/TestGame.h"
#include <gtest/gtest.h>

TEST(ApplicationSpecific, AddressesComeFromTheDeploymentFile) {
    {
        TestGame game;
        EXPECT_EQ(ApplicationSpecific::Get().PARENT_EMAIL_SERVICE_URL_PROD, "");
        EXPECT_EQ(ApplicationSpecific::Get().ENCRYPTION_SALT_FOR_XML.size(), 8u);
        EXPECT_FALSE(ApplicationSpecific::IsProductionBuild());
    }
    TestGame game(Build::Release);
    game.write("Deployment.xml", "<ApplicationSpecific><TWITTER_URL>https://social.example/tarnwick</TWITTER_URL></ApplicationSpecific>");
    EXPECT_EQ(ApplicationSpecific::Get().TWITTER_URL, "https://social.example/tarnwick");
    EXPECT_TRUE(ApplicationSpecific::IsProductionBuild());
}

TEST(ApplicationSpecific, ReleaseBuildsDontPingTheDevelopersServers) {
    TestGame game(Build::Release);
    game.write("Deployment.xml",
        "<ApplicationSpecific><STORAGE_BUCKET>https://trial.example/news</STORAGE_BUCKET>"
        "<STORE_FRONT_URL_DEV>https://trial.example</STORE_FRONT_URL_DEV></ApplicationSpecific>");
    EXPECT_EQ(ApplicationSpecific::Get().PING_ADDRESS, "");
}
