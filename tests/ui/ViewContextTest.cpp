// Tests modes without a class of their own, which a ViewContext in a scene file defines.
#include "game/kernel/GameContextManager.h"
#include "game/ui/VelmoUIManager.h"
#include "tests/TestGame.h"

namespace {

using testing::HasSubstr;
using testing::IsEmpty;

ENUM(GardenModes, Garden, Lost)

struct ViewContexts : testing::Test {
    TestGame game{"12_UI"};
    ViewContexts() {
        game.write("scenes/Garden.xml", "<scene><object name='Pond'/></scene>");
        game.write("scenes/Sky.xml", "<scene><object name='Cloud'/></scene>");
        game.write("Prefabs/UI/GardenUI.xml",
            "<object name='GardenUI'><UIOverlayViewBase RootOfUi='Root' DefaultScreen='Beds'/><object name='Root'><object "
            "name='Beds'><UIOverlayScreenBase/></object></object></object>");
        game.write("scenes/Modes.xml", R"(<scene><object name="Modes"><VelmoSceneManager enabled="false"/><GameContextManager/>
          <ViewContext ContextId="Garden" Scenes="Sky, Garden" ActiveScene="Garden" View="Garden"/>
          <ViewContext ContextId="Lost" Scenes="Nowhere"/> <ViewContext ContextId="FrontEnd"/></object></scene>)");
        game.load("Modes");
    }
    void change(EnumName to) {
        GameContextManager::Get()->ChangeContext(to);
        game.run(0.2);
    }
};

TEST_F(ViewContexts, LoadTheirScenesAndViewAndRemoveThemOnExit) {
    change(GardenModes::Garden);
    EXPECT_EQ(GameContextManager::Get()->CurrentContextId(), GardenModes::Garden);
    EXPECT_TRUE(game.scenes.find("Cloud") && game.scenes.find("Pond"));
    EXPECT_EQ(game.scenes.active().name, "Garden");
    EXPECT_EQ(VelmoUIManager::Get()->ActiveOverlayView()->object().name, "GardenUI");
    change(GameContextId::FrontEnd);
    EXPECT_FALSE(game.scenes.find("Cloud") || game.scenes.find("Pond") || VelmoUIManager::Get()->ActiveOverlayView());
    EXPECT_THAT(game.errors(), IsEmpty());
}

TEST_F(ViewContexts, ButtonOpensTheModeAndBackOpensTheFrontEnd) {
    auto menu = game.add("<object><Canvas/><template from='Prefabs/Controls/Button' name='ToGarden'><LeadsToMode Mode='Garden'/></template>"
        "<template from='Prefabs/Controls/Button' name='ToMoon'><LeadsToMode Mode='Moon'/></template></object>");
    EXPECT_FALSE(menu->find("ToMoon")->isActive());
    game.tap("ToGarden");
    game.run(0.2);
    EXPECT_EQ(GameContextManager::Get()->CurrentContextId(), GardenModes::Garden);
    VelmoUIManager::Get()->ActiveOverlayView()->Back();
    game.run(0.2);
    EXPECT_EQ(GameContextManager::Get()->CurrentContextId(), GameContextId::FrontEnd);
}

TEST_F(ViewContexts, FrontEndIsEnteredIfASceneOfTheModeIsMissing) {
    change(GardenModes::Lost);
    EXPECT_EQ(GameContextManager::Get()->CurrentContextId(), GameContextId::FrontEnd);
    EXPECT_THAT(game.errors(), testing::Contains(HasSubstr("the scene Nowhere can't be loaded")));
}

}
