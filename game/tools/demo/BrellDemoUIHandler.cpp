#include "game/tools/demo/BrellDemoUIHandler.h"
#include "engine/core/Describe.h"
#include "engine/core/World.h"
#include "game/kernel/VelmoSceneManager.h"
#include "game/tools/pages/KeepOnly.h"
#include "game/ui/UIScreenBase.h"
#include "game/ui/VelmoUIManager.h"
#include <sstream>

DESCRIBE(BrellDemoUIHandler, REQUIRED(BackButton), REQUIRED(RootOfSplashScreen), REQUIRED(RootOfDemoScene),
    OPERATION(OnClickSplashScreenButton), OPERATION_WITH(Open, std::string), OPERATION(OnClickBackButton))

void BrellDemoUIHandler::OnClickSplashScreenButton() {
    RootOfSplashScreen->setActive(false);
    RootOfDemoScene->setActive(true);
    BackButton->setActive(true);
}

void BrellDemoUIHandler::Open(const std::string& scenes) {
    RootOfDemoScene->setActive(false);
    stop(mPage);
    mOlderScenes.clear();
    for (auto* scene : world().scenes.loaded()) mOlderScenes.push_back(scene->name);
    mPage = start(IENULoadAddictive(scenes));
}

Routine BrellDemoUIHandler::IENULoadAddictive(std::string names) {
    std::istringstream words(names);
    for (std::string name; words >> name;) {
        co_await scenes().load(name);
        scenes().setActive(name);
    }
}

// Goes back to the previous page of a tool. Returns false if there is no previous page. Also returns false while the game itself is open,
// because the game has its own buttons for going back.
static bool wentBackInTool() {
    auto game = VelmoSceneManager::Get();
    auto view = VelmoUIManager::ActiveOverlayView();
    auto page = view ? view->GetActiveScreen() : nullptr;
    if ((game && game->isEnabled()) || !page || page->GetScreenId() == view->GetLandingScreenId()) return false;
    view->Back();
    return true;
}

void BrellDemoUIHandler::OnClickBackButton() {
    if (wentBackInTool()) return;
    bool isInMenu = RootOfDemoScene->isSwitchedOn();
    RootOfSplashScreen->setActive(isInMenu);
    RootOfDemoScene->setActive(!isInMenu);
    if (isInMenu || mOlderScenes.empty()) return;              // there is no page to close
    stop(mPage);
    mPage = start(KeepOnly(mOlderScenes));
    world().part<Shortcut>() = Shortcut(world());
    host().clock.timeScale = 1;
}
