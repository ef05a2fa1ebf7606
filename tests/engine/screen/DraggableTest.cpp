#include "engine/screen/Draggable.h"
#include "engine/core/Describe.h"
#include "engine/screen/ScrollList.h"
#include "tests/engine/screen/TestScreen.h"

namespace engine {
namespace {

struct Drags : ::testing::Test {
    TestScreen world;
    Ref<Object> hud = world.add("<object><Canvas/>"
                                "<object name='Sentence' position='0 -400' size='900 160'><object name='Gap' position='300 0' size='200 "
                                "100'><DropSlot/></object></object>"
                                "<object name='Word' position='-500 300' size='200 100'><Draggable tile='Tile'/><object name='Tile' "
                                "at='fill'><Image/></object></object></object>");
    Ref<Draggable> word = hud->find("Word")->get<Draggable>();
    Ref<DropSlot> gap = hud->find("Sentence/Gap")->get<DropSlot>();
    int drops = 0, misses = 0, taps = 0;

    void SetUp() override {
        word->OnDrop.add(word.get(), [this](Ref<DropSlot>) { ++drops; });
        word->OnMiss.add(word.get(), [this] { ++misses; });
        word->OnTap.add(word.get(), [this] { ++taps; });
        world.frames(2);
    }
    void send(InputEvent::Kind kind, Vector2 at) { input().take({.kind = kind, .pointer = 1, .position = Vector2{960, 540} + at}); }
    void take(Vector2 from, Vector2 to) {      // positions are relative to the centre of the screen
        send(InputEvent::Press, from);
        for (int i = 1; i <= 10; ++i) {
            send(InputEvent::Move, from + (to - from) * (float(i) / 10));
            world.frames();
        }
    }
    void drag(Vector2 from, Vector2 to) {
        take(from, to);
        send(InputEvent::Release, to);
        world.frames(60);
    }
    Vector2 tile() { return word->tile->transform.worldPosition().xy() - Vector2{960, 540}; }
};

TEST_F(Drags, AWordReleasedNearASlotOrOverTheSlotsFieldDropsIntoTheSlot) {
    drag({-500, 300}, {430, -280});
    EXPECT_EQ(drops, 1);
    EXPECT_NEAR(tile().x, 300, 3);
    EXPECT_EQ(word->slot(), gap);
    word->goHome();
    world.frames(60);
    drag({-500, 300}, {-400, -400});
    EXPECT_EQ(drops, 1);
    gap->field = hud->find("Sentence");
    drag({-500, 300}, {-400, -400});
    EXPECT_EQ(drops, 2);
}

TEST_F(Drags, AWordDroppedOutsideASlotReturnsToItsFirstPosition) {
    drag({-500, 300}, {200, 200});
    EXPECT_EQ(misses, 1);
    EXPECT_EQ(tile(), Vector2(-500, 300));
    drag({-500, 300}, {300, -400});
    EXPECT_EQ(drops, 1);
    drag({300, -400}, {200, 200});
    EXPECT_EQ(misses, 2);
    EXPECT_EQ(tile(), Vector2(-500, 300));
}

TEST_F(Drags, AWordDropsIntoTheNearestSlotThatItMayUse) {
    auto other = world.add("<object><Canvas/><object name='Other' position='0 -400' size='200 100'><DropSlot/></object></object>")
                     ->find("Other")
                     ->get<DropSlot>();
    drag({-500, 300}, {130, -400});
    EXPECT_EQ(word->slot(), other);
    word->goHome();
    world.frames(60);
    word->slots = {gap};
    drag({-500, 300}, {130, -400});
    EXPECT_EQ(word->slot(), gap);
    gap->object().setActive(false);
    world.frames(60);
    EXPECT_EQ(tile(), Vector2(-500, 300)) << "the word must go back, because its slot is inactive";
}

// At a low frame rate, the tile is still over another slot when the finger is lifted.
TEST_F(Drags, AWordDropsIntoTheSlotUnderTheFingerEvenIfTheTileIsStillBehind) {
    auto other = world.add("<object><Canvas/><object name='Other' position='0 -400' size='200 100'><DropSlot/></object></object>")
                     ->find("Other")
                     ->get<DropSlot>();
    word->slots = {other, gap};
    take({-500, 300}, {0, -400});
    send(InputEvent::Move, {300, -400});
    send(InputEvent::Release, {300, -400});
    world.frames(60);
    EXPECT_EQ(word->slot(), gap);
}

TEST_F(Drags, DraggedTileFollowsTheFingerWithoutDelay) {
    const Vector2 aboveFinger{0, 64};          // a dragged word is shown above the finger, which would cover it otherwise
    take({-500, 300}, {-100, 0});
    for (Vector2 at : {Vector2{400, 200}, Vector2{-700, -300}}) {
        send(InputEvent::Move, at);
        world.frames();
        EXPECT_LT((tile() - at - aboveFinger).length(), 3) << at.x;
    }
}

TEST_F(Drags, TapDoesNotStartADrag) {
    send(InputEvent::Press, {-500, 300});
    send(InputEvent::Release, {-500, 300});
    world.frames(30);
    EXPECT_EQ(taps, 1);
    EXPECT_EQ(drops + misses, 0);
}

TEST_F(Drags, AShortSlipIsATapButAShortDragIsNot) {
    drag({-500, 300}, {-470, 280});
    EXPECT_EQ(taps, 1);
    EXPECT_EQ(misses, 0);
    drag({-500, 300}, {-450, 280});            // ends over its own tile
    EXPECT_EQ(taps, 1);
    EXPECT_EQ(misses, 1);
}

TEST_F(Drags, DragsAlongAListScrollItAndDragsAcrossTakeTheWordOut) {
    auto list =
        world
            .add("<object><Canvas/><object name='List' position='500 200' size='200 300'><Image/><Mask/><ScrollList content='Content'/>"
                 "<object name='Content' at='top' size='200 900'><object name='Word' at='top' size='200 300'><Draggable tile='Tile'/>"
                 "<object name='Tile' at='fill'><Image colour='#ff0000'/></object></object></object></object></object>")
            ->find("List");
    word = list->find("Content/Word")->get<Draggable>();
    world.frames(2);
    drag({500, 200}, {500, 300});
    EXPECT_LT(list->get<ScrollList>()->position().y, 0.95f);
    EXPECT_EQ(word->tile->transform.position().xy(), Vector2());
    list->get<ScrollList>()->stop();
    list->get<ScrollList>()->setPosition({0, 1});
    take({500, 200}, {0, 200});
    world.frames(30);
    EXPECT_FLOAT_EQ(list->get<ScrollList>()->position().y, 1);
    EXPECT_EQ(colourAt(world.picture("dragged"), {960, 740}), "#ff0000") << "the dragged word must be visible outside the list";
    word->object().setActive(false);
    word->object().setActive(true);
    world.frames(60);
    EXPECT_EQ(word->tile->transform.position().xy(), Vector2()) << "hiding the word must end the drag";
    send(InputEvent::Release, {0, 200});
    word->slots = {gap};
    drag({500, 200}, {300, -400});
    EXPECT_EQ(word->slot(), gap) << "the word must reach its slot although the drag is steep";
}

}
}
