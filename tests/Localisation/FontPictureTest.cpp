#include "engine/resources/Resources.h"
#include "engine/screen/Button.h"
#include "engine/screen/Label.h"
#include "game/Localisation/FontManager.h"
#include "tests/engine/screen/TestScreen.h"

namespace {

using namespace engine;

// Draws both fonts, to be compared by eye: build/pictures/Fonts.png
TEST(FontPictures, TextsTakeAboutTheSameSpaceInBothFonts) {
    TestScreen world;
    useResources(world);
    world.scenes.load("12_UI");
    world.frames();
    auto page = world.add(R"(<object at="fill"><Canvas order="20"/><object at="fill"><Image colour="paper"/></object></object>)");
    auto fonts = FontManager::Get();
    std::vector<Ref<Label>> labels;
    for (int size : {34, 42, 52, 72})
        for (float x : {-470.f, 470.f}) {
            x > 0 ? fonts->EnableDyslexicFont() : fonts->DisableDyslexicFont();
            auto text = world.add("<object size='860 250'><Image colour='sky'/><object name='Text' at='fill'><Label alignment='TopLeft' "
                                  "colour='ink' text='Quarrix throws a wobbly jelly at the "
                                  "very grumpy robot. What happens next? Play your cards, and find out!'/></object></object>");
            text->setParent(page);
            text->transform.setPosition({x, 400.f - float(labels.size() / 2) * 265, 0});
            labels.push_back(text->find("Text")->get<Label>());
            fonts->ModifyFont(*labels.back(), size);
        }
    fonts->DisableDyslexicFont();
    world.picture("Fonts");
    for (std::size_t i = 0; i < labels.size(); i += 2) {
        auto plain = labels[i]->naturalSize(0), easy = labels[i + 1]->naturalSize(0);
        EXPECT_NEAR(easy.x, plain.x, plain.x / 20) << labels[i]->size;
        EXPECT_NEAR(easy.y, plain.y, 0.1f) << labels[i]->size;
    }
}

TEST(FontPictures, AllFontStylesHaveADyslexicVersionOfSimilarSize) {
    TestScreen world;
    useResources(world);
    auto label = world.add("<object size='900 100'><Label text='Hold tight, Biscuit!' size='50'/></object>")->get<Label>();
    for (auto kind : {"reading", "bold", "comic"}) {
        label->font = kind;
        auto usual = label->naturalSize(0);
        setReadingFont("OpenDyslexic");
        auto easy = label->naturalSize(0);
        setReadingFont("Andika");
        EXPECT_NE(easy.x, usual.x) << kind;
        EXPECT_NEAR(easy.x, usual.x, usual.x / 12) << kind;
        EXPECT_NEAR(easy.y, usual.y, 0.1f) << kind;
    }
}

TEST(FontPictures, TheToggleSwitchesTheDyslexicFontOnAndOff) {
    TestScreen world;
    useResources(world);
    world.scenes.load("12_UI");
    world.frames();
    world.add("<object><LocalizationManager/></object>");
    auto page = world.add(
        "<object at='fill'><Canvas order='20'/><Image colour='paper'/><template from='Prefabs/Controls/DyslexicFontToggle'/></object>");
    auto toggle = page->findBelow<Toggle>();
    world.frames();
    EXPECT_FALSE(toggle->isOn());
    toggle->Clicked({});
    EXPECT_TRUE(FontManager::Get()->IsUsingDyslexicFont());
    EXPECT_EQ(page->findBelow<Label>()->font, "OpenDyslexic");
    world.picture("DyslexicFontToggle");
    toggle->setOn(false);
    EXPECT_FALSE(FontManager::Get()->IsUsingDyslexicFont());
}

}
