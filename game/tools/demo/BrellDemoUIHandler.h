// A menu of developer tools and test scenes, which it opens and closes as pages: ./play development DemoMenu
//
// To add a page, add a button to the scene DemoMenu: `<Button OnClick="BrellDemoUIHandler.Open(MyPage)"/>`. If the page consists of several
// scenes, separate their names with spaces.
#pragma once
#include "game/Game.h"
#include <vector>

class BrellDemoUIHandler : public Component {
public:
    void OnClickSplashScreenButton();
    void Open(const std::string& scenes);
    // Goes back: to the previous page of a tool, from a page to the menu (and unloads the page's scenes), or from the menu to the first
    // screen.
    void OnClickBackButton();

private:
    void Created() override { BackButton->setActive(false); }
    Routine IENULoadAddictive(std::string scenes);

    Ref<Object> BackButton, RootOfSplashScreen, RootOfDemoScene;
    std::vector<std::string> mOlderScenes;     // scenes that were loaded before the page was opened
    Ref<engine::Run> mPage;                    // the routine that opens or closes a page
    DESCRIBED(BrellDemoUIHandler);
};
