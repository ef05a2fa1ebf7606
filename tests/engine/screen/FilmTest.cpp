#include "engine/screen/Film.h"
#include "tests/engine/screen/TestScreen.h"
#include <gtest/gtest.h>

namespace engine {
namespace {

struct FilmTest : testing::Test {
    TestScreen world;
    std::filesystem::path folder = std::filesystem::temp_directory_path() / ("tarnwick-films-" + std::to_string(getpid()));
    int ends = 0;

    FilmTest() {
        std::filesystem::create_directories(folder);
        world.host.resourceFolders = {folder};
    }
    ~FilmTest() override { std::filesystem::remove_all(folder); }

    // A second of white, then a second of black, 10 pictures each.
    static std::string blackAfterWhite() {
        std::string film = "YUV4MPEG2 W64 H48 F10:1 Ip A1:1 C420jpeg\n";
        for (int i = 0; i < 20; ++i)
            film += "FRAME\n" + std::string(64 * 48, i < 10 ? char(235) : char(16)) + std::string(64 * 48 / 2, char(128));
        return film;
    }
    Ref<Film> play(const std::string& bytes) {
        if (!bytes.empty()) std::ofstream(folder / "Intro.webm", std::ios::binary) << bytes;
        auto film = world.add(R"(<object><Canvas/><Film film="Intro"/></object>)")->get<Film>();
        film->play();
        film->OnEnd.add(film.get(), [this] { ++ends; });       // can be added after play(), which never calls OnEnd itself
        return film;
    }
};

TEST_F(FilmTest, ShowsItsPicturesOnTimeAndCallsOnEnd) {
    auto film = play(blackAfterWhite());
    world.frames(30);
    EXPECT_GT(colourAt(world.picture("film"), {900, 500}), "#e00000");
    world.frames(50);
    EXPECT_LT(colourAt(world.picture("film"), {900, 500}), "#200000");
    EXPECT_EQ(ends, 0);
    world.frames(50);
    EXPECT_EQ(ends, 1);
    EXPECT_FALSE(film->isPlaying());
    film->play();
    world.frames(130);
    EXPECT_EQ(ends, 2);
}

TEST_F(FilmTest, CallsOnEndSoonIfTheFilmCantBeRead) {
    for (std::string bytes : {std::string(), std::string("no film"), blackAfterWhite().substr(0, 60)}) {
        ends = 0;
        play(bytes);
        world.frames(2);
        EXPECT_EQ(ends, 1) << bytes.size();
    }
    EXPECT_EQ(world.errors().size(), 2u) << "a film that ends before its first picture must not be reported as an error";
}

}
}
