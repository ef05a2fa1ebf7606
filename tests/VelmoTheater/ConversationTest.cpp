#include "game/VelmoTheater/Widgets/ConversationDialogs.h"
#include "tests/TestGame.h"

namespace ConversationDialogsHandler {
namespace {

struct Conversation : ::testing::Test, Target {
    TestGame game;
    Ref<::ConversationDialogsHandler::ConversationDialogsHandler> talk;
    int ends = 0;
    Action onEnd{this, [this] { ++ends; }};

    Conversation() {
        talk = game.add("<object at='fill'><Canvas/><template from='Prefabs/UI/Widgets/DialogWidget'/></object>")
                   ->findBelow<::ConversationDialogsHandler::ConversationDialogsHandler>();
        talk->SetViewContainer(nullptr);
    }
};

TEST_F(Conversation, TapShowsTheNextLineAndTheEndIsReportedOnce) {
    using enum ConversationDialogParty;
    talk->InitializeDialog(
        {{Left, "tovira", "I'm here! Where is here?"}, {Right, "Grizzle", "This is my soup, and I have been looking at it since Tuesday."},
            {Left, "of nobody", "Hello?"}},
        onEnd);
    talk->ShowDialog();
    for (int tap = 0; tap < 2; ++tap) {
        game.run(2);
        game.tap(Vector2(960, 300));
    }
    game.run(3);
    EXPECT_FALSE(game.Player::find("TapHint"));
    game.run(4);
    EXPECT_TRUE(game.Player::find("TapHint")) << "players who can't read need the hint, or they would wait for ever";
    game.picture("conversation");
    EXPECT_TRUE(game.sees("soup"));
    EXPECT_EQ(ends, 0);
    game.tap(Vector2(960, 300));
    game.run(0.1);
    EXPECT_EQ(ends, 1);
    EXPECT_FALSE(talk->IsDialogActive());
    game.tap(Vector2(960, 300));
    game.run(0.1);
    EXPECT_EQ(ends, 1);
    EXPECT_THAT(game.errors(), ::testing::IsEmpty());
}

TEST_F(Conversation, NextConversationCanStartWhenTheLastOneEnds) {
    talk->InitializeDialog({}, {this, [this] {
        talk->InitializeDialog({{ConversationDialogParty::Left, "pim", "One more thing."}}, onEnd);
        talk->ShowDialog();
    }});
    talk->ShowDialog();
    game.run(1);
    EXPECT_TRUE(game.sees("One more thing."));
    EXPECT_TRUE(talk->IsDialogActive());
}

}
}
