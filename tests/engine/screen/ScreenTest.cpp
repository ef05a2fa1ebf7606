// Tests where objects are drawn on the screen, and which object a touch reaches.
#include "engine/core/Describe.h"
#include "engine/screen/CachedPicture.h"
#include "engine/screen/Camera.h"
#include "engine/screen/Canvas.h"
#include "engine/screen/FigureAtlas.h"
#include "engine/screen/Gpu.h"
#include "engine/screen/Image.h"
#include "engine/screen/Painter.h"
#include "tests/engine/screen/TestScreen.h"
#include <gtest/gtest.h>

namespace engine {
namespace {

using ::testing::ElementsAre;
using ::testing::HasSubstr;
using ::testing::IsEmpty;

std::vector<std::string> namesAt(Vector2 point) {
    std::vector<std::string> names;
    for (auto& g : screen().at(point)) names.push_back(g->object().name);
    return names;
}

// Most of these objects are in a row at the lower edge of the screen, and partly cover each other.
const char* const order = R"(<object name="All">
  <object name="Top"><Canvas order="5"/><object name="High" at="bottom-left" position="50 50" size="100 100"><Image colour="#ff0000"/></object></object>
  <object name="Main"><Canvas/>
    <object name="Parent" at="bottom-left" position="50 50" size="500 100"><Image colour="#00ff00"/>
      <object name="Child" at="left" position="100 0" size="100 100"><Image colour="#0000ff"/></object>
      <object name="Lifted" at="left" position="200 0" size="100 100"><Canvas order="1"/><Image colour="#ffff00"/></object>
      <object name="Hidden" at="left" position="300 0" size="100 100" active="false"><Image colour="#ffffff"/></object>
    </object>
    <object name="Later" at="bottom-left" position="250 50" size="100 100"><Image colour="#ff00ff" isTouchable="false"/></object>
    <object name="Faint"><CanvasGroup alpha="0.5" blocksTouches="false"/>
      <object name="Half" at="centre" size="100 100"><Image colour="#ffffff"/></object>
    </object>
  </object>
</object>)";

TEST(Screen, CanvasOrderDecidesWhatIsDrawnAndTouchedInFront) {
    TestScreen world;
    auto all = world.add(order);
    world.frames();
    auto p = world.picture("order");
    EXPECT_EQ(colourAt(p, {100, 100}), "#ff0000");
    EXPECT_EQ(colourAt(p, {200, 100}), "#0000ff");
    EXPECT_EQ(colourAt(p, {300, 100}), "#ffff00") << "this object must be in front of its parent's later sibling";
    EXPECT_EQ(colourAt(p, {400, 100}), "#00ff00");
    EXPECT_EQ(colourAt(p, {700, 700}), "#000000");
    EXPECT_THAT(colourAt(p, {960, 540}), testing::AnyOf("#808080", "#7f7f7f"));

    EXPECT_THAT(namesAt({100, 100}), ElementsAre("High", "Parent"));
    EXPECT_THAT(namesAt({200, 100}), ElementsAre("Child", "Parent"));
    EXPECT_THAT(namesAt({300, 100}), ElementsAre("Lifted", "Parent"));
    EXPECT_THAT(namesAt({960, 540}), IsEmpty());

    all->find("Top")->get<Canvas>()->hidesEverythingBehind = true;
    p = world.picture("order-covered");
    EXPECT_EQ(colourAt(p, {100, 100}), "#ff0000");
    EXPECT_EQ(colourAt(p, {200, 100}), "#000000");
    all->find("Top")->get<Canvas>()->hidesEverythingBehind = false;

    all->find("Main/Parent")->destroy();
    EXPECT_THAT(namesAt({200, 100}), IsEmpty()) << "objects that are being destroyed must not be found";
    EXPECT_EQ(colourAt(world.picture("order-doomed"), {200, 100}), "#000000");
}

TEST(Screen, MasksHideWhatIsOutsideThem) {
    TestScreen world;
    world.add(R"(<object><Canvas/>
      <object name="Window" at="bottom-left" position="100 100" size="200 200"><Mask/>
        <object name="Inner" at="bottom-left" position="100 100" size="200 200"><Mask/>
          <object name="Wide" at="centre" size="2000 2000"><Image colour="#ff0000"/></object></object>
        <object name="After" at="left" size="60 2000"><Image colour="#00ff00"/></object>
      </object></object>)");
    world.frames();
    auto p = world.picture("masks");
    EXPECT_EQ(colourAt(p, {250, 250}), "#ff0000") << "inside both masks";
    EXPECT_EQ(colourAt(p, {250, 150}), "#000000") << "only inside the outer mask";
    EXPECT_EQ(colourAt(p, {350, 350}), "#000000") << "only inside the inner mask";
    EXPECT_EQ(colourAt(p, {130, 150}), "#00ff00");
    EXPECT_EQ(colourAt(p, {130, 350}), "#000000");
    EXPECT_THAT(namesAt({250, 250}), ElementsAre("Wide"));
    EXPECT_THAT(namesAt({350, 350}), IsEmpty());
}

// Draws images and texts in many styles, and saves them in build/pictures/sample.png, so that people can check them.
TEST(Screen, ImagesAndTextsInManyStylesAreDrawnWithoutErrors) {
    TestScreen world;
    world.add(TestScreen::read(SOURCE_FOLDER "/tests/engine/screen/Sample.xml"));
    world.picture("sample");
    EXPECT_THAT(world.errors(), IsEmpty());
}

// The borders of a stretched drawing must stay sharp even if there is hardly any space between them.
TEST(Screen, StretchedDrawingsKeepSharpEdges) {
    TestScreen world;
    world.add(R"(<object><Canvas/><object at="fill"><Image colour="#ffffff"/></object>
      <object at="bottom-left" position="100 100" size="600 600"><Image drawing="UI/Slot" colour="#ffd24a"/></object>
      <object at="bottom-left" position="1000 100" size="98 600"><Image drawing="UI/Slot" colour="#ffd24a"/></object>
      <object at="bottom-left" position="1300 100" size="400 400"><Image drawing="UI/Field"/></object>
      <object at="bottom-left" position="1300 600" size="400 74"><Image drawing="UI/Field"/></object></object>)");
    world.frames();
    auto p = world.picture("stretched");
    for (std::size_t x = 100; x < 140; ++x) {
        auto* wide = &p.bytes[(600 * 1920 + x) * 4];
        EXPECT_NEAR(wide[2], wide[900 * 4 + 2], 8) << x;
    }
    for (std::size_t x = 1300; x < 1320; ++x) {                // compares the left edges of both fields, at half their height
        auto red = [&](std::size_t height) { return p.bytes[((1080 - height) * 1920 + x) * 4]; };
        EXPECT_NEAR(red(637), red(300), 8) << x;
    }
}

TEST(Screen, FlatBarsHaveRoundEnds) {
    TestScreen world;
    world.add(R"(<object><Canvas/><object at="bottom-left" position="100 100" size="600 20"><Image drawing="UI/Fill"/></object></object>)");
    world.frames();
    auto p = world.picture("flat");
    // A thicker bar has rounder ends. There, this point, 6 units from the edge, would be transparent.
    EXPECT_EQ(colourAt(p, {106, 109}), "#ffffff");
}

TEST(Screen, AnEntirelyWhiteDrawingIsFilledAndColouredLikeOthers) {
    TestScreen world;
    auto all = world.add(R"(<object><Canvas/><object at="bottom-left" size="100 100"><Image drawing="UI/Slot"/></object>
      <object name="Clock" at="centre" size="400 400"><Image colour="#ff0000" kind="Filled" fillFrom="Clock" fill="0.25"/></object></object>)");
    all->find("Clock")->get<Image>()->drawing = Drawing::of(Pixels{16, 16, std::vector<std::uint8_t>(16 * 16 * 4, 255)});
    world.frames();
    auto p = world.picture("white");
    EXPECT_EQ(colourAt(p, {1100, 600}), "#ff0000");
    EXPECT_EQ(colourAt(p, {1100, 400}), "#000000");
}

TEST(Screen, WidthFollowsTheAspectRatioOfTheWindow) {
    TestWorld world;
    auto canvas = world.add(R"(<object><Canvas/><object name="Corner" at="top-right" size="10 10"/></object>)");
    EXPECT_EQ(canvas->child(0).transform.worldCorners()[2], Vector3(1920, 1080));
    screen().setPixels(800, 600);
    EXPECT_EQ(screen().size(), (Vector2{1440, 1080}));
    EXPECT_EQ(canvas->child(0).transform.worldCorners()[2], Vector3(1440, 1080));
}

TEST(Camera, DrawsItsStageInItsViewport) {
    TestScreen world;
    world.add(R"(<object>
      <object name="Left"><Camera viewport="0 0 0.5 1" isFlat="true" background="#000080" stage="."/>
        <object name="Near" position="0 0 50" size="200 200"><Image colour="#ff0000"/></object>
        <object name="Far" position="60 0 90" size="200 200"><Image colour="#00ff00"/></object></object>
      <object name="Right" position="0 0 0"><Camera order="1" viewport="0.5 0 1 1" background="#008000" stage="."/>
        <object name="Sheet"><Canvas kind="Camera"/><object name="Corner" at="bottom-left" size="300 300"><Image colour="#ffffff"/></object></object></object>
    </object>)");
    world.frames();
    auto p = world.picture("cameras");
    EXPECT_EQ(colourAt(p, {480, 540}), "#ff0000") << "the nearer object must be in front, although the scene lists it first";
    EXPECT_EQ(colourAt(p, {480 + 90, 540}), "#00ff00");
    EXPECT_EQ(colourAt(p, {10, 10}), "#000080");
    EXPECT_EQ(colourAt(p, {970, 10}), "#ffffff") << "a canvas must fill its camera's viewport, even beyond the screen's edge";
    EXPECT_EQ(colourAt(p, {1900, 900}), "#008000");
    EXPECT_THAT(namesAt({480, 540}), ElementsAre("Near", "Far"));
    EXPECT_THAT(namesAt({970, 10}), ElementsAre("Corner"));
}

// Without a graphics chip, motionless objects in the background are cached as a picture.
TEST(Camera, DrawsChangesOfObjectsThatWereCached) {
    TestScreen world(192, 108);
    auto all = world.add(R"(<object name="All">
      <object name="Camera" position="0 0 -10"><Camera isFlat="true" view="192 108"/></object>
      <object name="Behind" size="300 300"><Image colour="#ff0000"/></object>
      <object name="Middle" size="40 40"><Image colour="#00ff00"/></object>
      <object name="Front" position="50 0" size="20 20"><Image colour="#0000ff"/></object>
    </object>)");
    gpu::Surface surface(192, 108, gpu::Format::Colour, 1);
    auto seenAfter = [&](int frames) {
        for (int i = 0; i < frames; ++i) {
            world.frames();
            all->find("Front")->transform.setPosition(Vector2{50.f + float(i % 2), 0});
            screen().draw(surface);
        }
        Pixels p{192, 108, surface.pixels()};
        return std::vector{colourAt(p, {100, 100}), colourAt(p, {960, 540}), colourAt(p, {1465, 540})};
    };
    EXPECT_THAT(seenAfter(40), ElementsAre("#ff0000", "#00ff00", "#0000ff"));
    all->find("Middle")->get<Image>()->colour = {1, 1, 1, 1};
    EXPECT_THAT(seenAfter(1), ElementsAre("#ff0000", "#ffffff", "#0000ff"));
    all->find("Behind")->setActive(false);
    EXPECT_THAT(seenAfter(40), ElementsAre("#000000", "#ffffff", "#0000ff"));
    all->find("Camera")->get<Camera>()->background = {1, 1, 0, 1};
    EXPECT_THAT(seenAfter(1), ElementsAre("#ffff00", "#ffffff", "#0000ff"));
}

// Without a graphics chip, a frame only draws what has changed. It must look the same as if everything were drawn.
TEST(Screen, DrawingOnlyChangedPartsGivesTheSamePicture) {
    TestScreen world(480, 270);
    auto eye = world.add(R"(<object position="0 0 -500"><Camera isFlat="true" background="#d3f1ee"/></object>)");
    world.add(R"(<object><Canvas kind="Camera"/><object position="-300 -500" size="500 900"><Puppet figure="tovira"/></object>
        <object position="300 -500" size="500 900"><Puppet figure="jorrun" pose="Walk"/></object></object>)");
    auto over = world.add(
        R"(<object at="fill"><Canvas order="3"/><object name="Window" at="left" position="40 0" size="500 600"><Mask/><Image colour="#ffffff"/></object>
        <object name="Crumbling" position="300 0" size="300 300"><Image drawing="UI/Card" colour="#ffffff80" material="Effects/Burning"/></object>
        <object name="Shut" size="0 0"><Mask/><Image colour="#ffffff"/><object size="90 60"><Image colour="#ff0000"/></object></object></object>)");
    auto add = [&](int i) {
        auto parent = i % 3 ? over : over->find("Window");
        world
            .add("<object name='Thing' size='90 60'><Image colour='#ff8800'/><object at='fill'><Label text='" + std::to_string(i)
                + "' size='40'/></object></object>")
            ->setParent(parent);
    };
    for (int i = 0; i < 12; ++i) add(i);
    gpu::Surface kept(480, 270, gpu::Format::Colour, 1);
    auto& chance = host().chance;
    for (int frame = 1; frame <= 300; ++frame) {
        std::vector<Ref<Object>> things;
        for (auto& image : world.findAll<Image>()) if (image->object().name == "Thing") things.push_back(&image->object());
        bool isQuiet = frame % 100 > 50;       // true for so many frames in a row that motionless objects are cached
        if (!isQuiet && !things.empty()) {
            auto thing = things[std::size_t(chance.between(0, int(things.size())))];
            switch (chance.between(0, 7)) {
            case 0: thing->destroy(); break;
            case 1: add(frame); break;
            case 2: thing->get<Image>()->colour.a = chance.real(); break;
            case 3: over->find("Window")->transform.setSize({chance.real(100, 900), 600}); break;
            case 4: over->find("Crumbling")->get<Image>()->material->set("_Amount", chance.real()); break;
            // Some objects become so large that they cover everything behind them.
            case 5: thing->transform.setSize({chance.real(60, 4000), chance.real(60, 3000)}); break;
            default: thing->transform.setPosition(Vector2{chance.real(-700, 700), chance.real(-400, 400)});
            }
        }
        if (frame % 60 > 40) eye->transform.setPosition(Vector2{float(frame % 7) * 40, 0});
        world.frames(1);
        screen().draw(kept);
        if (frame % 9) continue;
        gpu::Surface whole(480, 270, gpu::Format::Colour, 1);
        auto parts = kept.pixels();
        screen().draw(whole);
        auto all = whole.pixels();
        int largest = 0;
        for (std::size_t i = 0; i < all.size(); ++i) largest = std::max(largest, std::abs(int(parts[i]) - int(all[i])));
        // Small differences are allowed, because colours above a moving object are rounded once more than those in a full drawing.
        ASSERT_LE(largest, 2) << "frame " << frame;
    }
}

TEST(Screen, ADrawingThatTakesThePlaceOfAnotherOneInTheAtlasIsShown) {
    TestScreen world(480, 270);
    world.add("<object><Camera isFlat='true'/></object>");
    auto image = world.add("<object at='fill'><Canvas/><object at='fill'><Image/></object></object>")->child(0).get<Image>();
    gpu::Surface kept(480, 270, gpu::Format::Colour, 1);
    for (std::uint8_t grey : {255, 0, 255}) {
        image->drawing = nullptr;
        CachedPicture::frameDone();            // frees the place of the previous drawing
        std::vector<std::uint8_t> pixels(30 * 30 * 4, grey);
        for (std::size_t i = 3; i < pixels.size(); i += 4) pixels[i] = 255;
        image->drawing = Drawing::of({30, 30, pixels});
        world.frames(1);
        screen().draw(kept);
        EXPECT_EQ(colourAt({480, 270, kept.pixels()}, {960, 540}), grey ? "#ffffff" : "#000000");
    }
}

TEST(Screen, PicturesOfAPreparedViewAreLoadedWhileItIsHidden) {
    TestScreen world(480, 270);
    world.add("<object><Camera isFlat='true'/></object>");
    world.add("<object at='fill'><Canvas/><Image/></object>");
    auto next = world.add(R"(<object active="false"><Camera isFlat="true" stage="Page"/>
        <object name="Page"><object size="300 600"><Puppet figure="dorrant"/></object></object></object>)");
    auto figure = FigureAtlas::load("dorrant");
    gpu::Surface kept(480, 270, gpu::Format::Colour, 1);
    auto isLoaded = [&] {
        for (int frame = 0; frame < 3; ++frame) {
            world.frames(1);
            screen().draw(kept);
        }
        return figure->isSharp(0.1f);
    };
    EXPECT_FALSE(isLoaded());
    screen().prepare(next->get<Camera>());
    EXPECT_TRUE(isLoaded());
    next->destroy();
    world.frames(2);
    screen().draw(kept);
    EXPECT_TRUE(world.errors().empty());
}

// Without a graphics chip, a view that grows is drawn in full size, and shown smaller.
TEST(Screen, AViewThatGrowsUntilItFillsTheScreenLooksRightOnTheWay) {
    TestScreen world(480, 270);
    world.add("<object><Camera isFlat='true' background='#0000ff'/></object>");
    auto view = world.add(R"(<object position="0 0 -500"><Camera isFlat="true" order="1" stage="." background="#ffff00"/>
        <object name="Page"><Canvas kind="Camera"/><object name="Middle" size="960 540"><Image colour="#ff0000"/></object></object></object>)");
    auto over = world.add(
        "<object at='fill'><Canvas order='3'/><object at='bottom-left' size='100 100'><Image colour='#00ff00'/></object></object>");
    gpu::Surface kept(480, 270, gpu::Format::Colour, 1);
    auto seen = [&](std::vector<Vector2> points) {
        world.frames(1);
        screen().draw(kept);
        Pixels p{480, 270, kept.pixels()};
        std::vector<std::string> colours;
        for (auto point : points) colours.push_back(colourAt(p, point));
        return colours;
    };
    auto camera = view->get<Camera>();
    auto middle = view->find("Page/Middle");
    for (float size : {0.1f, 0.3f, 0.5f}) {
        camera->viewport = {{0.5f - size / 2, 0.5f - size / 2}, {size, size}};
        EXPECT_THAT(seen({{960, 540}, {960 + 900 * size, 540}, {960 + 1020 * size, 540}, {50, 50}}),
            ElementsAre("#ff0000", "#ffff00", "#0000ff", "#00ff00")) << size;
    }
    middle->get<Image>()->colour = {1, 1, 1, 1};
    EXPECT_THAT(seen({{960, 540}}), ElementsAre("#ffffff")) << "the view stands still, but its content has changed";
    for (float size : {0.8f, 1.f}) {
        camera->viewport = {{0.5f - size / 2, 0.5f - size / 2}, {size, size}};
        EXPECT_THAT(seen({{960, 540}, {960 + 900 * size, 540}, {50, 50}}), ElementsAre("#ffffff", "#ffff00", "#00ff00")) << size;
    }
    camera->viewport = {{0.1f, 0.1f}, {0.8f, 0.8f}};
    seen({});
    camera->viewport = {{0.05f, 0.05f}, {0.9f, 0.9f}};
    seen({});
    camera->viewport = {{0, 0}, {1, 1}};
    gpu::Surface larger(960, 540, gpu::Format::Colour, 1);
    screen().draw(larger);
    Pixels p{960, 540, larger.pixels()};
    EXPECT_THAT((std::vector{colourAt(p, {960, 540}), colourAt(p, {1900, 1000}), colourAt(p, {1900, 50}), colourAt(p, {50, 1000})}),
        ElementsAre("#ffffff", "#ffff00", "#ffff00", "#ffff00")) << "the window became larger when the view stopped growing";
    over->destroy();
    middle->get<Image>()->colour = {0, 0, 0, 1};
    EXPECT_THAT(seen({{960, 540}, {1900, 540}, {50, 50}}), ElementsAre("#000000", "#ffff00", "#ffff00")) << "the view fills the screen";
}

TEST(Screen, APageStaysVisibleUntilTheNextOneAppears) {
    TestScreen world(192, 108);
    world.add("<object><Camera isFlat='true' background='#ffff00'/></object>");
    for (int samples : {1, 4}) {
        gpu::Surface surface(192, 108, gpu::Format::Colour, samples);
        auto seen = [&] {
            world.frames();
            screen().draw(surface);
            return colourAt({192, 108, surface.pixels()}, {960, 540});
        };
        EXPECT_EQ(seen(), "#ffff00") << "a new surface must show the background";
        auto page = [&](const std::string& colour) {
            return world.add("<object><Canvas/><object size='200 200'><Image colour='" + colour + "'/></object></object>");
        };
        auto first = page("#ff0000");
        EXPECT_EQ(seen(), "#ff0000");
        first->destroy();
        world.frames();
        EXPECT_EQ(seen(), "#ff0000");
        EXPECT_EQ(seen(), "#ff0000");
        auto next = page("#0000ff");
        EXPECT_EQ(seen(), "#0000ff");
        next->destroy();
        world.frames();
    }
}

struct DrawCounter : Graphic {
    mutable int times = 0;
    void draw(Painter& painter) const override { painter.callback([this](auto&) { ++times; }); }
    DESCRIBED(DrawCounter);
};
DESCRIBE(DrawCounter, BASE(Graphic))

// Leaving out hidden objects saves time on computers without a graphics chip.
TEST(Screen, ObjectsBehindAnOpaqueColourArentDrawn) {
    TestScreen world(192, 108);
    if (!gpu::isSoftware()) GTEST_SKIP() << "only done without a graphics chip";
    world.add("<object><Camera isFlat='true' background='#ffff00'/></object>");
    auto all = world.add(R"(<object name="All"><Canvas/><object at="bottom-left" size="200 200"><Image colour="#00ff00"/></object>
      <object name="Busy" at="fill"><DrawCounter/></object>
      <object name="Group" at="fill"><CanvasGroup/><object name="Sheet" at="fill"><Image colour="#ff0000"/></object></object>
      <object name="Front" size="200 200"><Image colour="#0000ff"/></object></object>)");
    auto group = all->find("Group"), sheet = group->find("Sheet");
    gpu::Surface surface(192, 108, gpu::Format::Colour, 1);
    auto isBusy = [&] {
        auto before = all->find("Busy")->get<DrawCounter>()->times;
        for (int i = 0; i < 70; ++i) {         // until motionless objects are cached
            world.frames();
            screen().draw(surface);
        }
        return all->find("Busy")->get<DrawCounter>()->times > before + 60;
    };
    auto seen = [&] {
        Pixels p{192, 108, surface.pixels()};
        return std::vector{colourAt(p, {100, 100}), colourAt(p, {1800, 1000}), colourAt(p, {960, 540})};
    };
    EXPECT_FALSE(isBusy());
    EXPECT_THAT(seen(), ElementsAre("#ff0000", "#ff0000", "#0000ff"));
    sheet->setActive(false);
    EXPECT_TRUE(isBusy());
    EXPECT_THAT(seen(), ElementsAre("#00ff00", "#ffff00", "#0000ff"));
    sheet->setActive(true);
    sheet->transform.setScale({0.6f, 1, 1});
    EXPECT_TRUE(isBusy()) << "the object is visible beside the narrower sheet";
    EXPECT_THAT(seen(), ElementsAre("#00ff00", "#ffff00", "#0000ff"));
    sheet->transform.setScale({1, 1, 1});
    group->get<CanvasGroup>()->alpha = 0.5f;
    EXPECT_TRUE(isBusy()) << "the object is visible through the transparent group";
    group->get<CanvasGroup>()->alpha = 1;
    EXPECT_FALSE(isBusy());
    group->add<Mask>();
    group->transform.setScale({0.5f, 0.5f, 1});
    EXPECT_TRUE(isBusy()) << "the object is visible around the mask";
    EXPECT_THAT(seen(), ElementsAre("#00ff00", "#ffff00", "#0000ff"));
}

TEST(Camera, ConvertsBetweenScreenAndWorldPositions) {
    TestWorld world;
    auto eye = world.add(R"(<object position="10 20 -500" rotation="10 30 0"><Camera viewport="0.25 0 0.5 1"/></object>)")->get<Camera>();
    for (Vector2 point : {Vector2{960, 540}, Vector2{500, 100}, Vector2{1400, 1000}}) {
        auto there = eye->toWorld(point, 300);
        auto seen = eye->toScreen(there);
        ASSERT_TRUE(seen);
        EXPECT_NEAR(seen->x, point.x, 0.1);
        EXPECT_NEAR(seen->y, point.y, 0.1);
        EXPECT_NEAR(seen->z, 300, 0.1);
    }
    EXPECT_FALSE(eye->toScreen(eye->toWorld({960, 540}, -5)));
}

TEST(Camera, ViewCanBeShownInAnImage) {
    TestScreen world;
    auto all = world.add(R"(<object>
      <object name="Eye"><Camera isFlat="true" background="#0000ff" stage="."/><object position="0 400 10" size="3000 300"><Image colour="#ff0000"/></object></object>
      <object name="Sheet"><Canvas/><object name="Photo" at="bottom-left" size="800 450"><Image/></object></object></object>)");
    all->find("Sheet/Photo")->get<Image>()->drawing = all->find("Eye")->get<Camera>()->drawInto(800, 450);
    auto p = world.picture("photo");
    EXPECT_EQ(colourAt(p, {400, 420}), "#ff0000");
    EXPECT_EQ(colourAt(p, {400, 100}), "#0000ff");
}

TEST(Drawing, MissingAndDamagedDrawingsOnlyLogErrors) {
    TestScreen world;
    auto folder = std::filesystem::temp_directory_path() / "tarnwick-drawings";
    std::filesystem::create_directories(folder);
    Pixels red{64, 64, std::vector<std::uint8_t>(64 * 64 * 4, 255)};
    auto whole = bake({64, 64}, {}, red);
    auto write = [&](const char* name, std::span<const std::uint8_t> bytes) {
        std::ofstream(folder / name, std::ios::binary).write(reinterpret_cast<const char*>(bytes.data()), std::streamsize(bytes.size()));
    };
    write("Cut.drawing", std::span(whole).first(whole.size() - 5));
    write("Empty.drawing", {});
    world.host.resourceFolders = {folder};
    world.add(R"(<object><Canvas/>
      <object size="64 64"><Image drawing="Cut"/></object><object size="64 64"><Image drawing="Empty"/></object>
      <object size="64 64"><Image drawing="Missing"/></object></object>)");
    world.picture("damaged");
    EXPECT_THAT(world.errors(), ElementsAre(HasSubstr("Empty"), HasSubstr("Missing"), HasSubstr("Cut")));
    std::filesystem::remove_all(folder);
}

// Damaged files may cause exceptions, but no crash.
TEST(Drawing, DamagedFilesNeverCrashTheReaders) {
    Pixels p{20, 20, std::vector<std::uint8_t>(1600, 200)};
    auto path = std::filesystem::temp_directory_path() / "tarnwick-random.png";
    writePng(path, p);
    auto png = TestScreen::read(path);
    std::filesystem::remove(path);
    auto baked = bake({20, 20}, {1, 2, 3, 4}, p);
    Chance chance(7);
    for (int i = 0; i < 3000; ++i) {
        std::vector<std::uint8_t> bytes = i % 2 ? baked : std::vector<std::uint8_t>(png.begin(), png.end());
        for (int changes = chance.between(1, 6); changes--;)
            bytes[std::size_t(chance.between(0, int(bytes.size())))] = std::uint8_t(chance.between(0, 256));
        if (i % 5 == 0) bytes.resize(std::size_t(chance.between(0, int(bytes.size()))));
        try {
            if (i % 2) BakedDrawing::read(bytes).unpack(); else readPng(bytes);
        } catch (std::runtime_error&) {}
    }
}

}
}
