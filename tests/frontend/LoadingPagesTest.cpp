// Shows every loading page that the game can ask for, and saves its picture in build/pictures/loading/. If a page were missing, players
// would see an empty loading screen.
#include "engine/resources/Resources.h"
#include "engine/screen/Label.h"
#include "engine/screen/Puppet.h"
#include "game/NAS_PickACard/Controller/PickACardDesignerDataManager.h"
#include "game/kernel/LoadingScreen.h"
#include "game/kernel/QuenorHeroID.h"
#include "tests/engine/screen/TestScreen.h"
#include <gtest/gtest.h>

namespace {

TEST(LoadingPages, ExistForAllHeroesAndContainTexts) {
    TestScreen world(960, 540);
    useResources(world);
    world.host.dataFolder = BUILD_FOLDER "/data/loading";
    std::filesystem::create_directories(world.host.dataFolder);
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

    auto& decks = Tarnwick::NASPickACard::Controller::PickACardDesignerDataManager::Get()->HeroDecksCollection;
    auto& facts = decks.GetNoneFTUHeroDeck(QuenorHeroID::tovira)->HeroLoadingScreenFacts;
    int aboutHero = 0;
    for (int i = 0; i < 200; ++i)
        for (auto& label : cover->ShowHeroSpecificScreen(i % 2 ? "tovira" : "quarrix")->findAllBelow<Label>())
            aboutHero += int(std::ranges::count(facts, label->text, [](auto& fact) { return fact.Body.str(); }));
    EXPECT_NEAR(aboutHero, 100, 25) << "half of the facts must be about the current hero";
    EXPECT_EQ(cover->Show(LOADING_SCREEN_TYPE::DEFAULT)->findBelow<Puppet>()->figure, "tovira") << "the page must show the current hero";
    EXPECT_THAT(world.errors(), testing::IsEmpty());
}

}
