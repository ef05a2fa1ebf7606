// Without a graphics chip, a picture of all solids (3D objects) is cached. It must look the same as if the solids were drawn again.
#include "engine/screen/Camera.h"
#include "engine/screen/FrameRate.h"
#include "engine/screen/Gpu.h"
#include "engine/space/Light.h"
#include "tests/engine/screen/TestScreen.h"
#include <gtest/gtest.h>

namespace engine {
namespace {

// Touches must find objects where they are drawn, even if the camera's viewport is larger than the screen.
TEST(Light, ObjectsAreDrawnWhereTouchesFindThem) {
    TestScreen world(960, 540);
    auto all = world.add(R"(<object name="All">
      <object name="Camera" position="0 1 -9"><Camera viewport="0 -0.1 1 1.6" fieldOfView="68" background="#000080"/></object>
      <object><Light/></object><object name="Ground"><Block size="60 0.1 60" colour="#00ff00"/></object>
      <object name="Somebody" position="2 1.2 0"><Image colour="#ff0000"/></object></object>)");
    all->find("Somebody")->transform.setSize({2, 2});
    gpu::Surface surface(960, 540, gpu::Format::Colour, 1);
    for (int i = 0; i < 40; ++i) {
        world.frames();
        screen().draw(surface);
    }
    Pixels cached{960, 540, surface.pixels()}, redrawn = world.picture("larger-camera");
    auto centre = *screen().toScreen(*all->find("Somebody"), all->find("Somebody")->transform.worldPosition());
    EXPECT_EQ(colourAt(redrawn, centre).substr(3), "0000") << "the object must be red in any light";
    Vector2 up{0, 60};
    for (Vector2 point : {centre, centre + up, centre - up, Vector2{300, 100}, Vector2{300, 900}, Vector2{1700, 500}})
        EXPECT_EQ(colourAt(cached, point), colourAt(redrawn, point)) << point.x << " " << point.y;
}

// On old laptops, the street is less sharp while the camera moves, and sharp again when the camera has stopped. Elements on a Canvas are
// always sharp.
TEST(Light, OnSlowComputersTheStreetIsLessSharpWhileTheCameraMoves) {
    TestScreen world(960, 540);
    if (!gpu::isSoftware()) GTEST_SKIP() << "only done without a graphics chip";
    auto all = world.add(R"(<object name="All">
      <object name="Camera" position="0 1 -9"><Camera background="#000080"/></object><object><Light/></object>
      <object name="Ground"><Block size="60 0.1 60" colour="#00ff00"/></object>
      <object name="Sign" position="0 2 0"><Label text="Halcyre" size="0.6" colour="#ff0000"/></object>
      <object at="top"><Canvas/><object size="400 100"><Label text="Go on" size="60"/></object></object></object>)");
    gpu::Surface surface(960, 540, gpu::Format::Colour, 1);
    auto frameTakes = [&](float seconds) { for (int i = 0; i < 900; ++i) world.part<FrameRate>().addFrameTime(seconds); };
    auto largestDifference = [&](bool moves, float seconds) {  // compares the screen with a new picture in full quality
        frameTakes(seconds);
        for (int i = 0; i < 10; ++i) {
            if (moves) all->find("Camera")->transform.setPosition({float(i) * 0.03f, 1, -9});
            world.frames();
            screen().draw(surface);
        }
        gpu::Surface fresh(960, 540, gpu::Format::Colour, 1);
        auto quick = surface.pixels();
        frameTakes(0.01f);
        screen().draw(fresh);
        auto whole = fresh.pixels();
        int largest = 0;
        for (std::size_t i = 0; i < whole.size(); ++i) largest = std::max(largest, std::abs(int(quick[i]) - int(whole[i])));
        return largest;
    };
    EXPECT_LE(largestDifference(true, 0.01f), 4);
    EXPECT_GT(largestDifference(true, 0.05f), 4);
    EXPECT_LE(largestDifference(false, 0.05f), 4);
}

// The cached picture must not be used for a window of another size, or when other objects are in the same place.
TEST(Light, TheCachedPictureIsntUsedAfterAChange) {
    TestScreen world;
    auto all = world.add(R"(<object name="All">
      <object name="Camera" position="0 3 -9"><Camera/></object><object><Light/></object><object name="Place"/></object>)");
    auto put = [&](const std::string& colour) {
        auto block = world.add("<object name='Block'><Block size='60 0.1 60' colour='" + colour + "'/></object>");
        if (auto last = all->find("Place/Block")) last->destroyNow();
        block->setParent(all->find("Place"));
    };
    auto ground = [&](int frames, int width, int height) {
        screen().setPixels(width, height);
        gpu::Surface surface(width, height, gpu::Format::Colour, 1);
        for (int i = 0; i < frames; ++i) {
            world.frames();
            screen().draw(surface);
        }
        return colourAt({width, height, surface.pixels()}, {1800, 200});
    };
    put("#ff0000");
    auto red = ground(80, 192, 108);
    EXPECT_EQ(ground(1, 384, 216), red);
    EXPECT_EQ(ground(80, 384, 216), red);
    put("#0000ff");
    auto blue = ground(1, 384, 216);
    EXPECT_NE(blue, red);
    EXPECT_EQ(ground(1, 192, 108), blue);
    auto light = world.findAll<Light>()[0];
    ground(80, 192, 108);
    light->isWinter = true;
    EXPECT_NE(ground(1, 192, 108), blue);
}

// A flat ring on the ground under a character would seem to float if it cast a shadow.
TEST(Light, FlatObjectsOnTheGroundCastNoShadow) {
    TestScreen world;
    auto all = world.add(R"(<object name="All">
      <object name="Camera" position="0 3 -9" rotation="15 0 0"><Camera/></object><object><Light/></object>
      <object name="Ground"><Block size="60 0.1 60"/></object>
      <object name="Ring" position="0 0.3 0" rotation="90 0 0"><Image/></object></object>)");
    all->find("Ring")->transform.setSize({4, 4});
    auto shaded = world.picture("on-the-ground").bytes;
    world.findAll<Light>()[0]->hasShadows = false;
    EXPECT_TRUE(world.picture("on-the-ground").bytes == shaded);
}

}
}
