#include "tests/ui/Legibility.h"
#include "engine/resources/Resources.h"
#include "engine/screen/Button.h"
#include "engine/screen/Image.h"
#include "engine/screen/Label.h"
#include "engine/screen/Layout.h"
#include "tests/engine/screen/TestScreen.h"
#include <filesystem>

using namespace engine;
namespace fs = std::filesystem;

namespace {

// The longest text that the game puts into an empty label, by the end of its path.
constexpr std::pair<std::string_view, std::string_view> longest[] = {
    {"Target/Lift/Front/Panel/CardName", "Supreme Axolan"}, {"AdverbMultiplier/Lift/Front/Panel/CardName", "mischievously"}, {"Action/Lift/Front/Panel/CardName", "Examine"},
    {"HeroFinisher/Lift/Front/Panel/CardName", "Feather Dive"}, {"CardName", "with a cherry on top"},
    {"HeroAdjective", "lightning-fast"}, {"HeroSecondaryText", "investigator"}, {"TargetAdjective", "well-mannered"}, {"TargetName", "Supreme Axolan"},
    {"ObjectiveText/Words", "Take the crown off the statue!"}, {"ObjectiveText", "Take the crown off the statue!"}, {"Goal", "Take the crown off the statue!"},
    {"Objective", "Take the crown off the statue!"}, {"ChapterCompleteText", "Chapter Complete (2/3)"}, {"PrimaryText", "I will <b>thunderously</b> <color=rust>examine</color> the <b>well-mannered King Mordrake</b>."},
    {"HeroName/Words", "GARROWIN"}, {"HeroNameField/Words", "GARROWIN"}, {"HeroID", "Garrowin"}, {"HeroNameText", "Garrowin"}, {"HeroDeckLevel", "12"},
    {"NamePlate/Name", "King Mordrake"}, {"First/BackButtonText", "New words"}, {"BackButtonText", "Garrowin"},
    {"Window/Name/Words", "The Cloud That Would Not Rain"}, {"SavedTile/Label/Words", "Wednesday"}, {"Label/Words", "3 completed stories."}, {"Sheet/Title", "The Cloud That Would Not Rain"},
    {"Sheet/Body", "Are you sure you want to return to the main menu? The heroes will wait for you."}, {"BannerText", "Brand new!"}, {"CollectableIssue", "Number 7, November 1961"},
    {"Ring/Level", "4"}, {"LevelTitle", "mischievously"}, {"LevelDescription", "100 points"},
    {"AchievementRow/Name", "Friend of the whole city"}, {"Description", "Throw something at something."}, {"AchievementProgressNumeric", "10 / 10"},
    {"TextPanel", "Fast as a comet and twice as kind. Jumps first, looks later, and says sorry with cake."},
    {"About", "Who switched off the street lamps?"}, {"LockHeroText", "Defeat a mastermind"}, {"Meaning/CoreWord", "investigate"}, {"CoreWord", "examine"},
    {"Front/Word", "thunderously"}, {"Tile/Word", "thunderously"}, {"Tag/Word", "thunderously"}, {"Sign/Text", "investigate"},
    {"TipText", "Which words mean the same? Bring them together."}, {"TurnsText", "9"},
};

// Parts of the encounter's meter that fold out, and how far.
constexpr std::pair<std::string_view, float> folded[] = {{"LeftFoldableLayout", 374}, {"RightFoldableLayout", 310}};

void fill(const Object& shown) {
    for (auto& part : shown.findAllBelow<LayoutElement>(Find::All))
        for (auto& [name, width] : folded) if (part->object().name == name) part->leastWidth = width;
    for (auto& label : shown.findAllBelow<Label>(Find::All)) {
        if (!label->text.empty() && label->text != "..." && label->text != "NoData") continue;
        auto path = label->object().path();
        for (auto& [end, text] : longest) if (path.ends_with(end)) { label->text = text; break; }
    }
}

// All templates, in both kinds of letters and on three shapes of screens.
TEST(Legibility, HoldsForEveryTemplate) {
    TestScreen world(960, 540);
    useResources(world);
    world.add("<object><LocalizationManager/></object>");
    fs::path resources = SOURCE_FOLDER "/resources";
    std::vector<std::string> templates;
    for (auto folder : {"Samples", "Prefabs/UI", "Prefabs/Controls", "Prefabs/LoadingSubScreens"})
        for (auto& file : fs::recursive_directory_iterator(resources / folder))
            if (file.path().extension() == ".xml") templates.push_back(fs::relative(file.path(), resources).replace_extension().string());
    std::ranges::sort(templates);
    for (auto& path : templates) {
        bool isOneOfMany = path.find("/CardDecks/") != path.npos && !path.ends_with("__Generic_Placeholder");
        if (isOneOfMany || path == "Samples/Kinds") continue;  // as its placeholder is; all kinds of cards, smaller than they are
        auto original = loadTemplate(path);
        if (!original) continue;               // another kind of resource
        auto canvas = world.add("<object name='Shown' at='fill'><Canvas order='1000' hidesRest='true'/><object at='fill'><Image colour='paper'/></object></object>");
        auto shown = instantiate(original, canvas);
        if (auto root = shown->find("Root")) root->setActive(true);
        fill(*shown);
        world.frames(40, 0.05f);
        Faults faults;
        for (auto [width, height] : {std::pair{960, 540}, {720, 540}, {1260, 540}})
            for (auto letters : {"Andika", "OpenDyslexic"}) {
                screen().setPixels(width, height);
                setReadingFont(letters);
                world.frames(4);
                faults.merge(illegible(*shown));
            }
        setReadingFont("Andika");
        screen().setPixels(960, 540);
        world.frames(2);
        faults.merge(faint(*shown));
        for (auto& [object, fault] : faults) ADD_FAILURE() << path << ": " << object << " " << fault;
        canvas->destroyNow();
    }
}

// Ready or not is seen by shape, too: not everybody sees the colours.
TEST(Legibility, WhatCantBePressedHasNoLipAndPaleLetters) {
    TestScreen world;
    useResources(world);
    auto object = world.add("<template from='Prefabs/Controls/Button'/>");
    auto button = object->get<Button>();
    auto look = [&] { return std::pair(object->get<Image>()->drawing, object->findBelow<Label>()->colour.a); };
    auto ready = look();
    button->isInteractable = false;
    world.frames();
    EXPECT_EQ(look(), std::pair(button->flat, 0.5f));
    button->isInteractable = true;
    world.frames();
    EXPECT_EQ(look(), ready);
}

}
