#include "engine/screen/Input.h"
#include "engine/screen/Label.h"
#include "engine/sound/Sound.h"
#include "game/ui/UITextTypeWriter.h"
#include "tests/TestGame.h"
#include <gtest/gtest.h>

namespace {

struct TypeWriter : ::testing::Test {
    TestWorld world;
    Ref<Object> box = world.add("<object><Label hasMarkup='true' text='Na<b>ï</b>ve'/><UITextTypeWriter/></object>");
    Ref<Label> label = box->get<Label>();
    Ref<UITextTypeWriter> writer = box->get<UITextTypeWriter>();
    int done = 0;
    void SetUp() override { writer->OnCompleteEvent = Action(writer.get(), [this] { ++done; }); }
};

TEST_F(TypeWriter, ShowsOneCharacterAfterTheOtherButNoTags) {
    writer->AnimateForward(label);
    int seen[] = {1, 2, 2, 2, 2, 3, 3, 3, 3, 3, 4, 5};      // visible characters of "Na<b>ï</b>ve" before each step
    for (int count : seen) {
        EXPECT_EQ(label->shownCharacters, count);
        EXPECT_EQ(done, 0);
        world.step(0.051f);
    }
    EXPECT_EQ(label->shownCharacters, -1);
    EXPECT_EQ(label->plainText(), "Naïve");
    EXPECT_EQ(done, 1);
}

TEST_F(TypeWriter, TypingSpeedDoesNotDependOnTheFrameRate) {
    writer->AnimateForward("A long story");
    for (int i = 0; i < 4; ++i) world.step(0.1f);
    EXPECT_EQ(label->shownCharacters, 9);
}

TEST_F(TypeWriter, TouchCompletesTheCurrentTextButNotTheNextOne) {
    writer->AnimateForward("A long story");
    world.frames(3);
    input().take({.kind = InputEvent::Press});
    world.frames(4);
    EXPECT_EQ(label->shownCharacters, -1);
    EXPECT_EQ(done, 0);
    world.frames(6);
    EXPECT_EQ(done, 1);
    writer->AnimateForward("Another story");
    world.frames(5);
    EXPECT_EQ(label->shownCharacters, 2);
}

TEST_F(TypeWriter, TapThatStartsATextDoesNotCompleteIt) {
    for (auto kind : {InputEvent::Press, InputEvent::Release}) input().take({.kind = kind});
    world.at(Phase::Input, [this](float) { if (world.frame() == 1) writer->AnimateForward("A long story"); });
    world.frames(4);
    EXPECT_NE(label->shownCharacters, -1);
}

TEST_F(TypeWriter, NewTextReplacesTheOneBeingTyped) {
    writer->AnimateForward("A very long story");
    world.frames(20);
    writer->AnimateForward("Short");
    world.frames(120);
    EXPECT_EQ(label->text, "Short");
    EXPECT_EQ(done, 1);
}

TEST_F(TypeWriter, DisablingItShowsTheFullTextWithoutAnEvent) {
    writer->AnimateForward("A very long story");
    world.frames(20);
    box->setActive(false);
    EXPECT_EQ(label->text, "A very long story");
    EXPECT_EQ(label->shownCharacters, -1);
    writer->AnimateForward("Typed by nobody");
    EXPECT_EQ(label->shownCharacters, -1);
    box->setActive(true);
    world.frames(120);
    EXPECT_EQ(label->text, "Typed by nobody");
    EXPECT_EQ(done, 0);
}

TEST(PenOfTheTypeWriter, IsSilentAfterTheTextWasInterrupted) {
    TestGame game("03_Audio");
    auto box = game.add("<object><Label/><UITextTypeWriter/></object>");
    auto pen = game.scenes.find("NAS150_Scribble")->get<Sound>();
    box->get<UITextTypeWriter>()->AnimateForward("A very long story");
    game.frames(5);
    EXPECT_TRUE(pen->isPlaying());
    box->setActive(false);
    EXPECT_FALSE(pen->isPlaying());
}

TEST_F(TypeWriter, AnEmptyTextIsCompleteAtOnce) {
    writer->AnimateForward("");
    EXPECT_EQ(done, 1);
}

}
