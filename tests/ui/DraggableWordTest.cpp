#include "game/ui/DraggableWord.h"
#include "engine/screen/Input.h"
#include "tests/engine/screen/TestScreen.h"

namespace {

struct DraggableWords : ::testing::Test {
    TestScreen world;
    Ref<Object> hud = world.add("<object><Canvas/>"
        "<object name='Sentence' position='0 -400' size='900 160'><object name='Gap' position='300 0' size='200 100'/></object>"
        "<object name='Word' position='-500 300' size='200 100'><DraggableWord Tile='Tile'/><object name='Tile' at='fill'><Image/></object></object></object>");
    Ref<DraggableWord> word = hud->find("Word")->get<DraggableWord>();
    int drops = 0, misses = 0, taps = 0;

    DraggableWords() {
        word->Target = hud->find("Sentence/Gap");
        word->OnDrop.add(word.get(), [this] { ++drops; });
        word->OnMiss.add(word.get(), [this] { ++misses; });
        word->OnTap.add(word.get(), [this] { ++taps; });
        world.frames(2);
    }
    void drag(Vector2 to) {                    // from the screen's middle
        Vector2 from{460, 840}, end = Vector2{960, 540} + to;
        input().take({.kind = InputEvent::Press, .pointer = 1, .position = from});
        for (int i = 1; i <= 10; ++i) {
            input().take({.kind = InputEvent::Move, .pointer = 1, .position = from + (end - from) * (float(i) / 10)});
            world.frames();
        }
        input().take({.kind = InputEvent::Release, .pointer = 1, .position = end});
        world.frames(60);
    }
    Vector2 tile() { return word->Tile->transform.worldPosition().xy() - Vector2{960, 540}; }
};

TEST_F(DraggableWords, NearEnoughIsRight) {
    drag({430, -280});
    EXPECT_EQ(drops, 1);
    EXPECT_NEAR(tile().x, 300, 3);
}

TEST_F(DraggableWords, SoIsAnywhereOverTheSentence) {
    drag({-400, -400});
    EXPECT_EQ(drops, 0);
    word->Field = hud->find("Sentence");
    drag({-400, -400});
    EXPECT_EQ(drops, 1);
}

TEST_F(DraggableWords, LetGoElsewhereItGlidesHome) {
    drag({200, 200});
    EXPECT_EQ(misses, 1);
    EXPECT_EQ(tile(), Vector2(-500, 300));
    drag({300, -400});
    EXPECT_EQ(drops, 1);
}

TEST_F(DraggableWords, ATapIsNoDrag) {
    input().take({.kind = InputEvent::Press, .pointer = 1, .position = {460, 840}});
    input().take({.kind = InputEvent::Release, .pointer = 1, .position = {460, 840}});
    world.frames(30);
    EXPECT_EQ(taps, 1);
    EXPECT_EQ(drops + misses, 0);
}

}
