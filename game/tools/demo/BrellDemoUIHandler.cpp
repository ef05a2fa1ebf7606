// A menu of developer tools and test scenes, which it opens and closes as pages: ./play development DemoMenu
//
// To add a page, add a button to the scene DemoMenu: `<Button OnClick="BrellDemoUIHandler.Open(MyPage)"/>`. If the page consists of several
// scenes, separate their names with spaces.
#include "engine/core/Describe.h"
#include "engine/core/World.h"
#include "game/kernel/VelmoSceneManager.h"
#include "game/tools/pages/KeepOnly.h"
#include "game/ui/UIScreenBase.h"
#include "game/ui/VelmoUIManager.h"
#include <sstream>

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

class BrellDemoUIHandler : public Component {
public:
    void OnClickSplashScreenButton() {
        RootOfSplashScreen->setActive(false);
        RootOfDemoScene->setActive(true);
        BackButton->setActive(true);
    }

    void Open(const std::string& scenes) {
        RootOfDemoScene->setActive(false);
        stop(mPage);
        mOlderScenes.clear();
        for (auto* scene : world().scenes.loaded()) mOlderScenes.push_back(scene->name);
        mPage = start(IENULoadAddictive(scenes));
    }

    // Goes back: to the previous page of a tool, from a page to the menu (and unloads the page's scenes), or from the menu to the first
    // screen.
    void OnClickBackButton() {
        if (wentBackInTool()) return;
        bool isInMenu = RootOfDemoScene->isSwitchedOn();
        RootOfSplashScreen->setActive(isInMenu);
        RootOfDemoScene->setActive(!isInMenu);
        if (isInMenu || mOlderScenes.empty()) return;          // there is no page to close
        stop(mPage);
        mPage = start(KeepOnly(mOlderScenes));
        world().part<Shortcut>() = Shortcut(world());
        host().clock.timeScale = 1;
    }

private:
    void Created() override { BackButton->setActive(false); }
    Routine IENULoadAddictive(std::string names) {
        std::istringstream words(names);
        for (std::string name; words >> name;) {
            co_await scenes().load(name);
            scenes().setActive(name);
        }
    }

    Ref<Object> BackButton, RootOfSplashScreen, RootOfDemoScene;
    std::vector<std::string> mOlderScenes;     // scenes that were loaded before the page was opened
    Ref<engine::Run> mPage;                    // the routine that opens or closes a page
    DESCRIBED(BrellDemoUIHandler);
};

DESCRIBE(BrellDemoUIHandler, REQUIRED(BackButton), REQUIRED(RootOfSplashScreen), REQUIRED(RootOfDemoScene),
    OPERATION(OnClickSplashScreenButton), OPERATION_WITH(Open, std::string), OPERATION(OnClickBackButton))
