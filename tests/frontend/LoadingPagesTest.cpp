// Every loading page that the game can ask for, as players see it: build/pictures/loading/. Without its page a child would sit in
// front of a bare cover.
#include "engine/resources/Resources.h"
#include "engine/screen/Label.h"
#include "game/kernel/LoadingScreen.h"
#include "game/kernel/QuenorHeroID.h"
#include "tests/engine/screen/TestScreen.h"
#include <gtest/gtest.h>

namespace {

TEST(LoadingPages, AreThereForAllHeroesAndTellSomething) {
    TestScreen world(960, 540);
    useResources(world);
    world.host.dataFolder = BUILD_FOLDER "/data/loading";
    for (auto scene : {"03_Audio", "12_UI", "05_GlobalManagers", "04_LoadingScreen"}) {
        world.scenes.load(scene);
        world.step(0);
    }
    auto cover = LoadingScreen::Get();
    auto look = [&](Ref<Object> page, std::string_view name) {
        ASSERT_TRUE(page) << name;
        world.frames(40);
        for (auto& label : page->findAllBelow<Label>()) {
            EXPECT_FALSE(label->plainText().empty()) << label->object().path();
            EXPECT_NE(label->plainText(), "no data") << label->object().path();
        }
        world.picture("loading/" + std::string(name));
    };
    std::filesystem::create_directories(SOURCE_FOLDER "/build/pictures/loading");
    for (auto type : valuesOf<LOADING_SCREEN_TYPE>()) look(cover->Show(type), nameOf(type));
    for (auto hero : valuesOf<QuenorHeroID>()) look(cover->ShowHeroSpecificScreen(nameOf(hero)), nameOf(hero));
    EXPECT_THAT(world.errors(), testing::IsEmpty());
}

}
