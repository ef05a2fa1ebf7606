#include "tests/ui/Legibility.h"
#include "engine/resources/Resources.h"
#include "engine/screen/Button.h"
#include "engine/screen/Image.h"
#include "engine/screen/Label.h"
#include "tests/InParts.h"
#include "tests/engine/screen/TestScreen.h"
#include <filesystem>

using namespace engine;
namespace fs = std::filesystem;

namespace {

// Checks the templates of the user interface in both fonts and three aspect ratios.
struct LegibilityEverywhere : testing::Test, InParts<4> {};
TEST_P(LegibilityEverywhere, InterfaceTemplatesCanBeReadAndTouched) {
    TestScreen world(960, 540);
    useResources(world);
    world.add("<object><LocalizationManager/></object>");
    fs::path resources = SOURCE_FOLDER "/resources";
    std::vector<std::string> templates;
    for (auto folder : {"Samples", "Prefabs/UI", "Prefabs/Controls", "Prefabs/LoadingSubScreens"})
        for (auto& file : fs::recursive_directory_iterator(resources / folder))
            if (file.path().extension() == ".xml") templates.push_back(fs::relative(file.path(), resources).replace_extension().string());
    std::ranges::sort(templates);
    for (auto& path : partOf(templates)) {
        bool isOneOfMany = path.find("/CardDecks/") != path.npos && !path.ends_with("__Generic_Placeholder");
        // Of the many cards in CardDecks, only the placeholders are checked. Samples/Kinds shows cards that are smaller than in the game.
        if (isOneOfMany || path == "Samples/Kinds") continue;
        auto original = loadTemplate(path);
        if (!original) continue;               // not a template
        auto canvas = world.add("<object name='Shown' at='fill'><Canvas order='1000' hidesEverythingBehind='true'/><object at='fill'>"
                                "<Image colour='paper'/></object></object>");
        auto shown = instantiate(original, canvas);
        if (auto root = shown->find("Root")) root->setActive(true);
        fillWithLongestTexts(*shown);
        world.frames(40, 0.05f);
        // `shown` is null for the speech bubble of the street, which destroys itself if nobody speaks.
        if (shown) for (auto& [object, fault] : hardToUse(world, *shown)) ADD_FAILURE() << path << ": " << object << " " << fault;
        canvas->destroyNow();
    }
}
IN_PARTS(LegibilityEverywhere);

// A disabled button must differ in shape, too, because not everybody can distinguish the colours.
TEST(Legibility, DisabledButtonIsFlatAndHasPaleLetters) {
    TestScreen world;
    useResources(world);
    auto object = world.add("<template from='Prefabs/Controls/Button'/>");
    auto button = object->get<Button>();
    auto look = [&] { return std::pair(object->get<Image>()->drawing, object->findBelow<Label>()->colour.a); };
    auto ready = look();
    button->isInteractable = false;
    world.frames();
    EXPECT_EQ(look(), std::pair(button->disabledDrawing, 0.5f));
    button->isInteractable = true;
    world.frames();
    EXPECT_EQ(look(), ready);
}

}
