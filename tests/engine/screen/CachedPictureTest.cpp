#include "engine/screen/CachedPicture.h"
#include "engine/screen/Gpu.h"
#include "engine/screen/PuppetPaint.h"
#include "tests/engine/screen/TestScreen.h"
#include <chrono>
#include <gtest/gtest.h>
#include <thread>

namespace engine {
namespace {

TEST(CachedPicture, LoadsTheResolutionThatIsShownAndIsEvictedWhenUnused) {
    TestScreen world;
    int reads = 0;
    CachedPicture picture(
        "a square",
        [&](int halvings) {
            ++reads;
            return halved(Pixels{800, 800, std::vector<std::uint8_t>(800 * 800 * 4, 255)}, halvings);
        },
        false);
    EXPECT_EQ(picture.at(0.5f).texture->width(), 400);
    EXPECT_EQ(picture.at(0.1f).texture->width(), 400) << "smaller sizes must use the same texture";
    std::weak_ptr<gpu::Texture> first = picture.at(0.5f).texture;
    EXPECT_EQ(picture.at(1).texture->width(), 800);
    EXPECT_FALSE(first.expired()) << "the old texture must stay until the frame's end, because this frame may show it";
    CachedPicture::frameDone();
    EXPECT_TRUE(first.expired());
    EXPECT_EQ(reads, 2);

    std::weak_ptr<gpu::Texture> second = picture.at(1).texture;
    world.step(15);
    CachedPicture::frameDone();
    EXPECT_FALSE(second.expired());
    world.step(10);
    CachedPicture::frameDone();
    EXPECT_TRUE(second.expired());
    EXPECT_EQ(picture.at(0.25f).texture->width(), 200);
}

TEST(CachedPicture, PreloadingAPageEvictsPicturesThatThePageDoesntUse) {
    TestScreen world;
    auto read = [](int) { return Pixels{800, 800, std::vector<std::uint8_t>(800 * 800 * 4, 255)}; };
    CachedPicture street("a street", read, false), button("a button", read, false);
    std::weak_ptr<gpu::Texture> gone = street.at(1).texture, kept = button.at(1).texture;
    world.step(0.1f);
    CachedPicture::startPreloading();
    button.at(1);                              // simulates that the next page uses this picture, too
    CachedPicture::frameDone();
    EXPECT_TRUE(gone.expired());
    EXPECT_FALSE(kept.expired());
    CachedPicture::stopPreloading();
}

TEST(CachedPicture, PageWithManyPicturesIsLoadedOverSeveralFrames) {
    TestScreen world;
    auto read = [](int) {
        std::this_thread::sleep_for(std::chrono::milliseconds(160));
        return Pixels{8, 8, std::vector<std::uint8_t>(8 * 8 * 4, 255)};
    };
    CachedPicture first("a picture", read, true), second("another picture", read, true);
    auto isShown = [](CachedPicture& picture) { return picture.at(1).reservation != atlas().invisible().reservation; };
    for (bool isSecondFrame : {false, true}) {
        CachedPicture::FrameBudget budget;
        EXPECT_TRUE(isShown(first));
        EXPECT_EQ(isShown(second), isSecondFrame);
    }
}

// If a figure were cached before its picture is loaded, it would also be shown without its colours later.
TEST(CachedPicture, FiguresArentCachedBeforeTheirPictureIsLoaded) {
    TestScreen world;
    PuppetLook look{FigureAtlas::load("tovira"), nullptr, {}, {1, 1, 1, 1}, 8, 10};
    look.vertices = std::make_shared<std::vector<PuppetVertex>>(assemble(*look.atlas, {}, {}, false, false));
    auto picture = [&] { return pictureOf(look, 1, {{-300, 0}, {600, 1000}}, 0.2f); };
    {
        CachedPicture::LoadingBudget budget;
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
        EXPECT_EQ(picture()->texture, atlas().white().texture);
    }
    EXPECT_TRUE(CachedPicture::isPreloading()) << "the picture must still be waiting to be loaded";
    EXPECT_NE(picture()->texture, atlas().white().texture);
    CachedPicture::stopPreloading();
}

// When a texture's version changes, everything that uses the texture is drawn again. So a new picture changes only the count of its place.
TEST(Atlas, OnlyThePlaceOfANewPictureCountsAsChanged) {
    TestScreen world;
    auto add = [] { return atlas().add({30, 30, std::vector<std::uint8_t>(30 * 30 * 4, 255)}); };
    auto kept = add(), left = add();
    auto writesAt = [](const Atlas::Patch& patch) { return atlas().writesOf(*patch.texture)[Atlas::squareAt(patch.to)]; };
    long version = kept.texture->version();
    int keptWrites = writesAt(kept), leftWrites = writesAt(left);
    Vector2 place = left.from;
    left = {};
    left = add();
    ASSERT_EQ(left.from, place) << "the place should be used again";
    EXPECT_EQ(writesAt(left), leftWrites + 1);
    EXPECT_EQ(writesAt(kept), keptWrites);
    EXPECT_EQ(kept.texture->version(), version);
}

TEST(Atlas, FreedPlacesAreReused) {
    TestScreen world;
    auto add = [](int width, int height) {
        return atlas().add({width, height, std::vector<std::uint8_t>(std::size_t(width) * height * 4, 255)});
    };
    auto kept = add(20, 20);
    for (int round = 0; round < 20; ++round) {                 // each round fills about half of a texture
        std::vector<Atlas::Patch> some;
        for (int i = 0; i < 8; ++i) some.push_back(add(100 + 19 * i, 480 - 31 * round % 200));
        for (int i = 0; i < 8; i += 2) some[std::size_t(i)] = {};
        for (auto& place : some) EXPECT_TRUE(!place.texture || place.texture == kept.texture) << round;
    }
}

TEST(Atlas, OnlyCompletelyWhiteOrInvisibleRegionsCountAsSuch) {
    TestScreen world;
    auto contentOf = [](std::uint8_t value, float left, float right) {
        Pixels half{40, 40, std::vector<std::uint8_t>(40 * 40 * 4, value)};                    // its left quarter has another colour
        for (std::size_t i = 0; i < half.bytes.size(); i += 4) if (i / 4 % 40 < 10) half.bytes[i] = 100;
        auto place = atlas().add(half);
        auto at = [&](float x, float y) { return place.from + (place.to - place.from) * Vector2{x / 40, y / 40}; };
        return atlas().contentOf(*place.texture, at(left, 10), at(right, 30));
    };
    for (auto [value, content] : {std::pair(255, Atlas::Content::White), std::pair(0, Atlas::Content::Invisible)}) {
        auto colour = std::uint8_t(value);
        EXPECT_EQ(contentOf(colour, 11, 38), content);
        EXPECT_EQ(contentOf(colour, 9, 38), Atlas::Content::Mixed);
        EXPECT_EQ(contentOf(colour, 10.2f, 38), Atlas::Content::Mixed) << "the neighbouring pixel would be visible at this edge";
    }
}

}
}
