#include "engine/screen/Label.h"
#include "engine/system/Preferences.h"
#include "game/Localisation/FontManager.h"
#include "game/ui/VelmoText.h"
#include "tests/TestGame.h"

namespace {

constexpr const char* manager = R"(<object><FontManager Font="Plain" DyslexicFont="Easy" LineSpacing="1" DyslexicLineSpacing="0.8">
    <DyslexicFontSizes><item FontSize="40" DyslexicFontSize="34"/><item FontSize="40" DyslexicFontSize="12"/></DyslexicFontSizes>
    </FontManager></object>)";

struct Look { std::string font; float size, lineSpacing; bool operator==(const Look&) const = default; };
Look look(Ref<Object> o) {
    auto label = o->get<Label>();
    return {label->font, label->size, label->lineSpacing};
}

TEST(Fonts, TextsGetTheirFontAndSizeBackWhenTheDyslexicFontIsSwitchedOff) {
    TestGame game;
    auto early = game.add("<object><Label size='40'/><LocalizedLabel mIsLocalized='false'/></object>");
    auto fonts = game.add(manager)->get<FontManager>();
    auto mapped = game.add("<object><Label size='40'/><LocalizedLabel mIsLocalized='false'/></object>");
    auto other = game.add("<object><Label size='36'/><LocalizedLabel mIsLocalized='false'/></object>");
    auto title = game.add("<object><Label size='40' font='bold' lineSpacing='0.7'/><LocalizedLabel mIsLocalized='false'/></object>");
    game.frames();
    EXPECT_EQ(look(mapped), (Look{"Plain", 40, 1}));

    fonts->EnableDyslexicFont();
    EXPECT_EQ(look(mapped), (Look{"Easy", 34, 0.8f}));
    EXPECT_EQ(look(other), (Look{"Easy", 36, 0.8f}));
    EXPECT_EQ(look(early), look(mapped)) << "the font must also change in texts that are older than the manager";
    EXPECT_EQ(look(title), (Look{"bold", 34, 0.7f})) << "a font and line spacing from the scene must stay";
    auto copy = instantiate(mapped);

    fonts->DisableDyslexicFont();
    for (auto& text : {early, mapped, copy}) EXPECT_EQ(look(text), (Look{"Plain", 40, 1}));
}

TEST(Fonts, TheChosenFontIsSaved) {
    TestGame game;
    game.add(manager)->get<FontManager>()->EnableDyslexicFont();
    EXPECT_TRUE(Preferences(game).number("dyslexicMode")) << "the choice must be saved at once";
    auto next = game.add(manager)->get<FontManager>();
    EXPECT_TRUE(next->IsUsingDyslexicFont());
    game.frames();
    preferences().set("dyslexicMode", 2);
    next->OnFontChanged();
    EXPECT_FALSE(next->IsUsingDyslexicFont()) << "only the value 1 means that the font is on";
}

TEST(Fonts, TheDyslexicFontSizeIsOnlyAppliedOnce) {
    TestGame game;
    auto label = game.add("<object><VelmoText size='40'/></object>")->get<VelmoText>();
    label->SetText("without a manager");
    EXPECT_EQ(label->size, 40);
    game.add(manager)->get<FontManager>()->EnableDyslexicFont();
    label->SetText("small");
    label->SetText("still");
    EXPECT_EQ(label->size, 34);
    EXPECT_EQ(label->text, "still");
}

}
