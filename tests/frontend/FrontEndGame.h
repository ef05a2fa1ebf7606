// For tests of the front end: the map and all its other pages. Except for the parents' corner, all other modes of the game are empty here.
// A run only ends when the test ends it.
#pragma once
#include "game/NAS_PickACard/GamePlay/VARORARunManager.h"
#include "game/frontend/hub/FrontEndContext.h"
#include "game/frontend/map/FrontEndMapScreen.h"
#include "game/kernel/GameContextManager.h"
#include "game/onboarding/flags/OnBoardingManagerPAC.h"
#include "tests/TestGame.h"

struct FrontEndGame {
    TestGame game;

    FrontEndGame() {
        std::ifstream file(SOURCE_FOLDER "/resources/scenes/05_GlobalManagers.xml");
        std::string managers{std::istreambuf_iterator<char>(file), {}};
        std::string modes = R"(<object name="GameContexts"><GameContextManager/><object name="FrontEnd"><FrontEndContext/></object>
          <object name="Corner"><ViewContext ContextId="ParentCornerAndSettings" View="ParentsCornerView"/></object>)";
        for (auto* mode : {"PAC_Run", "IntroPanels", "Explore", "OnboardingTraversal", "ComicViewer"})
            modes += "<object name='" + std::string(mode) + "'><ViewContext ContextId='" + mode + "'/></object>";
        game.write("scenes/05_GlobalManagers.xml",
            managers.substr(0, managers.find("<object name=\"GameContexts\">")) + modes + "</object></scene>");
        for (auto scene : {"04_LoadingScreen", "12_UI", "05_GlobalManagers"}) game.load(scene);
    }
    void completeTutorials() {                      // marks the first runs and their tutorials as completed
        using enum OnBoardingEventUniqueId;
        for (auto flag : {CoreGamePlay, FrontendMap, FirstGeneralRun, SecondGeneralRun, ThirdGeneralRun, FirstSession})
            MarkOnboardingDone(flag);
        Tarnwick::NASPickACard::GamePlay::VARORARunManager::Get()->ShuffleRunOptions();
    }
    void open(EnumName mode = GameContextId::FrontEnd) {
        GameContextManager::Get()->ChangeContext(mode);
        game.run(4);
    }
    EnumName shown() { return LoadedFrontEnd()->GetActiveScreen()->GetScreenId(); }
    Ref<FrontEndMapScreen> map() { return LoadedFrontEnd()->GetScreen(FrontEndUIViewScreens::MapScreen).as<FrontEndMapScreen>(); }
    std::vector<Ref<FrontEndMapScreenButton>> runs() { return game.scenes.find("MapIconsRoot")->findAllBelow<FrontEndMapScreenButton>(); }
};
